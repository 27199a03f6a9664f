import { fClass, FViewBinder, type JTimer, mmodule, type OpenData } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { CloudSpaceTurntableUIGui } from '#src/gen/gui/CloudSpace';
import type { ItemListInfo } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { CloudSpaceCfg } from '../CloudSpaceCfg';

const SLOTS = [0, 1, 2, 3, 4, 5, 6, 7] as const;
const SLOT_DEGREES = 360 / SLOTS.length;
const WHOLE_TURNS = 5 * 360;
const SECONDS = { SPIN: 5, UNTIL_REST: 5.25, ON_PRIZE: 0.5 };
const WHEEL_SOUND = 1291;

function prizeOf(entry: ItemListInfo): ItemNum & { isLit: boolean } {
  const row = CloudSpaceCfg.getSingleoutTurntableCfgById(entry.itemId);
  const [itemId = 0, num = 0] = row?.Item ?? [];
  return { itemId, num, isLit: !!row?.IsShow };
}

/** The wheel of a cell. The server has drawn and given the prize before it turns. */
@fClass('CloudSpaceTurntableModule')
export class CloudSpaceTurntableModule extends CompPanelUIBase<
  CloudSpaceTurntableUIGui,
  OpenData<'CloudSpaceTurntableModule'>
> {
  override guiCls = CloudSpaceTurntableUIGui;
  override binderCls = CloudSpaceTurntableBinder;
}

@fClass('CloudSpaceTurntableBinder')
class CloudSpaceTurntableBinder extends FViewBinder<CloudSpaceTurntableModule> {
  private phase: 'waiting' | 'spinning' | 'stopped' = 'waiting';
  private won: ItemNum[] = [];
  private targetAngle = 0;
  private restTimer: JTimer | null = null;

  override addEvents(): void {
    this.guiComp.m_roratyBtn.onClick(() => {
      if (this.phase === 'waiting') this.spin();
      else if (this.phase === 'spinning') this.stop();
    });
  }

  override beforeShow(): void {
    const gui = this.guiComp;
    const prizes = this.moduleData.rewards.slice(0, SLOTS.length).map(prizeOf);
    this.won = this.moduleData.getRewards.map(prizeOf).map(({ itemId, num }) => ({ itemId, num }));
    const [first] = this.won;
    const slot = prizes.findLastIndex(({ itemId, num }) => itemId === first?.itemId && num === first.num);
    this.targetAngle = SLOT_DEGREES * Math.max(0, slot);
    this.phase = 'waiting';
    this.pointAt(0);
    for (const n of SLOTS) {
      const [cell, prize] = [gui[`m_item${n}`], prizes[n]];
      cell.visible = !!prize;
      if (!prize) continue;
      mitemUtil.updateItemInfo(cell, prize.itemId, prize.num, n, undefined, true);
      const light = cell.m_btnItem.getChild('itemLight');
      if (light && !prize.isLit) light.visible = false;
    }
  }

  private pointAt(angle: number): void {
    UiTween.killOf(this.guiComp.m_arrowSp);
    this.guiComp.m_arrowSp.rotation = angle;
  }

  private spin(): void {
    this.phase = 'spinning';
    AudioLogic.instance.playById(WHEEL_SOUND);
    UiTween.to(0, WHOLE_TURNS + this.targetAngle, SECONDS.SPIN)
      .setTarget(this.guiComp.m_arrowSp, 'rotation')
      .setEase('cubicOut');
    this.restTimer = this.module.timer.timeOut(this, SECONDS.UNTIL_REST, () => this.stop());
  }

  private stop(): void {
    this.phase = 'stopped';
    this.restTimer?.stop();
    this.pointAt(this.targetAngle);
    this.module.timer.timeOut(this, SECONDS.ON_PRIZE, () => {
      mmodule.hideModule(ModuleName.CloudSpaceTurntableModule);
      muiUtil.showReward(this.won);
    });
  }
}
