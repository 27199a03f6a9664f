// What active skills do, by the column `FightRule`. The figures of perks are those of their texts in `skilllayer`.
import { FIGHT_EVENT } from '#src/game/features/battle/FightConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { ATTR } from '../attributes';
import { BUFF, LINGERING, STAT } from './buffs';
import type { Combatant } from './Combatant';
import type { BlowTerms, Field } from './Field';
import type { Skill } from './skills';

/**
 * What one play of a skill needs. Extra blows and counterattacks build their own, with the plain
 * skill in place of the one that led to them.
 */
export interface Use {
  field: Field;
  hero: Combatant;
  skill: Skill;
}

/**
 * The parts of a skill in the order in which perform calls them: the targets are chosen once, each
 * is then handled inside one shared step, and what follows from kills comes after that step.
 */
export interface Move {
  /** None where the move would be wasted; it then stays ready. */
  targets(use: Use): Combatant[];
  /** For each target, within the skill's step. */
  apply(use: Use, target: Combatant, targets: readonly Combatant[]): void;
  /** After the step, with the number of targets that died. */
  after?(use: Use, kills: number): void;
}

const FRONT_PLACES = 3;
/** Of the caster's attack, each turn. */
const LINGERING_SHARE = 0.25;
const REGENERATION_SHARE = 0.4;
/**
 * Allies at 90% of their health or more don't count as wounded, so a heal waits until there is
 * enough to mend.
 */
const WOUNDED = 0.9;
const BASE_PIERCE = 0.3;
const BASE_SLOW = 0.1;

const isFront = (one: Combatant): boolean => one.pos <= FRONT_PLACES;
/** From 0 to 1 across the field. */
const across = (one: Combatant): number => (isFront(one) ? one.pos / 4 : (one.pos - FRONT_PLACES - 0.5) / 4);
/**
 * Sorts the given array itself, the lowest share of health first. Callers rely on that order when
 * they slice the list or single out its first target.
 */
const byHealth = (heroes: Combatant[]): Combatant[] => heroes.sort((a, b) => a.health - b.health);

/**
 * Once the wanted row is empty, all foes count, so a fallen front opens the way to those behind
 * it.
 */
function rowOf({ field, hero }: Use, front: boolean): Combatant[] {
  const foes = field.foesOf(hero);
  const row = foes.filter(foe => isFront(foe) === front);
  return row.length ? row : foes;
}

/** A single blow goes to whoever has taunted the hero, or to the guard of its target. */
function aim({ hero }: Use, [wanted]: Combatant[]): Combatant[] {
  // A taunt comes before a guard and holds only while the taunter lives.
  const taunter = hero.buffs.get(BUFF.TAUNTED)?.caster;
  if (taunter?.hp) return [taunter];
  const guard = wanted?.buffs.get(BUFF.PROTECTED);
  // Only a buff that carries a skill diverts the blow. The guard move gives such a buff to its
  // ally, whereas PROTECTED given through shift merely reduces damage.
  if (guard?.skill && guard.caster.hp) return [guard.caster];
  return wanted ? [wanted] : [];
}

/**
 * Distance is measured across the field, not between rows: from place 1 at 0.25, place 2 at 0.5 is
 * nearer than place 3 at 0.75. Sorts the given array itself.
 */
const byDistance = (from: Combatant, heroes: Combatant[]): Combatant[] =>
  heroes.sort((a, b) => Math.abs(across(a) - across(from)) - Math.abs(across(b) - across(from)));

const facing = (use: Use) => aim(use, byDistance(use.hero, rowOf(use, true)));
const allFoes = ({ field, hero }: Use) => field.foesOf(hero);
const allAllies = ({ field, hero }: Use) => field.alliesOf(hero);
const wounded = (use: Use) => byHealth(allAllies(use).filter(ally => ally.health < WOUNDED));
const self = ({ hero }: Use) => [hero];

/**
 * The result tells the moves whether to add the effects that depend on the blow.
 */
const strike = ({ field, hero, skill }: Use, target: Combatant, terms?: BlowTerms): boolean =>
  field.strike(hero, target, skill, terms);

/** A buff that changes one attribute by a fraction. */
function shift(
  { field, hero }: Use,
  target: Combatant,
  buffId: number,
  attr: number,
  by: number,
  rounds: number,
): void {
  field.addBuff(hero, target, buffId, { rounds, bonus: { [attr]: by } });
}

