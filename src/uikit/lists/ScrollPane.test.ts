/*
 * Checks scroll panes by driving them with simulated fingers, wheel turns and direct position
 * changes on a stage built afresh for each test. Time passes only when a helper or a test steps
 * the engine frame, so speeds and glide distances can be worked out by hand. The swipe helper
 * leaves the finger down, and a test must lift it itself before the pane can glide, spring back or
 * fire a release event.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { Motion, ScrollPane, UI_EVENT, UiComponent, UiObject } from '#src/uikit';
import { Stage } from '#test/stage';

const FRAME = 1 / 60;
const run = (seconds: number) => {
  for (let t = 0; t < seconds; t += FRAME) engine.frame.step(FRAME);
};

let stage: Stage;
beforeEach(() => void (stage = new Stage()));
afterEach(() => {
  stage.close();
  Motion.reset();
});

/** A pane of 300 x 400 that holds one object. */
function pane(
  width: number,
  height: number,
  direction: 'down' | 'right' | 'both' = 'down',
  parent: UiComponent = stage.root,
): [ScrollPane, UiObject] {
  const owner = new UiComponent();
  owner.setSize(300, 400);
  const content = owner.addChild(new UiObject());
  content.setSize(width, height);
  parent.addChild(owner);
  return [(owner.scrollPane = new ScrollPane(owner, direction)), content];
}

/** Moves a finger evenly by so much, in so many seconds; it stays down. */
function swipe(dx: number, dy: number, seconds = 0.1): void {
  stage.down(150, 200);
  const steps = Math.round(seconds / FRAME);
  // Each move comes before its frame, so the pane samples it in that frame. 0.1 s gives 6 moves.
  for (let i = 1; i <= steps; i++) {
    stage.move(150 + (dx * i) / steps, 200 + (dy * i) / steps);
    engine.frame.step(FRAME);
  }
}

test('the content follows the finger, glides on with its speed, and rests', () => {
  const [p] = pane(300, 5000);
  const events: string[] = [];
  // Repeats in a row are dropped, so the many steps of one scroll leave a single entry and only
  // the order of events is compared.
  for (const type of [UI_EVENT.SCROLL, UI_EVENT.SCROLL_END])
    p.owner.on(type, () => void (events.at(-1) !== type && events.push(type)));
  swipe(0, -200, 0.2);
  expect(p.posY).toBeGreaterThan(170);
  // Less than 200 is allowed because movement made before the pane takes the finger is not caught
  // up.
  expect(p.posY).toBeLessThanOrEqual(200);
  const left = p.posY;
  stage.up();
  engine.frame.step(FRAME);
  const step = p.posY - left;
  // The finger moved at 1000 units a second. Each held frame closes a third of the gap to that
  // speed, so 12 frames reach about 99% of it.
  expect(step).toBeGreaterThan(1000 * FRAME * 0.8); // no jerk when it is let go
  expect(step).toBeLessThan(1000 * FRAME * 1.05);
  run(4);
  expect(p.posY - left).toBeGreaterThan(250);
  expect(p.posY - left).toBeLessThan(400);
  expect(events).toEqual([UI_EVENT.SCROLL, UI_EVENT.SCROLL_END]);
  expect(Motion.count).toBe(0);
});

test('held still before it is let go, it does not glide', () => {
  const [p] = pane(300, 5000);
  swipe(0, -200);
  // Each still frame keeps two thirds of the sampled speed, so about 15 frames bring some 1800
  // units a second below the resting speed of 12.
  run(0.25);
  const { posY } = p;
  stage.up();
  run(1);
  expect(p.posY - posY).toBeLessThan(5);
});

test('a touch stops a gliding list and is no click; a quiet tap is one, though the finger trembles', () => {
  const [p, content] = pane(300, 5000);
  const click = vi.fn();
  content.onClick(click);
  swipe(0, -200);
  stage.up();
  run(0.1);
  const { posY } = p;
  stage.down(150, 200);
  run(0.1);
  stage.up();
  run(0.1);
  expect([p.posY, click.mock.calls.length]).toEqual([posY, 0]);
  // The finger ends about 8 units away, under the click slack of 12, and its 35 units a second are
  // too slow to cancel the click on release.
  swipe(4, 7, 0.2);
  stage.up();
  expect(click).toHaveBeenCalledOnce();
  swipe(0, 40, 0.2);
  stage.up();
  expect(click).toHaveBeenCalledOnce();
});

test.each([
  ['start', 300, UI_EVENT.PULL_DOWN_RELEASE],
  ['end', -300, UI_EVENT.PULL_UP_RELEASE],
])('past the %s it gives way, tells when let go, and springs back', (_end, dy, event) => {
  // Content shorter than the view has both its ends at 0. With a share of 0.2 the limit is 80
  // units, and a pull of 300 is damped to about 54, enough for the release event.
  const [p] = pane(300, 200);
  const pulled = vi.fn();
  p.owner.on(event, pulled);
  p.setOverscroll(0.2, 0.2);
  swipe(0, dy, 0.3);
  expect(Math.abs(p.posY)).toBeGreaterThan(40);
  expect(Math.abs(p.posY)).toBeLessThan(80);
  expect(pulled).not.toHaveBeenCalled();
  stage.up();
  expect(pulled).toHaveBeenCalledOnce();
  run(1);
  expect([p.posY, Motion.count]).toEqual([0, 0]);
});

