import { CompItemBgGui, CompItemIconGui, CompItemInfoGui, CompKnightCardItemGui } from '#src/gen/gui/Common';
import { type UiList, type UiObject, UiPackage, uiSlots } from '#src/uikit';
import { msessionSteps } from '#src/game/net/SessionSteps';

/** What is made on the way into the game, so that screens full of it open at once. */
const PREPARED: readonly [url: string, count: number][] = [
  ['ui://Battle/CompBattleCards', 1],
  ['ui://Battle/BattleCardBuffTip', 28],
  [CompItemBgGui.URL, 50],
  [CompItemIconGui.URL, 50],
  [CompItemInfoGui.URL, 50],
  [CompKnightCardItemGui.URL, 50],
];

/** Objects that belong to nobody, by address; the one that waits longest goes first. */
const pools = new Map<string, UiObject[]>();

function poolOf(url: string): UiObject[] {
  const pool = pools.get(url) ?? [];
  pools.set(url, pool);
  return pool;
}

/** Keeps objects ready that many screens show many of. */
export const mglobalPoolUtil = {
  initPool(): void {
    for (const [url, count] of PREPARED) mglobalPoolUtil.createObjPoolWithNum(UiPackage.normalizeUrl(url), count);
    uiSlots.readyRow = url => pools.get(url)?.shift() ?? null;
    uiSlots.spareRow = mglobalPoolUtil.returnObjToPool;
  },

  /** Fills up; a pool that has more keeps it. */
  createObjPoolWithNum(url: string, count: number): void {
    const pool = poolOf(url);
    while (pool.length < count) {
      const object = UiPackage.create(url);
      if (!object) return;
      pool.push(object);
    }
  },

  getObjFromPool(url: string): UiObject | null {
    const item = UiPackage.itemByUrl(url);
    if (!item) return null;
    return pools.get(item.url)?.shift() ?? UiPackage.create(item.url);
  },

  /** It keeps all its looks; only its parent and whoever listened for taps are gone. */
  returnObjToPool(object: UiObject): void {
    if (!object.url || object.disposed) return;
    object.removeFromParent();
    object.clearClick();
    const pool = poolOf(object.url);
    if (!pool.includes(object)) pool.push(object);
  },

  /** Gives a list its first rows. */
  getObjGlobalToLocal<Row extends UiObject>(list: UiList<Row>, url: string, count: number): void {
    for (let i = 0; i < count; i++) {
      const object = mglobalPoolUtil.getObjFromPool(url);
      if (object) list.pool.stock(object);
    }
  },

  destroy(): void {
    uiSlots.readyRow = uiSlots.spareRow = null; // screens are disposed after this, and their rows with them
    for (const pool of pools.values()) for (const object of pool) object.dispose();
    pools.clear();
  },
};

msessionSteps.bind({ preloaded: () => mglobalPoolUtil.initPool(), restart: () => mglobalPoolUtil.destroy() });
