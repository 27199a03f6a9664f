import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { RoleInfoSC } from '#src/gen/messages';
import { KnightSkillCfg } from './KnightSkillCfg';

export const KnightSkillSlotGridUtil = {
  /** A slot stays open after a reset. */
  checkSlotUnlock(hero: Pick<RoleInfoSC, 'historyBreakLv'>, slotId: number, toast = false): boolean {
    const slot = KnightSkillCfg.getSkillSoltCfg(slotId);
    if (!slot) return false;
    const isOpen = hero.historyBreakLv >= slot.LayerID;
    if (!isOpen && toast) mpopupUtil.toast(slot.Tips1);
    return isOpen;
  },
};
