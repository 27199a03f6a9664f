import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The celebration has no packets, and so no state. */
@fSingle
@fClass('MysteryCelebrationLogic')
export class MysteryCelebrationLogic extends FSingleBase {
  static override get instance(): MysteryCelebrationLogic {
    return this.single();
  }
}
