import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { WarOrderInfo } from '#src/gen/messages';

/** The battle passes that are running. */
@fSingle
@fClass('ActivityBattlePassLogic')
export class ActivityBattlePassLogic extends FSingleBase {
  private passes = new Map<number, WarOrderInfo>();

  static override get instance(): ActivityBattlePassLogic {
    return this.single();
  }

  setBattlePassAll(list: readonly WarOrderInfo[]): void {
    this.passes = new Map(list.map(pass => [pass.type, pass]));
  }

  /** By track type. */
  getBattlePassAll(): ReadonlyMap<number, WarOrderInfo> {
    return this.passes;
  }
}
