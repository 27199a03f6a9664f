import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';

export interface BossSkill {
  skillId: number;
  level: number;
  layer?: number;
}

const SLOTS = [1, 2, 3, 4, 5, 6, 7];

/** The skills of a hero's skill set, without the plain blow. */
export function bossSkills(roleId: number): BossSkill[] {
  const role = RoleCfg.getRoleCfg(roleId);
  // The table need not have the columns of all slots.
  const row: Partial<Record<string, number>> = { ...(role && KnightSkillCfg.getSkillRoleCfg(role.SkillConfigID)) };
  return SLOTS.flatMap(slot => {
    const [skillId, level] = [row[`SkillID${slot}`], row[`Level${slot}`]];
    if (!skillId || !level) return [];
    const isPlain = KnightSkillCfg.getSkillCfg(skillId)?.SkillType === mskillConst.SKILL_TYPE.NORMAL_SKILL;
    return isPlain ? [] : { skillId, level, layer: row[`Layer${slot}`] };
  });
}
