/*
 * Sends coins or items flying over a layer to a destination and lets an object pulse as they
 * arrive. Both kinds of flight convert the destination into the layer's space, take their objects
 * from a pool shared by the whole module or create them, and give each back when its flight tween
 * completes. One countdown per flight calls `complete` at the last arrival. What a stopped flight
 * leaves on the layer returns to the pool only through the recycling method.
 */
import type { Point } from '#src/engine';
import { mfpkg, mload, mtrace } from '#src/framework';
import { CompBtnItemGui } from '#src/gen/gui/Common';
import { smoothPath, type UiComponent, UiLoader, type UiObject, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompBtnItemExt } from '../components/CompBtnItemExt';
import { mitemUtil } from '../items/ItemUtil';
import { mspriteUtil } from '../SpriteUtil';

interface Flight {
  /** The destination. */
  aimNode: UiObject;
  /** A transparent layer over the screen; it holds the flying objects and owns their tweens. */
  animParent: UiComponent;
  /** Whether the destination pulses at each arrival; true unless set. */
  aimScaleAnim?: boolean;
  /** Once, when the last has arrived. */
  complete?: () => void;
}

export interface CoinBoomOptions extends Flight {
  num?: number;
  bundleName?: string;
  /** The picture of one coin. */
  texName: string;
  iconSize: { width: number; height: number };
  /** Where all coins start, in the layer's space. */
  initPos: Point;
  /** The object that pulses. */
  animNode: UiObject;
}

export interface GoodsAnimOptions extends Flight {
  goods: readonly { itemId: number }[];
  /** The object that pulses, if not the destination itself. */
  animNode?: UiObject;
}

const SWELL = { more: 0.2, seconds: 0.1 };
/**
 * `shortest` is multiplied by a random 1 to 2, so a coin flies for 1.2 to 2.4 seconds.
 */
const COIN = { swing: 300, above: 100, gap: 0.01, shortest: 1.2 };
/**
 * Here the random part is added: an item flies for 0.8 to 1.1 seconds.
 */
const GOOD = { scale: 0.8, arrive: 0.2, appear: 0.1, spread: 0.2, gap: 0.01, shortest: 0.8, longer: 0.3 };
/** Where goods appear: shares of the layer's width, and distances below its middle. */
const SPOTS = [
  [0.2, 200],
  [0.3, 300],
  [0.4, 300],
  [0.5, 200],
  [0.6, 200],
  [0.7, 300],
] as const;

/** The pool of flying objects. */
let coins: UiLoader[] = [];
let items: CompBtnItemExt[] = [];

const sign = (): number => (Math.random() > 0.5 ? 1 : -1);

/**
 * Starts from the resting scale, not the present one, so that pulses cut short by the next arrival
 * don't add up. A node resting at 1 grows to 1.2 and is back at 1 after 0.2 seconds.
 */
function swell(owner: UiObject, node: UiObject, rest: Point): void {
  const { x } = rest;
  node.setScale(rest.x, rest.y);
  const grow = (from: number, to: number) =>
    UiTween.to(from, to, SWELL.seconds).setTarget(node, node.setScale).setOwner(owner).setEase('linear');
  grow(x, x + SWELL.more).onComplete(() => grow(x + SWELL.more, x));
}

/** Counts arrivals, and calls back after the last. */
function arrivals(count: number, complete?: () => void): () => void {
  // Flight times are random, so the last to start need not be the last to arrive; counting finds
  // the true last. With 3, the calls leave 2, 1 and 0, and only the third calls back.
  let left = count;
  return () => void (--left || complete?.());
}

const within = (layer: UiObject, node: UiObject, x: number, y: number): Point => {
  const p = node.localToGlobal(x, y);
  return layer.globalToLocal(p.x, p.y);
};

