import { type Answer, PacketID, type PacketId } from '#src/game/net/PacketID';
import { Refusal } from './Feature';
import type { GameServer } from './GameServer';

/** All that is saved of a player. */
export interface PlayerData {
  id: string;
  account: string;
  name: string;
  /** When the player first came. */
  since: number;
  parts: Record<string, object>;
}

export interface Goods {
  itemId: number;
  num: number;
}

export class Player {
  constructor(
    readonly data: PlayerData,
    readonly server: GameServer,
  ) {}

  /** Sends something unasked; nothing happens while the player is away. */
  push<Id extends PacketId>(packetId: Id, fields: Answer<Id>): void {
    this.server.send(this, packetId, fields);
  }

  count(itemId: number): number {
    return this.server.keeper(this, itemId).count(this, itemId);
  }

  /** With a window type the player is shown the goods. */
  give(goods: readonly Goods[], windType?: number): void {
    for (const { itemId, num } of goods) if (num > 0) this.server.keeper(this, itemId).change(this, itemId, num);
    if (windType !== undefined)
      this.push(PacketID.WS_MSG_REWARD_PUSH, { showType: 1, windType, itemlList: [...goods] });
  }

  /** All of it or, with a refusal, nothing. */
  spend(goods: readonly Goods[]): void {
    const cost = new Map<number, number>();
    for (const { itemId, num } of goods) {
      if (!(num >= 0)) throw new Refusal('数目不对');
      cost.set(itemId, (cost.get(itemId) ?? 0) + num);
    }
    for (const [itemId, num] of cost)
      if (this.count(itemId) < num) throw new Refusal(`${this.server.nameOf(itemId)}不够`);
    for (const [itemId, num] of cost) if (num) this.server.keeper(this, itemId).change(this, itemId, -num);
  }
}
