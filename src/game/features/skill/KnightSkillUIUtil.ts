import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { KnightSkillStageItemGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from './KnightSkillCfg';
import { mskillConst } from './SkillConst';

export const KnightSkillUIUtil = {
  /** At level 0 the skill is grey and locked. */
  initSkillStageItem(item: KnightSkillStageItemGui, level: number, icon: string, name = ''): void {
    const isOpen = level > 0;
    showIcon(icon, item.m_icon.m_icon);
    item.m_icon.grayed = item.m_loaderLock.visible = !isOpen;
    item.m_groupLevel.visible = isOpen;
    item.m_lblLevel.text = isOpen ? String(level) : '';
    item.m_lblName.text = name;
  },

  tipSkillTreeNotUnlock: (): void =>
    mpopupUtil.toast(KnightSkillCfg.getSkillSoltCfg(mskillConst.SKILL_SLOT_ID.SLOT_2)?.Tips1 ?? ''),
};
