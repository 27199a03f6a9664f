/*
 * Finds the prize row for a layer of the celebration by choosing a jackpot type and then matching
 * the layer against each row's inclusive tier range.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_MysteryCelebration } from '#src/game/config/JsonCfg';

const [ORDINARY, GRAND] = [1, 2];
const GRAND_EVERY = 10;

/** The prizes of the celebration's board. */
@fConfig
@fClass('MysteryCelebrationCfg')
export class MysteryCelebrationCfg extends GameCfg {
  static override preloadCfg = [Json_MysteryCelebration];

  /** Empty for a layer that no row covers. */
  static getJackpotByLayer(layer: number): Partial<Row<'celebration_jackpot'>> {
    // Layer 20 leaves no remainder and takes type 2; layer 21 takes type 1. Where ranges overlap,
    // the last matching row wins.
    const rows = this.getCfgByNameAndKey('celebration_jackpot', 'JackpotType', layer % GRAND_EVERY ? ORDINARY : GRAND);
    return rows?.findLast(({ TierStart, TierEnd }) => TierStart <= layer && layer <= TierEnd) ?? {};
  }
}