test('a slow frame throws the content no further past its end than quick ones do', () => {
  const farthest = [1 / 120, 0.15].map(dt => {
    const [p] = pane(300, 600);
    p.posY = 100;
    swipe(0, -60, 0.05);
    stage.up();
    let far = 0;
    for (let t = 0; t < 1; t += dt) {
      engine.frame.step(dt);
      far = Math.max(far, p.posY - 200);
    }
    p.owner.dispose();
    return far;
  });
  // Proves that the end was passed at all; otherwise the comparison below would mean nothing.
  expect(farthest[0]).toBeGreaterThan(10);
  expect(farthest[1]).toBeLessThan(farthest[0]! * 1.1);
});

test('without bounce it ends at its ends, also when flung', () => {
  const [p] = pane(300, 600);
  p.bounce = false;
  let farthest = 0;
  p.owner.on(UI_EVENT.SCROLL, () => (farthest = Math.max(farthest, p.posY)));
  // Stops 10 units short of the end at 200, so that the glide, not the finger, runs into it.
  swipe(0, -190, 0.05);
  stage.up();
  run(2);
  expect([p.posY, farthest]).toEqual([200, 200]);
});

test('code scrolls anywhere inside, at once or in time, and also where fingers may not', () => {
  const [p] = pane(1300, 5000, 'both');
  p.touchEffect = false;
  swipe(0, -200);
  stage.up();
  run(1);
  expect(p.posY).toBe(0);
  p.posY = 99999;
  p.percX = 0.5;
  expect([p.posX, p.posY, p.percY]).toEqual([500, 4600, 1]);
  p.setPosY(100, 1);
  // Halfway through the time an eighth of the way is left: 100 + 4500 / 8 is about 662.
  run(0.5);
  expect(p.posY).toBeGreaterThan(100);
  expect(p.posY).toBeLessThan(1500);
  run(0.6);
  expect(p.posY).toBe(100);
  p.setPosY(900, true);
  p.posY = 20; // ends the motion
  run(1);
  expect(p.posY).toBe(20);
});

test('smaller content while it scrolls leaves nothing past the end', () => {
  const [p, content] = pane(300, 5000);
  p.posY = 4000;
  swipe(0, -200);
  stage.up();
  content.height = 1000;
  run(0.1);
  // The next frame measures again, clamps to 1000 - 400 and clears the speed, so there is no
  // spring back.
  expect(p.posY).toBe(600);
});

test('of a column inside a row of pages, each takes the swipes of its own direction', () => {
  const [pages, page] = pane(900, 400, 'right');
  const [column, rows] = pane(300, 2000, 'down', pages.owner);
  rows.onClick(() => {});
  expect(page.width).toBe(900);
  swipe(-100, -20);
  stage.up();
  expect([pages.posX > 50, column.posY]).toEqual([true, 0]);
  run(3);
  const at = pages.posX;
  pages.posX = 0;
  swipe(-20, -100);
  stage.up();
  expect([at > 0, pages.posX, column.posY > 50]).toEqual([true, 0, true]);
});

test('a column at its end hands the swipe on to the one around it', () => {
  const [outer, filler] = pane(300, 3000);
  const [inner] = pane(300, 900, 'down', outer.owner);
  expect(filler.height).toBe(3000);
  inner.scrollBottom();
  swipe(0, -100);
  stage.up();
  expect([inner.posY, outer.posY > 50]).toEqual([500, true]);
  run(3);
  // Also puts the inner pane back where the first swipe found it. It can now follow a downward
  // finger, so it takes the touch first.
  outer.posY = 0;
  swipe(0, 100);
  stage.up();
  expect([inner.posY < 450, outer.posY]).toEqual([true, 0]);
});

test('scrolls no further than needed to show a child, or brings it to the start', () => {
  const [p] = pane(300, 3000);
  const child = p.owner.addChild(new UiObject());
  child.setSize(50, 100);
  child.y = 1000;
  p.scrollToView(child);
  // The child ends at 1100, and 1100 - 400 is the least scroll that shows it whole.
  expect(p.posY).toBe(700);
  p.scrollToView(child, false, true);
  expect(p.posY).toBe(1000);
  p.scrollToView(child, true);
  run(1);
  expect(p.posY).toBe(1000);
});

test('a wheel moves the innermost pane that has something left to show', () => {
  const [outer] = pane(300, 3000);
  const [inner] = pane(300, 500, 'down', outer.owner);
  // A turn is worth 75 units and is not split: the inner pane goes to 75, then to its end at 100,
  // and the third turn moves the outer one.
  for (let i = 0; i < 3; i++) engine.input.emit('wheel', 100, engine.screen.size.height - 100, 15);
  expect([inner.posY, outer.posY]).toEqual([100, 75]);
});

test('a touch whose end got lost does not keep the pane', () => {
  const [p] = pane(300, 3000);
  stage.down(150, 200);
  // Keeps the touch end from reaching the pane, which still holds the old touch id when the next
  // finger comes down.
  stage.root.touchable = false;
  stage.up();
  stage.root.touchable = true;
  swipe(0, -100);
  expect(p.posY).toBe(100);
});

test('what can be dragged stays in its place while the pane around it follows the finger', () => {
  const [p, row] = pane(300, 2000);
  row.draggable = true;
  swipe(0, -100, 0.5);
  // Checked with the finger still down; scrolling moves the container, so the row's own position
  // must stay 0.
  expect([p.posY > 50, row.y]).toEqual([true, 0]);
  stage.up();
});
