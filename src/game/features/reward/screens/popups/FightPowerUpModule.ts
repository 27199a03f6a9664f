/*
 * Plays an effect whose slots carry the number, the increase, a picture and an arrow, while the
 * number counts up. onShow() fixes both ends of the count and showAction() loads the effect.
 * attach() then moves the pieces from the gui into the slots, and a timer places them and
 * schedules the count. When the effect ends, its callback hides the module. takeBackPieces() stops
 * the timers and returns the pieces to the gui, both on hiding and before each load.
 */
import type { Skeleton } from '#src/engine';
import { fClass, FViewBinder, JTimer, mstring } from '#src/framework';
import { CompFightPowerUpUIGui } from '#src/gen/gui/Common';
import type { UiObject } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { LobbyLogic } from '#src/game/features/lobby/LobbyLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';

const EFFECT = 'Ani/ui_zhanlitisheng/ui_zhanlitisheng';
/**
 * Step k is due at DELAY + k × INTERVAL, so the first comes at 0.8375 and the last at 0.8 + 8 ×
 * 0.0375 = 1.1 after the count is scheduled.
 */
const COUNT = { STEPS: 8, DELAY: 0.8, INTERVAL: 0.0375 };
/** From the number's right edge; the effect then moves both into place. */
const GAP = { ARROW: 135, RISE: 65 };

/** Counts the player's fight power up, and goes by itself. */
@fClass('FightPowerUpModule')
export class FightPowerUpModule extends CompPanelUIBase<CompFightPowerUpUIGui> {
  override guiCls = CompFightPowerUpUIGui;
  override binderCls = FightPowerUpBinder;
  override bundles = [...mcommonConst.COMMON_BUNDLES];
  override defData: PanelOptions = { ...OVERLAY, disableHide: true };
}

@fClass('FightPowerUpBinder')
class FightPowerUpBinder extends FViewBinder<FightPowerUpModule> {
  private from = 0;
  /** A rise during the count is told by the next overlay. */
  private to = 0;
  /** By the slot that carries each. */
  private pieces: Record<string, UiObject> = {};

  override initViews(): void {
    const { m_fightNum, m_addFightNum, m_fightPic, m_arrow } = this.guiComp;
    // The keys must match the effect's slot names, because attach() uses them to find the slots.
    this.pieces = { number_1: m_fightNum, number_2: m_addFightNum, zhanli: m_fightPic, arrow: m_arrow };
    for (const piece of Object.values(this.pieces)) {
      piece.clearRelations();
      // With the pivot in the middle and used as the anchor, x means the centre of a piece.
      // lineUp() counts on this when it adds half widths.
      piece.setPivot(0.5, 0.5, true);
    }
  }

  override onShow(): void {
    const { m_fightNum, m_addFightNum } = this.guiComp;
    this.from = LobbyLogic.instance.fristOldFightPower;
    this.to = muser.myData.attrInfo.fight;
    m_addFightNum.text = mstring.numFormat(this.to - this.from);
    m_fightNum.text = String(this.from);
    this.showAction();
  }

  override onHide(): void {
    this.takeBackPieces();
  }

  /** The effect's slots go when it is loaded anew. */
  private takeBackPieces(): void {
    JTimer.stopScheduleByTarget(this);
    for (const piece of Object.values(this.pieces)) {
      // The pieces stay invisible until lineUp() has placed them; otherwise they would be seen on
      // top of each other.
      piece.alpha = 0;
      this.guiComp.addChild(piece);
    }
  }

  private showAction(): void {
    this.takeBackPieces();
    const onLoaded = (figure: Skeleton) => this.attach(figure);
    const close = () => this.module.hide();
    mspineUtil.setSpine(
      BundleName.Common,
      EFFECT,
      this.guiComp.m_3dIcon,
      'play1',
      false,
      onLoaded,
      1,
      null,
      false,
      close,
    );
  }

  private attach(figure: Skeleton): void {
    // The effect may finish loading after the panel was hidden. Attaching then would take the
    // pieces out of the gui again after onHide() had put them back.
    if (!this.module.isShow()) return;
    for (const [slot, piece] of Object.entries(this.pieces)) {
      piece.removeFromParent();
      piece.setXY(0, 0);
      mspineUtil.attachSpineSlot(figure, slot, piece.node);
    }
    this.module.timer.scheduleOnce(this, () => {
      this.lineUp();
      this.fightChangeAni(this.guiComp.m_fightNum);
    });
  }

  /** All slots start in one place, so each piece is placed from the middle of the number. */
  private lineUp(): void {
    const { m_fightNum, m_addFightNum, m_fightPic, m_arrow } = this.guiComp;
    const edge = m_fightNum.textWidth / 2;
    m_fightPic.x = -edge - m_fightPic.width / 2;
    // For a number 200 wide, an arrow 40 wide and an increase 60 wide, edge is 100. The arrow is
    // centred at 100 + 135 + 20 = 255 and the increase at 100 + 65 + 40 + 30 = 235.
    m_arrow.x = edge + GAP.ARROW + m_arrow.width / 2;
    m_addFightNum.x = edge + GAP.RISE + m_arrow.width + m_addFightNum.textWidth / 2;
    for (const piece of Object.values(this.pieces)) piece.alpha = 1;
  }

  private fightChangeAni(number: UiObject): void {
    // Rounded down, so the last step shows the target itself instead of a multiple. From 100 to
    // 190 the step is 11: the number shows 111, 122 and so on to 177, then 190. A rise of less
    // than 8 gives a step of 0, and the number changes only at the end.
    const step = Math.floor((this.to - this.from) / COUNT.STEPS);
    for (let k = 1; k <= COUNT.STEPS; k++) {
      const show = () => (number.text = String(k < COUNT.STEPS ? this.from + step * k : this.to));
      // Each timer is registered on this binder, the target that takeBackPieces() stops, so a
      // count that is cut short does not write into the next one.
      this.module.timer.scheduleOnce(this, show, COUNT.DELAY + COUNT.INTERVAL * k);
    }
  }
}
