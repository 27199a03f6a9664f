import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { RoleSkillInfoSC, SkillDataSC } from '#src/gen/messages';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';

/** What the player's heroes have learnt. */
@fSingle
@fClass('KnightSkillLogic')
export class KnightSkillLogic extends FSingleBase {
  /** By hero; those whose details were asked for. */
  private readonly skills = new Map<string, RoleSkillInfoSC>();

  static override get instance(): KnightSkillLogic {
    return this.single();
  }

  setRoleSkillInfo(info: RoleSkillInfoSC): void {
    this.skills.set(info.roleUId, info);
  }
  getRoleSkillInfo(roleUId: string): RoleSkillInfoSC | undefined {
    return this.skills.get(roleUId);
  }

  /** Studied, practised or raised: in its tree, and among the skills in use. */
  updateSkill({ roleUId, skillTreeId, gridId, skill }: SkillDataSC): void {
    const info = this.skills.get(roleUId);
    const tree = info?.skillTreeList.find(one => one.skillTreeId === skillTreeId);
    if (tree) tree.treeMap = { ...tree.treeMap, [gridId]: skill };
    if (info) info.skillList = info.skillList.map(one => (one.skillId === skill.skillId ? skill : one));
    this.dispatchEventWith(mknightEvent.KNIGHT_SKILL_EVENT.SKILL_STATE_CHANGE, { roleUId, skillId: skill.skillId });
  }
}
