/*
 * Follows objects through the global pool: built in advance, handed out, returned, lent to lists
 * and disposed. Counting calls of UiPackage.create shows whether an object was ready or had to be
 * built. The pool is shared by the whole module, so it is destroyed after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { CompItemInfoGui } from '#src/gen/gui/Common';
import { UiList, type UiObject, UiPackage } from '#src/uikit';
import { widgetBench } from '#test/widgetBench';

const URL = CompItemInfoGui.URL;
/**
 * Must equal the count prepared for CompItemInfoGui in the pool's own table.
 */
const READY = 50;
widgetBench();
afterEach(() => {
  mglobalPoolUtil.destroy();
  vi.restoreAllMocks();
});
const take = (count: number) => Array.from({ length: count }, () => mglobalPoolUtil.getObjFromPool(URL)!);

test('made once, handed out in turn, made anew only when none is left', () => {
  mglobalPoolUtil.destroy(); // a game played before may have left it full
  const create = vi.spyOn(UiPackage, 'create');
  mglobalPoolUtil.initPool();
  const made = () => create.mock.calls.filter(([url]) => url === URL).length;
  expect(made()).toBe(READY);
  mglobalPoolUtil.initPool();
  expect(made(), 'filled up, not filled again').toBe(READY);
  // Ten more than are ready: the first 50 come from the pool and the other ten are built on
  // request.
  const taken = take(READY + 10);
  expect([new Set(taken).size, made()]).toEqual([READY + 10, READY + 10]);
  // The third return repeats the first and must be ignored. Objects leave in the order they came
  // back, so 3 is handed out before 1.
  for (const one of [taken[3]!, taken[1]!, taken[3]!]) mglobalPoolUtil.returnObjToPool(one);
  expect(take(2)).toEqual([taken[3], taken[1]]);
  expect([mglobalPoolUtil.getObjFromPool(''), mglobalPoolUtil.getObjFromPool('ui://Nowhere/Nothing')]).toEqual([
    null,
    null,
  ]);
});

test('what comes back belongs to nobody and hears no taps', () => {
  const list = new UiList();
  const tapped = vi.fn();
  const [cell] = take(1) as [UiObject];
  list.addChild(cell);
  cell.onClick(tapped);
  mglobalPoolUtil.returnObjToPool(cell);
  // The tap is sent after the return, so a listener left on the cell would be called.
  cell.emit('click');
  expect([cell.parent, tapped.mock.calls.length]).toEqual([null, 0]);
  list.dispose();
});

test('a list takes its rows from what is ready', () => {
  mglobalPoolUtil.initPool();
  const create = vi.spyOn(UiPackage, 'create');
  const list = new UiList();
  list.arrange({ item: URL });
  mglobalPoolUtil.getObjGlobalToLocal(list, URL, 45);
  expect(list.pool.count).toBe(45);
  // Of the 50 rows, 45 come from the list's own pool and the last 5 from the global one, so
  // nothing is built.
  list.numItems = READY;
  expect([list.numChildren, list.pool.count, create.mock.calls.length]).toEqual([READY, 0, 0]);
  list.dispose();
});

test.each([
  { when: 'in a session', restart: false, left: 2 },
  { when: 'at a restart', restart: true, left: 0 },
])('$when a disposed list gives back $left of its 2 unused rows', ({ restart, left }) => {
  mglobalPoolUtil.initPool();
  const list = new UiList();
  list.arrange({ item: URL });
  // Empties the pool and then returns five rows, so these five are the ones the list receives.
  const rows = take(READY).slice(0, 5);
  for (const row of rows) mglobalPoolUtil.returnObjToPool(row);
  mglobalPoolUtil.getObjGlobalToLocal(list, URL, 5);
  list.numItems = 3;
  list.numItems = 1;
  // Destroying the pool first takes away the hook for spare rows, so the list has nowhere to
  // return them and none stays alive.
  if (restart) mglobalPoolUtil.destroy();
  list.dispose();
  const alive = rows.filter(row => !row.disposed);
  expect(alive).toHaveLength(left);
  // The pool was empty before the list was disposed, so whatever it hands out now must be the
  // surviving rows.
  expect(take(left).every(row => alive.includes(row))).toBe(true);
});
