import { type FSingleBase, type JTimer, mevent, mlang, mmoduleEvent } from '#src/framework';
import { muiUtil } from '#src/game/shell/UIUtil';

const FULL = 100;
/** Percent a second. */
const SPEED = 60;

/** The loading screen's bar. It advances on a timer within each phase, since the real duration is unknown. */
export class LoadingProgress {
  private _nProgress = 0;
  private _nProgressMax = 0;
  private _oProJTimer: JTimer | null = null;

  constructor(private owner: FSingleBase) {}

  /** Jumps to the start of a stretch; the loading screen opens with the first. */
  run(from: number, max: number): void {
    this._nProgress = from;
    this._nProgressMax = max;
    if (this._bSimulateIng) return;
    muiUtil.showLoading({ desc: this.text, showProText: false, curValue: from, maxValue: FULL });
    this._oProJTimer = this.owner.timer.schedule(this.owner, 0, dt => this.step(dt));
  }

  /** The loading screen stays. */
  stop(): void {
    this._oProJTimer?.stop();
    this._oProJTimer = null;
  }

  private get _bSimulateIng(): boolean {
    return !!this._oProJTimer;
  }

  private get text(): string {
    return `${mlang.text('LOADING').DESC_DEF}${Math.floor(this._nProgress)}/${FULL}`;
  }

  private step(dt: number): void {
    if (this._nProgress >= this._nProgressMax) return;
    this._nProgress = Math.min(this._nProgress + SPEED * dt, this._nProgressMax);
    mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, {
      completedCount: this._nProgress,
      totalCount: FULL,
      descText: this.text,
    });
  }
}
