import { fClass, fSingle, FSingleBase, FutureTimeManager, mlang, mstring, mtime } from '#src/framework';
import type { List } from '#src/gen/tables';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import type { Row } from '#src/game/config/GameCfg';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mactivityConst } from './ActivityConst';
import { ActivityLimitCfg } from './ActivityLimitCfg';

const { SIGN, PRE, OPEN, FINISH } = mactivityConst.ACT_LIMIT_STATE;
const { ACTIVITY_BANNER_ENTERTYPE, ACTIVITY_LIMIT_ID, ACTIVITY_LIMIT_TIP, ACTIVITY_LIMIT_TYPE } = mactivityConst;

type LimitRow = Row<'activity_limit'> | Row<'activity_banquet'>;

export interface ActivityLimitState {
  activityId: number;
  state: string;
  /** The player has signed up. */
  isSign: boolean;
}

/** Events that open at certain hours of every day. */
@fSingle
@fClass('ActivityLimitLogic')
export class ActivityLimitLogic extends FSingleBase {
  private _activityLimitConfig: LimitRow[] | null = null;
  private readonly _lobbyActivityLimit = new Map<number, ActivityLimitState>();
  private _isInOtherModule = false;

  static override get instance(): ActivityLimitLogic {
    return this.single();
  }

  /** An event's parts come after all events. */
  getActivityLimitCfg(): readonly LimitRow[] {
    if (this._activityLimitConfig) return this._activityLimitConfig;
    const rows = ActivityLimitCfg.getCfgSrc('activity_limit') ?? [];
    return (this._activityLimitConfig = [...rows, ...rows.flatMap(row => this.partsOf(row))]);
  }
  private partsOf({ ChildActivityType, ChildActivity }: LimitRow): List<LimitRow> {
    return (ChildActivityType && ActivityLimitCfg.getCfgSrc(ChildActivity as 'activity_banquet')) || [];
  }

  /** Those that are open, or soon will be. */
  getLobbyActivityLimit(): ActivityLimitState[] {
    return [...this._lobbyActivityLimit.values()]
      .filter(({ state }) => state === PRE || state === OPEN)
      .sort((a, b) => a.activityId - b.activityId);
  }

  updateActivityLimitSign(activityId: number, isSign: boolean): void {
    this._lobbyActivityLimit.set(activityId, {
      activityId,
      state: this._lobbyActivityLimit.get(activityId)?.state ?? SIGN,
      isSign,
    });
  }

  /** The player was taken to an event's screen instead of being asked. */
  _getIsInOtherModule(): boolean {
    return this._isInOtherModule;
  }

  // ---- today ----

  /** Today's window of an event: kind 1 is the time of its announcement, 2 and 3 its open hours. */
  _getActivityTime(
    activityId: number,
    kind: number,
  ): { startStamp: number; endStamp: number; isOpening: boolean } | null {
    const row = this.getActivityLimitCfg().find(({ ActivityID }) => ActivityID === activityId);
    const times = (kind === 1 ? row?.PreTime : row?.OpenTime) ?? [];
    const window = today(times);
    return window && { startStamp: window.start, endStamp: window.end, isOpening: isNow(times) };
  }

  _initActivityLimitTime(): void {
    FutureTimeManager.stopByTarget(this);
    for (const row of this.getActivityLimitCfg()) {
      this.setState(row, PRE);
      this.setState(row, OPEN);
    }
  }

  /** Now, or later today. */
  private setState(row: LimitRow, state: string): void {
    const window = today(state === PRE ? row.PreTime : row.OpenTime);
    const now = mtime.getTime();
    if (!window || now >= window.end) return;
    const begin = () => {
      this.enter(row.ActivityID, state);
      if (state === OPEN) this._activityLimitAlert(row);
    };
    if (now > window.start) begin();
    else this.at(window.start, begin);
    if (state === OPEN) this.at(window.end, () => this.enter(row.ActivityID, FINISH));
  }

  private at(time: number, run: () => void): void {
    FutureTimeManager.time(this, time, run);
  }

  private enter(activityId: number, state: string): void {
    this._lobbyActivityLimit.set(activityId, { activityId, state, isSign: false });
    this.dispatchEventWith(mcommonEvent.ACT_LIMIT_REFRESH);
  }

  // ---- the way in ----

  /** Calls the player to an event that has opened; a diner is taken there at once. */
  private _activityLimitAlert(row: LimitRow): void {
    const screen = ACTIVITY_LIMIT_TIP[row.ActivityType];
    if (!screen || (row.NeedClub && !muser.myData.checkIsInJunto())) return;
    this.timer.scheduleOnce(this, () => {
      const isPartOpen = row.ChildActivity && this.partsOf(row).some(part => isNow(part.OpenTime));
      if (GuideLogic.instance.isGuideIng() || isPartOpen) return;
      const go = () => this.showModuleByActivityLimitData(row);
      if (
        row.ActivityType === ACTIVITY_LIMIT_TYPE.ACTIVITY_LIMIT_TYPE_201 &&
        JuntoLogic.instance.getDinnerState() === 1
      ) {
        this._isInOtherModule = true;
        return go();
      }
      const msg = mstring.replaceString(mlang.text('ACTIVITY').OPEN_GO, row.Name);
      mpopupUtil.showPop(screen, { msg, yesFunc: go }, null, POPUP_ZINDEX.ORDINARY, () => isNow(row.OpenTime));
    });
  }

  showModuleByActivityLimitData({
    ActivityID,
    ActivityPanel,
    SignPanel,
    SignTime,
    PreTime,
    OpenTime,
    EnterType,
  }: LimitRow): void {
    if (EnterType === ACTIVITY_BANNER_ENTERTYPE.ONE && !isNow(PreTime) && !isNow(OpenTime))
      return mpopupUtil.toast(mlang.text('ACTIVITY').NOT_OPEN);
    const data = ActivityID === ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_101 ? { activityId: ActivityID } : {};
    munlockUIUtil.showGuiModuleByFunctionId(isNow(SignTime) ? SignPanel : ActivityPanel, data);
  }
}

function isNow(times: string | readonly string[]): boolean {
  const window = today(times);
  const now = mtime.getTime();
  return !!window && window.start <= now && now <= window.end;
}

/** A window of hours, on this day. */
function today(times: string | readonly string[]): { start: number; end: number } | null {
  const { startDate, endDate } = mtime.timesToDate([times].flat().filter(Boolean)) ?? {};
  return startDate && endDate ? { start: startDate.getTime(), end: endDate.getTime() } : null;
}