/** Leaves a buff with its standard terms: by default the one in the skill's row. */
function leave({ field, hero, skill }: Use, target: Combatant, buffId = skill.buffId): void {
  // A skill whose row names no buff leaves nothing, so moves can call this without checking.
  if (!buffId) return;
  // With might 1000, no extra and a lingering bonus of 0.2, the share is 0.25 * 1.2 = 0.3, which
  // makes an amount of 300. Buffs without a share get an amount of 0 and last one round instead of
  // two.
  const harm = LINGERING_SHARE * (1 + skill.extra + hero.rate(STAT.LINGERING_DAMAGE));
  const share = LINGERING.includes(buffId) ? harm : buffId === BUFF.REGENERATION ? REGENERATION_SHARE : 0;
  field.addBuff(hero, target, buffId, { rounds: share ? 2 : 1, amount: hero.might * share });
}

/** The extra blow after a kill. */
function chop({ field, hero }: Use, targets: (use: Use) => Combatant[]): void {
  // The hero may have fallen, or the bout may have ended, by the time the kills are counted.
  if (hero.isDead || field.isOver) return;
  field.step(() => field.emit(hero, FIGHT_EVENT.CHOP));
  // The plain skill with the caller's choice of target. The plain move has no after part, so a
  // kill by this blow can't lead to yet another.
  perform({ field, hero, skill: hero.skills[0]! }, targets);
}

const weakest = (use: Use) => aim(use, byHealth(allFoes(use)));

