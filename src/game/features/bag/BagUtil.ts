import { mlang, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { type Purchase, TapRun } from '#src/game/shell/TapRun';
import { BagLogic } from './BagLogic';
import { ItemCfg } from './ItemCfg';

export interface CostRequest extends Omit<Purchase, 'cost'> {
  itemArray: readonly ItemNum[];
  /** Sends the caller's own request; the server takes the costs. */
  succCb: () => void;
  /** In place of the shortage toast. */
  failCb?: () => void;
}

export const mbagUtil = {
  /** Makes the player's ingots up to `total` from the spare ones, then calls back. */
  showIngotConvert(total: number, callback: () => void): void {
    BagLogic.instance.itemConvert(ITEM_ID.INGOT_NEW, ITEM_ID.INGOT, total, callback);
  },

  /** One amount, as the tables write it. */
  pay([itemId = 0, num = 0]: readonly number[], succCb: () => void, what?: string): void {
    mbagUtil.costOrConvert({ itemArray: [{ itemId, num }], succCb, what });
  },

  /** Where only ingots are short, spare ingots are converted first and `succCb` runs after the server's reply. */
  costOrConvert({ itemArray, succCb, failCb, ...purchase }: CostRequest): void {
    const bag = BagLogic.instance;
    const buy = TapRun.instance.buying({ ...purchase, cost: itemArray }, succCb);
    const [short, ...others] = itemArray.filter(({ itemId, num }) => bag.getItemNumById(itemId) < num);
    if (!short) buy();
    else if (short.itemId === ITEM_ID.INGOT && !others.length) mbagUtil.showIngotConvert(short.num, buy);
    else if (failCb) failCb();
    else {
      const name = ItemCfg.getItemCfgById(short.itemId)?.ItemName;
      mpopupUtil.toast(mstring.replaceString(mlang.text('COMMON').NOT_ENOUGH, name));
    }
  },
};
