import { fClass, fSingle, FSingleBase } from '#src/framework';

const ALWAYS = -1;

/** Servers that meet, stage by stage. */
@fSingle
@fClass('CrossServerLogic')
export class CrossServerLogic extends FSingleBase {
  private open = false;

  static override get instance(): CrossServerLogic {
    return this.single();
  }

  updateCrossOpen(stage: number): void {
    this.open = stage > 0 || stage === ALWAYS;
  }
  getCrossOpen(): boolean {
    return this.open;
  }
}
