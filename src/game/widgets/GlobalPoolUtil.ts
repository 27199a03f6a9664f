import { CompItemBgGui, CompItemIconGui, CompItemInfoGui, CompKnightCardItemGui } from '#src/gen/gui/Common';
import { type UiItem, type UiList, type UiObject, UiPackage, uiSlots } from '#src/uikit';
import { msessionSteps } from '#src/game/net/SessionSteps';

/** The objects built during login, so that screens with many of them open quickly. */
const PREPARED: readonly [url: string, count: number][] = [
  ['ui://Battle/CompBattleCards', 1],
  ['ui://Battle/BattleCardBuffTip', 28],
  [CompItemBgGui.URL, 50],
  [CompItemIconGui.URL, 50],
  [CompItemInfoGui.URL, 50],
  [CompKnightCardItemGui.URL, 50],
];

/** Idle objects by what they were built from, first in, first out. Packages that are loaded anew have other items. */
const pools = new Map<UiItem, UiObject[]>();

function poolOf(item: UiItem): UiObject[] {
  const pool = pools.get(item) ?? [];
  pools.set(item, pool);
  return pool;
}

/** Global pools of the objects that many screens show in bulk. */
export const mglobalPoolUtil = {
  initPool(): void {
    for (const [url, count] of PREPARED) mglobalPoolUtil.createObjPoolWithNum(url, count);
    uiSlots.readyRow = mglobalPoolUtil.getObjFromPool;
    uiSlots.spareRow = mglobalPoolUtil.returnObjToPool;
  },

  /** Fills up; a pool that has more keeps it. */
  createObjPoolWithNum(url: string, count: number): void {
    const item = UiPackage.itemByUrl(url);
    if (!item) return;
    const pool = poolOf(item);
    while (pool.length < count) {
      const object = UiPackage.create(item.url);
      if (!object) return;
      pool.push(object);
    }
  },

  getObjFromPool(url: string): UiObject | null {
    const item = UiPackage.itemByUrl(url);
    return item ? (pools.get(item)?.shift() ?? UiPackage.create(item.url)) : null;
  },

  /** The object keeps its appearance; only its parent and click listeners are removed. */
  returnObjToPool(object: UiObject): void {
    const { item } = object;
    if (!item || object.disposed) return;
    object.removeFromParent();
    object.clearClick();
    const pool = poolOf(item);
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
    uiSlots.readyRow = uiSlots.spareRow = null;
    for (const pool of pools.values()) for (const object of pool) object.dispose();
    pools.clear();
  },
};

msessionSteps.bind({ preloaded: () => mglobalPoolUtil.initPool(), restart: () => mglobalPoolUtil.destroy() });
