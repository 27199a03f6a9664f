import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The world log keeps no state. */
@fSingle
@fClass('WorldLogLogic')
export class WorldLogLogic extends FSingleBase {
  static override get instance(): WorldLogLogic {
    return this.single();
  }
}
