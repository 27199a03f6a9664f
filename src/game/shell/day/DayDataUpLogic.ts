import { fClass, fSingle, FSingleBase, FutureTimeManager, mtime } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { DAY_SECONDS } from '#src/game/config/DAY_SECONDS';
import { muser } from '#src/game/player/UserData';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { mdayDataProto } from './DayDataProto';

/** When the game's day begins: at six in the morning. */
const dayStart = (time: number): number => mtime.secToToday(time, mcommonConst.DATA_UPDATE_TIME);

/** Tells the features that a new day has begun, and how long it takes until the next. */
@fSingle
@fClass('DayDataUpLogic')
export class DayDataUpLogic extends FSingleBase {
  /** When the next day begins. */
  nextDay = 0;

  static override get instance(): DayDataUpLogic {
    return this.single();
  }

  /** At every login, and by itself from then on. */
  initUpdateTime(): void {
    const now = mtime.getTime();
    const today = dayStart(now);
    // By the calendar: not every day has 24 hours.
    this.setAlarm(now < today ? today : dayStart(today + mtime.ONE_DAY_MILLSECS));
  }

  /** What the server says holds: to a device in another time zone, six o'clock is another hour. */
  followServer(nextDay: number): void {
    if (nextDay) mtime.setDayStart(nextDay, mcommonConst.DATA_UPDATE_TIME);
    if (nextDay > mtime.getTime() && nextDay !== this.nextDay) this.setAlarm(nextDay);
  }

  private setAlarm(nextDay: number): void {
    this.nextDay = nextDay;
    FutureTimeManager.stopByTarget(this);
    FutureTimeManager.time(this, this.nextDay, this.onNewDay, 1, () =>
      this.dispatchEventWith(mcommonEvent.DAY_DATA_SEC_UP),
    );
  }

  private onNewDay(): void {
    this.initUpdateTime();
    mdayDataProto.toGetDayUpDataReq();
    this.dispatchEventWith(mcommonEvent.DAY_DATA_REFRESH);
  }

  /** Until the next day: seconds, and the same as a text where a format is given. */
  getServerUpStamp(format?: string): { left: number; str: string } {
    return mtime.diffServerTime(this.nextDay, !!format, format);
  }

  /** The day of the server's opening is the first. */
  getServerStartDay(): number {
    const opened = muser.myData.attrInfo.gameServerOpenTime;
    const early = opened < dayStart(opened);
    const past = Math.ceil((mtime.getTime() - (early ? dayStart(opened) : opened)) / 1000);
    return (early ? 1 : 0) + Math.max(0, Math.ceil(past / DAY_SECONDS));
  }

  /** When `getServerStartDay` begins to answer that day, of the second and later ones. */
  startOfDay(day: number): number {
    const opened = muser.myData.attrInfo.gameServerOpenTime;
    const first = dayStart(opened);
    const second = opened < first ? first : opened + mtime.ONE_DAY_MILLSECS;
    return second + (day - 2) * mtime.ONE_DAY_MILLSECS + 1;
  }
}

msessionSteps.bind({ login: () => DayDataUpLogic.instance.initUpdateTime() });
