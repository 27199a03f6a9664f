import { clamp } from './math';

/** Seconds between two frames from which the later one is late. */
const LATE = 1 / 40;
/** After such a gap the page was hidden. */
const GAP = 1;
/** By so many seconds punctual frames must outweigh late ones, or the other way round. */
const MARGIN = 1;

/**
 * Decides from the frames' own pace how finely to draw: a step finer once they have come in time for a while, and back
 * if they then come late for as long. What was too much is not tried again, so that nothing flickers.
 */
export class DrawingDetail {
  /** 0: as cheaply as possible; 1: shrunk pictures keep their thin lines; 2: the canvas may be finer than the screen. */
  level = 0;
  private highest = 2;
  private balance = 0;

  /**
   * Takes the seconds since the last frame, and returns whether the level has changed. `isBusy` tells whether something
   * loads, which makes frames late by itself.
   */
  step(dt: number, isBusy: () => boolean): boolean {
    const late = dt > LATE;
    if (!this.highest || dt >= GAP || (late && isBusy())) return false;
    this.balance = clamp(this.balance + (late ? -dt : dt), this.level ? -MARGIN : 0, MARGIN);
    if (this.balance === -MARGIN) this.highest = --this.level;
    else if (this.balance === MARGIN && this.level < this.highest) this.level++;
    else return false;
    this.balance = 0;
    return true;
  }
}
