/*
 * Shows a tab for each configured sprint and, for the selected one, its prizes, the player's
 * standing and the next target. showRewardList is where the paths meet: it selects through choose,
 * draws the prizes from config at once and requests the standing, which showRankInfo fills in when
 * the rank event arrives. The selected position and the rank info belong together, so choose
 * changes the one and drops the other. Tab states follow from the server's day number, and a
 * finished countdown draws the screen again.
 */
import { countDown, fClass, FViewBinder, mlang, mmodule, mtime, type OpenData } from '#src/framework';
import { WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { activityOf } from '#src/game/bases/offerViews';
import { DAY_SECONDS } from '#src/game/config/DAY_SECONDS';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RankCfg } from '#src/game/features/rank/RankCfg';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { setRed } from '#src/game/widgets/setRed';
import { type ActivitySpurtRewardItemGui, ActivitySpurtUIGui, type ActSpurtToggleGui } from '#src/gen/gui/Activity';
import type { ActivityInfo, RankInfoSC } from '#src/gen/messages';
import { ActivityCfg } from '../../ActivityCfg';
import { mactivityConst } from '../../ActivityConst';
import { ActivityLogic } from '../../ActivityLogic';
import { mactivityType } from '../../ActivityType';
import { ActiviyEvent } from '../../ActiviyEvent';
import { ActSpurtLogic } from '../../ActSpurtLogic';
import { mactSpurtProto } from '../../ActSpurtProto';
import { scoreText, targetText } from './spurtTexts';

/**
 * Also used as page numbers of a tab's state button.
 */
const { LOCK, SPURT, OVER } = mactivityType.ActSpurtToggleState;
const MEDALS = 3;

const spurts = (): ActSpurtLogic => ActSpurtLogic.instance;

/** The sprints: a tab for each, its prizes by rank, and the player's own place and next target. */
@fClass('ActivitySpurtModule')
export class ActivitySpurtModule extends CompPanelUIBase<ActivitySpurtUIGui, OpenData<'ActivitySpurtModule'>> {
  override guiCls = ActivitySpurtUIGui;
  override binderCls = ActivitySpurtBinder;
  override depLogic = ActivityLogic;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivitySpurtBinder')
class ActivitySpurtBinder extends FViewBinder<ActivitySpurtModule> {
  private _spurtRankCfg: readonly Row<'ranksprint'>[] = [];
  /**
   * Keyed by SprintID, as against _index, which is a position in _spurtRankCfg.
   */
  private _rewardCfg = new Map<number, readonly Row<'ranksprint_reward'>[]>();
  private _rewardData: readonly Row<'ranksprint_reward'>[] = [];
  private _index = 0;
  /** Of the selected sprint. */
  private _curRankInfo: RankInfoSC | null = null;

  /**
   * Usable once initViews has loaded the table, and as long as _index lies within it.
   */
  private get sprint(): Row<'ranksprint'> {
    return this._spurtRankCfg[this._index]!;
  }
  private get _spurtId(): number {
    return this.sprint.SprintID;
  }
  private get activity(): ActivityInfo | null {
    return activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_1801);
  }

  override initViews(): void {
    const { m_listToggle, m_listReward } = this.guiComp;
    this._spurtRankCfg = ActivityCfg.getSpurtRank();
    this._rewardCfg = ActivityCfg.getSpurtReward();
    m_listToggle.itemRenderer = (i, tab) => this.onRenderToggle(i, tab);
    m_listReward.itemRenderer = (i, row) => drawPrize(this._rewardData[i]!, row);
    m_listReward.setVirtual();
  }

