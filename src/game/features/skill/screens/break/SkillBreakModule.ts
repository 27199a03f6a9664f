/*
 * Shows what a skill's next layer costs and brings, and carries the break through one of its ways.
 * The binder reads skill and state afresh from the logic, but keeps its own list of costs, because
 * the player's choices live in those entries. The selection screen edits the same entries in
 * place, and getSelItemCost turns them into the list that a request carries. Answers return as
 * events: one that starts a wait redraws the screen, and one that raises the layer closes it and
 * shows the result. A fight hides the screen first and opens a skill screen again when it ends.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { drawSkillCard } from '#src/game/bases/heroes/SkillDetailView';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { mknightEvent, type SkillLayerChange } from '#src/game/features/knight/KnightEvent';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { offerQuickBuy } from '#src/game/features/store/offerQuickBuy';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import { type KnightBreakCostItemGui, KnightSkillBreakUIGui } from '#src/gen/gui/Knight';
import type { ItemAttrInfo, SkillInfo } from '#src/gen/messages';
import { type BreakState, KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { KnightSkillLogic } from '../../KnightSkillLogic';
import { isAbout, mknightSkillProto, skillAddress } from '../../KnightSkillProto';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';
import type { BreakCostEntry } from '../../SkillConst';
import { drawLevelBar } from '../drawing';
import { reportSkill } from '../reportSkill';
import { getSelItemCost, makeCost, NOTHING_FITS, recount } from './breakCosts';
import { addedWords, changedWords } from './breakWords';

const EVENT = mknightEvent.KNIGHT_SKILL_EVENT;
const GAIN_COLOR = '#336d45';
const HERO_PLACE = 2;
/** Shares of a timed break that are still to go. */
const LEFT = { BEGUN: 0.8, NEARLY_DONE: 0.3 };

/** A skill's break into its next layer: by items, by waiting or by a fight. */
@fClass('SkillBreakModule')
export class SkillBreakModule extends CompPanelUIBase<KnightSkillBreakUIGui, OpenData<'SkillBreakModule'>> {
  override guiCls = KnightSkillBreakUIGui;
  override binderCls = SkillBreakBinder;
  override depLogic = KnightSkillLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { showBack: true };
}

@fClass('SkillBreakBinder')
class SkillBreakBinder extends FViewBinder<SkillBreakModule> {
  /**
   * Entries are shared with the selection screen, which changes their selTot and selInfo.
   * Replacing the array loses the choices, so changes in the bag go through recount instead.
   */
  private costs: BreakCostEntry[] = [];
  /**
   * The layer the costs were made for; recountCosts compares it with the skill's present layer.
   */
  private costLayer = 0;

  /**
   * Read anew at each use, so no copy can lag behind the logic. The hero must have the skill, as a
   * missing one is not handled here.
   */
  private get skillInfo(): SkillInfo {
    return KnightSkillLogic.instance.getSkillInfo(this.moduleData.roleUId, this.moduleData.skillId)!;
  }

  /** Without a row its costs and effects stay empty. */
  private get layerCfg(): Row<'skilllayer'> | null {
    return KnightSkillBreakUtil.getLayerCfg(this.moduleData.skillId, this.skillInfo.breakLvl);
  }

  private get state(): BreakState {
    return KnightSkillBreakUtil.getBreakState(this.moduleData.roleUId, this.moduleData.skillId);
  }

  /** After a lost fight the hero rests, and has paid nothing. */
  private get isResting(): boolean {
    // The state 'cd' covers two kinds of waiting, and a challengeTime other than zero marks the
    // one after a lost fight.
    return this.state === 'cd' && !!this.skillInfo.challengeTime;
  }

  /**
   * True while a timed break runs and once it is done. The items have then left the bag, so
   * counting them again would show them as lacking.
   */
  private get isPaid(): boolean {
    return !this.isResting && (this.state === 'cd' || this.state === 'done');
  }

  private get isEndFree(): boolean {
    return KnightSkillBreakUtil.isEndFree(this.moduleData.roleUId, this.moduleData.skillId);
  }

