import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import type { ModuleShowData } from '#src/framework';
import type { RewardItem, RewardPopupData } from './RewardConst';

type Opened = RewardPopupData & ModuleShowData;

export const hasHero = (list: readonly RewardItem[]): boolean =>
  list.some(({ itemId }) => ItemCfg.getItemCfgById(itemId)?.ItemType === ITEM_TYPE.ITEM_ROLE);

/** Heroes among the gains get a card before the list shows. */
const presentsHeroes = ({ list, isNotShowRole }: RewardPopupData): boolean => isNotShowRole !== 1 && hasHero(list);

/** Whether both can stand in one list. */
export const canJoin = (list: RewardPopupData, more: RewardPopupData): boolean =>
  list.titleImg === more.titleImg && !presentsHeroes(list) && !presentsHeroes(more);

/** One list of both, with one row for what is in both. Whoever waits for the close of either is called. */
export function joined(list: Opened, more: Opened): Opened {
  const rows = list.list.map(item => ({ ...item }));
  for (const item of more.list) {
    const same = rows.find(row => isSame(row, item));
    if (same) same.num += item.num;
    else rows.push({ ...item });
  }
  const callbacks = [list.closeCallback, more.closeCallback];
  return {
    ...list,
    ...more,
    list: rows,
    isSort: list.isSort && more.isSort,
    windType: more.windType ?? list.windType,
    closeCallback: () => callbacks.forEach(callback => callback?.()),
  };
}

const isPlain = ({ extData = {} }: RewardItem): boolean => !Object.keys(extData).length;

const isSame = (a: RewardItem, b: RewardItem): boolean =>
  a.itemId === b.itemId && !a.privile === !b.privile && isPlain(a) && isPlain(b);
