/*
 * Keeps the client's picture of the nightly knockout and passes server replies on as events.
 * Replies that are read again later (standing, groups, cheer totals) are stored before anyone is
 * told, so listeners find the new state in place. Phase and group are worked out at each call from
 * the stored standing, the clock and the config tables. Until the first standing has arrived, the
 * phase and the player's own group are undefined.
 */
import { fClass, fSingle, FSingleBase, mlang, mtime, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { replayOf } from '#src/game/features/record/BattleRecUIUtil';
import { showAnswer } from '#src/game/shell/showAnswer';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type {
  PeakEnrollSC,
  PeakFightProgressSC,
  PeakGroupInfo,
  PeakHistoryRankSC,
  PeakInfoSC,
  PeakPostBannerSC,
  PeakScheduleInfo,
  PeakStatisticsInfoSC,
} from '#src/gen/messages';
import { PeakCfg } from './PeakCfg';
import { mpeakConst } from './PeakConst';
import { mpeakEvent } from './PeakEvent';

const { BANNER_STATUS, ENROLL_STATUS, PEAK_CONST, PEAK_OPEN_STATE } = mpeakConst;

interface Placement {
  /** 0 for a rank that no group admits. */
  gruopId: number;
  /**
   * For a rank without a group this is a text from the language table, so it can be shown either
   * way.
   */
  gruopName: string;
}

/** The nightly knockout: its phase, the player's group and the times of the stages. */
@fSingle
@fClass('PeakLogic')
export class PeakLogic extends FSingleBase {
  peakEnrollData: PeakEnrollSC | null = null;
  peakCheerInfo: PeakStatisticsInfoSC | null = null;
  private groups: PeakGroupInfo[] = [];
  /**
   * Read once, when the single instance is built: a config row that is missing then leaves an
   * empty list for good.
   */
  private readonly betGrades = PeakCfg.numbers(PEAK_CONST.STAKE_GRADE);
  private readonly dropRewards = PeakCfg.numbers(PEAK_CONST.REWARD_SHOW);

  static override get instance(): PeakLogic {
    return this.single();
  }

  enrollRes(reply: PeakEnrollSC): void {
    this.peakEnrollData = reply;
    this.dispatchEventWith(mpeakEvent.PEAK_ENROLL, reply);
  }

  onGetHistoryData(reply: PeakHistoryRankSC): void {
    this.dispatchEventWith(mpeakEvent.PEAK_HISTORY, reply);
  }

  updateInfo(reply: PeakInfoSC): void {
    this.groups = reply.groupInfos;
    this.dispatchEventWith(mpeakEvent.UPDATE_EVENT.UPDATE_PEAK_INFO, reply);
  }

  /**
   * Searches the groups of the latest info reply. If an id occurs twice the last entry counts; the
   * result is null for an unknown group or stage, and before the first reply.
   */
  getDetailInfo(groupId: number, scheduleId: number): PeakScheduleInfo | null {
    const group = this.groups.findLast(one => one.groupId === groupId);
    return group?.schedule.findLast(one => one.scheduleId === scheduleId) ?? null;
  }

  onCheerInfoRes(reply: PeakStatisticsInfoSC): void {
    mtrace.log('助威数据返回');
    // Stored before the screen is called up, because no data is handed over with the call.
    this.peakCheerInfo = reply;
    showAnswer(ModuleName.PeakCheerStatisticsModule);
  }

  onPeakPostBannerRes({ status, playerInfos }: PeakPostBannerSC): void {
    if (status === BANNER_STATUS.FIRST_LOGIN) mpopupUtil.showPop(ModuleName.PeakPreviousNoticeModule, { playerInfos });
    else {
      // The end is fixed now, while isOn compares the clock with it at each call and so turns
      // false once the contest is over. Without a config row the end is 0 and isOn is false from
      // the start.
      const end = this.getActivityTime('end');
      const isOn = () => mtime.getTime() < end;
      mpopupUtil.showPop(ModuleName.PeakCurrentNoticeModule, null, null, POPUP_ZINDEX.ORDINARY, isOn);
    }
  }

  onReplayFightBack({ fightInfo, battleInfo }: PeakFightProgressSC): void {
    // A late answer must not start a battle over a screen that did not ask for it.
    if (!GameProxy.instance.isAskerOnTop) return;
    const replay = replayOf(fightInfo, mbattleConst.FIGHT_TYPE.PEAK_RECORD);
    // Without an end callback the town would open.
    BattleLogic.instance.doBattle({ ...replay, missionId: 0, extData: battleInfo }, { battleEndFunc: () => {} });
  }

  /** A `PEAK_OPEN_STATE`; none before the server has told the standing. */
  getActivityState(): number | undefined {
    if (!this.peakEnrollData) return undefined;
    const { status, waitTime } = this.peakEnrollData;
    // STARTED covers two phases, parted by waitTime: with a waitTime of 1000, a clock of 999 gives
    // READYING and 1000 gives OPENED.
    if (status === ENROLL_STATUS.STARTED && mtime.getTime() < waitTime) return PEAK_OPEN_STATE.READYING;
    if (status === ENROLL_STATUS.WAITING) return PEAK_OPEN_STATE.UNBEGIN;
    return status === ENROLL_STATUS.ENDED ? PEAK_OPEN_STATE.END : PEAK_OPEN_STATE.OPENED;
  }

  /** Of today's contest. */
  getActivityTime(which: 'start' | 'end'): number {
    const row = ActivityLimitCfg.getActivityLimitCfg(mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_301);
    // The spread passes a copy of the config's times and turns a missing row into an empty list. A
    // missing date ends up as 0.
    const hours = mtime.timesToDate([...(row?.OpenTime ?? [])]);
    return Number((which === 'start' ? hours?.startDate : hours?.endDate) ?? 0);
  }

  getGroupByRank(rank: number): Placement {
    // Takes the first row whose Eligibility is not below the rank, so the rows must run from the
    // best group down. With limits of 32 and 96, rank 32 falls to the first and 33 to a later one.
    // A rank of 0 or less would pass the first limit, hence the check for it.
    const row = Object.values(PeakCfg.getGroupCfg() ?? {}).find(({ Eligibility }) => rank > 0 && rank <= Eligibility);
    return { gruopId: row?.Group ?? 0, gruopName: row?.Name ?? mlang.text(mpeakConst.LANG_KEY).GROUP_DEC_NO_SELECTED };
  }

  /** How many of the ranked players the groups admit. */
  get seats(): number {
    // The leading 0 is the answer for an empty table, where Math.max alone would give -Infinity.
    return Math.max(0, ...Object.values(PeakCfg.getGroupCfg() ?? {}).map(({ Eligibility }) => Eligibility));
  }

  isBeSlelected(rank: number): boolean {
    return this.getGroupByRank(rank).gruopId > 0;
  }

  getMyGruop(): Placement | undefined {
    if (this.peakEnrollData) return this.getGroupByRank(this.peakEnrollData.curRank);
    mtrace.error('_peakEnrollData is null at PeakLogic func getMyGruop');
    return undefined;
  }

  /** The stakes in ingots; the first is the free cheer. */
  getBetGrades(): readonly number[] {
    return this.betGrades;
  }
  /** Item ids, for the invitation. */
  getDropRewards(): readonly number[] {
    return this.dropRewards;
  }
}
