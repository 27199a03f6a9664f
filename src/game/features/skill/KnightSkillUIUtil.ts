/*
 * Opens the skill windows and fills the small stage item that shows a skill's icon and level.
 * Callers name a hero by roleId, and placeOf turns that into the SkillPlace, keyed by roleUId,
 * that the windows expect. If the player lacks the hero, a warning is logged and no window opens.
 */
import { mmodule, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { KnightSkillStageItemGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from './KnightSkillCfg';
import { mskillConst, type SkillPlace } from './SkillConst';

const { SLOT_2 } = mskillConst.SKILL_SLOT_ID;

/** None where the player has no such hero. */
function placeOf(opener: string, roleId: number, slotId: number, skillId: number): SkillPlace | void {
  const hero = muser.myData.getRoleInfoByRoleId(roleId);
  if (!hero) return mtrace.warn(`${opener} not find role info###`, roleId);
  // Slot 1 has no tree, so the row is null and treeId and gridId become 0. A skill missing from
  // the slot's tree ends up with the same zeros.
  const row = slotId >= SLOT_2 ? KnightSkillCfg.getSkillTreeMapBySlotId(roleId, slotId)?.skillMap[skillId] : null;
  return { roleUId: hero.roleUId, slotId, treeId: row?.SkillTreeID ?? 0, gridId: row?.SkillGrid ?? 0, skillId };
}

export const KnightSkillUIUtil = {
  showSkillDetail(roleId: number, slotId: number, skillId: number): void {
    const place = placeOf('detail', roleId, slotId, skillId);
    // The detail window's data needs roleId besides the place; the other two windows take the
    // place alone.
    if (place) mmodule.showGuiModule(ModuleName.SkillDetailModule, { ...place, roleId });
  },

  showSkillUpgrade(roleId: number, slotId: number, skillId: number): void {
    const place = placeOf('upgrade', roleId, slotId, skillId);
    if (place) mmodule.showGuiModule(ModuleName.SkillUpgradeModule, place);
  },

  showSkillBreak(roleId: number, slotId: number, skillId: number): void {
    const place = placeOf('break', roleId, slotId, skillId);
    if (place) mmodule.showGuiModule(ModuleName.SkillBreakModule, place);
  },

  /** At level 0 the skill is grey and locked. */
  initSkillStageItem(item: KnightSkillStageItemGui, level: number, icon: string, name = ''): void {
    const isOpen = level > 0;
    showIcon(icon, item.m_icon.m_icon);
    // One assignment sets both: the icon turns grey exactly when the lock shows.
    item.m_icon.grayed = item.m_loaderLock.visible = !isOpen;
    item.m_groupLevel.visible = isOpen;
    // Cleared at level 0, so an item used again doesn't keep its former number.
    item.m_lblLevel.text = isOpen ? String(level) : '';
    item.m_lblName.text = name;
  },

  // Checks nothing itself, so call it once the slot is known to be closed. Without an argument it
  // shows the tip of slot 2, the first that holds a tree.
  tipSkillTreeNotUnlock: (slotId: number = SLOT_2): void =>
    mpopupUtil.toast(KnightSkillCfg.getSkillSoltCfg(slotId)?.Tips1 ?? ''),
};
