import type { Listeners } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { BAG_EVENT } from './BagEvent';
import { BagLogic } from './BagLogic';

/**
 * For a screen that shows costs or amounts: `redraw` runs at every change of the bag or the wallet. Call it in `addEvents`,
 * and only once.
 */
export function followGoods({ listeners }: { listeners: Listeners }, redraw: () => void): void {
  listeners.listen(BagLogic.instance, [BAG_EVENT.UPDATE_PACKAGE_ITEM, BAG_EVENT.DELETE_PACKAGE_ITEM], redraw);
  listeners.listen(muser.myData, muser.USER_DATA_EVENT.WALLET_UPDATE, redraw);
}
