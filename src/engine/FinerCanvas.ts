import { clamp } from './math';

/** Seconds between two frames from which the later one is late. */
const LATE = 1 / 40;
/** After such a gap the page was hidden. */
const GAP = 1;
/** By so many seconds punctual frames must outweigh late ones, or the other way round. */
const MARGIN = 1;

/**
 * Decides from the frames' own pace whether the canvas may have more pixels than the screen: once they have come in
 * time for a while, and unless they then come late for as long. After that never again, so that nothing flickers.
 */
export class FinerCanvas {
  on = false;
  private refused = false;
  private balance = 0;

  /**
   * Takes the seconds since the last frame, and returns whether `on` has changed. `isBusy` tells whether something loads,
   * which makes frames late by itself.
   */
  step(dt: number, isBusy: () => boolean): boolean {
    const late = dt > LATE;
    if (this.refused || dt >= GAP || (late && isBusy())) return false;
    this.balance = clamp(this.balance + (late ? -dt : dt), this.on ? -MARGIN : 0, MARGIN);
    if (this.balance !== (this.on ? -MARGIN : MARGIN)) return false;
    this.refused = this.on;
    this.on = !this.on;
    this.balance = 0;
    return true;
  }
}
