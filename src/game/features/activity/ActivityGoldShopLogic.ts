import { fClass, fSingle, FSingleBase } from '#src/framework';

const CENTS = 100;

/** Ingots for money. */
@fSingle
@fClass('ActivityGoldShopLogic')
export class ActivityGoldShopLogic extends FSingleBase {
  private total = 0;

  static override get instance(): ActivityGoldShopLogic {
    return this.single();
  }

  setTotal(total: number): void {
    this.total = total;
  }
  /** All that the player has paid, in whole units. */
  getChargeData(): number {
    return Math.floor(this.total / CENTS);
  }
}
