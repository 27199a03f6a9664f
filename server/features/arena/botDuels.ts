// The bots' own duels, which are not fought: only their scores move, by chance and by strength.
import { standings } from '../../base/boards';
import { powerOf } from '../../base/heroes';
import type { GameServer } from '../../core/GameServer';
import { gainFor, LADDER, scoreOf, setScore, stakeOf, tierOf } from './ladder';

const DUELS_A_DAY = 4;
/** A foe is one of so many with the nearest scores. */
const NEIGHBOURS = 8;
/** How surely the stronger wins. */
const STEEPNESS = 4;

export function letBotsDuel(game: GameServer): void {
  const { random, bots } = game;
  for (const bot of random.shuffled(bots))
    for (let i = 0; i < DUELS_A_DAY; i++) {
      const near = standings(game, LADDER)
        .flatMap(({ id, score }) => {
          const other = game.playerById(id)!;
          return other.isBot && other !== bot ? { other, distance: Math.abs(score - scoreOf(bot)) } : [];
        })
        .sort((a, b) => a.distance - b.distance);
      const foe = random.pick(near.slice(0, NEIGHBOURS)).other;
      const isWon = random.chance(1 / (1 + (powerOf(foe) / powerOf(bot)) ** STEEPNESS));
      const [winner, loser] = isWon ? [bot, foe] : [foe, bot];
      setScore(winner, scoreOf(winner) + gainFor(tierOf(winner).RankID, tierOf(loser).RankID, 0).amount);
      setScore(loser, Math.max(0, scoreOf(loser) - stakeOf(loser)));
    }
}
