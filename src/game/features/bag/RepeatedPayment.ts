import { mlang, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { BagLogic } from './BagLogic';
import { mbagUtil } from './BagUtil';

const ingotsOf = (costs: readonly ItemNum[]): number =>
  costs.reduce((sum, { itemId, num }) => (itemId === ITEM_ID.INGOT ? sum + num : sum), 0);

/**
 * Pays for what a player does several times in a row, without looking at the price again: the first time that it costs
 * ingots, after it did not, it asks. One for each visit to the screen.
 */
export class RepeatedPayment {
  private wasWithoutIngots = false;

  pay(itemArray: readonly ItemNum[], succCb: () => void): void {
    const ingots = ingotsOf(itemArray);
    const pay = () => {
      this.wasWithoutIngots = !ingots;
      mbagUtil.costOrConvert({ itemArray, succCb });
    };
    // Short ingots are converted, which asks by itself.
    const isShort = BagLogic.instance.getItemNumById(ITEM_ID.INGOT) < ingots;
    if (!ingots || !this.wasWithoutIngots || isShort) return pay();
    mpopupUtil.alert({ msg: mstring.replaceString(mlang.text('COMMON').NOW_FOR_INGOTS, ingots), yesFunc: pay });
  }
}
