import { tables } from '../../core/Tables';
import type { Combatant } from './Combatant';
import type { Skill } from './skills';

/** The rows of `skill_buff`. */
export const BUFF = {
  POISON: 1,
  BLEEDING: 2,
  BURNING: 3,
  SHIELD: 4,
  ATTACK_UP: 5,
  ATTACK_DOWN: 6,
  DEFENCE_UP: 7,
  DEFENCE_DOWN: 8,
  HASTE: 9,
  SLOW: 10,
  STUN: 11,
  REGENERATION: 12,
  DODGE_UP: 13,
  CRIT_UP: 14,
  STANCE: 15,
  PROTECTED: 16,
  SILENCE: 17,
  IMMUNITY: 18,
  TAUNTED: 19,
} as const;

/** The attributes that only fights read. All but `INITIATIVE` are in hundredths of a percent. */
export const STAT = {
  COMBO: 516,
  BLOCK: 517,
  HEALING_DONE: 520,
  HEALING_TAKEN: 521,
  FORCE_PCT: 534,
  SPEED_PCT: 535,
  DAMAGE_DONE: 536,
  DAMAGE_REDUCTION: 537,
  ULTIMATE_DAMAGE: 538,
  LIFE_STEAL: 541,
  LINGERING_DAMAGE: 551,
  CONTROL_HIT: 561,
  CONTROL_RESISTANCE: 562,
  INITIATIVE: 603,
  /** Plus the weapon series. */
  MASTERY: 1100,
} as const;

/** Fractions by attribute id. */
export type Bonus = Readonly<Record<number, number>>;

export interface BuffTerms {
  /** The holder's turns that it lasts. */
  rounds: number;
  /** What a shield absorbs, or what one stack takes or restores each turn. */
  amount?: number;
  /** While it lasts. */
  bonus?: Bonus;
  /** For buffs whose rule reads the skill's power or perks. */
  skill?: Skill;
}

/** A hero has one of each id at most. */
export interface Buff extends BuffTerms {
  uid: number;
  id: number;
  caster: Combatant;
  amount: number;
  stacks: number;
  /** Gained since the holder's turn began, so that turn does not count. */
  isFresh: boolean;
}

export const LINGERING: readonly number[] = [BUFF.POISON, BUFF.BLEEDING, BUFF.BURNING];
export const CONTROLS: readonly number[] = [BUFF.STUN, BUFF.SILENCE, BUFF.TAUNTED];

export const isHarmful = (buffId: number): boolean => !tables.row('skill_buff', 'BuffID', buffId).BufferGoodType;
