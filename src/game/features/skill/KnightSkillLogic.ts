import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { RoleSkillInfoSC, SkillDataSC, SkillInfo } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { type ItemNum, sumItemNums, toItemNums } from '#src/game/config/ItemNum';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from './KnightSkillCfg';

const { SKILL_STATE_CHANGE, UPDATE_SKILL_LIST } = mknightEvent.KNIGHT_SKILL_EVENT;

export interface RoleSkillRecord {
  /** Skill ids in the order of arrival. */
  list: number[];
  skillMap: Record<number, SkillInfo>;
}

/** What the player's heroes have learnt. */
@fSingle
@fClass('KnightSkillLogic')
export class KnightSkillLogic extends FSingleBase {
  /** By hero; those whose details were asked for. */
  private readonly skills = new Map<string, RoleSkillRecord>();

  static override get instance(): KnightSkillLogic {
    return this.single();
  }

  setRoleSkillInfo(info: RoleSkillInfoSC): void {
    const skills = [...info.skillList, ...info.skillTreeList.flatMap(tree => Object.values(tree.treeMap))];
    this.skills.set(info.roleUId, {
      list: skills.map(skill => skill.skillId),
      skillMap: Object.fromEntries(skills.map(skill => [skill.skillId, skill])),
    });
    this.dispatchEventWith(UPDATE_SKILL_LIST, info);
  }

  /** Empty for a hero whose skills have not arrived. */
  getRoleSkill(roleUId: string): RoleSkillRecord {
    return this.skills.get(roleUId) ?? { list: [], skillMap: {} };
  }

  cleanSkill(): void {
    this.skills.clear();
  }

  /** Studied, practised or raised. */
  updateSkill({ roleUId, skill }: SkillDataSC): void {
    const { list, skillMap } = this.getRoleSkill(roleUId);
    if (!list.includes(skill.skillId)) list.push(skill.skillId);
    skillMap[skill.skillId] = skill;
    this.dispatchEventWith(SKILL_STATE_CHANGE, { roleUId, skillId: skill.skillId });
  }

  // ---- what a reset returns ----

  getRoleSkillTreeStartSkill(roleId: number): Set<number> {
    const trees = RoleCfg.getRoleCfg(roleId)?.SkillTree ?? [];
    return new Set(trees.map(treeId => KnightSkillCfg.getSkillTreeMap(treeId).startSkillId));
  }

  /** Items in ascending id, then the experience as books. */
  getAllSkillLevelCost(roleUId: string): ItemNum[] {
    const granted = this.getRoleSkillTreeStartSkill(RoleCfg.getRoleCfgByRoleUId(roleUId)!.RoleID);
    const items: ItemNum[] = [];
    let exp = 0;
    for (const { skillId, level, breakLvl, upgradeExp } of Object.values(this.getRoleSkill(roleUId).skillMap)) {
      const skill = KnightSkillCfg.getSkillCfg(skillId);
      if (!skill) continue;
      const passed = (KnightSkillCfg.getSkillUpgradeCfg()?.[skill.RuleID] ?? []).filter(row => row.Level < level);
      const layer = KnightSkillCfg.getSkillLayerCfg()?.[skill.LayerRuleID]?.find(row => row.LayerID === breakLvl);
      exp += passed.reduce((sum, row) => sum + row.Exp, upgradeExp);
      items.push(...passed.flatMap(({ Mater: [itemId, num] }) => (itemId && num ? { itemId, num } : [])));
      items.push(...toItemNums(layer?.ReturnItem), ...toItemNums(granted.has(skillId) ? [] : skill.Cost));
    }
    return [...sumItemNums(items), ...this.getSkillPropByExp(exp)];
  }

  /** Whole books, the largest first; what is left over is lost. */
  getSkillPropByExp(exp: number): ItemNum[] {
    return (CommonCfg.getGlobalId(GLOBAL_ID.SKILL_EXP_BOOK)?.Value ?? []).map(Number).flatMap(itemId => {
      const each = ItemCfg.getItemCfgById(itemId)?.Param1;
      if (!each || exp < each) return [];
      const num = Math.floor(exp / each);
      exp -= num * each;
      return { itemId, num };
    });
  }
}
