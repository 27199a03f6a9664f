import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, marray, mmodule, mtime } from '#src/framework';
import type { RollingNotice } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';

/** A notice, or only its words; times of the server in milliseconds. */
export interface MarqueeEntry extends Partial<RollingNotice> {
  /** May hold markup. */
  content: string;
  /** How often it has run. */
  num?: number;
  /** When it has run through. */
  cb?: () => void;
}

const RECHECK_SECONDS = 30;

/** Scrolls announcements across the screen, one at a time. */
@fSingle
@fClass('MarqueeLogic')
export class MarqueeLogic extends FSingleBase {
  private _aData: MarqueeEntry[] = [];
  private _bIsIng = false;
  private _nId = 0;
  private _jTimer: JTimer | null = null;

  static override get instance(): MarqueeLogic {
    return this.single();
  }

  get isIng(): boolean {
    return this._bIsIng;
  }

  /** Replaces the queue with the server's list, and interrupts the current announcement. */
  setList(list: readonly MarqueeEntry[]): void {
    this._aData = list.slice();
    marray.quickSortBigWithP(this._aData, 0, this._aData.length - 1, 'priority');
    this.showFirstMarquee();
  }

  /** A text that repeats the previous one is dropped. */
  addData(entry: MarqueeEntry): void {
    if (this._aData.at(-1)?.content === entry.content) return;
    const { id = ++this._nId, interval, priority = 0, loopTimes = 0 } = entry;
    this._aData.push({ ...entry, id, interval: interval || 0.01, priority, loopTimes, num: 0 });
    if (!this._bIsIng) this.showFirstMarquee();
  }

  delList(ids: readonly number[]): void {
    for (const id of ids) {
      const at = this._aData.findLastIndex(entry => entry.id === id);
      if (at >= 0) this._aData.splice(at, 1);
    }
  }

  showFirstMarquee(): void {
    this._jTimer?.stop();
    this._jTimer = null;
    const entry = this._getFirstData();
    this._bIsIng = !!entry;
    if (entry) return this.run(entry);
    mmodule.hideModule(ModuleName.MarqueeModule);
    if (this._aData.length) this._jTimer = this.timer.timeOut(this, RECHECK_SECONDS, () => this.showFirstMarquee());
  }

  /** Dequeues the first announcement that is due, dropping expired ones. */
  private _getFirstData(): MarqueeEntry | undefined {
    const now = mtime.getTime();
    this._aData = this._aData.filter(({ eTime }) => !eTime || eTime > now);
    const at = this._aData.findIndex(({ eTime, sTime = 0 }) => !eTime || sTime <= now);
    return at < 0 ? undefined : this._aData.splice(at, 1)[0];
  }

  private run(entry: MarqueeEntry): void {
    const { loopTimes = 0, interval = 0 } = entry;
    const num = (entry.num ?? 0) + 1;
    if (num < loopTimes) this._aData.unshift(entry);
    entry.cb = () => {
      if (!this.isValid) return;
      entry.num = num;
      if (num < loopTimes) entry.sTime = mtime.getTime() + 1000 * interval;
      this.showFirstMarquee();
    };
    mmodule.showGuiModule(ModuleName.MarqueeModule, entry, GameLayer.Popup);
  }
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    MarqueeModule: MarqueeEntry;
  }
}
