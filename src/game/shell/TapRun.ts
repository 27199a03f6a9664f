import { engine, type Point } from '#src/engine';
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
import { isOneSpot, UI_EVENT, UiButton, type UiObject, uiTouch } from '#src/uikit';

/** Seconds without a tap, a change under the finger or an awaited answer, after which the next tap begins a new run. */
const PAUSE = 1.5;
/** Seconds from an answer until the player can have seen it, and tapped. */
const SEEN_AFTER = 0.5;
/** Seconds for which it is known what a deed has cost. */
const LATELY = 300;
/** A number or a price is no name. */
const NUMBERS = /[\p{N}\p{P}\p{S}\s]/gu;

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
  isAnswered: boolean;
  /** When it was answered; until then, when it was sent. */
  time: number;
}

/** What each deed of a player cost the last time. It outlives the connection. */
const paid = new Map<string, Payment>();

/**
 * Decides what a tap may spend. Ingots are paid for a thing again only by a tap that began after its last answer could be
 * seen; earlier ones go nowhere. What was paid lately for the same thing, at no lower price, is paid again. Anything else
 * that has a price needs a fresh tap, and a deed that now costs ingots, but lately cost none, a question.
 */
@fSingle
@fClass('TapRun')
export class TapRun extends FSingleBase {
  /** Where the taps that follow each other began, on which button, and what this said then. */
  private at: Point | null = null;
  private met: UiObject | undefined;
  private words = '';
  private taps = 0;
  /** The button under the last of them, and when that began. */
  private under: UiObject | undefined;
  private begunAt = -Infinity;
  /** A deed was sent since they began. */
  private hasSent = false;
  private answeredAt = -Infinity;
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
    if (this.taps <= 1) return true;
    return !this.hasSent && !!this.met && this.under === this.met && wordsOf(this.met) === this.words;
  }

  /** Has `send` send what is bought. It may be called later: the tap that counts is the last one now. */
  buying(purchase: Purchase, send: () => void): () => void {
    const order: Order = {
      ...purchase,
      what: purchase.what || wordsOf(this.under),
      isAgreed: purchase.isAgreed || this.order?.isAgreed || GuideLogic.instance.isGuideIng(),
      isFresh: this.isFresh,
      begunAt: this.begunAt,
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

  private onTouch({ evt, downTargets }: CapturedTouch): void {
    if (evt.type !== UI_EVENT.TOUCH_BEGIN) return;
    this.under = downTargets.find(one => one.takesClicks);
    this.begunAt = engine.frame.seenTime;
    const rest = Math.min(uiTouch.rest, engine.frame.seenTime - this.answeredAt);
    const goesOn = !!this.at && isOneSpot(this.at, evt) && (rest < PAUSE || GameProxy.instance.isWaiting);
    if (goesOn) return void this.taps++;
    this.at = { x: evt.x, y: evt.y };
    this.taps = 1;
    this.hasSent = false;
    this.met = this.under;
    this.words = wordsOf(this.met);
  }

  private onAnswer(): void {
    for (const payment of paid.values()) {
      if (payment.isAnswered || GameProxy.instance.isWaitingFor(payment.packetId)) continue;
      payment.isAnswered = true;
      payment.time = this.answeredAt = engine.frame.seenTime;
    }
  }

  private admits({ packetId, asked }: Deed, send: () => void): boolean {
    if (packetId === PacketID.WS_MSG_ITEM_CONVERT) return true; // the purchase that it is for follows
    for (const [old, { time }] of paid) if (engine.frame.seenTime - time > LATELY) paid.delete(old);
    const { order } = this;
    const deed = `${muser.myData.attrInfo?.playerId} ${packetId} ${order?.deed ?? asked}`;
    const cost = order?.cost.filter(({ num }) => num > 0) ?? [];
    const price = priceOf(cost);
    const last = paid.get(deed);
    if (order && price >= INGOT && last && last.price >= INGOT && !isSeen(order, last)) return false;
    if (order && price && !order.isAgreed && !isChosen(order, price, last)) {
      askPrice(cost, order.what ?? '', this.buying({ ...order, isAgreed: true }, send));
      return false;
    }
    paid.set(deed, { packetId, price, isAnswered: false, time: engine.frame.seenTime });
    this.hasSent = true;
    return true;
  }
}

const isSeen = ({ begunAt }: Order, last: Payment): boolean => last.isAnswered && begunAt >= last.time + SEEN_AFTER;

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

const wordsOf = (object: UiObject | undefined): string =>
  object instanceof UiButton ? object.title.replace(NUMBERS, '') : '';

msessionSteps.bind({ login: () => void TapRun.instance, restart: () => paid.clear() });