export const MOVES: Readonly<Record<string, Move>> = {
  plain: {
    targets: facing,
    // Layers 1 to 4 give 1, 1.05, 1.1 and 1.15; higher layers add nothing more.
    apply: (use, target) => strike(use, target, { factor: 1 + 0.05 * Math.min(3, use.skill.layer - 1) }),
  },

  // Moves of the skill trees.
  heavy: { targets: facing, apply: (use, target) => strike(use, target, { factor: 1 + use.skill.extra }) },
  row: {
    // The whole row is hit, so neither a taunt nor a guard redirects this move.
    targets: use => rowOf(use, true),
    apply: (use, target) => strike(use, target) && shift(use, target, BUFF.SLOW, STAT.SPEED_PCT, -use.skill.extra, 1),
  },
  wound: { targets: facing, apply: (use, target) => strike(use, target) && leave(use, target) },
  slow: {
    targets: facing,
    // An extra of 0.05 makes the slowdown 0.1 + 0.05 = 0.15.
    apply: (use, target) =>
      strike(use, target) && shift(use, target, BUFF.SLOW, STAT.SPEED_PCT, -BASE_SLOW - use.skill.extra, 2),
  },
  pierce: { targets: facing, apply: (use, target) => strike(use, target, { pierce: BASE_PIERCE + use.skill.extra }) },
  shieldSelf: {
    // A shield that still holds, or too light a wound, gives an empty list, so the skill isn't
    // spent.
    targets: ({ hero }) => (hero.health < WOUNDED && !hero.buffs.has(BUFF.SHIELD) ? [hero] : []),
    apply: ({ field, hero, skill }) =>
      field.addBuff(hero, hero, BUFF.SHIELD, { rounds: 2, amount: hero.might * skill.power * (1 + skill.extra) }),
  },
  healOne: {
    targets: use => wounded(use).slice(0, 1),
    apply: ({ field, hero, skill }, target) => field.heal(hero, target, skill, 1 + skill.extra),
  },

  // Ultimates.
  single: {
    targets: facing,
    apply(use, target) {
      const { layer } = use.skill;
      // Health is read before the blow lands, so the wound dealt here can't cost the attack its
      // own bonus.
      strike(use, target, { factor: layer >= 2 && target.health > 0.7 ? 1.2 : 1, cannotMiss: layer >= 3 });
    },
    after: (use, kills) => kills && use.skill.layer >= 4 && chop(use, facing),
  },
  sneak: {
    // Seeks the weakest foe at the back, but a taunter or a guard can still draw the blow.
    targets: use => aim(use, byHealth(rowOf(use, false))),
    apply(use, target) {
      const { layer } = use.skill;
      const isSupport = target.role.RoleLocation === mknightConst.KNIGHT_LOCATION_ID.ASSISTANT;
      if (strike(use, target, { factor: layer >= 3 && isSupport ? 1.25 : 1 }) && layer >= 2)
        leave(use, target, BUFF.BLEEDING);
      // This goes to the hero itself and doesn't depend on the result of the blow.
      if (layer >= 4) shift(use, use.hero, BUFF.DODGE_UP, ATTR.DODGE, 0.3, 1);
    },
  },
  execute: {
    targets: weakest,
    apply: (use, target) => strike(use, target, { factor: use.skill.layer >= 2 && target.health < 0.3 ? 1.4 : 1 }),
    after(use, kills) {
      const { field, hero, skill } = use;
      // The refreshing has a step of its own and comes before the extra blow.
      if (kills && skill.layer >= 3) field.step(() => field.refresh(hero, hero, 0.15));
      if (kills && skill.layer >= 4) chop(use, weakest);
    },
  },
  strikeAll: {
    targets: allFoes,
    apply(use, target, targets) {
      const { layer } = use.skill;
      // The bonus follows the number of targets chosen at the start, so deaths during the step
      // don't lower it: with five foes it is 1 + 0.025 * 4 = 1.1.
      if (!strike(use, target, { factor: layer >= 3 ? 1 + 0.025 * (targets.length - 1) : 1 })) return;
      if (layer >= 2) shift(use, target, BUFF.ATTACK_DOWN, ATTR.ATTACK_PCT, -0.1, 1);
      leave(use, target);
    },
    // Each kill takes one round off the wait that perform has already set: ready in round 7, two
    // kills make it round 5.
    after: ({ hero, skill }, kills) =>
      skill.layer >= 4 && hero.readyAt.set(skill.id, hero.readyAt.get(skill.id)! - kills),
  },
  taunt: {
    targets: allFoes,
    apply(use, target, targets) {
      const { field, hero, skill } = use;
      strike(use, target);
      leave(use, target, BUFF.TAUNTED);
      // The hero's own buffs are given once, with the first target, and not again for each foe.
      if (target !== targets[0]) return;
      if (skill.layer >= 2) shift(use, hero, BUFF.PROTECTED, STAT.DAMAGE_REDUCTION, 0.2, 1);
      if (skill.layer >= 3) field.addBuff(hero, hero, BUFF.REGENERATION, { rounds: 1, amount: hero.hpMax * 0.08 });
    },
  },
  weaken: {
    // No blow is struck here. The shuffling makes the first target, the only one that can be
    // stunned, a random one.
    targets: use => use.field.random.shuffled(allFoes(use)),
    apply(use, target, targets) {
      const { layer, power } = use.skill;
      const rounds = layer >= 4 ? 3 : 2;
      shift(use, target, BUFF.DEFENCE_DOWN, ATTR.DEFENCE_Pct, -power, rounds);
      leave(use, target);
      if (layer >= 2) shift(use, target, BUFF.SLOW, STAT.SPEED_PCT, -0.1, rounds);
      if (layer >= 3 && target === targets[0] && use.field.random.chance(0.3)) leave(use, target, BUFF.STUN);
    },
  },
  rally: {
    targets: allAllies,
    apply(use, target) {
      const { layer, power } = use.skill;
      const rounds = layer >= 4 ? 3 : 2;
      shift(use, target, BUFF.ATTACK_UP, ATTR.ATTACK_PCT, power, rounds);
      if (layer >= 2) shift(use, target, BUFF.HASTE, STAT.SPEED_PCT, 0.1, rounds);
      if (layer >= 3) shift(use, target, BUFF.CRIT_UP, ATTR.CRIT, 0.1, rounds);
    },
  },
  shieldAll: {
    targets: use => byHealth(allAllies(use)),
    apply(use, target, targets) {
      const { field, hero, skill } = use;
      // The targets are sorted by health, so from layer 4 the weakest ally gets the double shield.
      const amount = hero.might * skill.power * (skill.layer >= 4 && target === targets[0] ? 2 : 1);
      const bonus = { [ATTR.DEFENCE_Pct]: skill.layer >= 2 ? 0.15 : 0 };
      field.addBuff(hero, target, BUFF.SHIELD, { rounds: 2, amount, bonus, skill });
      leave(use, target);
    },
  },
  guard: {
    targets: use => wounded(use).slice(0, 1),
    apply(use, target) {
      const { field, hero, skill } = use;
      field.heal(hero, target, skill);
      // The skill in the buff is what makes aim send single blows to the caster. A hero who heals
      // itself has nobody to stand in for.
      if (target !== hero) field.addBuff(hero, target, BUFF.PROTECTED, { rounds: 2, skill });
      if (skill.layer >= 2) shift(use, hero, BUFF.PROTECTED, STAT.DAMAGE_REDUCTION, 0.2, 2);
      if (skill.layer >= 3) shift(use, target, BUFF.ATTACK_UP, ATTR.ATTACK_PCT, 0.15, 2);
    },
  },
  stance: {
    targets: self,
    apply(use) {
      const { field, hero, skill } = use;
      // The buff keeps the skill, from which counter later reads the power and the layer.
      field.addBuff(hero, hero, BUFF.STANCE, { rounds: 2, skill });
      if (skill.layer >= 2) shift(use, hero, BUFF.DEFENCE_UP, ATTR.DEFENCE_Pct, 0.2, 2);
    },
  },
  healWeakest: {
    targets: use => wounded(use).slice(0, use.skill.layer >= 3 ? 3 : 2),
    apply(use, target) {
      const { field, hero, skill } = use;
      const amount = field.heal(hero, target, skill);
      leave(use, target);
      if (skill.layer >= 2) field.dispel(target);
      // The shield is as large as the figure that the heal returned, and there is none where that
      // figure is 0.
      if (skill.layer >= 4 && amount) field.addBuff(hero, target, BUFF.SHIELD, { rounds: 2, amount });
    },
  },
  /** The revival itself happens when an ally falls: see `Field`. */
  revive: { targets: wounded, apply: ({ field, hero, skill }, target) => field.heal(hero, target, skill, 0.3) },
};

