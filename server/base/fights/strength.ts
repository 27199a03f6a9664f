import { ATTR } from '../attributes';
import type { Fighter } from './sides';
import { toSkill } from './skills';

/** How many heroes a move usually reaches, by its `FightRule`; one where it is not listed. */
const REACH: Readonly<Record<string, number>> = { strikeAll: 4, taunt: 4, shieldAll: 4, row: 2 };
/** Of a player's usual team. It makes a fight between equal powers open, in all modes. */
const STRENGTH_PER_POWER = 1.25;

/** The fight power of the players' teams that are as strong in a fight as this one. */
export function powerInFight(team: readonly Fighter[]): number {
  let life = 0;
  let force = 0;
  for (const { attrs, skills } of team) {
    const moves = skills.map(toSkill).filter(({ isHeart }) => !isHeart);
    const perTurn = moves.reduce((sum, one) => sum + (one.power * (REACH[one.effect] ?? 1)) / (one.cooldown || 1), 0);
    life += attrs.get(ATTR.HP)!;
    force += perTurn * (attrs.get(ATTR.ATTACK)! + attrs.get(ATTR.FORCE)! / 2);
  }
  // The heroes of a large team fall one by one, and strike no more.
  return Math.sqrt((life * force) / Math.sqrt(team.length)) / STRENGTH_PER_POWER;
}
