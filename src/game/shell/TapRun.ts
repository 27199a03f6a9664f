import { engine } from '#src/engine';
import {
  type CapturedTouch,
  EventManager,
  fClass,
  fSingle,
  FSingleBase,
  mapplicationEvent,
  mlang,
  mmodule,
  mstring,
} from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { type Deed, GameProxy } from '#src/game/net/GameProxy';
import { PacketID, type PacketId } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { muser } from '#src/game/player/UserData';
import { isOneSpot, UI_EVENT, uiTouch } from '#src/uikit';

/** Seconds without a tap, a change under the finger or an awaited answer, after which the next tap begins a new run. */
const PAUSE = 1.5;
/** Seconds from an answer until the player can have seen it, and tapped. */
const SEEN_AFTER = 0.5;
/** Seconds for which it is known what a deed has cost. */
const LATELY = 300;

/** A price, and what is bought with it. */
export interface Purchase {
  cost: readonly ItemNum[];
  /** The words of the tapped button where absent. */
  what?: string;
  /** Tells it from others where the fields of its request change with what is paid. */
  deed?: string;
  /** The player has said yes to it, or ticked that it is to be bought. */
  isAgreed?: boolean;
  /** Taps that go on never pay for it, even if it has been paid for before. */
  needsFreshTap?: boolean;
}

interface Order extends Purchase {
  isFresh: boolean;
  /** When the tap began that it comes from. */
  begunAt: number;
}

interface Payment {
  packetId: PacketId;
  price: number;
  /** Infinity while it is awaited. */
  answeredAt: number;
}

/** What each deed of a player cost the last time. It outlives the connection. */
const paid = new Map<string, Payment>();

/**
 * Decides what a tap may spend. Ingots are paid for a thing again only by a tap that began after its last answer could be
 * seen; earlier ones go nowhere. What was paid for lately is paid for again, unless it now costs more ingots. Anything else
 * that has a price needs a fresh tap, and a deed that now costs ingots, but lately cost none, a question.
 */
@fSingle
@fClass('TapRun')
export class TapRun extends FSingleBase {
  /** The taps that go on at one spot: the first of them, and the last. */
  private first = uiTouch.last;
  private last = this.first;
  /** A deed was sent since they began. */
  private hasSent = false;
  /** What is being sent now. */
  private order: Order | null = null;

  constructor() {
    super();
    this.listen(EventManager.instance, mapplicationEvent.CAPTURE_TOUCH, this.onTouch);
    this.listen(GameProxy.instance, mserverEvent.RECV_MSG, this.onAnswer);
    GameProxy.instance.admits = this.admits.bind(this);
  }

  static override get instance(): TapRun {
    return this.single();
  }

  /** Whether the last tap was meant for its button: this lay there, and said the same, when the taps on this spot began. */
  get isFresh(): boolean {
    const { first, last } = this;
    return (
      last === first || (!this.hasSent && !!last.button && last.button === first.button && last.words === first.words)
    );
  }

  /** Has `send` send what is bought. It may be called later: the tap that counts is the last one now. */
  buying(purchase: Purchase, send: () => void): () => void {
    const order: Order = {
      ...purchase,
      what: purchase.what || this.last.words,
      isAgreed: purchase.isAgreed || this.order?.isAgreed || GuideLogic.instance.isGuideIng(),
      isFresh: this.isFresh,
      begunAt: this.last.time,
    };
    return () => {
      const before = this.order;
      this.order = { ...order, isAgreed: order.isAgreed || before?.isAgreed };
      try {
        send();
      } finally {
        this.order = before;
      }
    };
  }

  /** For what the player says yes to in a question that names the price, and whose yes `placeQuestion` keeps off the finger. */
  agreed(act: () => void): () => void {
    return this.buying({ cost: [], isAgreed: true }, act);
  }

  private onTouch({ evt }: CapturedTouch): void {
    if (evt.type !== UI_EVENT.TOUCH_BEGIN) return;
    const tap = uiTouch.last;
    const before = Math.max(this.last.time, ...[...paid.values()].map(({ answeredAt }) => answeredAt));
    this.last = tap;
    if (isOneSpot(this.first, tap) && Math.min(tap.still, tap.time - before) < PAUSE) return;
    this.first = tap;
    this.hasSent = false;
  }

  private onAnswer(): void {
    for (const payment of paid.values())
      if (payment.answeredAt === Infinity && !GameProxy.instance.isWaitingFor(payment.packetId))
        payment.answeredAt = engine.frame.seenTime;
  }

  private admits({ packetId, asked }: Deed, send: () => void): boolean {
    if (packetId === PacketID.WS_MSG_ITEM_CONVERT) return true; // the purchase that it is for follows
    for (const [old, { answeredAt }] of paid) if (engine.frame.seenTime - answeredAt > LATELY) paid.delete(old);
    const { order } = this;
    const deed = `${muser.myData.attrInfo?.playerId} ${packetId} ${order?.deed ?? asked}`;
    const cost = order?.cost.filter(({ num }) => num > 0) ?? [];
    const price = priceOf(cost);
    const last = paid.get(deed);
    const isAgain = price >= INGOT && !!last && last.price >= INGOT;
    if (order && isAgain && order.begunAt < last.answeredAt + SEEN_AFTER) return false;
    if (order && price && !order.isAgreed && !isChosen(order, price, last)) {
      askPrice(cost, order.what ?? '', this.buying({ ...order, isAgreed: true }, send));
      return false;
    }
    paid.set(deed, { packetId, price, answeredAt: Infinity });
    this.hasSent = true;
    return true;
  }
}

function isChosen({ isFresh, needsFreshTap }: Order, price: number, last: Payment | undefined): boolean {
  if (!last) return isFresh;
  if (price >= INGOT && last.price < INGOT) return false;
  return isFresh || (price <= last.price && !needsFreshTap);
}

/** Asks whether `what` is wanted at its price. */
export function askPrice(costPropArray: readonly ItemNum[], what: string, yesFunc: () => void): void {
  const texts = mlang.text('ALERT');
  const price = costPropArray.map(({ itemId, num }) => `${num}${ItemCfg.getItemCfgById(itemId)?.ItemName}`).join('、');
  const msg = what ? mstring.replaceString(texts.GOES_ON, what, price) : mstring.replaceString(texts.COSTS_NOW, price);
  mmodule.showGuiModule(ModuleName.AlertPropCostModule, { msg, costPropArray, yesFunc });
}

/** To be compared: goods are worth less than one ingot. */
const INGOT = 1;
function priceOf(cost: readonly ItemNum[]): number {
  const ingots = cost.find(({ itemId }) => itemId === ITEM_ID.INGOT);
  return ingots ? ingots.num * INGOT : cost.length && INGOT / 2;
}

msessionSteps.bind({ login: () => void TapRun.instance, restart: () => paid.clear() });
