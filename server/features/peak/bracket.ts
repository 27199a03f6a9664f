// The knockout of one group.
import { FINAL, STAGES } from './schedule';

export interface Match {
  stage: number;
  /** From 1, within the stage. The final's second match is for third place. */
  index: number;
  attacker: string;
  /** Absent on a bye. */
  defender?: string;
  /** Empty until it is decided. */
  winner: string;
}

const loserOf = ({ attacker, defender, winner }: Match): string | undefined =>
  winner === attacker ? defender : attacker;

/** Seeds from 0 in the order of the first stage: the best meets the worst, and the best two only in the final. */
function seedOrder(size: number): number[] {
  return size === 1 ? [0] : seedOrder(size / 2).flatMap(seed => [seed, size - 1 - seed]);
}

/**
 * `entrants` come best first; with fewer than 32 the best get byes. `attackerWins` decides a match, or not yet: then the
 * next stage has no pairs.
 */
export function playBracket(
  entrants: readonly string[],
  hasLoserFinal: boolean,
  attackerWins: (match: Required<Omit<Match, 'winner'>>) => boolean | undefined,
): Match[] {
  const matches: Match[] = [];
  const meet = (stage: number, index: number, pair: readonly (string | undefined)[]) => {
    const [attacker, defender] = pair.filter(id => id !== undefined);
    if (!attacker) return undefined;
    const isWon = !defender || attackerWins({ stage, index, attacker, defender });
    const winner = isWon ? attacker : isWon === undefined ? '' : defender!;
    matches.push({ stage, index, attacker, winner, ...(defender && { defender }) });
    return winner;
  };
  let left = seedOrder(2 ** FINAL).map<string | undefined>(seed => entrants[seed]);
  for (const stage of STAGES) {
    const players = left;
    left = Array.from({ length: players.length / 2 }, (_, i) => meet(stage, i + 1, players.slice(2 * i, 2 * i + 2)));
    if (left.includes('')) return matches;
  }
  if (hasLoserFinal) meet(FINAL, 2, matches.filter(({ stage }) => stage === FINAL - 1).map(loserOf));
  return matches;
}

/** First place first. */
export function podiumOf(matches: readonly Match[]): string[] {
  const [final, forThird] = matches.filter(({ stage }) => stage === FINAL);
  return final ? [final.winner, loserOf(final), forThird?.winner].filter(id => id !== undefined) : [];
}
