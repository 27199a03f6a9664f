import { fClass, fSingle, FSingleBase } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';

/** The reward for registering on the outside site. */
@fSingle
@fClass('ActivityVQLogic')
export class ActivityVQLogic extends FSingleBase {
  private status = -1;

  static override get instance(): ActivityVQLogic {
    return this.single();
  }

  /** A `PELLOR_STATUS`, or -1 until the server has told. */
  getVQStatus(): number {
    return this.status;
  }
  updateVQStatus(status: number): void {
    this.status = status;
  }

  /** Pairs of item id and count. */
  getVQReward(): [string, string][] {
    const texts = [CommonCfg.getGlobalId(GLOBAL_ID.VQ_REWARD)?.Value ?? []].flat();
    return texts.map(text => String(text).split('_') as [string, string]);
  }
}
