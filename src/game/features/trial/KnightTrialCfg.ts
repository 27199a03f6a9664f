import { fClass, fConfig } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_KnightTrial } from '#src/game/config/JsonCfg';

/** The trials, each with its tiers in a table of its own. */
@fConfig
@fClass('KnightTrialCfg')
export class KnightTrialCfg extends GameCfg {
  static override preloadCfg = [Json_KnightTrial];

  static getGlobalBossCfg = this.by('herochallenge_global', 'ChallengeID');

  static getBossAllTierCfg(trialId: number): List<Row<'herochallenge_boss1'>> {
    const table = this.getGlobalBossCfg(trialId)?.BossChallenge as 'herochallenge_boss1' | undefined;
    return (table && this.getCfgSrc(table)) ?? [];
  }
}