  override initViews(): void {
    this.guiComp.m_breakCost.m_costList.itemRenderer = (i, cell) => this.drawCost(cell, this.costs[i]!);
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_breakCost.m_costList.onClickItem(i => this.onClickCost(this.costs[i]!));
    view.m_btnBreak.onClick(this.onClickBreak, this);
    view.m_btnBreakDone.onClick(this.complete, this);
    view.m_btnFightBreak.onClick(this.onClickFight, this);
    view.m_countTime.onClick(this.onClickCountdown, this);
    // Events come for other skills too, so only a tick for the skill on this screen redraws its
    // state.
    this.listen(KnightSkillLogic.instance, EVENT.UPDATE_BREAK_TIME, tick => {
      if (isAbout(this.moduleData, tick)) this.updateBreakState();
    });
    this.listen(KnightSkillLogic.instance, EVENT.UPDATE_SKILL_LAYER, this.onLayer);
    // A change in the bag only recounts, since a full update would throw away what the player has
    // chosen.
    followGoods(this, () => this.recountCosts());
    this.listen(StoreLogic.instance, mstoreEvent.STORE_EVENT_ID.UPDATE_REPL_REPS, () => this.update());
  }

  /** Also drops the chosen items. */
  override update(): void {
    const view = this.guiComp;
    const skill = KnightSkillCfg.getSkillCfg(this.moduleData.skillId)!;
    view.m_skillName.text = skill.SkillName;
    drawSkillCard(view.m_compSkill, skill);
    drawLevelBar(view.m_skillProgress, this.skillInfo);
    const layer = this.layerCfg;
    view.m_breakEffect.visible = !!layer;
    if (layer) this.drawEffects(layer);
    // Without a layer row the list is empty, so no cost is drawn.
    this.costs = layer ? makeCost(layer) : [];
    this.costLayer = this.skillInfo.breakLvl;
    this.drawCosts();
    // Comes after the costs are drawn; it draws them a second time only if the state page changes.
    this.updateBreakState();
  }

  // ---- drawing ----

  /** The last layer is compared with itself. */
  private drawEffects(now: Row<'skilllayer'>): void {
    const { m_content, m_attrUp1, m_attrUp2 } = this.guiComp.m_breakEffect;
    // Past the last layer there is no row, so the present one stands in and both attribute gains
    // come to a difference of 0.
    const next = KnightSkillBreakUtil.getLayerCfg(this.moduleData.skillId, now.LayerID + 1, false) ?? now;
    // A layer names all that it adds to the level's attributes, so the break brings the difference.
    const gain = ([id = 0, value = 0]: readonly number[], [, before = 0]: readonly number[]) =>
      `${attrName(id)}  <color=${GAIN_COLOR}>+${attrValue(id, value - before)}</c>`;
    const words = changedWords([...now.EffectDes, ...now.UnsenseEffectDes], now, next);
    m_content.m_level1.text = now.State;
    m_content.m_level2.text = next.State;
    m_content.m_skillWords.text = [...words, ...addedWords(now, next, GAIN_COLOR)].join('\n');
    m_attrUp1.m_content.text = gain(next.AddProperty1, now.AddProperty1);
    m_attrUp2.m_content.text = gain(next.AddProperty2, now.AddProperty2);
  }

  /** What was lacking may have been fetched from its source. While the screen closes the layer has risen already. */
  private recountCosts(): void {
    // recount pairs old and new entries by position, so the costs of one layer must not meet the
    // row of another. If the costs were made for layer 2 and the skill is at 3, nothing is done.
    const layer = this.costLayer === this.skillInfo.breakLvl && this.layerCfg;
    if (!layer) return;
    recount(this.costs, layer);
    this.drawCosts();
  }

  private drawCosts(): void {
    fillCentred(this.guiComp.m_breakCost.m_costList, this.costs.length);
  }

  private drawCost({ m_btnItem, m_maskState, m_content }: KnightBreakCostItemGui, cost: BreakCostEntry): void {
    // A paid cost is drawn as full, such as 5 of 5, whatever the bag holds now. Otherwise selTot
    // counts: for a fixed item that is all the player holds, for a series only what was chosen.
    const held = this.isPaid ? cost.needTot : cost.selTot;
    // Only a series cost invites a choice, and only while it is short and the hero is not resting.
    const isOpen = cost.costType === 'series' && held < cost.needTot && !this.isResting;
    m_maskState.selectedPage = this.isPaid ? 'mask' : isOpen ? 'maskWithAdd' : 'none';
    if (cost.costType === 'item') mitemUtil.setItemInfo(m_btnItem, cost.itemId, 0);
    else {
      // A series stands for many items, so its quality and common icon are drawn instead of one
      // item's. A series without a row gets no icon here.
      mitemUtil.setItemQualityBg(m_btnItem.m_bg, cost.itemQuality);
      const icon = KnightSkillCfg.getSkillCommonstCfg(cost.itemQuality, cost.seriesId)?.Icon;
      if (icon) showIcon(icon, m_btnItem.m_loader_icon);
    }
    m_btnItem.m_numState.selectedPage = 'no';
    m_content.text = mcommonUtil.costTextDeal(held, cost.needTot);
  }

