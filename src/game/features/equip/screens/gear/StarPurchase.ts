/*
 * Links a purchase to the star attempt that follows it: buyFor remembers the piece and asks the
 * store, and the store's reply event triggers the upgrade request. Call dispose to end the
 * listening.
 */
import { EventManager, fClass, mevent } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { mstoreProto } from '#src/game/features/store/StoreProto';
import { mknightEquipProto } from '../../KnightEquipProto';

/** Buys the material that a star lacks and then tries for it, even if the screen has closed meanwhile. */
@fClass('StarPurchase')
export class StarPurchase {
  private piece: { roleUId: string; equipUId: string } | null = null;

  constructor() {
    mevent.addEvent(this, mstoreEvent.STORE_EVENT_ID.AUTO_BUY_RESP, event => this._AutoBuy(event.data));
  }

  buyFor(roleUId: string, equipUId: string, { itemId, num }: ItemNum): void {
    this.piece = { roleUId, equipUId };
    mstoreProto.onAutoBuyRes(itemId, num);
  }

  dispose(): void {
    EventManager.removeByTarget(this);
  }

  private _AutoBuy(succ: number): void {
    const { piece } = this;
    // Cleared on failure too, so a later reply to some other purchase cannot start an attempt.
    this.piece = null;
    if (succ && piece) mknightEquipProto.upStarEquipReq(piece.roleUId, piece.equipUId);
  }
}
