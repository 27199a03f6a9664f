/*
 * Drives UiList through a test stage with small packaged rows and checks which items have rows,
 * where those stand and what is reported. Mostly a test makes a virtual list of 100 x 200, sets
 * `numItems`, moves the pane by its position, a touch or a tween, and reads the children back.
 * Rows carry their item's index in `tag`, so a reused row shows which item it was last rendered
 * for. Time passes when the tests step the engine's frames, which makes motions repeatable.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine, log } from '#src/engine';
import {
  type ListData,
  Motion,
  UI_EVENT,
  UiButton,
  UiComponent,
  UiList,
  UiObject,
  UiPackage,
  uiSlots,
  UiTween,
} from '#src/uikit';
import { data, Stage } from '#test/stage';

const FRAME = 1 / 60;
/**
 * Steps whole frames until the time is covered. Rounding of the sum may add one more, so callers
 * run a little past the end of a motion or check loosely in its middle.
 */
const run = (seconds: number) => {
  for (let t = 0; t < seconds; t += FRAME) engine.frame.step(FRAME);
};

let stage: Stage;
beforeEach(() => {
  stage = new Stage({
    Row: data([], { h: 50 }),
    Title: data([], { h: 30 }),
    Tab: data([], { h: 50, kind: 'button', button: { mode: 'tab' } }),
  });
});
afterEach(() => {
  stage.close();
  // The set of running motions belongs to the module, so one left over would move on in the next
  // test.
  Motion.reset();
});

/** 100 x 200 on the stage; its rows note the item they show in their tag. */
function list(data: Partial<ListData> = {}, virtual = true): UiList {
  // No item exists until the test sets `numItems`, so it can still replace the renderer or
  // provider. A renderer of its own must set `tag` again if the test uses `shown`.
  const made = stage.root.addChild(new UiList());
  made.setSize(100, 200);
  made.arrange({ item: 'ui://Test/Row', ...data });
  if (virtual) made.setVirtual();
  made.itemRenderer = (index, row) => (row.tag = index);
  return made;
}
const shown = (l: UiList) => l.children.map(row => row.tag);
const places = (l: UiList) => l.children.map(row => row.y);
const upTo = (from: number, to: number) => Array.from({ length: to - from }, (_, i) => from + i);

test('setting the count builds the rows in view, and scrolling moves them on', () => {
  const l = list();
  const told = vi.fn();
  l.itemRenderer = (index, row) => {
    row.tag = index;
    told();
  };
  l.numItems = 10000;
  // 200 units of view hold four rows of 50. At 75 the view reaches to 275 and cuts rows 1 and 5,
  // which makes five.
  expect(shown(l)).toEqual([0, 1, 2, 3]);
  expect(l.scrollPane.contentHeight).toBe(500000);
  const rows = [...l.children];
  l.scrollPane.posY = 75;
  expect(shown(l)).toEqual([1, 2, 3, 4, 5]);
  expect(places(l)).toEqual([50, 100, 150, 200, 250]);
  expect(l.children.at(-1)).not.toBe(undefined);
  l.scrollPane.posY = 25;
  expect(shown(l)).toEqual([0, 1, 2, 3, 4]);
  // Five row objects serve both positions: the row that leaves at one end is used again at the
  // other.
  expect(new Set([...rows, ...l.children]).size).toBe(5);
  // Rows that stay in view are not rendered again: four at first, then items 4 and 5, then item 0
  // on the way back.
  expect(told).toHaveBeenCalledTimes(4 + 2 + 1);
  l.scrollPane.scrollBottom();
  expect(shown(l)).toEqual([9996, 9997, 9998, 9999]);
  expect([l.childIndexToItemIndex(1), l.itemIndexToChildIndex(9998), l.itemIndexToChildIndex(5)]).toEqual([
    9997, 2, -1,
  ]);
  // Three rows take 150 of the 200 units, so the old position near the end is no longer possible
  // and falls to 0.
  l.numItems = 3;
  expect([shown(l), l.scrollPane.posY]).toEqual([[0, 1, 2], 0]);
});

