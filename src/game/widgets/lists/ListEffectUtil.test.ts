/*
 * Checks how rows enter a list, when a list scrolls, how it keeps its order, and how tweens and a
 * dragged knob behave. The tests share `list`, made anew before each of them, and advance time
 * with `bench.world.run(seconds)`; what is asserted before the first await is the state straight
 * after the call. The three entrances sit in one table with a common signature, so the same tests
 * run over each.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { mnodeUtil } from '#src/game/widgets/NodeUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import type { CompBtnItemWithGridGui } from '#src/gen/gui/Common';
import { UI_EVENT, type UiComponent, UiList, UiObject, UiRoot } from '#src/uikit';
import { widgetBench } from '#test/widgetBench';
import { engine } from '#src/engine';

const bench = widgetBench();
/**
 * Passed as the screen of the fade, which calls its completion after the last row only if
 * `isActive()` is true.
 */
const screen = { isActive: () => true };
let list: UiList<CompBtnItemWithGridGui>;
beforeEach(() => {
  list = bench.make<UiComponent>('CompCommonBg3').addChild(new UiList<CompBtnItemWithGridGui>());
  list.setSize(120, 400);
  list.arrange({ item: 'ui://Common/CompBtnItemWithGrid' });
});

describe('rows appear', () => {
  const effects: [string, (count: number, done: () => void) => void][] = [
    ['fading', (count, done) => mlistEffectUtil.playListAlphaAni(screen, list, 10, count, 0.1, done)],
    ['popping', (count, done) => mlistEffectUtil.playItemListScaleAni(list, count, done)],
    [
      'out of flashes',
      (count, done) =>
        mlistEffectUtil.playItemListScaleWithSpine({ list, effectCtx: bench.make('CompCommonBg3') }, count, done),
    ],
  ];

  test.each(effects)('%s, and answer touches afterwards', async (_name, play) => {
    const done = vi.fn();
    list.setVirtual();
    play(100, done);
    expect([list.touchable, done.mock.calls.length]).toEqual([false, 0]);
    // Too short for 100 animated rows: the fade starts them 0.05 s apart, so the last would begin
    // at 4.95 s. Being done after 3 s shows that only the rows built for the view take part.
    await bench.world.run(3);
    const [first] = list.children;
    expect([list.touchable, done.mock.calls.length, first!.alpha, first!.scaleX]).toEqual([true, 1, 1, 1]);
  });

  test.each(effects)('%s, cut short: the rows are whole when they are used again', async (_name, play) => {
    play(3, vi.fn());
    // Ends inside the first tween of the fade (0.1 s) and of the pop (0.04 s), before any row is
    // whole.
    await bench.world.run(0.02);
    mlistEffectUtil.listToStartAndRemoveChildren(list);
    list.numItems = 3;
    expect(list.children.flatMap(row => [row.alpha, row.scaleX])).toEqual(Array(6).fill(1));
  });

  test.each(effects)('%s: an empty list is ready at once', (_name, play) => {
    const done = vi.fn();
    play(0, done);
    expect([list.touchable, done.mock.calls.length]).toEqual([true, 1]);
  });

  test('rising from below, back to their places', async () => {
    list.numItems = 3;
    const places = list.children.map(row => row.y);
    const done = vi.fn();
    mtweenUtil.tweenVListItem(list, 150, 5, done);
    await bench.world.run(0.12);
    expect(list.children[2]!.y).toBeGreaterThan(places[2]!);
    await bench.world.run(1);
    expect([list.children.map(row => row.y), done.mock.calls.length, list.touchable]).toEqual([places, 1, true]);
  });
});

test('fingers scroll only what does not fit', () => {
  const scrolls = (count: number, fit?: boolean, extra?: number) => {
    list.numItems = count;
    mlist.setListScrollByCtxOutView(list, fit, extra);
    return list.scrollPane.touchEffect;
  };
  // The elements are evaluated left to right, so `list.height` is read last. Five rows are 600
  // high and overflow the 400 of the list; with `fit` it grows to 600 + 20 = 620 and needs no
  // scrolling.
  expect([scrolls(2), scrolls(5), scrolls(5, true, 20), list.height]).toEqual([false, true, false, 620]);
});

test('rows keep their place until the list begins anew', () => {
  let items: string[] = [];
  const texts: string[] = [];
  list.itemRenderer = i => void (texts[i] = items[i]!);
  const fill = (...now: string[]) => {
    items = inPlace(list, now, item => item[0]);
    texts.length = 0;
    list.numItems = items.length;
    const live = list.children.map(row => (row.touchable && !row.grayed ? '' : '-'));
    return texts.map((text, i) => live[i] + text).join(' ');
  };
  // The letter is the identity, and a minus marks a greyed row. In the second fill a and b are
  // renewed in their old places, c is gone and stays as `-c1`, and d comes last. In the third c
  // returns to its place while b and d turn grey.
  expect([fill('a1', 'b1', 'c1'), fill('b2', 'd2', 'a2'), fill('c3', 'a3')]).toEqual([
    'a1 b1 c1',
    'a2 b2 -c1 d2',
    'a3 -b2 c3 -d2',
  ]);
  list.reset();
  expect(fill('c4', 'a4')).toBe('c4 a4');
});

test('one record is drawn again where it has a row', () => {
  const draw = vi.fn();
  const records = [{}, {}, {}];
  list.numItems = 3;
  list.itemRenderer = draw;
  mlist.updateListByData(records[1], records, list);
  // Records are found by identity, so another empty object matches none of the three and draws
  // nothing.
  mlist.updateListByData({}, records, list);
  mlist.updateListByData(records[1], [], list);
  expect(draw.mock.calls).toEqual([[1, list.getChildAt(1)]]);
});

test('a second motion of one thing ends the first', async () => {
  const thing = UiRoot.inst.addChild(new UiObject());
  const [first, second] = [vi.fn(), vi.fn()];
  mtweenUtil.showGuiTweenTo(thing, 'alpha', 0, 1, 0.1, first);
  mtweenUtil.showGuiTweenTo2(thing, thing.setXY, 0, 0, 40, 60, 0.1, second);
  await bench.world.run(0.2);
  expect([first.mock.calls.length, second.mock.calls.length, thing.x, thing.y]).toEqual([0, 1, 40, 60]);
  mtweenUtil.showGuiTweenTo(thing, 'alpha', 0, 1, NaN);
  expect(mtrace.takeFaults()).toHaveLength(1);
  thing.dispose();
});

test('a knob follows the finger within its bounds', () => {
  const knob = bench.make('CompIdx');
  const shares: number[] = [];
  mnodeUtil.registerFollowTouch(knob, { type: 'h', min: 0, max: 400, moveCallBack: share => void shares.push(share) });
  const click = vi.fn(); // would close the panel when the finger is lifted beside it
  knob.parent!.on(UI_EVENT.CLICK, click);
  const y = engine.screen.size.height - 20;
  engine.input.begin(0, 10, y);
  // 900 and 950 both lie beyond `max` and both report 1: the callback runs for each move, even
  // when the knob cannot go further.
  for (const x of [133, 900, 950, 10]) engine.input.move(0, x, y);
  engine.input.end(0);
  expect([shares, knob.x]).toEqual([[0.3, 1, 1, 0], 0]);
  expect(click).not.toHaveBeenCalled();
});
