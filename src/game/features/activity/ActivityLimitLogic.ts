import {
  EventManager,
  fClass,
  fSingle,
  FSingleBase,
  FutureTimeManager,
  mlang,
  mmodule,
  ModuleEvent,
  ModuleManager,
  mstring,
  mtime,
  mtrace,
} from '#src/framework';
import type { List } from '#src/gen/tables';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { lastTimes } from '#src/game/player/lastTimes';
import { muser } from '#src/game/player/UserData';
import type { AlertData } from '#src/game/shell/alerts/AlertLogic';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { LIMIT_WINDOW, mactivityConst } from './ActivityConst';
import { ActivityLimitCfg } from './ActivityLimitCfg';

const { SIGN, PRE, OPEN, FINISH } = mactivityConst.ACT_LIMIT_STATE;
const { ACTIVITY_BANNER_ENTERTYPE, ACTIVITY_LIMIT_ID, ACTIVITY_LIMIT_TIP, ACTIVITY_LIMIT_TYPE } = mactivityConst;
const { WORLD_BOSS, WORLD_BOSS_SNATCH, PEAK_RECORD } = mbattleConst.FIGHT_TYPE;
/** These fights belong to an event, so the player needs no invitation after them. */
const EVENT_FIGHTS: readonly number[] = [WORLD_BOSS, WORLD_BOSS_SNATCH, PEAK_RECORD];
const AT_DINNER = 1;

type LimitRow = Row<'activity_limit'> | Row<'activity_banquet'>;
type Times = string | readonly string[];