test('a grid with gaps and margins; its columns may change', () => {
  // The gap is given as across, then along; the padding as top, right, bottom, left. Columns thus
  // start at 4 and step by 110, lines start at 8 and step by 55.
  const l = list({ columns: 3, gap: [10, 5], pad: [8, 0, 12, 4] });
  l.numItems = 100;
  expect(l.children.slice(0, 4).map(r => [r.x, r.y])).toEqual([
    [4, 8],
    [114, 8],
    [224, 8],
    [4, 63],
  ]);
  // 100 items in three columns need 34 lines, the last one not full. No gap follows the last line,
  // hence the 5 taken off.
  expect(l.scrollPane.contentHeight).toBe(8 + 34 * 55 - 5 + 12);
  l.scrollPane.posY = 500;
  expect(shown(l)).toEqual(upTo(24, 39));
  l.columns = 2;
  expect(l.scrollPane.contentHeight).toBe(8 + 50 * 55 - 5 + 12);
  expect(l.children.length % 2).toBe(0);
});

test('sideways', () => {
  const l = list({ flow: 'right', gap: [10, 0] });
  l.setSize(250, 50);
  l.numItems = 20;
  // Items step by 110, so the view from 120 to 370 cuts item 1, which starts at 110, and item 3,
  // which starts at 330.
  l.scrollPane.posX = 120;
  expect(l.children.map(r => [r.tag, r.x, r.y])).toEqual([
    [1, 110, 0],
    [2, 220, 0],
    [3, 330, 0],
  ]);
});

test('rows of several kinds: the content is right before they are built', () => {
  const l = list();
  l.itemProvider = index => (index % 10 ? 'ui://Test/Row' : 'ui://Test/Title');
  l.numItems = 1000;
  expect(l.scrollPane.contentHeight).toBe(100 * 30 + 900 * 50);
  // The jumps lead far away and back, so rows of both kinds must be exchanged. Items 0 to 9 take
  // 30 + 9 * 50 = 480, so at 481 item 10 is the first in view.
  for (const y of [480, 30000, 10, 481]) l.scrollPane.posY = y;
  expect(l.children.map(r => [r.tag, r.height])).toEqual([
    [10, 30],
    [11, 50],
    [12, 50],
    [13, 50],
    [14, 50],
  ]);
});

test('rows that size themselves stay where they are while others come in above them', () => {
  const l = list();
  // Heights run from 20 to 109 without order, so the place of an item can't be had by multiplying.
  const height = (index: number) => 20 + ((index * 37) % 90);
  l.itemRenderer = (index, row) => {
    row.tag = index;
    row.height = height(index);
  };
  l.numItems = 500;
  l.scrollToView(300, false, true);
  expect(l.children[0]!.tag).toBe(300);
  expect(l.children[0]!.y).toBe(l.scrollPane.posY);
  for (let swipe = 0; swipe < 12; swipe++) {
    stage.down(50, 10);
    // This first move takes the finger beyond the pane's sensitivity of 5, so that each later step
    // of 7 moves the rows by exactly 7.
    stage.move(50, 20);
    for (let y = 20; y < 180; y += 7) {
      const row = l.children[1]!;
      const before = row.y - l.scrollPane.posY;
      stage.move(50, y + 7);
      // A row that has gone back to the pool has no parent, and its place means nothing any more.
      if (row.parent) expect(row.y - l.scrollPane.posY).toBeCloseTo(before + 7);
      // Rows must touch without gap or overlap, and the next two checks want the view covered at
      // both ends, also while heights above are still being found out.
      l.children.forEach((r, i) => expect(r.y).toBe(i ? l.children[i - 1]!.y + l.children[i - 1]!.height : r.y));
      expect(l.children[0]!.y).toBeLessThanOrEqual(l.scrollPane.posY);
      expect(l.children.at(-1)!.y + l.children.at(-1)!.height).toBeGreaterThanOrEqual(l.scrollPane.posY + 200);
    }
    stage.up();
    // Ends the glide after the finger lifts, so the next swipe starts from rest.
    l.scrollPane.kill();
  }
  // A swipe makes 23 steps of 7, so twelve of them cover 1932 units, about 30 rows at 64.5 on
  // average.
  expect(l.children[0]!.tag).toBeLessThan(275);
  l.scrollPane.scrollBottom();
  const last = l.children.at(-1)!;
  expect([last.tag, last.y + last.height]).toEqual([499, l.scrollPane.posY + 200]);
  // Most rows on this way were never built. The item must still end exactly at the start, although
  // heights become known while the pane moves.
  l.scrollToView(7, 0.5, true);
  run(0.6);
  expect([l.children[0]!.tag, l.children[0]!.y]).toEqual([7, l.scrollPane.posY]);
});

