import { marray, mstring, mtime } from '#src/framework';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { type LastTime, lastTimes } from '#src/game/player/lastTimes';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';

const NIGHT = mcommonConst.DATA_UPDATE_TIME * mtime.ONE_HOUR_MILLSECS;
const TREASURES_IN_ROW = 3;

export const mcommonUtil = {
  /** In short, but written out where that would make too little look like enough. */
  numPair(have: number, need: number): [string, string] {
    const [owned, needed] = [mstring.numFormat(have), mstring.numFormat(need)];
    return have < need && owned === needed ? [String(have), String(need)] : [owned, needed];
  },

  /** have/need; what the player has is red where it is too little. */
  costTextDeal(have: number, need: number): string {
    const [owned, needed] = mcommonUtil.numPair(have, need);
    return have < need ? `<color=#ff0101>${owned}</c>/${needed}` : `${owned}/${needed}`;
  },

  /** Money first, then the rest from the highest quality down; in each group by id. */
  sortRewards<T extends { itemId: number }>(list: T[]): T[] {
    if (!Array.isArray(list) || list.length < 2 || !Object.hasOwn(list[0]!, 'itemId')) return list;
    const money: T[] = [];
    const byQuality: Record<number, T[]> = {};
    for (const one of list) {
      const item = ItemCfg.getItemCfgById(one.itemId);
      if (item?.ItemType === ITEM_TYPE.CURRENCY) money.push(one);
      else (byQuality[item?.ItemQuality ?? 0] ??= []).push(one);
    }
    const qualities = Object.keys(byQuality).map(Number);
    marray.quickSortBig(qualities);
    const groups = [money, ...qualities.map(quality => byQuality[quality]!)];
    for (const group of groups) marray.quickSortSmallWithP(group, 0, group.length - 1, 'itemId');
    return groups.flat();
  },

  /** Rows of three: those that can be activated, the active, then the rest; in each group the newest first. */
  sortTreasures<T extends { TreasureID: number }>(list: readonly T[]): T[][] {
    if (!Array.isArray(list)) return [];
    const logic = TreasureEquipLogic.instance;
    const rank = ({ TreasureID: id }: T) => (logic.getTreasureEquipData(id) ? 1 : logic.canActivate(id) ? 0 : 2);
    const ranked = (list as T[]).map(row => ({ row, rank: rank(row) }));
    ranked.sort((a, b) => a.rank - b.rank || b.row.TreasureID - a.row.TreasureID);
    const rows: T[][] = [];
    for (let i = 0; i < ranked.length; i += TREASURES_IN_ROW)
      rows.push(ranked.slice(i, i + TREASURES_IN_ROW).map(({ row }) => row));
    return rows;
  },

  /** Whether the game's day, which begins in the morning, has changed between two times. */
  isTimeDayReset: (a: number, b: number): boolean => mtime.isDiffDay(a - NIGHT, b - NIGHT),

  /** True once a day for each key; the day here begins at midnight. */
  isShowDailyPop(key: LastTime): boolean {
    if (!mtime.isDiffDay(lastTimes.get(key), mtime.getTime())) return false;
    lastTimes.note(key);
    return true;
  },
};