interface TimeWindow {
  startStamp: number;
  endStamp: number;
}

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
  private _hasJumpAfterBattle = false;

  static override get instance(): ActivityLimitLogic {
    return this.single();
  }

  constructor() {
    super();
    this.listen(EventManager.instance, mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, this._checkActivityLimitOpening);
    this.listen(ModuleManager.instance, ModuleEvent.MODULE_ON_SHOW, this.noteAnswer);
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, this.onNewDay);
  }

  // ---- the rows ----

  /** The child events come after all others. */
  getActivityLimitCfg(): readonly LimitRow[] {
    if (this._activityLimitConfig) return this._activityLimitConfig;
    const rows = ActivityLimitCfg.getCfgSrc('activity_limit') ?? [];
    return (this._activityLimitConfig = [...rows, ...rows.flatMap(row => this.childrenOf(row))]);
  }

  getActivityLimitChildCfg(table: string): List<LimitRow> {
    return ActivityLimitCfg.getCfgSrc(table as 'activity_banquet') ?? [];
  }

  private childrenOf({ ChildActivityType, ChildActivity }: LimitRow): List<LimitRow> {
    return ChildActivityType ? this.getActivityLimitChildCfg(ChildActivity) : [];
  }

  getActivityLimitByType(type: number): LimitRow[] {
    return this.getActivityLimitCfg().filter(({ ActivityType }) => ActivityType === type);
  }

  /** Today's window of an event, or of one of its children. `kind` is a `LIMIT_WINDOW`. */
  _getActivityTime(
    activityId: number,
    kind: number,
    isChild = false,
    childId?: number,
  ): (TimeWindow & { isOpening: boolean }) | null {
    if (isChild && !childId) {
      mtrace.log('未传 子活动ID');
      return null;
    }
    const event = this.getActivityLimitCfg().find(({ ActivityID }) => ActivityID === activityId);
    const row = event && isChild ? this.childrenOf(event).find(({ ActivityID }) => ActivityID === childId) : event;
    const times = (kind === LIMIT_WINDOW.NOTICE ? row?.PreTime : row?.OpenTime) ?? [];
    const window = today(times);
    return window && { ...window, isOpening: isWithin(times) };
  }

  // ---- the states ----

  /** Those that are open, or soon will be. */
  getLobbyActivityLimit(): ActivityLimitState[] {
    return [...this._lobbyActivityLimit.values()].filter(isListed).sort((a, b) => a.activityId - b.activityId);
  }

  setLobbyActivityLimit(activityId: number, state: string): void {
    const isSign = this.getActivityLimitInfoById(activityId)?.isSign ?? false;
    this._lobbyActivityLimit.set(activityId, { activityId, state, isSign });
  }

  getActivityLimitInfoById(activityId: number): ActivityLimitState | undefined {
    return this._lobbyActivityLimit.get(activityId);
  }

  updateActivityLimitSign(activityId: number, isSign: boolean): void {
    const state = this.getActivityLimitInfoById(activityId)?.state ?? SIGN;
    this._lobbyActivityLimit.set(activityId, { activityId, state, isSign });
  }

  /** The player was taken to an event's screen instead of being asked. */
  _getIsInOtherModule(): boolean {
    return this._isInOtherModule;
  }
  _setIsInOtherModule(flag: boolean): void {
    this._isInOtherModule = flag;
  }
  _getHasJumpAfterBattle(): boolean {
    return this._hasJumpAfterBattle;
  }
  _setHasJumpAfterBattle(flag: boolean): void {
    this._hasJumpAfterBattle = flag;
  }

  // ---- today's alarms ----

  /** Yesterday's sign-ups have ended with it. */
  private onNewDay(): void {
    this._lobbyActivityLimit.clear();
    this._initActivityLimitTime();
  }

  _initActivityLimitTime(): void {
    FutureTimeManager.stopByTarget(this);
    for (const row of this.getActivityLimitCfg()) {
      const [notice, open] = [today(row.PreTime), today(row.OpenTime)];
      if (notice) this._setPreTime(row, notice);
      if (open) this._setOpenTime(row, open);
    }
  }

  private _setPreTime({ ActivityID }: LimitRow, window: TimeWindow): void {
    this.atStart(window, () => this.enter(ActivityID, PRE));
  }

  private _setOpenTime(row: LimitRow, window: TimeWindow): void {
    const { ActivityID } = row;
    const finish = () => {
      // The idle income is offered again once the dinner is over.
      if (ActivityID === ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201) this._setIsInOtherModule(false);
      this.enter(ActivityID, FINISH);
      withdrawTip(row);
    };
    if (mtime.getTime() < window.endStamp) FutureTimeManager.time(this, window.endStamp, finish);
    else if (isListed(this.getActivityLimitInfoById(ActivityID))) finish();

    this.atStart(window, byAlarm => {
      const screen = screenOf(row);
      const isThere = !!screen && mmodule.isModuleShow(screen);
      this.enter(ActivityID, OPEN);
      if (isThere) this.noteAnswer(screen);
      const isBusy = isThere || mmodule.isModuleShow(ModuleName.BattleModule);
      if (mayAlert(row) && !(byAlarm && isBusy)) this._activityLimitAlert(row);
    });
  }

  /** Now, or later today. An alarm that rings after the window's end, as after a pause, does nothing. */
  private atStart({ startStamp, endStamp }: TimeWindow, begin: (byAlarm: boolean) => void): void {
    const run = (byAlarm: boolean) => void (mtime.getTime() < endStamp && begin(byAlarm));
    if (mtime.getTime() >= startStamp) run(false);
    else FutureTimeManager.time(this, startStamp, () => run(true));
  }

  private enter(activityId: number, state: string): void {
    this.setLobbyActivityLimit(activityId, state);
    this.dispatchEventWith(mcommonEvent.ACT_LIMIT_REFRESH);
  }

  // ---- the way in ----

  /** Once a login, a player who comes out of a fight is told of the first event that is open. */
  private _checkActivityLimitOpening(fightType: number): void {
    if (this._getHasJumpAfterBattle() || EVENT_FIGHTS.includes(fightType)) return;
    const row = this.getActivityLimitCfg().find(
      one => isRunning(one.OpenTime) && mayAlert(one) && !this.isInChild(one),
    );
    if (!row || GuideLogic.instance.isGuideIng()) return;
    this._activityLimitAlert(row);
    this._setHasJumpAfterBattle(true);
  }

  /** A part of the event is open, which has a prompt of its own. */
  private isInChild(row: LimitRow): boolean {
    return this.childrenOf(row).some(child => isRunning(child.OpenTime));
  }

  /** Prompts the player to join an event that has opened; a player at the banquet is taken there at once. */
  private _activityLimitAlert(row: LimitRow): void {
    this.timer.scheduleOnce(this, () => {
      if (GuideLogic.instance.isGuideIng() || this.isInChild(row)) return;
      const go = () => this.showModuleByActivityLimitData(row);
      const isDinner = row.ActivityType === ACTIVITY_LIMIT_TYPE.ACTIVITY_LIMIT_TYPE_201;
      if (isDinner && JuntoLogic.instance.getDinnerState() === AT_DINNER) {
        this._setIsInOtherModule(true);
        return go();
      }
      const screen = ACTIVITY_LIMIT_TIP[row.ActivityType];
      const data = { msg: invitationTo(row), yesFunc: go, noFunc: () => this.noteAnswer(screenOf(row)) };
      if (screen && !hasAnswered(row))
        mpopupUtil.showPop(
          screen,
          data,
          null,
          POPUP_ZINDEX.ORDINARY,
          () => isRunning(row.OpenTime) && !hasAnswered(row),
        );
    });
  }

  /** Who has been there, or has declined, needs no invitation until the event opens again. Its parts share one screen. */
  private noteAnswer(screen: string | undefined): void {
    for (const row of this.getActivityLimitCfg())
      if (screenOf(row) === screen && isRunning(row.OpenTime)) lastTimes.note(`event${row.ActivityID}`);
  }

  showModuleByActivityLimitData(row: LimitRow): void {
    const { ActivityID, ActivityPanel, SignPanel, SignTime, PreTime, OpenTime, EnterType } = row;
    if (EnterType === ACTIVITY_BANNER_ENTERTYPE.ONE && !isWithin(PreTime) && !isWithin(OpenTime))
      return mpopupUtil.toast(mlang.text('ACTIVITY').NOT_OPEN);
    const data = ActivityID === ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_101 ? { activityId: ActivityID } : {};
    munlockUIUtil.showGuiModuleByFunctionId(isRunning(SignTime) ? SignPanel : ActivityPanel, data);
  }
}