test('a list that grows beyond all its rows shows them from the first', () => {
  const l = list();
  l.setSize(50, 10);
  l.itemRenderer = (index, row) => (row.height = 30 + ((index * 37) % 80));
  l.numItems = 5;
  l.scrollPane.percY = 0.85;
  // The five rows are 30, 67, 104, 61 and 98 high, 360 together, so a view of 400 has room for
  // them and the position must return to 0.
  l.setSize(50, 400);
  expect([l.scrollPane.posY, l.numChildren]).toEqual([0, 5]);
});

test('a list folds open to the size of all its items, and the rows below make room', () => {
  const outer = list();
  const inner = new UiList();
  inner.setSize(100, 0);
  inner.arrange({ item: 'ui://Test/Row' });
  inner.setVirtual();
  outer.numItems = 5;
  const section = outer.children[0] as UiComponent;
  section.addChild(inner);
  inner.numItems = 12;
  // A list without height builds no rows but already knows its content, 12 * 50, which gives the
  // tween its goal.
  expect([inner.numChildren, inner.scrollPane.contentHeight]).toEqual([0, 600]);
  UiTween.to(0, inner.scrollPane.contentHeight, 0.2)
    .setTarget(inner, 'height')
    .onUpdate(t => (section.height = 50 + t.x));
  run(0.1);
  expect(inner.numChildren).toBeGreaterThan(3);
  run(0.2);
  // The opened section is 50 + 600 high and fills the outer view of 200 alone, so the other four
  // rows are gone but still count in the content.
  expect([inner.numChildren, outer.children[0]!.height, shown(outer)]).toEqual([12, 650, [0]]);
  expect(outer.scrollPane.contentHeight).toBe(650 + 4 * 50);
  inner.numItems = 3;
  inner.resizeToFit();
  expect(inner.height).toBe(150);
});

test('a tap names the row, with the selection already changed; a button that stops its click does not', () => {
  const l = list({ item: 'ui://Test/Tab', select: 'one' });
  const clicks: unknown[] = [];
  l.on(UI_EVENT.CLICK_ITEM, (row: UiObject, index: number) =>
    clicks.push([row.tag, index, l.selectedIndex, (row as UiButton).selected]),
  );
  l.numItems = 50;
  stage.tap(50, 60);
  l.scrollPane.posY = 1000;
  // Row objects are reused after the scroll, so the selected look of item 1 must not stay on one
  // of them.
  expect(l.children.some(r => (r as UiButton).selected)).toBe(false);
  stage.tap(50, 10);
  expect(clicks).toEqual([
    [1, 1, 1, true],
    [20, 20, 20, true],
  ]);
  // The list hears the click after the row and ignores a stopped one: neither selection nor event
  // follows.
  l.children[1]!.onClick(e => e.stop());
  stage.tap(50, 60);
  expect(clicks).toHaveLength(2);
  l.selectedIndex = -1;
  expect(l.children.some(r => (r as UiButton).selected)).toBe(false);
});

test('the pool may be filled from outside, and serves renderers too; listeners do not travel with a row', () => {
  const l = list();
  const ready = Array.from({ length: 6 }, () => UiPackage.create('ui://Test/Row')!);
  ready.forEach(row => {
    row.alpha = 0.5;
    row.onClick(() => {});
    l.returnToPool(row);
  });
  // Were the row kept twice, the pool could hand it out for two items; the six distinct rows below
  // rule that out.
  l.returnToPool(ready[0]!); // twice by mistake
  l.numItems = 4;
  expect(l.children.every(row => ready.includes(row) && row.alpha === 0.5 && !row.has(UI_EVENT.CLICK))).toBe(true);
  expect(new Set([...l.children, l.getFromPool(), l.getFromPool()]).size).toBe(6);
  expect(l.getFromPool('ui://Test/Title').height).toBe(30);
});

