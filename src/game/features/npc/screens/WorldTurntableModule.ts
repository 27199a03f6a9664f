import { fClass, FViewBinder, type JTimer, mstring, type OpenData } from '#src/framework';
import { WorldTurntableUIGui } from '#src/gen/gui/World';
import type { DrawItem, NPCDataSC, NPCDrawSC } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mworldNpcProto } from '../WorldNpcProto';
import { boxItems, favourTrack, worldText } from './npcViews';

const SLOTS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11] as const;
const SLOT_DEGREES = 360 / SLOTS.length;
const WHOLE_TURNS = 7 * 360;
const SPIN_SECONDS = 7;
const PRIZE_SECONDS = 7.25;
const FIRST_RULE_TEXT = 10011;
const WHEEL_SOUND = 1291;

/** A character's lottery wheel. The arrow stops on what the server drew. */
@fClass('WorldTurntableModule')
export class WorldTurntableModule extends CompPanelUIBase<WorldTurntableUIGui, OpenData<'WorldTurntableModule'>> {
  override guiCls = WorldTurntableUIGui;
  override binderCls = WorldTurntableBinder;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showBack: true };

  protected override onClickBack(): void {
    if (this.binder?.isTurning) mpopupUtil.toast(this.mLang.NPC_TURN_ING);
    else super.onClickBack();
  }
}

@fClass('WorldTurntableBinder')
class WorldTurntableBinder extends FViewBinder<WorldTurntableModule> {
  /** From the start of a spin until its prize is shown. */
  isTurning = false;
  private readonly boxLimit = Number(CommonCfg.getGlobalId(GLOBAL_ID.TURNTABLE_NUM)?.Value[0]);
  private prizes: ItemNum[] = [];
  /** Where the arrow comes to rest, counting all turns since the screen was shown. */
  private restAngle = 0;
  private rewardTimer: JTimer | null = null;

  private get npc(): NPCDataSC {
    return WorldLogic.instance.getNpcDataByNpcId(this.moduleData.npcId)!;
  }

  override addEvents(): void {
    this.guiComp.m_roratyBtn.onClick(this.onSpin, this);
    this.guiComp.m_rewardBtn.onClick(this.onBox, this);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_TURN, this.spin);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_PICK, this.drawCounters);
  }

  override update({ npcId }: OpenData<'WorldTurntableModule'>): void {
    const gui = this.guiComp;
    const inReach = boxItems(WorldLogic.instance.getNpcIntimacyCfg(npcId)?.RewardID ?? 0).map(({ itemId }) => itemId);
    this.prizes = boxItems(favourTrack(npcId).at(-1)?.RewardID ?? 0).slice(0, SLOTS.length);
    this.isTurning = false;
    UiTween.killOf(gui.m_arrowSp);
    gui.m_arrowSp.rotation = this.restAngle = 0;
    [gui.m_label1, gui.m_label2, gui.m_label3].forEach((label, i) => (label.text = worldText(FIRST_RULE_TEXT + i)));
    for (const n of SLOTS) {
      const [cell, prize] = [gui[`m_item${n}`], this.prizes[n]];
      cell.visible = !!prize;
      if (!prize) continue;
      mitemUtil.updateItemInfo(cell, prize.itemId, prize.num, n, undefined, true);
      cell.grayed = !inReach.includes(prize.itemId);
    }
    this.drawCounters();
  }

  private drawCounters(): void {
    const { m_numLabel, m_currentLabel, m_maxLabel, m_rewardBar, m_boxDot } = this.guiComp;
    const { drawNum, drawBoxPro } = this.npc;
    m_numLabel.text = mstring.replaceString(this.mLang.NPC_TURANTABLE_NUM, drawNum);
    m_currentLabel.text = String(drawBoxPro);
    m_maxLabel.text = `/${this.boxLimit}`;
    m_rewardBar.value = Math.min(100, (100 * drawBoxPro) / this.boxLimit);
    m_boxDot.visible = drawBoxPro >= this.boxLimit;
  }

  private onSpin(): void {
    if (this.isTurning) mpopupUtil.toast(this.mLang.NPC_TURNTABLE_TIP);
    else if (this.npc.drawNum > 0) mworldNpcProto.npcTurnta(this.moduleData.optionId, this.moduleData.npcId);
    else mpopupUtil.toast(this.mLang.NPC_TURNTABLE_NUM);
  }

  private onBox(): void {
    if (this.isTurning) mpopupUtil.toast(this.mLang.NPC_TURNTABLE_TIP);
    else if (this.npc.drawBoxPro >= this.boxLimit)
      mworldNpcProto.getNpcBox(this.moduleData.optionId, this.moduleData.npcId);
    else mpopupUtil.toast(this.mLang.NPC_TURNTABLE_REWARD);
  }

  /** A second reply during a spin adds its own turns, and only its prize is shown. */
  private spin({ drawItems }: NPCDrawSC): void {
    const { m_arrowSp } = this.guiComp;
    const [drawn] = drawItems;
    if (!drawn) return this.drawCounters();
    const slot = Math.max(
      0,
      this.prizes.findLastIndex(({ itemId, num }) => itemId === drawn.itemId && num === drawn.num),
    );
    this.isTurning = true;
    this.restAngle += WHOLE_TURNS + slot * SLOT_DEGREES - (this.restAngle % 360);
    AudioLogic.instance.playById(WHEEL_SOUND);
    UiTween.killOf(m_arrowSp);
    UiTween.to(m_arrowSp.rotation, this.restAngle, SPIN_SECONDS).setTarget(m_arrowSp, 'rotation').setEase('cubicOut');
    this.rewardTimer?.stop();
    this.rewardTimer = this.module.timer.timeOut(this, PRIZE_SECONDS, () => this.showPrize(drawItems));
  }

  private showPrize(drawItems: DrawItem[]): void {
    this.isTurning = false;
    this.drawCounters();
    muiUtil.showReward(drawItems);
  }
}
