import { engine, type Point } from '#src/engine';
import {
  type CapturedTouch,
  EventManager,
  fClass,
  fSingle,
  FSingleBase,
  FViewModule,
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
import { ANSWERS_TO, PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { isOneSpot, UI_EVENT, UiButton, type UiObject, uiTouch } from '#src/uikit';

/** Seconds without a tap, a change under the finger or an awaited answer, after which the next tap begins a new run. */
const PAUSE = 1.5;
/** A number or a price is no name. */
const NUMBERS = /[\p{N}\p{P}\p{S}\s]/gu;

/** From free to dearest. */
enum COST {
  FREE,
  GOODS,
  INGOTS,
}

/** A price, and what is bought with it. */
interface Purchase {
  cost: readonly ItemNum[];
  /** The words of the tapped button where absent. */
  what?: string;
}

interface Step {
  packetId: number;
  asked: string;
  kind: COST;
}

/**
 * The taps that follow each other on one spot. They pay only with what the first of them began with, and only for that:
 * before anything dearer, or anything else that has a price, the player is asked.
 */
@fSingle
@fClass('TapRun')
export class TapRun extends FSingleBase {
  private at: Point | null = null;
  /** The button that the first tap met, with its words then. */
  private met: UiObject | undefined;
  private words = '';
  private taps = 0;
  /** The first deed of the run. */
  private first: Step | null = null;
  private answeredAt = -Infinity;
  private purchase: Purchase | null = null;

  constructor() {
    super();
    this.listen(EventManager.instance, mapplicationEvent.CAPTURE_TOUCH, this.onTouch);
    this.listen(GameProxy.instance, mserverEvent.RECV_MSG, packetId => {
      if (this.first && ANSWERS_TO[this.first.packetId]?.includes(packetId)) this.answeredAt = engine.frame.seenTime;
    });
    GameProxy.instance.admits = this.admits.bind(this);
  }

  static override get instance(): TapRun {
    return this.single();
  }

  /** Whether the last tap repeats others, so that it may have been meant for what lay there before. */
  get isRepeated(): boolean {
    return this.taps > 1 && !GuideLogic.instance.isGuideIng();
  }

  /** What `send` sends has this price. */
  buy(purchase: Purchase, send: () => void): void {
    const before = this.purchase;
    this.purchase = purchase;
    try {
      send();
    } finally {
      this.purchase = before;
    }
  }

  private onTouch({ evt, downTargets }: CapturedTouch): void {
    if (evt.type !== UI_EVENT.TOUCH_BEGIN || closesReward(downTargets)) return;
    const rest = Math.min(uiTouch.rest, engine.frame.seenTime - this.answeredAt);
    const goesOn = !!this.at && isOneSpot(this.at, evt) && (rest < PAUSE || GameProxy.instance.isWaiting);
    if (goesOn) return void this.taps++;
    this.at = { x: evt.x, y: evt.y };
    this.taps = 1;
    this.first = null;
    this.met = downTargets.find(one => one.takesClicks);
    this.words = wordsOf(this.met);
  }

  private admits({ packetId, asked }: Deed, send: () => void): boolean {
    if (packetId === PacketID.WS_MSG_ITEM_CONVERT) return true; // the purchase that it is for follows
    const { purchase } = this;
    const cost = purchase?.cost.filter(({ num }) => num > 0) ?? [];
    const step = { packetId, asked, kind: kindOf(cost) };
    if (step.kind === COST.FREE || !this.isRepeated || this.isBegun(step)) {
      this.first ??= step;
      return true;
    }
    askPrice(cost, purchase?.what || wordsOf(uiTouch.clicked?.button), send);
    return false;
  }

  private isBegun({ packetId, asked, kind }: Step): boolean {
    const { first } = this;
    if (!first) return uiTouch.clicked?.button === this.met && wordsOf(this.met) === this.words;
    return kind <= first.kind && packetId === first.packetId && asked === first.asked;
  }
}

/** Asks whether `what` is wanted at its price. */
export function askPrice(costPropArray: readonly ItemNum[], what: string, yesFunc: () => void): void {
  const texts = mlang.text('ALERT');
  const price = costPropArray.map(({ itemId, num }) => `${num}${ItemCfg.getItemCfgById(itemId)?.ItemName}`).join('、');
  const msg = what ? mstring.replaceString(texts.GOES_ON, what, price) : mstring.replaceString(texts.COSTS_NOW, price);
  mmodule.showGuiModule(ModuleName.AlertPropCostModule, { msg, costPropArray, yesFunc });
}

function kindOf(cost: readonly ItemNum[]): COST {
  if (cost.some(({ itemId }) => itemId === ITEM_ID.INGOT)) return COST.INGOTS;
  return cost.length ? COST.GOODS : COST.FREE;
}

const wordsOf = (object: UiObject | undefined): string =>
  object instanceof UiButton ? object.title.replace(NUMBERS, '') : '';

/** What shows gains closes at a tap anywhere, and the finger returns to where it was. */
function closesReward(targets: readonly UiObject[]): boolean {
  const screen = targets.find(one => one instanceof FViewModule);
  const isReward = !!screen && (screen.isMoment || screen.moduleName === ModuleName.PropModule);
  return isReward && !targets.some(one => one instanceof UiButton);
}

msessionSteps.bind({ login: () => void TapRun.instance });
