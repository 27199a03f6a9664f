// The exclusive and genius skills that a hero is born with, and the levels they reach.
import { mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import type { RoleInfoSC } from '#src/gen/messages';
import { mknightConst } from './KnightConst';
import { KnightStageCfg } from './KnightStageCfg';

const { ROLE_LEVEL, ROLE_LAYER } = mknightConst.KNIGHT_OWN_SKILL_UP_TYPE;

export const OWN_SKILL_SLOTS = [1, 2, 3, 4, 5] as const;

type Growth = Pick<RoleInfoSC, 'level' | 'breakLv'>;
type GeniusRow = Row<'role_genius_upgrade'>;

export interface OwnSkill {
  skillId: number;
  skillName: string;
  skillIcon: string;
  isExclusive: boolean;
  /** The digit that ends its column's name. */
  position: number;
}

/** One level of an own skill. */
export type OwnSkillStep<Cfg> = OwnSkill & { skillCfg: Cfg };

/** None where the hero has no skill in that slot. */
export function ownSkillAt(roleId: number, slot: number): OwnSkill | null {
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

function findSteps<Cfg>(roleId: number, match: (skill: OwnSkill) => Cfg | false | undefined): OwnSkillStep<Cfg>[] {
  return OWN_SKILL_SLOTS.flatMap(slot => {
    const skill = ownSkillAt(roleId, slot);
    const skillCfg = skill && match(skill);
    return skillCfg ? [{ ...skill, skillCfg }] : [];
  });
}

const geniusRows = (skillId: number): readonly GeniusRow[] =>
  KnightStageCfg.getKnightGeniusSkillCfgArray(skillId) ?? [];

const geniusSteps = (roleId: number, type: number, value: number): OwnSkillStep<GeniusRow>[] =>
  findSteps(
    roleId,
    ({ isExclusive, skillId }) =>
      !isExclusive && geniusRows(skillId).find(({ GeniusCondition: [is, at] }) => is === type && at === value),
  );

export const exclusiveRows = (layerRuleId: number, position: number): Row<'skilllayer'>[] =>
  (KnightSkillCfg.getSkillLayerCfg(layerRuleId) ?? [])
    .filter(row => row.SkillPos[0] === position)
    .sort((a, b) => a.SkillPos[1]! - b.SkillPos[1]!);

const exclusiveSteps = (roleId: number, level: number): OwnSkillStep<Row<'skilllayer'>>[] =>
  findSteps(
    roleId,
    ({ isExclusive, skillId, position }) =>
      isExclusive && exclusiveRows(skillId, position).find(row => row.RoleLevel === level),
  );

/** A skill that has just been learned or raised, and the level it has now. */
type Gain<Cfg> = OwnSkillStep<Cfg> & { reached: number };
export type GeniusGain = Gain<GeniusRow>;
export type SkillGain = GeniusGain | Gain<Row<'skilllayer'>>;

const asGain = (step: OwnSkillStep<GeniusRow>): GeniusGain => ({ ...step, reached: step.skillCfg.SkillLevel });

export const gainsByLevel = (roleId: number, level: number): SkillGain[] => [
  ...exclusiveSteps(roleId, level).map(step => ({ ...step, reached: step.skillCfg.SkillPos[1]! })),
  ...geniusSteps(roleId, ROLE_LEVEL, level).map(asGain),
];
export const gainsByStage = (roleId: number, stage: number): GeniusGain[] =>
  geniusSteps(roleId, ROLE_LAYER, stage).map(asGain);

/** Those learned or raised on the way from one level to another. */
export const talentsByLevels = (roleId: number, from: number, to: number): GeniusGain[] =>
  Array.from({ length: Math.max(0, to - from) }, (_, i) => geniusSteps(roleId, ROLE_LEVEL, from + 1 + i))
    .flat()
    .map(asGain);

export const exclusiveLevel = (hero: Growth, layerRuleId: number, position: number): number =>
  exclusiveRows(layerRuleId, position).findLast(row => row.RoleLevel <= hero.level)?.SkillPos[1] ?? 0;

export function geniusLevel(hero: Growth, skillId: number): number {
  const reached = geniusRows(skillId).filter(
    ({ GeniusCondition: [type, value] }) => (type === ROLE_LEVEL ? hero.level : hero.breakLv) >= value!,
  );
  return Math.max(0, ...reached.map(row => row.SkillLevel));
}

export const ownSkillLevel = (hero: Growth, { isExclusive, skillId, position }: OwnSkill): number =>
  isExclusive ? exclusiveLevel(hero, skillId, position) : geniusLevel(hero, skillId);

export function geniusUnlockText(skillId: number, level: number): string {
  const row = KnightStageCfg.getKnightGeniusSkillCfg(skillId, level);
  if (!row) return '';
  const { JI, SKILL_UNLOCK_TIP } = mlang.text('KNIGHT');
  const [type, value = 0] = row.GeniusCondition;
  const from = type === ROLE_LAYER ? KnightStageCfg.getKnightStageCfg(value)?.LayerName : value + JI;
  return mstring.replaceString(SKILL_UNLOCK_TIP, from);
}