export const rewardFlights = {
  emptyPool(): void {
    coins = [];
    items = [];
  },

  /** Returns all objects still on the layer to the pool. */
  recyleGloaderOrItemToPool(layer: UiComponent): void {
    // Objects are only collected here and removed after the loop, since a removal would shift
    // `children` while it is walked.
    for (const child of layer.children) {
      if (child instanceof CompBtnItemExt) items.push(child);
      else if (child instanceof UiLoader) coins.push(child);
      else mtrace.error('neither coin nor item!!!', child.name);
    }
    // Without disposing, because the pool now holds these objects. Removal also kills the tweens
    // that target them.
    layer.removeChildren();
  },

  /** Coins fly along curves to their counter. */
  coinBoomAnim(options: CoinBoomOptions): void {
    const {
      num = 15,
      bundleName = PkgBundleName.Icon,
      texName,
      iconSize,
      aimNode,
      initPos,
      animParent: layer,
      aimScaleAnim = true,
      animNode,
      complete,
    } = options;
    // Nothing flies on a disposed layer, but `complete` still runs, so a caller that waits for it
    // goes on.
    if (layer.disposed) {
      mtrace.log('will not show boom ani animParent not valid!!!');
      return complete?.();
    }
    const aim = within(layer, aimNode, (aimNode.scaleX - 1) * aimNode.width, (aimNode.scaleY - 1) * aimNode.height);
    const arrived = arrivals(num, complete);
    // Each coin goes in at this same index: above what the layer already held, but below the coins
    // added before it.
    const index = layer.numChildren;
    // Read before any coin lands. Later the node may be in the middle of a pulse, and its swollen
    // scale would be taken for the resting one.
    const rest = { x: animNode.scaleX, y: animNode.scaleY };
    for (let i = 0; i < num; i++) {
      // A pooled coin keeps the settings of its last flight, so picture, size, pivot and place are
      // all set again.
      const coin = coins.pop() ?? new UiLoader();
      coin.fit = 'stretch';
      coin.touchable = false;
      mspriteUtil.setSpriteFrameFromPkg(bundleName, texName, coin);
      layer.addChildAt(coin, index);
      coin.setSize(iconSize.width, iconSize.height);
      coin.setPivot(aimNode.pivotX, aimNode.pivotY);
      coin.setXY(initPos.x, initPos.y);
      const side = sign();
      const swing = {
        x: initPos.x + COIN.swing * Math.random() * side,
        y: initPos.y + COIN.swing * Math.random() * sign(),
      };
      // The last bend before the destination: 100 further down, as y grows downward, and half of
      // the time also 100 to the side the coin swung out to.
      const above = { x: aim.x + (sign() > 0 ? COIN.above : 0) * side, y: aim.y + COIN.above };
      const fly = UiTween.along(smoothPath([initPos, swing, above, aim]), COIN.shortest * (1 + Math.random()));
      fly
        .setTarget(coin, coin.setXY)
        .setOwner(layer)
        .setDelay(COIN.gap * i)
        .setEase('sineIn');
      // The coin is back in the pool before `arrived` runs, so a flight started from `complete`
      // can already use it.
      fly.onComplete(() => {
        layer.removeChild(coin);
        coins.push(coin);
        arrived();
        if (!aimScaleAnim) return;
        // Ends a pulse still running from an earlier coin, which would otherwise set the scale
        // against the new one.
        UiTween.killOf(animNode);
        swell(layer, animNode, rest);
      });
    }
  },

  /** Items appear over the screen, shrink and fly to the destination. */
  goodsAnim(options: GoodsAnimOptions): void {
    const { goods, aimNode, animParent: layer, aimScaleAnim = true, animNode = aimNode, complete } = options;
    const aim = within(layer, aimNode, 0, 0);
    const index = layer.numChildren;
    mload.loadGuiPkgFromBundle(BundleName.Common, PkgBundleName.Common, pkg => {
      // The layer may have been disposed while the package was loading.
      if (layer.disposed) {
        complete?.();
        return mtrace.log('will not show goods ani animParent not valid!!!');
      }
      const arrived = arrivals(goods.length, complete);
      const rest = { x: animNode.scaleX, y: animNode.scaleY };
      let spots: Point[] = [];
      goods.forEach(({ itemId }, k) => {
        const item = items.pop() ?? mfpkg.createFromPkg<CompBtnItemExt>(pkg, CompBtnItemGui.URL);
        // An item that can't be created counts as arrived, or the countdown would never reach
        // zero.
        if (!item) return arrived();
        // Spots are dealt without repeats and renewed when used up: the first six items all appear
        // at different places, the seventh starts a new round.
        if (!spots.length)
          spots = SPOTS.map(([share, below]) => ({ x: layer.width * share, y: layer.height / 2 + below }));
        const [from] = spots.splice(Math.floor(Math.random() * spots.length), 1) as [Point];
        UiTween.killOf(item); // it may still wait to appear in a flight that was stopped
        item.setScale(GOOD.scale);
        mitemUtil.setItemInfo(item, itemId, '', false, true);
        item.closeItemPreview();
        layer.addChildAt(item, index);
        item.setPivot(aimNode.pivotX, aimNode.pivotY);
        item.setXY(from.x, from.y);
        item.alpha = 0;
        const wait = GOOD.spread * Math.random() * k;
        const seconds = GOOD.shortest + GOOD.longer * Math.random();
        // Item 5 with a random 0.5 begins to fade in after 0.5 seconds and takes off 0.05 later,
        // at 0.55.
        const delay = GOOD.gap * k + wait;
        UiTween.to(0, 1, GOOD.appear).setTarget(item, 'alpha').setDelay(wait);
        // Shares its duration and delay with the flight below, so the item reaches its smallest
        // just as it arrives.
        UiTween.to(GOOD.scale, GOOD.arrive, seconds)
          .setTarget(item, item.setScale)
          .setOwner(layer)
          .setDelay(delay)
          .setEase('backIn');
        const fly = UiTween.to2(from.x, from.y, aim.x, aim.y, seconds)
          .setTarget(item, item.setXY)
          .setOwner(layer)
          .setDelay(delay)
          .setEase('linear');
        fly.onComplete(() => {
          item.alpha = 0;
          layer.removeChild(item);
          items.push(item);
          arrived();
          if (aimScaleAnim) swell(layer, animNode, rest);
        });
      });
    });
  },
};