test('a reset leaves an empty list at its start', () => {
  const l = list();
  l.numItems = 100;
  l.scrollPane.setPosY(3000, true);
  run(0.1);
  // Together with the scroll begun above, this gives the reset two kinds of motion to end, which
  // `Motion.count` confirms.
  UiTween.to(0, 1, 1).setTarget(l.children[0]!, 'alpha').setOwner(l);
  const { itemRenderer } = l;
  const told: number[] = [];
  l.itemRenderer = index => void told.push(index);
  l.reset();
  expect(told).toEqual([]);
  l.itemRenderer = itemRenderer;
  expect([l.numItems, l.numChildren, l.scrollPane.posY, l.scrollPane.contentHeight, Motion.count]).toEqual([
    0, 0, 0, 0, 0,
  ]);
  l.numItems = 100;
  expect(shown(l)).toEqual([0, 1, 2, 3]);
});

test('a reset of a list scrolled by less than its height draws none of the old items', () => {
  const l = list();
  l.numItems = 100;
  // Items 2 to 6 are in view here, overlapping those at the start. The reset sets the count to 0
  // before it moves the pane, so the way back finds nothing to render.
  l.scrollPane.posY = 120;
  const drawn = (l.itemRenderer = vi.fn());
  l.reset();
  expect(drawn).not.toHaveBeenCalled();
});

test('a new count under a running tween of the list ends that and says so; a broken row does not stop the others', () => {
  const l = list();
  const said = vi.spyOn(log, 'error').mockImplementation(() => {});
  UiTween.to(0, 1, 1).setTarget(l, 'alpha');
  l.itemRenderer = (index, row) => {
    row.tag = index;
    if (index === 1) throw new Error('broken');
  };
  l.numItems = 9;
  // The two messages are the one about the tween and the one about row 1. That row has its tag
  // because it is set before the throw.
  expect([shown(l), said.mock.calls.length, UiTween.isTweening(l)]).toEqual([[0, 1, 2, 3], 2, false]);
  uiSlots.isDebug = () => true;
  UiTween.to(0, 1, 1).setTarget(l, 'alpha');
  l.scrollPane.posY = 10;
  expect(said).toHaveBeenLastCalledWith('list is tween ing ,scrolling may be error###', '');
  uiSlots.isDebug = () => false;
  said.mockRestore();
});

test('a plain list has all its rows, also those of the layout, and follows their sizes', () => {
  const l = list({}, false);
  l.setupChild({
    kind: 'list',
    list: { item: 'ui://Test/Row', gap: [0, 10], rows: [{ name: 'first' }, { item: 'ui://Test/Title' }] },
  });
  // The first row takes the default kind, the second its own: 50 + 10 + 30 = 90.
  expect([l.getChild('first')?.y, l.children[1]!.y, l.scrollPane.contentHeight]).toEqual([0, 60, 90]);
  l.numItems = 30;
  expect([shown(l), l.children[2]!.y]).toEqual([upTo(0, 30), 100]);
  l.children[0]!.height = 80;
  // A plain list lays out again when a row changes size: 30 more on the first row moves the third
  // from 100 to 130.
  expect(l.children[2]!.y).toBe(130);
  l.scrollToView(29);
  expect(l.scrollPane.percY).toBe(1);
  l.removeChildAt(0);
  // Without a window the count is the number of children. The title of 30 is now first, so the
  // next row stands at 30 + 10.
  expect([l.numItems, l.children[1]!.y]).toEqual([29, 40]);
});

test('a row is heard once, whether or not something in it listens for clicks', () => {
  const sound = vi.fn();
  uiSlots.clickHook = sound;
  const l = list({ item: 'ui://Test/Tab' });
  l.numItems = 3;
  stage.tap(50, 25);
  expect(sound).toHaveBeenCalledTimes(1);
  l.children[1]!.onClick(() => {});
  stage.tap(50, 75);
  expect(sound).toHaveBeenCalledTimes(2);
  // The slots are shared between tests, so the hook is taken out again.
  uiSlots.clickHook = null;
});
