// The exclusive and genius skills that a hero is born with, and the levels they reach.
import { mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import type { RoleInfoSC } from '#src/gen/messages';
import { mknightConst } from './KnightConst';
import { KnightStageCfg } from './KnightStageCfg';

const { ROLE_LEVEL, ROLE_LAYER } = mknightConst.KNIGHT_OWN_SKILL_UP_TYPE;

export const OWN_SKILL_SLOTS = [1, 2, 3, 4, 5] as const;

/**
 * Only these two values decide which skill levels are reached, so a whole hero or a bare pair of
 * level and stage can be passed.
 */
export type Growth = Pick<RoleInfoSC, 'level' | 'breakLv'>;
type GeniusRow = Row<'role_genius_upgrade'>;

export interface OwnSkill {
  skillId: number;
  skillName: string;
  skillIcon: string;
  isExclusive: boolean;
  /** The digit that ends its column's name. */
  position: number;
}

/** None where the hero has no skill in that slot. */
export function ownSkillAt(roleId: number, slot: number): OwnSkill | null {
  // The slot gives a column name and the hero's row is read by it. For a column Skill2 the name
  // comes from Skill2Name, the icon from Skill2Icon, the position is 2 and the skill is exclusive;
  // any other stem makes it a genius skill. The slices take one character, so the position must
  // stay a single digit.
  const column = KnightStageCfg.getKnightGeniusKeyCfg(slot)?.Skill;
  const row = KnightStageCfg.getKnightGeniusCfg(roleId) as Record<string, string | number> | null;
  if (!column || !row?.[column]) return null;
  return {
    skillId: Number(row[column]),
    skillName: String(row[`${column}Name`]),
    skillIcon: String(row[`${column}Icon`]),
    isExclusive: column.slice(0, -1) === 'Skill',
    position: Number(column.slice(-1)),
  };
}

const geniusRows = (skillId: number): readonly GeniusRow[] =>
  KnightStageCfg.getKnightGeniusSkillCfgArray(skillId) ?? [];

/**
 * SkillPos holds the position and then the skill level. The filter makes a new array, so the sort
 * leaves the table's own order alone.
 */
export const exclusiveRows = (layerRuleId: number, position: number): Row<'skilllayer'>[] =>
  (KnightSkillCfg.getSkillLayerCfg(layerRuleId) ?? [])
    .filter(row => row.SkillPos[0] === position)
    .sort((a, b) => a.SkillPos[1]! - b.SkillPos[1]!);

/**
 * Needs the ascending order of exclusiveRows, since findLast takes the highest level whose
 * RoleLevel is met. If levels 1, 2 and 3 ask for hero levels 1, 20 and 40, a hero of level 25 has
 * level 2. The result is 0 before the first.
 */
export const exclusiveLevel = (hero: Growth, layerRuleId: number, position: number): number =>
  exclusiveRows(layerRuleId, position).findLast(row => row.RoleLevel <= hero.level)?.SkillPos[1] ?? 0;

export function geniusLevel(hero: Growth, skillId: number): number {
  // A condition of a type other than ROLE_LEVEL is measured against the stage.
  const reached = geniusRows(skillId).filter(
    ({ GeniusCondition: [type, value] }) => (type === ROLE_LEVEL ? hero.level : hero.breakLv) >= value!,
  );
  // The leading 0 covers a skill with no row reached, where Math.max alone would give -Infinity.
  return Math.max(0, ...reached.map(row => row.SkillLevel));
}

/**
 * An exclusive skill's id serves as the layer rule id, and its position picks the rows within that
 * rule.
 */
export const ownSkillLevel = (hero: Growth, { isExclusive, skillId, position }: OwnSkill): number =>
  isExclusive ? exclusiveLevel(hero, skillId, position) : geniusLevel(hero, skillId);

/** An own skill that a step of growth has taught or raised, from one of its levels to another. */
interface Gain<Cfg> extends OwnSkill {
  from: number;
  reached: number;
  skillCfg: Cfg;
}
export type GeniusGain = Gain<GeniusRow>;
export type SkillGain = GeniusGain | Gain<Row<'skilllayer'>>;

/**
 * rowAt looks up the row for the new level, or returns false to leave out a kind of skill that the
 * caller does not want.
 */
function gainsOf<Cfg>(
  roleId: number,
  [before, after]: readonly [Growth, Growth],
  rowAt: (skill: OwnSkill, level: number) => Cfg | false | undefined,
): Gain<Cfg>[] {
  return OWN_SKILL_SLOTS.flatMap(slot => {
    const skill = ownSkillAt(roleId, slot);
    if (!skill) return [];
    const [from, reached] = [ownSkillLevel(before, skill), ownSkillLevel(after, skill)];
    // A rise from 1 to 3 yields one gain with the row of level 3, and level 2 is passed over. A
    // level that stayed or fell yields nothing.
    const skillCfg = reached > from && rowAt(skill, reached);
    return skillCfg ? [{ ...skill, from, reached, skillCfg }] : [];
  });
}

/** A level and a stage can bring the same talent, so only what stands higher than before counts. */
export const talentGains = (roleId: number, before: Growth, after: Growth): GeniusGain[] =>
  gainsOf(
    roleId,
    [before, after],
    ({ isExclusive, skillId }, level) => !isExclusive && geniusRows(skillId).find(row => row.SkillLevel === level),
  );

/**
 * Each slot's skill passes only one of the two lookups, so it is not listed both as exclusive and
 * as talent.
 */
export const skillGains = (roleId: number, before: Growth, after: Growth): SkillGain[] => [
  ...gainsOf(
    roleId,
    [before, after],
    ({ isExclusive, skillId, position }, level) =>
      isExclusive && exclusiveRows(skillId, position).find(row => row.SkillPos[1] === level),
  ),
  ...talentGains(roleId, before, after),
];

export function geniusUnlockText(skillId: number, level: number): string {
  const row = KnightStageCfg.getKnightGeniusSkillCfg(skillId, level);
  if (!row) return '';
  const { JI, SKILL_UNLOCK_TIP } = mlang.text('KNIGHT');
  const [type, value = 0] = row.GeniusCondition;
  // A stage condition shows the stage's name, any other the number followed by the JI text.
  const from = type === ROLE_LAYER ? KnightStageCfg.getKnightStageCfg(value)?.LayerName : value + JI;
  return mstring.replaceString(SKILL_UNLOCK_TIP, from);
}