  /**
   * Brings the page, the clock and the time screen in line with the state. It runs after a full
   * update, on ticks, when a countdown ends and when a timed break begins.
   */
  private updateBreakState(): void {
    const { m_breakState } = this.guiComp;
    const { state } = this;
    const hasChanged = m_breakState.selectedPage !== state;
    m_breakState.selectedPage = state;
    // Masks and counts depend on the state through isPaid and isResting. Ticks that leave the
    // state alone skip this redraw.
    if (hasChanged) this.drawCosts();
    if (state === 'cd') this.updateBreakLeftTime();
    // The time screen has no more use once the wait is over or can be ended for free, so it is
    // closed from here.
    if (state !== 'cd' || this.isEndFree) mmodule.hideModule(ModuleName.SkillBreakTimeModule);
  }

  private updateBreakLeftTime(): void {
    const { m_countTime, m_lblCdDesc } = this.guiComp;
    const { CD_OK_TIP, CD_BATTLE_FAIL_TIP, CD_BATTTLE_FAIL_DESC } = this.mLang.SKILL_BREAK;
    const { breakTime, challengeTime } = this.skillInfo;
    // The rest after a lost fight goes before the time of the break.
    const end = challengeTime || breakTime;
    const timeText = (seconds: number) =>
      challengeTime
        ? CD_BATTLE_FAIL_TIP + mtime.convertSec2HHMMSS(seconds)
        : `<u>${CD_OK_TIP}${mtime.convertSec2HHMMSS(seconds)}</u>`;
    m_countTime.m_noBtnState.selectedPage = yesNo(challengeTime);
    // The rest can't be shortened, so its clock takes no taps, while the clock of a timed break
    // leads to onClickCountdown.
    m_countTime.touchable = !challengeTime;
    // At zero the state is read again, which moves the screen on from waiting without an event
    // from the server.
    countDown(m_countTime.m_lblTime, end, timeText, () => this.updateBreakState());
    // A lost fight has one fixed text. For a timed break the text follows the share left: 1800
    // seconds of a Time of 3600 give 0.5. If Time is 0 or the row is missing, the remaining
    // seconds are divided by themselves, which gives 1 and the text for a break just begun.
    if (challengeTime) m_lblCdDesc.text = CD_BATTTLE_FAIL_DESC;
    else countDown(m_lblCdDesc, end, seconds => progressText(seconds / (this.layerCfg?.Time || seconds)));
  }

  // ---- by items and by waiting ----

