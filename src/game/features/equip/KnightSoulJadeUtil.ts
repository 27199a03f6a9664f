import { mlang, mstring } from '#src/framework';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { KnightSoulJadePropItemGui } from '#src/gen/gui/Knight';
import type { ExquisiteInfo } from '#src/gen/messages';
import { KnightSoulJadeCfg } from './KnightSoulJadeCfg';

/** Worn, or a stack in the bag. */
export type SoulJade = ExquisiteInfo | BagStack;

export const isWorn = (jade: SoulJade): jade is ExquisiteInfo => 'roleUId' in jade && !!jade.roleUId;

export const KnightSoulJadeUtil = {
  checkSoulJadeSlotUnlock(level: number, slot: number, toast = false): boolean {
    const row = KnightSoulJadeCfg.getKnightSoulJadePos(slot);
    if (!row) return false;
    const isOpen = level >= row.OpenLv;
    if (!isOpen && toast)
      mpopupUtil.toast(mstring.replaceString(mlang.text('KNIGHT').SOUL_JADE.UNLOCK_TIP, row.OpenLv));
    return isOpen;
  },

  getSoulJadeLevel: (jade: SoulJade): number => Number(isWorn(jade) ? jade.slv : jade.extData?.slv) || 0,
  getSoulJadeFight: (jade: SoulJade): number => Number(isWorn(jade) ? jade.fight : jade.extData?.fight) || 0,
  getSoulJadeQuality: ({ itemId }: SoulJade): number => ItemCfg.getItemCfgById(itemId)?.ItemQuality ?? 0,

  /** Clears a pooled cell of the smelting screen. */
  resetSoulJadeItem({ m_roleHead, m_btnReduce, m_btnItem }: KnightSoulJadePropItemGui): void {
    m_roleHead.visible = m_btnReduce.visible = false;
    m_btnItem.m_maskState.selectedPage = 'no';
    m_btnItem.closeItemPreview();
  },
};

const { getSoulJadeFight, getSoulJadeQuality } = KnightSoulJadeUtil;

const byQuality = (a: SoulJade, b: SoulJade): number => getSoulJadeQuality(b) - getSoulJadeQuality(a);
const byFight = (a: SoulJade, b: SoulJade): number => getSoulJadeFight(b) - getSoulJadeFight(a);

/** For the lists: by quality, then by fight value. */
export const bestFirst = (a: SoulJade, b: SoulJade): number => byQuality(a, b) || byFight(a, b);
/** For what a hero should wear: a jade of a lower quality may have been raised above a better one. */
export const strongestFirst = (a: SoulJade, b: SoulJade): number => byFight(a, b) || byQuality(a, b);
