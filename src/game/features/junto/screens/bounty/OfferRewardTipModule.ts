/*
 * Pages through the levels of the personal or the guild board and lists the privileges of the page
 * in view. Events from `JuntoLogic` lead to `fill`, which reloads the level table and returns to
 * the board's own level; the arrows go through `browse`, which only moves the page. Both end in
 * `draw`, which sets the row count, while the list's renderer fills the rows from `levels` and
 * `viewed`. A level-up takes the same path with a celebration: the rows fade in one after another
 * and the newly gained ones light up.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type OfferRewardTextGui, OfferRewardTipUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { BUILD_ID, mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';
import { MET_COLOR, playOnce } from './bountyViews';

const { GET_OFFER_TASK_REWARD, UPDATE_OFFER_REWARD, UPDATE_OFFER_REWARD_LEVEL } = mjuntoEvent.JUNTO_OFFER_EVET;
const LEVEL_UP_EFFECT = 'Ani/Junto/ui_xsdj';
const REVEAL_SECONDS = 0.1;
const [UNMET_COLOR, LOCKED_COLOR] = [new Color(87, 87, 87), new Color(150, 150, 150)];

/** The levels of a bounty board, and what each grants. */
@fClass('OfferRewardTipModule')
export class OfferRewardTipModule extends JuntoPanel<OfferRewardTipUIGui, OpenData<'OfferRewardTipModule'>> {
  override guiCls = OfferRewardTipUIGui;
  override binderCls = OfferRewardTipBinder;
}

