/*
 * Keeps the purchase records of the gold shop by pack id, together with the running total. A full
 * list replaces everything, while an update replaces one record, and each dispatches its own event
 * once the data is in place. The bonus checks read these records against the configured packs.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { GoldShopInfoSC, GoldShopRec, GoldShopUpdateSC } from '#src/gen/messages';
import { ActivityCfg } from './ActivityCfg';
import { CENTS } from './ActivityConst';
import { ActiviyEvent } from './ActiviyEvent';

/** Ingots for money. */
@fSingle
@fClass('ActivityGoldShopLogic')
export class ActivityGoldShopLogic extends FSingleBase {
  private records = new Map<number, GoldShopRec>();
  private total = 0;

  static override get instance(): ActivityGoldShopLogic {
    return this.single();
  }

  setActivityGoldShopInfo({ recList, total }: GoldShopInfoSC): void {
    this.records = new Map(recList.map(rec => [rec.goldingotID, rec]));
    this.total = total;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_GOLD_SHOP_INFO);
  }

  updateActivityGoldShop({ rec, total }: GoldShopUpdateSC): void {
    // The record is replaced whole, and the total is the new sum, not an amount to add.
    this.records.set(rec.goldingotID, rec);
    this.total = total;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_GOLD_SHOP_UPDATE);
  }

  getActivityGoldShopItem(uniqueId: number): GoldShopRec | undefined {
    return this.records.get(uniqueId);
  }

  isFirstPurchase(uniqueId: number): boolean {
    // A pack without a record counts as never bought; a count of 1 ends the bonus.
    return (this.getActivityGoldShopItem(uniqueId)?.count ?? 0) <= 0;
  }

  /** Some pack still has its first-purchase bonus. */
  checkDoubleReward(batch: number): boolean {
    return ActivityCfg.getGoldShopItemArray(batch).some(({ UniqueID }) => this.isFirstPurchase(UniqueID));
  }

  /** All that the player has paid, in whole units. */
  getChargeData(): number {
    return Math.floor(this.total / CENTS);
  }
}
