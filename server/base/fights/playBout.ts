// The course of one bout: heart skills, then rounds in which everybody takes a turn in order of speed.
import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import type { FightRoundInfo, RoleHeartSkill } from '#src/gen/fields';
import type { Random } from '../../core/Random';
import { tables } from '../../core/Tables';
import { ATTR } from '../attributes';
import { BUFF, LINGERING, STAT } from './buffs';
import type { Combatant } from './Combatant';
import { Field } from './Field';
import { awaken } from './hearts';
import { counter, perform } from './moves';
import type { Skill } from './skills';

/**
 * Plays a bout on one shared `Field`, which holds the round number, the foes struck in the current
 * turn and the queue of owed blows. A turn first ticks the hero's lingering buffs, then makes a
 * move, perhaps followed by a combo blow and a technique, before struck foes counter and owed
 * blows fall. Each step may kill or stun somebody, so the next asks again who can act. The hero's
 * buffs age last.
 */
export interface BoutRules {
  maxRounds: number;
  /**
   * Also handed to `Field`, so one more or one fewer draw anywhere shifts the later rolls of a
   * bout with the same seed.
   */
  random: Random;
}

const TECHNIQUE_CHANCE = 0.15;

/** Acupressure, by the id in `meridian_skill`. */
const TECHNIQUES: Readonly<Record<number, (field: Field, hero: Combatant, foe: Combatant) => void>> = {
  1: (field, hero, foe) =>
    field.addBuff(hero, foe, BUFF.ATTACK_DOWN, { rounds: 2, bonus: { [ATTR.ATTACK_PCT]: -0.15 } }),
  2: (field, hero, foe) => field.addBuff(hero, foe, BUFF.SLOW, { rounds: 2, bonus: { [STAT.SPEED_PCT]: -0.15 } }),
  3: (field, hero) => field.refresh(hero, field.alliesOf(hero).sort((a, b) => a.health - b.health)[0]!, 0.1),
  4: (field, hero, foe) => field.addBuff(hero, foe, BUFF.STUN, { rounds: 1 }),
};

/** Plays until one side has fallen or the rounds are used up, and leaves the outcome in the combatants. */
export function playBout(
  combatants: readonly Combatant[],
  { maxRounds, random }: BoutRules,
): { roleHeartList: RoleHeartSkill[]; roundList: FightRoundInfo[] } {
  // `filter` makes a copy, so the sort leaves the caller's list in its order.
  const field = new Field(
    combatants.filter(one => !one.isDead).sort((a, b) => a.pos - b.pos),
    random,
  );
  const roleHeartList = field.combatants.flatMap(hero =>
    hero.skills.filter(skill => skill.isHeart).map(skill => awaken(field, hero, skill)),
  );
  const roundList: FightRoundInfo[] = [];
  while (!field.isOver && field.round < maxRounds) {
    const id = ++field.round;
    // The sort is stable, so the shuffle decides ties: of speeds 90, 120 and 90, the 120 goes
    // first and the other two in random order. Speeds are compared once a round, so a slowdown
    // reorders turns only from the next round.
    const order = random.shuffled(field.combatants).sort((a, b) => b.speed - a.speed);
    const attackInfo = order.flatMap(hero =>
      hero.isDead || field.isOver ? [] : field.record(hero, () => takeTurn(field, hero)),
    );
    roundList.push({ id, attackInfo });
  }
  return { roleHeartList, roundList };
}

function takeTurn(field: Field, hero: Combatant): void {
  // Copied, since a tick may change the hero's buffs while the loop runs.
  for (const buff of [...hero.buffs.values()]) {
    buff.isFresh = false;
    const ticks = LINGERING.includes(buff.id) || buff.id === BUFF.REGENERATION;
    if (ticks && !hero.isDead) field.step(() => field.tick(hero, buff));
  }
  const canAct = (one: Combatant) => !one.isDead && !one.buffs.has(BUFF.STUN) && !field.isOver;
  const plainBlow = (one: Combatant) => perform({ field, hero: one, skill: one.skills[0]! });

  field.struck.clear();
  // `some` stops at the first skill that `perform` reports as done; the plain blow falls only if
  // none was.
  if (canAct(hero) && !readySkills(field, hero).some(skill => perform({ field, hero, skill }))) plainBlow(hero);
  if (field.struck.size && canAct(hero) && field.random.chance(hero.rate(STAT.COMBO))) {
    field.step(() => field.emit(hero, FIGHT_EVENT.COMBO));
    plainBlow(hero);
  }
  // Copied, since a counter is not countered.
  const struck = [...field.struck].filter(foe => !foe.isDead);
  // Comes before the counters, so a foe stunned by technique 4 here can no longer strike back.
  if (struck[0] && canAct(hero)) pressAcupoint(field, hero, struck[0]);
  for (const foe of struck) if (canAct(foe) && !hero.isDead) counter(field, foe, hero);
  // Blows that become owed during the loop are played too. Whoever cannot act loses the blow, as
  // `shift` has already removed it.
  for (let owed; (owed = field.owedBlows.shift());) if (canAct(owed)) plainBlow(owed);
  if (!field.isOver) field.step(() => field.ageBuffs(hero));
}

/** In order of preference: the ultimate, then the move that has waited longest. */
function readySkills(field: Field, hero: Combatant): Skill[] {
  if (hero.buffs.has(BUFF.SILENCE)) return [];
  // The first ultimates are spread over three rounds by place, so that no round is all cut-ins.
  const readyAt = (skill: Skill) => hero.readyAt.get(skill.id) ?? (skill.isUltimate ? 1 + ((hero.pos + 1) % 3) : 1);
  // An unused ultimate at place 1 is ready from round 1 + (2 % 3) = 3, at place 2 from round 1, at
  // place 3 from round 2. Skills with cooldown 0 are left to the plain blow.
  return hero.skills
    .filter(skill => !skill.isHeart && skill.cooldown && readyAt(skill) <= field.round)
    .sort((a, b) => Number(b.isUltimate) - Number(a.isUltimate) || readyAt(a) - readyAt(b));
}

function pressAcupoint(field: Field, hero: Combatant, foe: Combatant): void {
  const { techniques } = hero.fighter;
  if (!techniques.length || !field.random.chance(TECHNIQUE_CHANCE)) return;
  const id = field.random.pick(techniques);
  const { MeridianId } = tables.row('meridian_skill', 'MeridianSkill', id);
  const acupoints = tables.row('meridian_main', 'MeridianID', MeridianId).MeridianAcupoint.slice(-3);
  field.step(() => field.emit(hero, FIGHT_EVENT.ACUPUNCTURE, foe.uid, id, acupoints.join(',')));
  // There is no fallback: a new technique id needs its entry in `TECHNIQUES`.
  field.step(() => TECHNIQUES[id]!(field, hero, foe));
}