  private onClickCost(cost: BreakCostEntry): void {
    const { TIP_CD_ING, TIP_ING } = this.mLang.SKILL_BREAK;
    // A fixed item can be previewed in any state; the checks below concern only a series.
    if (cost.costType === 'item') mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: cost.itemId });
    else if (this.isResting) mpopupUtil.toast(TIP_CD_ING);
    else if (this.isPaid) mpopupUtil.toast(TIP_ING);
    else if (!GameProxy.instance.isWaiting)
      mmodule.showGuiModule(ModuleName.SkillBreakSelectModule, {
        itemTQS: cost,
        closeCallback: () => this.drawCosts(),
      });
  }

  private onClickBreak(): void {
    if (this.isPayable())
      mknightSkillProto.toSkillBreakReq({ ...skillAddress(this.moduleData), itemIdList: getSelItemCost(this.costs) });
  }

  /** Otherwise says what is lacking, or where to get it. */
  private isPayable(): boolean {
    // Fixed items stand first in the list, so a lacking one is reported before any series.
    const short = this.costs.find(cost => cost.selTot < cost.needTot);
    // A series cost gains an itemId once something is picked for it. With 2 of 3 chosen, the
    // source panel of the item picked last opens; with nothing picked so far, one of the toasts
    // below appears.
    if (short?.itemId) BagItemLogic.instance.showSourcePanel(short.itemId);
    else if (short?.costType === 'series') mpopupUtil.toast(short.selInfo.map.size ? '请先选择消耗材料' : NOTHING_FITS);
    return !short;
  }

  private onClickCountdown(): void {
    const { roleUId, slotId, treeId, gridId, skillId } = this.moduleData;
    if (this.isEndFree) this.complete();
    else mmodule.showGuiModule(ModuleName.SkillBreakTimeModule, { roleUId, slotId, treeId, gridId, skillId });
  }

  /**
   * One request serves both a break whose time is up and one that may be ended for free.
   */
  private complete(): void {
    mknightSkillProto.toSkillBreakDoneReq(skillAddress(this.moduleData));
  }

  /**
   * Answers a change of layer for this skill. In the state 'cd' the break has merely begun to
   * wait, so the screen stays open; otherwise the new layer is reached.
   */
  private onLayer(change: SkillLayerChange): void {
    if (!isAbout(this.moduleData, change)) return;
    if (this.state === 'cd') {
      this.updateBreakState();
      // The costs have not been rebuilt since the request, so they still name the items that were
      // chosen for it.
      return reportSkill(this.moduleData, 'BREAK', getSelItemCost(this.costs), change.skill);
    }
    showAnswer(ModuleName.SkillBreakResultModule, change);
    this.module.hide();
  }

  // ---- by a fight ----

  private onClickFight(): void {
    // The quick purchase looks at the fixed items only, and a true result ends the tap there.
    // isPayable then checks the series costs too.
    const layer = this.layerCfg;
    if (layer && !offerQuickBuy(toItemNums(layer.ItemID)) && this.isPayable())
      this.dotoFight(layer, getSelItemCost(this.costs));
  }

  private dotoFight(layer: Row<'skilllayer'>, itemIdList: ItemAttrInfo[]): void {
    // Kept in a constant because the battle's callbacks run after this screen has been hidden,
    // when the binder's own data should not be relied on.
    const place = this.moduleData;
    const { RoleStar, isNeedAwake, MissionID: missionId } = layer;
    const { ROLE_LAYER_LESS, ROLE_LAYER_AWAKE } = this.mLang.SKILL_BREAK;
    const { roleUId, roleId, level, breakLv, potential, quality, fight } = muser.myData.getRoleInfoByRoleUId(
      place.roleUId,
    )!;
    // Both demands on the hero are checked before the screen hides, so a refusal leaves the player
    // where they were, with the choices intact.
    if (breakLv < RoleStar)
      return mpopupUtil.toast(
        mstring.replaceString(ROLE_LAYER_LESS, KnightStageCfg.getKnightStageCfg(RoleStar)?.LayerName),
      );
    if (isNeedAwake && potential !== 1) return mpopupUtil.toast(ROLE_LAYER_AWAKE);
    this.module.hide();

    const fightType = mbattleConst.FIGHT_TYPE.KNIGHT_SKILL_BREAK;
    const infos = [{ pos: HERO_PLACE, roleUId, roleId, level, breakLv, potential, quality }];
    const record = {
      battle_type: '技能突破',
      stage_chapter: String(roleId),
      stage_id: '',
      mission_id: String(missionId),
    };
    // The same record is completed with the result in battleEndFunc, so start and finish carry
    // equal mission data.
    mthinkUtil.battleStart(record);
    BattleLogic.instance.doBattle(
      {
        fightType,
        missionId,
        fid: mbattleConst.FIGHT_TYPE_2_FID[fightType],
        subFid: mcommonConst.DEF_SUB_FID,
        fightMode: mbattleConst.FIGHT_MODE.EDITOR,
        maxRole: 1 + MissionCfg.getAssistantCfg(missionId).length,
        limitRoles: [roleId],
        myTeams: { teamIdxList: [0], teams: [{ infos, power: fight }] },
      },
      {
        // The chosen items travel with the request for the fight, and nothing is sent on the tap
        // itself. The list was made before the screen closed.
        battleReqFunc: () => mknightSkillProto.toBreakFightReq({ ...skillAddress(place), itemIdList }),
        battleEndFunc(win) {
          // A skill that has broken through has no break left to show.
          const isDue = KnightSkillLogic.instance.isRoleSkillStateBreak(roleUId, place.skillId);
          (isDue ? KnightSkillUIUtil.showSkillBreak : KnightSkillUIUtil.showSkillDetail)(
            roleId,
            place.slotId,
            place.skillId,
          );
          mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' });
          // Puts the common music back after the fight.
          AudioLogic.instance.playById(SoundId.BGM_COMMON, true, true);
        },
      },
    );
  }
}

function progressText(shareLeft: number): string {
  const { SKILL_BREAK_CD_DESC1: BEGUN, SKILL_BREAK_CD_DESC2: HALFWAY, SKILL_BREAK_CD_DESC3: NEARLY_DONE } = GLOBAL_ID;
  // The upper bound belongs to the first text and the lower one to the last: 0.8 counts as begun,
  // 0.5 as halfway and 0.3 as nearly done.
  const id = shareLeft >= LEFT.BEGUN ? BEGUN : shareLeft > LEFT.NEARLY_DONE ? HALFWAY : NEARLY_DONE;
  return String(CommonCfg.getGlobalId(id)?.Value ?? '');
}
