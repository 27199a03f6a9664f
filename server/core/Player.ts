import { type Answer, PacketID, type PacketId } from '#src/game/net/PacketID';
import type { Deeds } from './Feature';
import type { GameServer } from './GameServer';
import { type Goods, merged } from './goods';
import { Random } from './Random';
import { refuse } from './Refusal';
import { tables } from './Tables';

export type PlayerKind = 'newcomer' | 'veteran' | 'bot';

/** All that is saved of a player. */
export interface PlayerData {
  id: string;
  /** Empty for a bot. */
  account: string;
  kind: PlayerKind;
  name: string;
  /** When the player first came. */
  since: number;
  /** 0 before the first login. */
  lastLogin: number;
  /** Not set before the player first left, nor brought up to date when the server itself goes down. */
  lastLeft?: number;
  seed: number;
  /** The one-time hooks that have run. */
  setUp: string[];
  states: Record<string, object>;
}

const isCount = ({ num }: Goods): boolean => Number.isSafeInteger(num) && num >= 0;

export class Player {
  /** A generator for each player, so that other players' actions do not change the results. */
  readonly random: Random;
  private isReceiving = false;

  constructor(
    readonly data: PlayerData,
    readonly game: GameServer,
  ) {
    this.random = new Random(data);
  }

  get id(): string {
    return this.data.id;
  }
  get name(): string {
    return this.data.name;
  }
  get isBot(): boolean {
    return this.data.kind === 'bot';
  }
  /** One of the player's states has been asked for. */
  touch(): void {
    this.game.touch(this);
  }
  log(text: string): void {
    this.game.log(`player ${this.id}: ${text}`);
  }
  get isOnline(): boolean {
    return this.game.isOnline(this);
  }

  /** Pushes a message; does nothing while the player is offline. */
  push<Id extends PacketId>(packetId: Id, fields: Answer<Id>): void {
    this.game.send(this, packetId, fields);
  }

  toast(message: string): void {
    this.push(PacketID.WS_MSG_TIP_MSG, { message });
  }

  /** Announces a deed to the features that listen for it. Deeds of bots are not announced. */
  did<Name extends keyof Deeds>(name: Name, deed: Deeds[Name]): void {
    if (!this.isBot) for (const { on } of this.game.features) on?.[name]?.(this, deed);
  }

  count(itemId: number): number {
    return this.game.keeperOf(itemId).count(this, itemId);
  }

  /**
   * Gives all of it, or throws before anything has changed. With a window type (`mwinTypeConst`) the player is shown
   * the goods. Returns what arrived, which differs where a keeper converts, as with a hero already owned.
   */
  give(goods: readonly Goods[], windType?: number): Goods[] {
    const wrong = goods.find(one => !isCount(one) || !tables.find('item', 'ItemID', one.itemId));
    if (wrong) throw new Error(`can not give ${wrong.num} of item ${wrong.itemId}`);
    const { isReceiving } = this; // a keeper may give something else instead
    this.isReceiving = true;
    let received: Goods[];
    try {
      received = merged(merged(goods).flatMap(one => this.receive(one)));
    } finally {
      this.isReceiving = isReceiving;
    }
    if (!isReceiving) this.did('received', received);
    if (windType !== undefined) this.showReward(received, windType);
    return received;
  }

  showReward(goods: readonly Goods[], windType: number): void {
    if (goods.length) this.push(PacketID.WS_MSG_REWARD_PUSH, { showType: 1, windType, itemlList: [...goods] });
  }

  canPay(cost: readonly Goods[]): boolean {
    return cost.every(isCount) && !this.lacking(cost);
  }

  /** Takes all of it or, with a refusal, nothing. */
  spend(cost: readonly Goods[]): void {
    if (!cost.every(isCount)) refuse('数目不对');
    const lacking = this.lacking(cost);
    if (lacking) refuse(`${tables.find('item', 'ItemID', lacking.itemId)?.ItemName ?? '东西'}不够`);
    const goods = merged(cost);
    for (const { itemId, num } of goods) this.game.keeperOf(itemId).change(this, itemId, -num);
    for (const one of goods) this.did('spent', one);
  }

  private lacking(cost: readonly Goods[]): Goods | undefined {
    return merged(cost).find(({ itemId, num }) => this.count(itemId) < num);
  }

  private receive(goods: Goods): readonly Goods[] {
    const instead = this.game.keeperOf(goods.itemId).change(this, goods.itemId, goods.num);
    this.did('gained', goods);
    return instead ?? [goods];
  }
}
