import type { SkillRecord } from '#src/gen/fields';
import { tables } from '../../core/Tables';

/** A skill at its level and layer. Shares are fractions: 1.2 is 120 %. */
export interface Skill {
  id: number;
  /** The key of its rule in `MOVES` or `HEARTS`. */
  effect: string;
  isHeart: boolean;
  isUltimate: boolean;
  /** From 1. Ultimates gain a perk with each of the layers 2 to 4, heart skills with 3 and 4. */
  layer: number;
  /** The "{0}" of its description. */
  power: number;
  /** The "{1}" of its description. */
  extra: number;
  /** Turns from one use to the next. */
  cooldown: number;
  /** A buff that it leaves on its targets, or 0. */
  buffId: number;
}

const [HEART_SKILL, NORMAL_SKILL] = [1, 2];
/** Moves without a cooldown of their own take turns with the plain blow. */
const LEAST_COOLDOWN = 2;

export function toSkill({ skillId, level = 1, breakLv = 1 }: SkillRecord): Skill {
  const row = tables.row('skill_main', 'SkillID', skillId!);
  const layers = tables.where('skilllayer', 'LayerRuleID', row.LayerRuleID);
  const layer = layers.findLast(({ LayerID }) => LayerID <= breakLv) ?? layers[0]!;
  const trained = tables.where('skill_upgrade', 'RuleID', row.RuleID).findLast(({ Level }) => Level <= level);
  return {
    id: row.SkillID,
    effect: row.FightRule,
    isHeart: row.SkillType === HEART_SKILL,
    isUltimate: layer.Skillcd > 0,
    layer: layer.LayerID,
    power: ((layer.SkillPower || layer.RestorePower) / 10_000) * (1 + (trained?.SkillPower ?? 0) / 10_000),
    extra: Number(layer.SymbolValue[0] ?? 0) / 100,
    cooldown: row.SkillType === NORMAL_SKILL ? 0 : Math.max(LEAST_COOLDOWN, layer.Skillcd),
    buffId: row.BuffID,
  };
}

/** A hero's own ultimate and heart skill reach their layers with the hero's level; other skills start at the first. */
export function innateLayer(skillId: number, heroLevel: number): number {
  const layers = tables.where('skilllayer', 'LayerRuleID', tables.row('skill_main', 'SkillID', skillId).LayerRuleID);
  return layers.findLast(({ SkillPos, RoleLevel }) => SkillPos.length && RoleLevel <= heroLevel)?.LayerID ?? 1;
}
