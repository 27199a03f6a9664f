import { type FSingleBase, type JTimer, mevent, mlang, mmoduleEvent } from '#src/framework';
import { muiUtil } from '#src/game/shell/UIUtil';

const FULL = 100;

/** The loading screen's bar. It moves by itself through each stretch, since nobody knows how long one takes. */
export class LoadingProgress {
  private value = 0;
  private max = 0;
  private timer: JTimer | null = null;

  constructor(private owner: FSingleBase) {}

  /** Jumps to the start of a stretch; the loading screen opens with the first. */
  run(from: number, max: number): void {
    this.value = from;
    this.max = max;
    if (this.timer) return;
    muiUtil.showLoading({ desc: this.text, showProText: false, curValue: from, maxValue: FULL });
    this.timer = this.owner.timer.schedule(this.owner, 0, () => this.step());
  }

  /** The loading screen stays. */
  stop(): void {
    this.timer?.stop();
    this.timer = null;
  }

  private get text(): string {
    return `${mlang.text('LOADING').DESC_DEF}${this.value}/${FULL}`;
  }

  private step(): void {
    if (++this.value > this.max) return;
    mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, {
      completedCount: this.value,
      totalCount: FULL,
      descText: this.text,
    });
  }
}
