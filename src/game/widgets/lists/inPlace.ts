import type { UiList, UiObject } from '#src/uikit';

/** What each list shows, in its order. */
const shown = new WeakMap<object, readonly unknown[]>();

/**
 * The order in which to fill a list again while the player looks at it, so that nothing else comes to lie under the
 * finger: what it shows keeps its place, and new items come last. What is no longer among the items stays as a greyed row.
 * After a `reset` the list begins anew, in the order of the items.
 */
export function inPlace<T, Row extends UiObject>(
  list: UiList<Row>,
  items: readonly T[],
  idOf: (item: T) => unknown,
): T[] {
  const before = list.numItems ? ((shown.get(list) ?? []) as readonly T[]) : [];
  const rest = new Map(items.map(item => [idOf(item), item]));
  const over = new Set<number>();
  const kept = before.map((old, i) => {
    const id = idOf(old);
    const item = rest.get(id);
    if (!rest.delete(id)) over.add(i);
    return item ?? old;
  });
  const all = [...kept, ...rest.values()];
  list.overItems = over;
  shown.set(list, all);
  return all;
}