/** Plays the skill and what follows from its kills. False, with nothing played, where it has no target. */
export function perform(use: Use, chooseTargets?: Move['targets']): boolean {
  const { field, hero, skill } = use;
  const move = MOVES[skill.effect];
  if (!move) throw new Error(`skill ${skill.id} has the unknown FightRule "${skill.effect}"`);
  const targets = (chooseTargets ?? move.targets)(use);
  if (!targets.length) return false;
  // Set before the move runs, because its after part may shorten the wait. A cooldown of 3 used in
  // round 2 makes the skill ready in round 5.
  hero.readyAt.set(skill.id, field.round + skill.cooldown);
  // The announcement and the effects on all targets share one step, with the announcement first,
  // so that the wounds can refer to the skill cast in it.
  field.step(() => {
    field.announce(hero, skill, targets);
    for (const target of targets) move.apply(use, target, targets);
  });
  move.after?.(use, targets.filter(target => target.isDead).length);
  return true;
}

/** A plain blow at the attacker: at the stance's power while the hero holds one, else by chance. */
export function counter(field: Field, hero: Combatant, attacker: Combatant): void {
  const stance = hero.buffs.get(BUFF.STANCE)?.skill;
  // With a stance the answer is certain and no chance is drawn.
  if (!stance && !field.random.chance(hero.rate(ATTR.COUNTERATTACK))) return;
  const plain = hero.skills[0]!;
  // A copy, so that the stance's power doesn't stay in the hero's plain skill.
  const use = { field, hero, skill: { ...plain, power: stance?.power ?? plain.power } };
  // Without a stance the layer is 0, which turns off both the stun and the second target.
  const layer = stance?.layer ?? 0;
  const beside = allFoes(use).filter(foe => foe !== attacker && isFront(foe) === isFront(attacker));
  // From layer 4 the blow also reaches the foe nearest to the attacker in the same row, if there
  // is one.
  const targets = [attacker, ...byDistance(attacker, beside).slice(0, layer >= 4 ? 1 : 0)];
  field.step(() => field.emit(hero, FIGHT_EVENT.FIGHT_BACK));
  // Played here and not through perform, so a counterattack leaves the plain skill's readiness as
  // it was.
  field.step(() => {
    field.announce(hero, plain, targets);
    for (const target of targets)
      if (strike(use, target) && layer >= 3 && field.random.chance(0.3)) leave(use, target, BUFF.STUN);
  });
}
