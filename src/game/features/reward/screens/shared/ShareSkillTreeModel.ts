/*
 * Fills the skill tree pages with the data of a hero that arrives in messages. updateByRole
 * indexes the trees and their skills in two maps and then shows the role; the overrides below
 * answer from those maps. The maps have to be filled before showRole, or the pages could be drawn
 * from the hero shown before.
 */
import { fClass, mmodule } from '#src/framework';
import type { RoleInfoSC, RoleSkillInfoSC, SkillInfo, SkillTreeInfo } from '#src/gen/messages';
import type { TreeProgress } from '#src/game/bases/heroes/SkillTreeCanvas';
import { SkillTreePages } from '#src/game/bases/heroes/SkillTreePages';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { SkillTreeGridNode } from '#src/game/features/skill/KnightSkillCfg';

/** The skill trees of another player's hero. */
@fClass('ShareSkillTreeModel')
export class ShareSkillTreeModel extends SkillTreePages {
  private trees = new Map<number, SkillTreeInfo>();
  private learned = new Map<number, SkillInfo>();

  protected override initViews(): void {
    super.initViews();
    this.gui.m_btnReset.visible = this.gui.m_btnMeridians.visible = false;
  }

  updateByRole(hero: RoleInfoSC, { skillTreeList }: RoleSkillInfoSC): void {
    const role = RoleCfg.getRole(hero.roleId);
    // An unknown role changes nothing: the maps and the page keep the hero before.
    if (!role) return;
    this.trees = new Map(skillTreeList.map(tree => [tree.skillTreeId, tree]));
    // Skills of all the trees share one map, so a skill is found by its id without knowing its
    // tree.
    this.learned = new Map(
      skillTreeList.flatMap(tree => Object.values(tree.treeMap)).map(skill => [skill.skillId, skill]),
    );
    this.showRole(role);
  }

  protected isOpen(index: number): boolean {
    return this.trees.has(this.treeIds[index] ?? 0);
  }

  protected progressOf(treeId: number): TreeProgress {
    const tree = this.trees.get(treeId);
    return {
      isUnlocked: gridId => !!tree?.treeMap[gridId],
      isInUse: ({ gridId }) => tree?.useGride === gridId,
      skillOf: skillId => this.learned.get(skillId),
    };
  }

  protected onClickGrid({ skillId: cfgId }: SkillTreeGridNode): void {
    const skill = this.learned.get(cfgId);
    // A skill that is not learned has no entry and opens at level 1 and break level 1. `||` also
    // lifts a 0 to 1.
    mmodule.showGuiModule(ModuleName.ShareSkillModule, {
      info: { cfgId, lv: skill?.level || 1, breakLv: skill?.breakLvl || 1 },
    });
  }
}