const screenOf = ({ ActivityPanel }: LimitRow): string | undefined =>
  GuideCfg.getFunctionCfgByFunctionId(ActivityPanel)?.TaskModule;

const hasAnswered = ({ ActivityID, OpenTime }: LimitRow): boolean =>
  lastTimes.get(`event${ActivityID}`) >= (today(OpenTime)?.startStamp ?? 0);

const invitationTo = ({ Name }: LimitRow): string => mstring.replaceString(mlang.text('ACTIVITY').OPEN_GO, Name);

/** An invitation that nobody has answered goes with its event. Others use the same screen. */
function withdrawTip(row: LimitRow): void {
  const screen = ACTIVITY_LIMIT_TIP[row.ActivityType];
  const tip = screen && mmodule.getManager().getModule(screen);
  if (tip && tip.isShow() && (tip.moduleData as AlertData).msg === invitationTo(row)) mmodule.hideModule(screen);
}

const isListed = (info?: ActivityLimitState): boolean => info?.state === PRE || info?.state === OPEN;

/** The peak contest has no prompt, and nobody is called to what is locked or to another's guild event. */
const mayAlert = ({ NeedClub, ActivityType, ActivityPanel }: LimitRow): boolean =>
  ActivityType !== ACTIVITY_LIMIT_TYPE.ACTIVITY_LIMIT_TYPE_301 &&
  (!NeedClub || muser.myData.checkIsInJunto()) &&
  UnlockLogic.instance.isUnlockByFunctionId(ActivityPanel);

/** The last instant counts as inside. */
function isWithin(times: Times): boolean {
  const window = today(times);
  const now = mtime.getTime();
  return !!window && window.startStamp <= now && now <= window.endStamp;
}

/** The last instant counts as over. */
const isRunning = (times: Times): boolean => isWithin(times) && mtime.getTime() < today(times)!.endStamp;

/** A window of hours, on this day. */
function today(times: Times): TimeWindow | null {
  const { startDate, endDate } = mtime.timesToDate([times].flat().filter(Boolean)) ?? {};
  return startDate && endDate ? { startStamp: startDate.getTime(), endStamp: endDate.getTime() } : null;
}