  override addEvents(): void {
    const { m_listToggle, m_helperBtn, m_bottomPanel } = this.guiComp;
    m_listToggle.onClickItem(i => this.onClickToggle(i));
    m_helperBtn.onClick(() => this.onHelp());
    m_bottomPanel.m_btnRank.onClick(() => this.onRank());
    m_bottomPanel.m_btnLook.onClick(() => this.onLook());
    this.listen(RankLogic.instance, mrankEvent.RANK_IDLIST_UPDATE, this.showRankInfo);
    this.listen(spurts(), ActiviyEvent.ACTIVITY_SPURT_UPDATE, this.updateView);
    this.listen(spurts(), ActiviyEvent.ACTIVITY_SPURT_UPDATE_REDDOT, this.updateRedDot);
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CLOSE, id => {
      if (id === this.activity?.id) this.module.hide();
    });
  }

  override update(): void {
    const { m_head, m_txtMyName } = this.guiComp.m_bottomPanel;
    mplayerUtil.setCircleHeadbyPersonal(m_head);
    m_txtMyName.text = muser.myData.attrInfo.playerName;
    const { jump, spurtId } = this.moduleData;
    if (jump) this.choose(this._spurtRankCfg.findIndex(({ SprintID }) => SprintID === spurtId));
    this.updateView();
  }

  /**
   * Draws again on return, since the day or the standing may have moved on while the screen was
   * covered.
   */
  override onBeVisible(): void {
    this.updateView();
  }

  /**
   * The full redraw: besides tabs and prizes it restarts the activity's countdown and asks for the
   * sprint info. It also runs when a tab's countdown ends.
   */
  private updateView(): void {
    const { activity } = this;
    countDown(this.guiComp.m_txtTime, activity?.endTime ?? 0, mtime.ZDHMS);
    this.refreshToggle();
    this.showRewardList(this._index);
    if (activity) mactSpurtProto.toGetSprintRankInfoReq(activity.id);
  }

  /**
   * The lighter redraw for red dots. It leaves the countdown and the sprint info request out,
   * though showRewardList still asks for the standing.
   */
  private updateRedDot(): void {
    this.refreshToggle();
    this.showRewardList(this._index);
  }

  // ---- tabs ----

  private refreshToggle(): void {
    // Assigning the length is how the tabs get drawn again; onRenderToggle works out the state of
    // each.
    this.guiComp.m_listToggle.numItems = this._spurtRankCfg.length;
  }

  private onRenderToggle(position: number, tab: ActSpurtToggleGui): void {
    const { SprintID, Name, OpenDay, SprintDays } = this._spurtRankCfg[position]!;
    const days = DayDataUpLogic.instance;
    const day = days.getServerStartDay();
    const endDay = OpenDay + SprintDays;
    // The end day is exclusive. With OpenDay 3 and SprintDays 2, endDay is 5: days 1 and 2 are
    // LOCK, 3 and 4 are SPURT, and day 5 onwards is OVER.
    const state = day < OpenDay ? LOCK : day < endDay ? SPURT : OVER;
    tab.title = Name;
    tab.m_isDefUnlock.selectedIndex = Number(state === LOCK);
    // The dot needs a sprint that is open as well as a reward to collect.
    setRed(tab, spurts().spurtIsOpen(SprintID) && spurts().hasRewardCanRecive(SprintID));
    tab.m_stateBtn.selectedIndex = state;
    // Counts to the start of the given day and then redraws the screen, so a tab passes from LOCK
    // to SPURT to OVER while the player watches.
    const countTo = (nextDay: number, textOf: (seconds: number) => string) =>
      countDown(tab.m_txtTime, days.startOfDay(nextDay), textOf, () => this.updateView());
    if (state === LOCK) countTo(OpenDay, daysAheadText);
    else if (state === SPURT) countTo(endDay, timeLeftText);
    else tab.m_txtTime.text = '[color=#4c2908]已结束[/color]';
  }

  private onClickToggle(position: number): void {
    if (position === this._index) return;
    const isOpen = spurts().spurtIsOpen(this._spurtRankCfg[position]!.SprintID);
    if (!isOpen) mpopupUtil.toast(mlang.text('ACTIVITY').NOT_OPEN);
    // A sprint that is not open gets a message, and the earlier one is drawn again, which puts the
    // selection marks back on its tab.
    this.showRewardList(isOpen ? position : this._index);
  }

  // ---- the selected sprint ----

  /** The standing in another sprint goes at once; the answer brings that of the new one. */
  private choose(position: number): void {
    if (position === this._index) return;
    const { m_listReward, m_bottomPanel: panel } = this.guiComp;
    this._index = position;
    // Cleared in the same step as the index changes, because onLook hands both on: an old standing
    // with a new index would mix two sprints.
    this._curRankInfo = null;
    m_listReward.reset();
    panel.m_txtMyRank.text = panel.m_txtTarget.text = panel.m_txtTravelId.text = '';
    panel.m_listTargetReward.numItems = 0;
  }

  private showRewardList(position: number): void {
    const { m_listReward, m_listToggle, m_bottomPanel } = this.guiComp;
    // Comes first, since sprint and everything read from it below depend on the index. For the
    // sprint already selected it changes nothing, and the standing on show stays until a new one
    // arrives.
    this.choose(position);
    const { activity, sprint } = this;
    this._rewardData = this._rewardCfg.get(sprint.SprintID) ?? [];
    m_listReward.numItems = this._rewardData.length;
    m_bottomPanel.m_btnLook.setRed(spurts().hasRewardCanRecive(sprint.SprintID));
    // A finished sprint is asked for by its SprintID, a running one through the rank board that it
    // uses.
    if (activity && spurts().spurtIsOver(sprint.SprintID))
      mactSpurtProto.toGetSpurtRankReq(activity.id, sprint.SprintID);
    else mrankProto.toRankIdListReq(sprint.RankID);
    // Marked on every call and not in choose, which returns early when the position is unchanged
    // and would leave a first drawing unmarked.
    (m_listToggle.children as ActSpurtToggleGui[]).forEach((tab, i) => {
      tab.m_stateSelected.selectedPage = i === position ? 'selected' : 'unselected';
    });
  }

  private showRankInfo(rankInfo: RankInfoSC): void {
    const { SprintID, RankID, Name } = this.sprint;
    // The event may bring another board than the one shown, such as a late answer for the tab just
    // left. Dropping it keeps that standing out of this sprint's panel.
    if (rankInfo.rankId !== RankID) return;
    this._curRankInfo = rankInfo;
    const panel = this.guiComp.m_bottomPanel;
    // If nothing can be decoded, rank and score are 0 and the player reads as unranked.
    const { rank = 0, score = 0 } = RankLogic.instance.decodeInfoByRankId(RankID, rankInfo.myRank) ?? {};
    const [rate, index] = spurts().getCurrRankRate(SprintID, score);
    panel.m_txtMyRank.text = rank > 0 ? String(rank) : '未上榜';
    if (rate > 0) panel.m_txtTarget.text = targetText(SprintID, score, rate);
    // The index from getCurrRankRate is a position in this sprint's own target table, so the
    // reward belongs to the same target as the rate.
    const _targetReward = toItemNums(ActivityCfg.getSpurtRate().get(SprintID)?.[index]?.Reward);
    listSmallItems(panel.m_listTargetReward, _targetReward);
    // The first two characters of the sprint's name serve as the label of the score.
    panel.m_txtTravelId.text = Name.slice(0, 2) + scoreText(SprintID, score);
  }

  private onRank(): void {
    const { RankID: rankId } = this.sprint;
    const board = RankCfg.getRankCfgById(rankId);
    // An unknown or locked board opens nothing.
    if (board && UnlockLogic.instance.isUnlockByCfg(board, true))
      mmodule.showGuiModule(ModuleName.ActivitySpurtRankModule, { rankId, noPreNext: true });
  }

  private onLook(): void {
    const { activity, _curRankInfo: rankInfo, _index: index } = this;
    // Between choosing a sprint and receiving its standing there is nothing to hand on, so a press
    // has no effect.
    if (!activity || !rankInfo) return;
    const spurtId = this._spurtId;
    const targetList = ActivityCfg.getSpurtRate().get(spurtId) ?? [];
    const data = { targetList, actId: activity.id, spurtId, rankInfo, index };
    mmodule.showGuiModule(ModuleName.ActivitySpurtTargetModule, data);
  }

  private onHelp(): void {
    mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: this.sprint.Desc, isCenter: false });
  }
}