@fClass('OfferRewardTipBinder')
class OfferRewardTipBinder extends FViewBinder<OfferRewardTipModule> {
  /** The privileges of each level, from the first. */
  private levels: (readonly number[])[] = [];
  /**
   * Both count from 1, so the privileges of a level stand at `levels[level - 1]`. `current` is the
   * board's level, `viewed` the page being shown.
   */
  private current = 1;
  private viewed = 1;
  /**
   * Outlives the celebration: after browsing away and back to the current level, its new
   * privileges light up again. The next `fill(false)` clears it.
   */
  private hasRisen = false;
  /** Rows are fading in, and light up only when they are there. */
  private isRevealing = false;

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (i, row) => this.drawPrivilege(i, row);
  }

  override addEvents(): void {
    const { m_btnLeft, m_btnRight, m_assistBtn, m_btnGoToBuilding } = this.guiComp;
    m_btnLeft.onClick(() => this.browse(-1));
    m_btnRight.onClick(() => this.browse(1));
    m_assistBtn.onClick(mjuntoProto.toAssistUpgradeReq);
    m_btnGoToBuilding.onClick(() => mmodule.showGuiModule(ModuleName.JuntoBuildUpModule, { buildId: BUILD_ID.OFFER }));
    this.listen(JuntoLogic.instance, UPDATE_OFFER_REWARD_LEVEL, () => {
      mpopupUtil.toast(this.mLang.OFFER_REWARD.UP_LEVEL_SUCC);
      AudioLogic.instance.playById(SoundId.PUB_SUCC);
      // Moves `current` to the new level as well, so a plain update that follows finds no
      // difference and doesn't wipe `hasRisen` with a `fill(false)`.
      this.fill(true);
    });
    this.listen(JuntoLogic.instance, [UPDATE_OFFER_REWARD, GET_OFFER_TASK_REWARD], () => {
      // The guild's board rises with its building.
      if (this.board?.level !== this.current) this.fill(false);
      else if (this.isPersonal) this.drawNeed();
    });
  }

  override update(): void {
    this.fill(false);
  }

  private get board() {
    return JuntoLogic.instance.bounties.getOfferRewardInfo(this.moduleData.offerType);
  }
  private get isPersonal(): boolean {
    return this.moduleData.offerType === mjuntoConst.OFFER_REWARD_TYPE.PERSONAL;
  }

  private fill(hasRisen: boolean): void {
    const rows: Record<number, { PrivilegeID: readonly number[] } | undefined> =
      (this.isPersonal ? JuntoCfg.getOfferRewardPersonal() : JuntoCfg.getOfferRewardGuild()) ?? {};
    // Integer keys come out in ascending order, so position 0 is level 1 as long as the table is
    // keyed from 1 without gaps.
    this.levels = Object.values(rows).map(row => row!.PrivilegeID);
    // A board that isn't there counts as level 1. The page jumps back to the current level,
    // whatever the player was looking at.
    this.viewed = this.current = this.board?.level ?? 1;
    this.hasRisen = hasRisen;
    this.draw(hasRisen);
  }

  private browse(by: number): void {
    // Clamped to the table: with 5 levels, a step of 1 from page 5 gives min(6, 5) = 5, and a step
    // of -1 from page 1 stays at 1.
    this.viewed = Math.min(Math.max(this.viewed + by, 1), this.levels.length);
    this.draw(false);
  }

  private draw(celebrates: boolean): void {
    const { guiComp: gui, viewed, current, levels, isPersonal } = this;
    gui.m_levelType.selectedPage = isPersonal ? 'personal' : 'junto';
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Junto, isPersonal ? 'X_tq_wb' : 'X_tq_bangp', gui.m_loaderTittle);
    gui.m_lblLevel.text = String(viewed);
    playOnce(gui.m_3dloaderTittleAnim, celebrates, LEVEL_UP_EFFECT, 'play1');
    // Goes by `current`, unlike the arrows, so paging changes neither this mark nor the button to
    // the building.
    gui.m_loaderMaxLevel.visible = current === levels.length;
    gui.m_btnGoToBuilding.visible = current < levels.length;
    gui.m_btnLeft.visible = viewed > 1;
    gui.m_btnRight.visible = viewed < levels.length;
    if (isPersonal) this.drawNeed();

    const { m_list } = gui;
    const count = levels[viewed - 1]?.length ?? 0;
    // `done` counts from 1: the first call, with 1, lights child 0.
    const reveal = (done: number) => this.shine(done - 1, m_list.getChildAt(done - 1) as OfferRewardTextGui);
    // Set only for the duration of the call below. Rows rendered inside it leave the effect to
    // `reveal`; rows rendered later, as after browsing, light themselves.
    this.isRevealing = celebrates;
    mlistEffectUtil.playListAlphaAni(
      this.module,
      m_list,
      celebrates ? count : 0,
      count,
      REVEAL_SECONDS,
      undefined,
      reveal,
    );
    this.isRevealing = false;
  }

  /** The top level leads nowhere, and asks nothing. */
  private drawNeed(): void {
    const { m_lblUpLevel, m_assistBtn } = this.guiComp;
    const [quality = 0, need = 0] = JuntoCfg.getOfferRewardPersonalByPersonalListlev(this.viewed)?.UpgradeNum ?? [];
    const isCurrent = this.viewed === this.current;
    // Progress is known for the current level alone. Any other page shows 0 done, so a need of 3
    // there reads as unmet.
    const done = isCurrent ? (this.board?.qualityNum ?? 0) : 0;
    m_lblUpLevel.visible = this.viewed < this.levels.length;
    m_lblUpLevel.text = mstring.replaceString(this.mLang.OFFER_REWARD.PERSONAL_LEVEL_TIP, quality, done, need);
    m_lblUpLevel.color = done >= need ? MET_COLOR : UNMET_COLOR;
    m_assistBtn.visible = isCurrent && m_lblUpLevel.visible;
    m_assistBtn.m_isAsh.selectedPage = yesNo(done < need);
  }

  private drawPrivilege(index: number, row: OfferRewardTextGui): void {
    const id = this.levels[this.viewed - 1]![index]!;
    row.m_content.text = JuntoCfg.getOfferRewardPrivilegeByPrivilegeId(id)?.PrivilegeDes ?? '';
    row.m_content.color = this.viewed <= this.current ? Color.BLACK : LOCKED_COLOR;
    // While rows are being revealed `shine` isn't called from here, so this line is what hides an
    // effect left over from the row's last use.
    row.m_3dloaderAnim.visible = false;
    if (!this.isRevealing) this.shine(index, row);
  }

  /** For a privilege that the level just reached has brought. */
  private shine(index: number, row: OfferRewardTextGui): void {
    const { levels, viewed } = this;
    // The comparison with `false` matters at level 1: there is no level before it, `includes`
    // yields undefined, and nothing counts as new. If level 2 grants [1, 2] and level 3 grants [1,
    // 2, 5], only 5 is new at level 3.
    const isNew = levels[viewed - 2]?.includes(levels[viewed - 1]![index]!) === false;
    playOnce(row.m_3dloaderAnim, this.hasRisen && viewed === this.current && isNew, LEVEL_UP_EFFECT, 'play2');
  }
}
