/*
 * Gathers the whole stock of each chosen item on show into one purchase and hands it to
 * `costOrConvert`, with a callback for success and, on a shortage, one for failure. Goods are
 * added one at a time and the total is checked after each, so the alert can name the item at which
 * the money ran out.
 */
import { mlang, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { sumItemNums } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mstoreConst } from '../StoreConst';
import { mstoreProto } from '../StoreProto';
import type { StoreItemData } from '../StoreType';

const costOf = (batch: readonly StoreItemData[]) =>
  sumItemNums(batch.map(({ Coin, Price, currentNumber }) => ({ itemId: Coin, num: Price * currentNumber })));

/** Buys the whole stock of the selected goods, or nothing if the player cannot afford all of it. */
export function buySelected(shown: readonly StoreItemData[], selectItems: readonly number[]): void {
  const batch: StoreItemData[] = [];
  let failCb: (() => void) | undefined;
  for (const goods of shown) {
    if (goods.itemStatus !== mstoreConst.ITEM_STATUS.CAL_SELL || !selectItems.includes(goods.ShopID)) continue;
    batch.push(goods);
    // The total covers the batch so far, since goods may share a currency: with 100 coins, two
    // items at 60 pass singly but fail together at 120.
    const short = costOf(batch).find(({ itemId, num }) => num > BagLogic.instance.getPayableNum(itemId));
    if (!short) continue;
    failCb = () => alertShortage(short.itemId, goods);
    // The item that cannot be paid stays in the batch, so the cost passed on is one the player
    // cannot meet.
    break;
  }
  if (!batch.length) return;
  const infoList = batch.map(({ ShopID, currentNumber }) => ({ ShopID, num: currentNumber }));
  const succCb = () => mstoreProto.payMore(infoList);
  mbagUtil.costOrConvert({ itemArray: costOf(batch), isAgreed: true, succCb, failCb });
}

function alertShortage(coin: number, goods: StoreItemData): void {
  const { NO_MONEY_TIP, INGOT, SLIVER } = mlang.text('STORE');
  const { YES, NO } = mlang.text('ALERT');
  const name = ItemCfg.getItemCfgById(goods.ItemNum[0]!)?.ItemName;
  const msg = mstring.replaceString(NO_MONEY_TIP, coin === ITEM_ID.INGOT ? INGOT : SLIVER, name);
  mpopupUtil.alert({ msg, yes: YES, no: NO });
}
