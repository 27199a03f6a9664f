/*
 * Runs a prize wheel whose result the server decides. A tap on the spin button sends a request;
 * the reply event stores the items in won, turns the arrow and starts a timer, and the timer
 * redraws the counters and shows the prize. A filled won is also what marks the wheel as turning,
 * which blocks the back button, another spin and the box. showPrize empties it, so the timer and
 * onHide cannot show the same prize twice.
 */
import { fClass, FViewBinder, type JTimer, mstring, type OpenData } from '#src/framework';
import type { CompItemInfoGui } from '#src/gen/gui/Common';
import { WorldTurntableUIGui } from '#src/gen/gui/World';
import type { DrawItem, NPCDataSC, NPCDrawSC } from '#src/gen/messages';
import { PrizeWheel } from '#src/game/bases/PrizeWheel';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mworldNpcProto } from '../WorldNpcProto';
import { boxItems, favourTrack, worldText } from './npcViews';

/**
 * Used to build the names m_item0 to m_item11. The literal types let the compiler check those
 * names against the generated screen.
 */
const SLOTS = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11] as const;
const TURNS = 7;
const SPIN_SECONDS = 7;
/**
 * A quarter of a second longer than SPIN_SECONDS, so the reward does not cover an arrow that is
 * still moving. Change the two together.
 */
const PRIZE_SECONDS = 7.25;
/**
 * The first of three consecutive text ids: 10011, 10012 and 10013 fill the three rule labels.
 */
const FIRST_RULE_TEXT = 10011;

/** A character's lottery wheel. The arrow stops on what the server drew. */
@fClass('WorldTurntableModule')
export class WorldTurntableModule extends CompPanelUIBase<WorldTurntableUIGui, OpenData<'WorldTurntableModule'>> {
  override guiCls = WorldTurntableUIGui;
  override binderCls = WorldTurntableBinder;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showBack: true };

  protected override onClickBack(): void {
    // The binder may not exist yet, and in that case going back is allowed.
    if (this.binder?.isTurning) mpopupUtil.toast(this.mLang.NPC_TURN_ING);
    else super.onClickBack();
  }
}

@fClass('WorldTurntableBinder')
class WorldTurntableBinder extends FViewBinder<WorldTurntableModule> {
  private readonly boxLimit = CommonCfg.getGlobalNumber(GLOBAL_ID.TURNTABLE_NUM);
  private wheel!: PrizeWheel<CompItemInfoGui>;
  private rewardTimer: JTimer | null = null;
  /** What the spin brings, until it is shown. */
  private won: DrawItem[] = [];

  get isTurning(): boolean {
    return this.won.length > 0;
  }

  /**
   * The character's data must already be in WorldLogic when this screen opens, because the
   * counters and both buttons read it without a check.
   */
  private get npc(): NPCDataSC {
    return WorldLogic.instance.getNpcDataByNpcId(this.moduleData.npcId)!;
  }

  override initViews(): void {
    const gui = this.guiComp;
    this.wheel = new PrizeWheel(
      gui.m_arrowSp,
      SLOTS.map(n => gui[`m_item${n}`]),
    );
  }

  override addEvents(): void {
    this.guiComp.m_roratyBtn.onClick(this.onSpin, this);
    this.guiComp.m_rewardBtn.onClick(this.onBox, this);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_TURN, this.spin);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_PICK, this.drawCounters);
  }

  override update({ npcId }: OpenData<'WorldTurntableModule'>): void {
    const gui = this.guiComp;
    // The items in the chest of the current favour level. The wheel itself shows the chest of the
    // last level in the track, so this list decides which prizes are greyed.
    const inReach = boxItems(WorldLogic.instance.getNpcIntimacyCfg(npcId)?.RewardID ?? 0).map(({ itemId }) => itemId);
    const prizes = boxItems(favourTrack(npcId).at(-1)?.RewardID ?? 0);
    [gui.m_label1, gui.m_label2, gui.m_label3].forEach((label, i) => (label.text = worldText(FIRST_RULE_TEXT + i)));
    // If the last chest holds items 1, 2 and 3 and the current one holds 1 and 2, the cell for 3
    // is grey.
    this.wheel.show(prizes, (cell, i) => (cell.grayed = !inReach.includes(prizes[i]!.itemId)));
    this.drawCounters();
  }

  private drawCounters(): void {
    const { m_numLabel, m_currentLabel, m_maxLabel, m_rewardBar, m_boxDot } = this.guiComp;
    const { drawNum, drawBoxPro } = this.npc;
    m_numLabel.text = mstring.replaceString(this.mLang.NPC_TURANTABLE_NUM, drawNum);
    m_currentLabel.text = String(drawBoxPro);
    m_maxLabel.text = `/${this.boxLimit}`;
    // Points can go past the limit, so the bar is capped: 12 of 10 would be 120 and is drawn as
    // 100, while the label still says 12.
    m_rewardBar.value = Math.min(100, (100 * drawBoxPro) / this.boxLimit);
    m_boxDot.visible = drawBoxPro >= this.boxLimit;
  }

  private onSpin(): void {
    // Tested before the draw count, so a tap during a spin gets the message about waiting even
    // when no draws are left.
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
    const [drawn] = drawItems;
    // A reply without items starts no spin and leaves won as it was.
    if (!drawn) return this.drawCounters();
    // Copied because showPrize empties this array in place, which would otherwise empty the
    // message's own list.
    this.won = [...drawItems];
    // The arrow goes to the first item drawn; the reward shown afterwards lists the whole reply.
    this.wheel.spinTo(drawn, TURNS, SPIN_SECONDS);
    // Without this, the timer of an earlier spin would go off during the new one and show its
    // prize too soon.
    this.rewardTimer?.stop();
    this.rewardTimer = this.module.timer.timeOut(this, PRIZE_SECONDS, () => {
      this.drawCounters();
      this.showPrize();
    });
  }

  private showPrize(): void {
    // Taking the items out also ends the turning state, so the buttons work again.
    muiUtil.showReward(this.won.splice(0));
  }

  /** A lost line closes the screen in the middle of a spin. */
  override onHide(): void {
    this.showPrize();
  }
}
