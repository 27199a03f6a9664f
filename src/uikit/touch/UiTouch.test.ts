/*
 * Drives the touch handling through a simulated stage and checks who hears what, and in which
 * order. The helpers build named objects whose click listeners write their name to a shared log,
 * so an expected list shows both the receiver of a click and how far it bubbled. The tests cover
 * clicks, hit testing, capture, long presses, dragging, replayed touches and plain engine nodes.
 * The last ones deal with taps that are turned away because something has just changed under the
 * finger; there the simulated time between taps decides the result.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { engine, SceneNode, Scroller } from '#src/engine';
import {
  UI_EVENT,
  UiComponent,
  type UiEvent,
  UiGraph,
  UiLayer,
  UiList,
  type UiObject,
  uiSlots,
  uiTouch,
} from '#src/uikit';
import { errorsOf, Stage } from '#test/stage';

let stage: Stage;
let told: string[];

beforeEach(() => {
  stage = new Stage();
  told = [];
});
afterEach(() => {
  stage.close();
  // The hooks live in one object shared by the whole module, so a hook left set would write into
  // the log of the next test.
  Object.assign(uiSlots, { clickHook: null, clicked: null, touched: null });
  vi.useRealTimers();
});

function box<T extends UiObject>(
  object: T,
  name: string,
  x: number,
  y: number,
  w: number,
  h: number,
  parent: UiComponent = stage.root,
): T {
  object.name = name;
  object.setXY(x, y);
  object.setSize(w, h);
  // This listener is why names show up in the log without further setup; tests that want other
  // listeners call clearClick first.
  object.onClick(() => told.push(name));
  return parent.addChild(object);
}
const panel = (name: string, x: number, y: number, w: number, h: number, parent?: UiComponent) => {
  const made = box(new UiComponent(), name, x, y, w, h, parent);
  // Without this the empty area of a component lets taps through, and a panel without children
  // could not be hit.
  made.opaque = true;
  return made;
};

test('a click rises from what lies under the finger, until a listener stops it', () => {
  const outer = panel('outer', 100, 100, 200, 200);
  const left = box(new UiGraph(), 'left', 0, 0, 100, 200, outer);
  stage.tap(150, 150);
  // The outer panel ends at x 300, so this tap misses both and adds nothing to the log.
  stage.tap(310, 150);
  expect(told).toEqual(['left', 'outer']);
  // The listener that logs 'left' sits on the same object and still runs; stopping the event keeps
  // it from the outer panel.
  left.on(UI_EVENT.CLICK, (e: UiEvent) => e.stop());
  stage.tap(150, 150);
  expect(told.slice(2)).toEqual(['left']);
});

// Each row gives the start, the end and the expected log. A click needs the same innermost object
// at both ends, or the same nearest object that takes clicks. From the part at x 110 to the bare
// panel at x 150 that object is 'outer' both times, so it is clicked; from the button to the bare
// panel it changes, and nothing is.
test.each<[string, [number, number], [number, number], string[]]>([
  ['within a button', [10, 10], [90, 10], ['button', 'outer']],
  ['over a part that takes no taps', [110, 10], [150, 10], ['outer']],
  ['off a button to what surrounds it', [10, 10], [150, 10], []],
  ['onto a button', [150, 10], [10, 10], []],
  ['from one button to another', [10, 10], [10, 150], []],
  ['from one row to another', [110, 110], [110, 160], []],
])('a finger that slides %s', (_, from, to, expected) => {
  const outer = panel('outer', 0, 0, 200, 200);
  panel('button', 0, 0, 100, 100, outer);
  panel('other', 0, 100, 100, 100, outer);
  panel('part', 100, 0, 30, 30, outer).clearClick();
  const list = panel('list', 100, 100, 100, 100, outer).addChild(new UiList());
  list.setSize(100, 100);
  // The rows have no listener of their own, yet a slide from one to the other must neither pick an
  // item nor click the panel around the list.
  for (const y of [0, 50]) panel(`row ${y}`, 0, y, 100, 50, list).clearClick();
  list.on(UI_EVENT.CLICK_ITEM, () => told.push('row'));
  stage.down(...from);
  stage.move(...to);
  stage.up();
  expect(told).toEqual(expected);
});

// Each change is made to 'top' or its child before a tap at (50, 50), with 'below' under both. A
// width of 40 puts the tap outside the clipped bounds. In the last row the box of 100 by 300 turns
// about its centre (50, 150) and is halved, so it is seen from y 125 to 175 and the tap misses it.
test.each<[string, (top: UiComponent, child: UiObject) => void, string[]]>([
  ['children before their component', () => {}, ['child', 'top']],
  ['untouchable objects let taps through', top => (top.touchable = false), ['below']],
  ['so do hidden ones', top => (top.visible = false), ['below']],
  ['and empty areas unless opaque', (top, child) => ((top.opaque = false), (child.visible = false)), ['below']],
  ['a hit area answers alone', top => (top.hitArea = { x: 0, y: 0, width: 100, height: 100 }), ['top']],
  ['and only inside itself', top => (top.hitArea = { x: 0, y: 0, width: 10, height: 10 }), ['below']],
  ['nothing is touched outside of clipped bounds', top => ((top.clips = true), top.setSize(40, 100)), ['below']],
  ['nor outside a mask', (top, child) => (top.setMask(child), child.setSize(20, 20)), ['below']],
  ['or inside the hole of an inverted one', (top, child) => top.setMask(child, true), ['below']],
  [
    'a turned and scaled object is hit where it is seen',
    top => (top.setPivot(0.5, 0.5), (top.rotation = 90), top.setScale(0.5), top.setSize(100, 300)),
    ['below'],
  ],
])('hit test: %s', (_, change, expected) => {
  panel('below', 0, 0, 200, 200);
  const top = panel('top', 0, 0, 100, 100);
  change(top, box(new UiGraph(), 'child', 0, 0, 100, 100, top));
  stage.tap(50, 50);
  expect(told).toEqual(expected);
});

test('a plain node inside a component takes touches from what lies below it, and shares them with what lies above inside that component', () => {
  const host = panel('host', 0, 0, 300, 300);
  const node = new SceneNode('road');
  node.setAnchor(0, 1);
  node.setSize(300, 300);
  node.on('touchstart', () => told.push('road'));
  host.container.addChild(node, -1);
  const button = panel('button', 0, 0, 100, 100, host);
  stage.tap(50, 50);
  stage.tap(200, 200);
  // The node hears the start of the first tap before the click is made at its end. The second tap
  // meets the node alone, so its click goes to the root and 'host' is not told.
  expect(told).toEqual(['road', 'button', 'host', 'road']);
  // Now the node lies in front of the button and takes the touch for itself.
  host.container.addChild(node, 1);
  told = [];
  stage.tap(50, 50);
  expect(told).toEqual(['road']);
  panel('window', 0, 0, 300, 300);
  // Lets the quiet time after the window's arrival pass, so that the tap is judged by what covers
  // what and not by its timing.
  stage.run(1);
  told = [];
  stage.tap(50, 50);
  expect(told).toEqual(['window']);
  button.dispose();
});

test('whoever captures a touch hears its moves and its end anywhere; several fingers do not disturb one another', () => {
  const left = panel('left', 0, 0, 100, 100);
  const right = panel('right', 100, 0, 100, 100);
  // The touch starts on 'left' but is handed to 'right', which then hears it at (500, 500), where
  // neither of them lies.
  left.on(UI_EVENT.TOUCH_BEGIN, (e: UiEvent) => e.capture(right));
  for (const o of [left, right])
    for (const type of [UI_EVENT.TOUCH_MOVE, UI_EVENT.TOUCH_END])
      o.on(type, (e: UiEvent) => told.push(`${o.name} ${type} ${e.touchId}`));
  stage.down(50, 50);
  // The second finger goes down where no panel is; its moves and its end must not show up in the
  // log.
  stage.down(700, 700, 1);
  expect(uiTouch.count).toBe(2);
  stage.move(500, 500);
  stage.move(600, 600, 1);
  stage.up(1);
  stage.up();
  expect(told).toEqual(['right touchMove 0', 'right touchEnd 0']);
});

test('every touch is told first to the root hook, with what lay under the finger at the start', () => {
  const outer = panel('outer', 0, 0, 100, 100);
  panel('inner', 0, 0, 50, 50, outer);
  uiSlots.touched = (event, downTargets) => told.push(`${event.type} ${downTargets.map(o => o.name).join()}`);
  stage.down(20, 20);
  // Off both panels, so no click follows, while the hook still gets the targets from the start of
  // the touch.
  stage.move(400, 400);
  stage.up();
  expect(told).toEqual(['touchBegin', 'touchMove', 'touchEnd'].map(type => `${type} inner,outer,Root`));
});

test('clicks too soon after the last one make their sound and nothing else', () => {
  // The interval is measured with Date.now, so the wall clock has to be under control. At 5000 the
  // first click is far enough from the initial time of 0 to be accepted.
  vi.useFakeTimers({ now: 5000 });
  const button = panel('button', 0, 0, 100, 100);
  button.clearClick();
  uiSlots.clickHook = (_target, arg) => told.push(`sound ${String(arg)}`);
  uiSlots.clicked = object => told.push(`clicked ${object.name}`);
  const listener = () => told.push('heard');
  button.onClick(listener, stage, 1000, 'page');
  stage.tap(50, 50);
  // 999 ms after the accepted click is too soon, so just the sound is heard. The refused click
  // does not restart the interval, which is why 6000 is accepted again.
  vi.setSystemTime(5999);
  stage.tap(50, 50);
  vi.setSystemTime(6000);
  stage.tap(50, 50);
  const accepted = ['sound page', 'clicked button', 'heard'];
  expect(told).toEqual([...accepted, 'sound page', ...accepted]);
  // The difference is taken without its sign: 6000 ms back counts as long enough, so a clock set
  // back does not block the button.
  vi.setSystemTime(0); // the device's clock was wrong
  stage.tap(50, 50);
  // The first seven entries are two accepted clicks of three entries each and one lone sound.
  expect(told.slice(7)).toEqual(accepted);
  told = [];
  button.offClick(listener, stage);
  button.onClick(listener, undefined, 0, 'page', true);
  stage.tap(50, 50);
  expect(told).toEqual(['clicked button', 'heard']);
});

// The limit of 10 holds for each axis on its own: (9, 9) stays a long press although the finger
// has moved more than 12 in all, while 10 along one axis calls it off.
test.each([
  { name: 'held for a second', hold: 1, by: [0, 0], expected: ['long 7'] },
  { name: 'let go early', hold: 0.9, by: [0, 0], expected: ['button'] },
  { name: 'moved a little', hold: 1, by: [9, 9], expected: ['long 7'] },
  { name: 'moved away', hold: 1, by: [0, -10], expected: ['button'] },
])('long press: $name', ({ hold, by, expected }) => {
  const button = panel('button', 0, 0, 100, 100);
  // Registered first to show that a second callback takes the place of the first instead of
  // joining it.
  button.onLongPress(() => told.push('replaced'));
  button.onLongPress((n: number) => told.push(`long ${n}`), null, 7);
  stage.down(50, 50);
  stage.move(50 + by[0]!, 50 + by[1]!);
  stage.run(hold);
  stage.up();
  // Gives a timer that was not stopped the time to fire after the finger is up.
  stage.run(1);
  expect(told).toEqual(expected);
  expect(button.bLongPressCall).toBe(expected[0] === 'long 7');
});

test('a draggable object follows the finger within its bounds, and that is no click', () => {
  const area = panel('area', 100, 100, 300, 300);
  const chip = panel('chip', 10, 10, 50, 50, area);
  chip.draggable = true;
  chip.dragBounds = { x: 0, y: 0, width: 300, height: 300 };
  for (const type of [UI_EVENT.DRAG_START, UI_EVENT.DRAG_END]) chip.on(type, () => told.push(type));
  stage.down(130, 130);
  stage.move(135, 130);
  // A move of 5 is below the drag distance of 10, so the chip stays put.
  expect(chip.x).toBe(10);
  stage.move(180, 150);
  // The grip is kept from where the finger went down: (30, 30) in the area is 20 right of and
  // below the chip's corner. The finger is now at (80, 50), which gives (60, 30).
  expect([chip.x, chip.y, uiTouch.dragging]).toEqual([60, 30, chip]);
  stage.move(700, -500);
  // The bounds hold the whole chip, so the largest x is 300 - 50 = 250, and y stops at 0.
  expect([chip.x, chip.y]).toEqual([250, 0]);
  stage.up();
  expect(told).toEqual(['dragStart', 'dragEnd']);
  expect(uiTouch.dragging).toBe(null);
});

test('a touch on a covering object can be fed in again for what lies below it', () => {
  panel('below', 0, 0, 200, 200);
  const cover = panel('cover', 0, 0, 200, 200);
  for (const type of [UI_EVENT.TOUCH_BEGIN, UI_EVENT.TOUCH_END])
    cover.on(type, (e: UiEvent) => uiTouch.replay(e, cover));
  // Any value will do here; the replay clears it for its duration and has to put the same one
  // back.
  uiTouch.draggingPane = cover;
  stage.tap(50, 50);
  // The end is replayed from within the cover's own end event, before the cover's click is made,
  // so 'below' comes first.
  expect(told).toEqual(['below', 'cover']);
  // A count of 0 shows that the replayed touch has ended as well as the real one.
  expect([uiTouch.draggingPane, cover.touchable, uiTouch.count]).toEqual([cover, true, 0]);
});

test('a listener that fails is logged, and the next touch is as good as any', () => {
  const button = panel('button', 0, 0, 100, 100);
  button.on(UI_EVENT.TOUCH_BEGIN, () => {
    throw new Error('broken');
  });
  expect(errorsOf(() => stage.tap(50, 50)).join()).toContain('broken');
  // The click of the very touch whose start failed still arrives.
  expect(told).toEqual(['button']);
});

test('a root that is not drawn takes no touches, and no object notices', () => {
  const button = panel('button', 0, 0, 100, 100);
  stage.root.drawn = false;
  stage.tap(50, 50);
  // Not being drawn blocks the touch at the root, while the objects inside still count as on
  // stage.
  expect([told, button.onStage]).toEqual([[], true]);
  stage.root.drawn = true;
  stage.tap(50, 50);
  expect(told).toEqual(['button']);
});

test('a root that takes no more touches lets those end that are down, without a click', () => {
  const button = panel('button', 0, 0, 100, 100);
  // Capturing is what brings the end here: once the root is untouchable, the hit test no longer
  // leads to the button.
  button.on(UI_EVENT.TOUCH_BEGIN, (e: UiEvent) => e.capture());
  button.on(UI_EVENT.TOUCH_END, () => told.push('end'));
  stage.down(50, 50);
  stage.root.touchable = false;
  stage.up();
  expect(told).toEqual(['end']);
});

test('a plain scroller behind a button: a tap clicks, a drag scrolls and does not', () => {
  const room = panel('room', 0, 0, 400, 400);
  const [view, strip] = [new SceneNode('view'), new SceneNode('strip')];
  for (const [node, width] of [
    [view, 400],
    [strip, 1000],
  ] as const) {
    node.setAnchor(0, 1);
    node.setSize(width, 400);
  }
  view.addChild(strip);
  room.container.addChild(view, -1);
  view.addComponent(Scroller).content = strip;
  panel('button', 150, 100, 100, 100, room);
  stage.tap(200, 150);
  // Emptying the log while reading it leaves it ready for the drag below.
  expect(told.splice(0)).toEqual(['button', 'room']);
  stage.down(200, 150);
  // The finger is still over the button, which spans x 150 to 250, so it is the scrolling and not
  // the place of release that must prevent the click.
  stage.move(160, 150);
  stage.up();
  expect([strip.x, told]).toEqual([-40, []]);
});

test('what a tap pays with or answers changes, and the next tap goes nowhere for a moment, though it is the first', () => {
  const button = panel('button', 0, 0, 100, 100);
  button.stake = 'copper';
  stage.tap(50, 50);
  // Setting the same value again is no change, so the tap after it goes through.
  button.stake = 'copper';
  stage.tap(50, 50);
  // Moves the last touch far away, so the next tap on the button does not count as a repeat on the
  // same spot.
  stage.tap(500, 500);
  stage.run(1);
  button.stake = 'ingots';
  stage.run(0.2);
  // Only 0.2 s after the change, within the quiet time of 0.3 s. A changed stake holds back any
  // tap on the button, not just a repeated one.
  stage.tap(50, 50);
  expect(told).toEqual(['button', 'button']);
  stage.run(0.4);
  stage.tap(50, 50);
  expect(told).toHaveLength(3);
});

describe('a second tap on the same spot', () => {
  // What the first tap leads to. The toast is made untouchable, so it does not lie under the
  // finger and must not hold back the next tap.
  const act = {
    'closes the screen': (screen: UiComponent) => void screen.removeFromParent(),
    'opens another': (_: UiComponent, layer: UiLayer) => void panel('other', 0, 0, 400, 400, layer),
    'shows it with other content': (screen: UiComponent, layer: UiLayer) => void layer.addChild(screen),
    'redraws it': (screen: UiComponent) => (screen.removeChildren(true), void panel('row', 0, 0, 400, 400, screen)),
    'shows a toast': (_: UiComponent, layer: UiLayer) => void (panel('toast', 0, 0, 400, 400, layer).touchable = false),
  };

  // 'late' is the time from the first tap to the change, 'after' the time from the change to the
  // second tap, and 'by' the distance between the taps. With 'late' at 1 and 'after' at 0.2 the
  // tap is still refused, because the change is what counts. A distance of 30 is the same spot,
  // 100 is beyond the limit of 60 and gets through at once.
  test.each<[keyof typeof act, { after?: number; late?: number; by?: number }, string[]]>([
    ['closes the screen', { after: 0.2 }, []],
    ['closes the screen', { after: 0.2, by: 30 }, []],
    ['closes the screen', { after: 0.2, by: 100 }, ['road']],
    ['closes the screen', { after: 0.4 }, ['road']],
    ['closes the screen', { after: 0.2, late: 1 }, []],
    ['opens another', { after: 0.2 }, []],
    ['opens another', { after: 0.4 }, ['other']],
    ['opens another', { after: 0.2, late: 1 }, []],
    ['shows it with other content', { after: 0.2 }, []],
    ['redraws it', { after: 0.2 }, ['row', 'screen']],
    ['shows a toast', { after: 0.2 }, ['screen']],
  ])('when the first %s: %o', (what, { after = 0, late = 0, by = 0 }, expected) => {
    const layer = stage.root.addChild(new UiLayer());
    const town = panel('town', 0, 0, 400, 400, layer);
    const road = new SceneNode('road');
    road.setAnchor(0, 1);
    road.setSize(400, 400);
    // A plain node shows that a refused touch is kept from the engine's own nodes too.
    road.on('touchend', () => told.push('road'));
    town.container.addChild(road, -1);
    const screen = panel('screen', 0, 0, 400, 400, layer);
    // The screen's own arrival would otherwise be recent enough to swallow the first tap.
    stage.run(1);
    stage.tap(200, 200);
    stage.run(late);
    act[what](screen, layer);
    stage.run(after);
    told = [];
    stage.tap(200 + by, 200);
    expect(told).toEqual(expected);
    // Whatever came before, a pause of 0.4 s is enough for the next tap to reach something.
    stage.run(0.4);
    told = [];
    stage.tap(200 + by, 200);
    expect(told).not.toEqual([]);
  });

  // Every refused tap starts the wait of 0.3 s anew, so taps 0.25 s apart stay refused however
  // many follow. A single late frame of 0.45 s is longer than the wait, but must not be taken for
  // a pause of the finger.
  test.each([
    ['the frames come in time', () => stage.run(0.25)],
    ['they come late', () => engine.frame.step(0.45)],
  ])('is followed by others that go nowhere either, until the finger pauses, when %s', (_, passTime) => {
    const layer = stage.root.addChild(new UiLayer());
    panel('shop', 0, 0, 400, 400, layer);
    const dialog = panel('dialog', 0, 0, 400, 400, layer);
    // The first tap uncovers the shop at the same spot, where the other five must not click it.
    dialog.onClick(() => void dialog.removeFromParent());
    stage.run(1);
    for (let i = 0; i < 6; i++) {
      stage.tap(200, 200);
      passTime();
    }
    expect(told).toEqual(['dialog']);
    // With the finger at rest for this long, the shop can be tapped.
    stage.run(0.3);
    stage.tap(200, 200);
    expect(told).toEqual(['dialog', 'shop']);
  });
});