/** Started days count: the end of one sprint is the start of another. */
const daysTo = (seconds: number): string => `${Math.ceil(seconds / DAY_SECONDS)}天`;

/**
 * Part of a day counts as a whole one: a day and a half reads as 2 days.
 */
const daysAheadText = (seconds: number): string => `[color=#595247]${daysTo(seconds)}后开始[/color]`;

/**
 * More than a day is told in whole days; at exactly one day the text changes to the finer time
 * format.
 */
const timeLeftText = (seconds: number): string =>
  seconds > DAY_SECONDS
    ? `[color=#336633]${daysTo(seconds)}[/color][color=#664414]后结束[/color]`
    : `[color=#336633]${mtime.conversionTime(seconds, mtime.ZDHMS, false)}[/color]`;

function drawPrize({ RankingRange, Reward }: Row<'ranksprint_reward'>, row: ActivitySpurtRewardItemGui): void {
  // A range with one number ends where it starts: [2] reads as "2".
  const [from = 0, to = from] = RankingRange;
  row.m_txtRank.text = from === to ? String(from) : `${from}-${to}`;
  // Medal pages are for single ranks from 1 to 3: [2] gives page 1. A span such as [4, 10] reads
  // as "4-10" and takes page 3, the one without a medal, as does a single rank below third.
  row.m_rank.selectedIndex = from === to && from >= 1 && from <= MEDALS ? from - 1 : MEDALS;
  listSmallItems(row.m_listReward, toItemNums(Reward));
}
