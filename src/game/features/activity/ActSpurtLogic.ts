import { fClass, fSingle, FSingleBase, mtime } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { lastTimes } from '#src/game/player/lastTimes';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type {
  RankSprintInfoSC,
  RankSprintProgressInfo,
  RankSprintRankSC,
  RankSprintRewardSC,
  RankSprintTop3SC,
} from '#src/gen/messages';
import { ActivityCfg } from './ActivityCfg';
import { mactivityConst } from './ActivityConst';
import { ActivityLogic } from './ActivityLogic';
import { ActiviyEvent } from './ActiviyEvent';
import { mactSpurtConst } from './ActSpurtConst';
import { mactSpurtProto } from './ActSpurtProto';

const { ACTIVITY_1801 } = mactivityConst.ACTIVITY_TYPE;
const { TOP3_NOT_OPEN_AGAIN } = mactSpurtConst;
const NONE = -1;

const serverDay = (): number => DayDataUpLogic.instance.getServerStartDay();
const lastDay = ({ OpenDay, SprintDays }: Row<'ranksprint'>): number => OpenDay + SprintDays - 1;

/** Sprints: leaderboard contests in a server's first days. */
@fSingle
@fClass('ActSpurtLogic')
export class ActSpurtLogic extends FSingleBase {
  /** By sprint, the targets that are reached; one with the count 0 is not claimed yet. */
  readonly mapRankSprintInfo = new Map<number, RankSprintProgressInfo[]>();
  /** The board of the sprint whose winners were last asked for. */
  private _rankId = NONE;

  static override get instance(): ActSpurtLogic {
    return this.single();
  }

  // ---- what the server tells ----

  onGetSprintRankInfo({ infos }: RankSprintInfoSC): void {
    for (const sprint of infos) this.mapRankSprintInfo.set(sprint.sprintId, sprint.infos);
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_SPURT_UPDATE_REDDOT);
  }

  onGetSprintReward({ sprintId, progressIds }: RankSprintRewardSC): void {
    const entries = this.mapRankSprintInfo.get(sprintId) ?? [];
    for (const rateRewardId of progressIds) {
      const entry = entries.find(one => one.rateRewardId === rateRewardId);
      if (entry) entry.count = 1;
      else entries.push({ rateRewardId, count: 1 });
    }
    this.mapRankSprintInfo.set(sprintId, entries);
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_SPURT_UPDATE);
  }

  onGetSprintRankTop3({ sprintId, ranks }: RankSprintTop3SC): void {
    const cfg = this.getSpurtCfgById(sprintId);
    if (!cfg) return;
    const data = { rankId: this._rankId, rank3Info: ranks, cfg };
    mpopupUtil.showPop(ModuleName.ActivitySpurtTop3Module, data, null, POPUP_ZINDEX.LOWER);
  }

  onGetSprintRank({ rankInfo }: RankSprintRankSC): void {
    RankLogic.instance.setRankIdListInfo(rankInfo);
  }

  // ---- one sprint ----

  getSpurtCfgById(sprintId: number): Row<'ranksprint'> | undefined {
    return ActivityCfg.getSpurtRank().find(({ SprintID }) => SprintID === sprintId);
  }

  spurtIsOpen(sprintId: number): boolean {
    const row = this.getSpurtCfgById(sprintId);
    return !!row && serverDay() >= row.OpenDay;
  }

  spurtIsOver(sprintId: number): boolean {
    const row = this.getSpurtCfgById(sprintId);
    return !!row && serverDay() > lastDay(row);
  }

  hasRewardCanRecive(sprintId: number): boolean {
    return !!this.mapRankSprintInfo.get(sprintId)?.some(({ count }) => count === 0);
  }

  /** The first target above the score and its position; the last one once all are reached. */
  getCurrRankRate(sprintId: number, score: number): [rate: number, index: number] {
    const targets = ActivityCfg.getSpurtRate().get(sprintId) ?? [];
    const ahead = targets.findIndex(({ Rate }) => Rate > score);
    const index = ahead < 0 ? targets.length - 1 : ahead;
    return [targets[index]?.Rate ?? 0, index];
  }

  // ---- the winners ----

  /** Once a day, while a sprint's winners are on show. */
  showTop3(): void {
    if (this.checkTop3NotOpenAgain()) return;
    lastTimes.note(TOP3_NOT_OPEN_AGAIN);
    if (serverDay() > (ActivityCfg.getActivityCfg(ACTIVITY_1801, 1)?.ActivityDay ?? 0)) return;
    const activity = ActivityLogic.instance.getActivityInfoByBusinessId(ACTIVITY_1801);
    if (!activity) return;
    const sprintId = this.getTop3SpurtId();
    if (sprintId !== NONE) mactSpurtProto.toGetSprintRankTop3Req(activity.id, sprintId);
  }

  /** Whether `showTop3` has already looked today. */
  checkTop3NotOpenAgain(): boolean {
    return !mtime.isDiffDayNow(lastTimes.get(TOP3_NOT_OPEN_AGAIN));
  }

  /** From a sprint's last day on; of several, the latest. Its board is kept for the answer. */
  getTop3SpurtId(): number {
    const day = serverDay();
    const row = ActivityCfg.getSpurtRank().findLast(one => lastDay(one) <= day && day <= lastDay(one) + one.ShowDays);
    if (row) this._rankId = row.RankID;
    return row?.SprintID ?? NONE;
  }
}
