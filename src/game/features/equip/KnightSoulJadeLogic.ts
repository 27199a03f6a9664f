import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The source of `KNIGHT_SOUL_JADE_EVENT`. The jades themselves are in the heroes' records. */
@fSingle
@fClass('KnightSoulJadeLogic')
export class KnightSoulJadeLogic extends FSingleBase {
  static override get instance(): KnightSoulJadeLogic {
    return this.single();
  }
}
