import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The logic of the fight record screen. Records come with the screen's open data, so it holds no state. */
@fSingle
@fClass('BattleRecordLogic')
export class BattleRecordLogic extends FSingleBase {
  static override get instance(): BattleRecordLogic {
    return this.single();
  }
}
