import { mfConst } from '../core/mfConst';
import type { TagLogger } from '../log/mtrace';

const { FM_SHOW_STEP: STEP, FM_SHOW_STEP_DESC, FM_STEP_MILLI_SEC } = mfConst;
export type ShowStep = (typeof STEP)[keyof typeof STEP];

const OPENING = [STEP.CFG_END, STEP.BUNDLE_END, STEP.CREATE_UI_END];

/** How long each step of opening a screen took. */
export class StepTimes {
  private times: number[] = [];

  mark(step: ShowStep): void {
    this.times[step] = Date.now();
  }

  /** The loading steps belong to a screen made for this open; a reused one has only its show animation. */
  print(logger: TagLogger, who: string, isNew: boolean): void {
    for (const end of [...(isNew ? OPENING : []), STEP.SHOW_ANI_END]) {
      const took = this.times[end]! - this.times[end - 1]!;
      const slow = took >= FM_STEP_MILLI_SEC && end !== STEP.SHOW_ANI_END;
      logger[slow ? 'warn' : 'log'](who, FM_SHOW_STEP_DESC[end], '耗时==>', took);
    }
  }
}
