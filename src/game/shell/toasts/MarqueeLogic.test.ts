/*
 * Drives the queue of announcements through a real shell and observes it by what the bar shows.
 * The table feeds the queue in several ways and compares the order in which texts run; the later
 * tests look at the half-minute recheck and at the speed of the scrolling.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { mmodule, mtime } from '#src/framework';
import { type MarqueeEntry, MarqueeLogic } from '#src/game/shell/toasts/MarqueeLogic';
import type { MarqueeUIGui } from '#src/gen/gui/Common';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => world.close());

const logic = () => MarqueeLogic.instance;
const notice = (content: string, more: Partial<MarqueeEntry> = {}): MarqueeEntry => ({ content, priority: 0, ...more });
const running = () =>
  mmodule.isModuleShow('MarqueeModule')
    ? (mmodule.getManager().getModule('MarqueeModule')!.guiComp as MarqueeUIGui).title
    : '';

/** What runs in that time, in its order. */
async function watch(seconds: number): Promise<string[]> {
  const seen: string[] = [];
  let last = '';
  let x = 0;
  // Looks 30 times a second, so a watch of 40 seconds takes 1200 steps.
  for (let i = 0; i < seconds * 30; i++) {
    await world.run(1 / 30);
    const now = running();
    const place = now ? (mmodule.getManager().getModule('MarqueeModule')!.guiComp as MarqueeUIGui).titleObject!.x : 0;
    // A text moves from right to left, so its x only falls during a run. An x greater than at the
    // last look means that the same text has begun again.
    if (now && (now !== last || place > x)) seen.push(now); // another, or the same from the start again
    [last, x] = [now, place];
  }
  return seen;
}

// An entry that can run leaves the queue at once. In the row with repeated words, the first text
// is already running when the others come, and the third is dropped because it equals the one
// waiting last. setList sorts by priority, whereas addData only appends, so the urgent notice with
// priority 9 still runs last.
test.each<[string, () => void, string[]]>([
  [
    'a list runs by importance',
    () =>
      logic().setList([notice('一', { priority: 1 }), notice('三', { priority: 3 }), notice('二', { priority: 2 })]),
    ['三', '二', '一'],
  ],
  [
    'what is added runs last, however important',
    () => (
      logic().setList([notice('一', { priority: 1 }), notice('二')]),
      logic().addData(notice('急', { priority: 9 }))
    ),
    ['一', '二', '急'],
  ],
  [
    'the same words twice in a row run once',
    () => ['一', '二', '二'].forEach(text => logic().addData({ content: text })),
    ['一', '二'],
  ],
  [
    'one that loops runs on, then the next',
    () => (logic().addData(notice('一', { loopTimes: 3 })), logic().addData(notice('二'))),
    ['一', '一', '一', '二'],
  ],
  ['one that is over never runs', () => logic().setList([notice('旧', { eTime: 1 }), notice('新')]), ['新']],
  [
    'one that is taken back while it waits',
    () => (logic().setList([notice('一', { id: 1, priority: 1 }), notice('二', { id: 2 })]), logic().delList([2])),
    ['一'],
  ],
])('%s', async (_, say, order) => {
  say();
  expect(await watch(40)).toEqual(order);
  // After the last text the bar must be hidden, not merely idle.
  expect(running()).toBe('');
});

test('one whose time has not come is looked for every half minute', async () => {
  const now = mtime.getTime();
  logic().addData(notice('将来', { sTime: now + 40_000, eTime: now + 900_000 }));
  await world.run(1);
  expect(running()).toBe('');
  // The notice is due from here on, but nothing looks at the queue until the recheck, 30 seconds
  // after the notice was added.
  mtime.setServerTimeStamp(now + 41_000);
  await world.run(28);
  expect(running()).toBe('');
  // 1 + 28 seconds fall short of the recheck; these two bring the total to 31 and pass it.
  await world.run(2);
  expect(running()).toBe('将来');
});

test('news runs as fast on every display', async () => {
  logic().addData(notice('一'));
  await world.run(0.5);
  const { titleObject } = mmodule.getManager().getModule('MarqueeModule')!.guiComp as MarqueeUIGui;
  const from = titleObject!.x;
  // 120 frames of 1/120 second make one second, in which the text must move 240 pixels however
  // short the frames are.
  for (let i = 0; i < 120; i++) engine.tick(1 / 120);
  expect(Math.round(from - titleObject!.x)).toBe(240);
});
