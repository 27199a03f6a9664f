import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { ArenaFightSC } from '#src/gen/messages';

export type RankResult = Omit<ArenaFightSC, 'fightInfo'>;

/** The arena's ranked duels. */
@fSingle
@fClass('ArenaLogic')
export class ArenaLogic extends FSingleBase {
  private rankResult: RankResult | null = null;

  static override get instance(): ArenaLogic {
    return this.single();
  }

  /** Kept from a duel's reply until the battle is left, for the result screens. */
  setRankResult(result: RankResult | null): void {
    this.rankResult = result;
  }
  getRankResult(): RankResult | null {
    return this.rankResult;
  }
}
