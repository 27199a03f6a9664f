/*
 * Holds the latest daily charge info in memory and dispatches one event on every update, so
 * listeners read the new value back through the getter.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { DailyChargeInfoSC } from '#src/gen/messages';

import { ActiviyEvent } from './ActiviyEvent';

/** The gift for the day's first payment. */
@fSingle
@fClass('ActivityDailyChargeLogic')
export class ActivityDailyChargeLogic extends FSingleBase {
  private info: DailyChargeInfoSC | null = null;

  static override get instance(): ActivityDailyChargeLogic {
    return this.single();
  }

  updateDailyChargeInfo(info: DailyChargeInfoSC): void {
    this.info = info;
    this.dispatchEventWith(ActiviyEvent.DAILY_CHARGE);
  }
  updateDailyChargeInfoState(state: number): void {
    // A state that comes before any info is dropped, yet the event still goes out.
    if (this.info) this.info.state = state;
    this.dispatchEventWith(ActiviyEvent.DAILY_CHARGE);
  }
  getDailyChargeData(): DailyChargeInfoSC | null {
    return this.info;
  }
}
