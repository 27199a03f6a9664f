// The rules of one bout: in order of speed, everybody strikes the foremost foe with a plain blow.
import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import type { FightEvent, FightRoundInfo, RoleHeartSkill, RoleRoundInfo } from '#src/gen/fields';
import type { Random } from '../../core/Random';
import { ATTR } from '../attributes';
import type { Fighter } from './sides';

/** A fighter during and after a bout. */
export interface Combatant {
  readonly fighter: Fighter;
  /** 1 challenger, 2 defender. */
  readonly side: number;
  /** Unique over both sides; events name heroes by it. */
  readonly uid: string;
  readonly hpMax: number;
  hp: number;
  dealt: number;
  taken: number;
  healed: number;
}

export interface BoutRules {
  /** A `FIGHT_TYPE`. */
  type: number;
  maxRounds: number;
  random: Random;
}

const CRIT_CHANCE = 0.1;
const CRIT_FACTOR = 1.5;

const attr = ({ fighter }: Combatant, id: number): number => fighter.attrs[id] ?? 0;

/** Plays until one side has fallen or the rounds are used up, and leaves the outcome in the combatants. */
export function playBout(
  combatants: readonly Combatant[],
  { maxRounds, random }: BoutRules,
): { roleHeartList: RoleHeartSkill[]; roundList: FightRoundInfo[] } {
  const bySpeed = combatants.toSorted((a, b) => attr(b, ATTR.SPEED) - attr(a, ATTR.SPEED));
  const byPlace = combatants.toSorted((a, b) => a.fighter.pos - b.fighter.pos);
  const roundList: FightRoundInfo[] = [];
  for (let id = 1; id <= maxRounds; id++) {
    const attackInfo = bySpeed.flatMap(attacker => {
      const target = byPlace.find(other => other.side !== attacker.side && other.hp > 0);
      return attacker.hp > 0 && target ? strike(attacker, target, random) : [];
    });
    if (!attackInfo.length) break;
    roundList.push({ id, attackInfo });
  }
  return { roleHeartList: [], roundList };
}

function strike(attacker: Combatant, target: Combatant, random: Random): RoleRoundInfo {
  const { skillId } = attacker.fighter.skills[0]!;
  const attack = attr(attacker, ATTR.ATTACK) + attr(attacker, ATTR.FORCE);
  const isCrit = random.chance(CRIT_CHANCE);
  const force = (attack * attack) / Math.max(1, attack + attr(target, ATTR.DEFENCE));
  const harm = Math.max(1, Math.round(force * (0.9 + 0.2 * random.next()) * (isCrit ? CRIT_FACTOR : 1)));
  target.hp = Math.max(0, target.hp - harm);
  target.taken += harm;
  attacker.dealt += harm;
  const fightEvents = [
    event(attacker, FIGHT_EVENT.USE_SKILL, skillId, target.uid, target.uid),
    event(target, FIGHT_EVENT.DROP_BLOOD, -harm, Number(isCrit), target.hp, attacker.uid, skillId, 0),
  ];
  if (!target.hp) fightEvents.push(event(target, FIGHT_EVENT.DIE, attacker.uid, skillId, 0));
  return { roleUId: attacker.uid, fightEvents, harm, recovery: 0 };
}

function event(on: Combatant, evtId: number, ...params: (number | string)[]): FightEvent {
  return { stepId: 1, attId: on.uid, evtId, paramList: params.map(String) };
}
