/*
 * Drives toasts and gain lines in a fresh shell for each test, stepping the world frame by frame
 * and reading the texts off the screen. The lines helper returns what a module shows at this
 * moment, and watch repeats that over time to note when each text first appeared. From those times
 * the tests judge order, reading time, repeats and lost messages. All times are the world's own
 * seconds, counted in frames of a thirtieth.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { mmodule, mtrace, ScheduleManager } from '#src/framework';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { CompPropToastItemGui, CompToastItemGui, ToastUIGui } from '#src/gen/gui/Common';
import { UiPackage, UiTween } from '#src/uikit';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

const FRAME = 1 / 30;
let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => world.close());

/**
 * The lines now on the module's screen, or an empty list while the module has no screen, so
 * callers can ask before it opens and after it closes.
 */
function lines<Line>(name: string): Line[] {
  const gui = mmodule.getManager().getModule(name)?.guiComp as ToastUIGui | undefined;
  return (gui?.m_ctx.children ?? []) as unknown as Line[];
}

/** When each text was first seen, in seconds, as long as the screen is there. */
async function watch(name: string, textOf: () => string[], seconds: number): Promise<Map<string, number>> {
  const seen = new Map<string, number>();
  for (let time = 0; time < seconds; time += FRAME) {
    // Only the first sighting counts. The map keeps insertion order, so its keys are the texts in
    // the order they appeared; a text that comes twice leaves one entry.
    for (const text of textOf()) if (!seen.has(text)) seen.set(text, time);
    // A closed screen ends the watch only once something was seen, because at the start the screen
    // may not be open yet.
    if (seen.size && !mmodule.isModuleShow(name)) break;
    await world.run(FRAME);
  }
  return seen;
}

test('a storm of 100 messages: one at a time, each in its turn, and each long enough to be read', async () => {
  const all = Array.from({ length: 100 }, (_, i) => `第${i}条`);
  for (const text of all) mpopupUtil.toast(text);
  let most = 0;
  const texts = () => {
    const now = lines<CompToastItemGui>('ToastModule').map(line => line.m_richCtx.text);
    // Remembers the largest number of lines seen in one frame, which must stay at 1 to the end.
    most = Math.max(most, now.length);
    return now;
  };
  // With more than 1.5 seconds between messages, 100 of them take about 150 seconds or more, so
  // the limit of 200 leaves room for the whole queue.
  const seen = await watch('ToastModule', texts, 200);
  expect([...seen.keys()]).toEqual(all);
  expect(most).toBe(1);
  const times = [...seen.values()];
  for (let i = 1; i < times.length; i++) expect(times[i]! - times[i - 1]!).toBeGreaterThan(1.5);
  expect(mmodule.isModuleShow('ToastModule')).toBe(false);
  expect(mtrace.takeFaults()).toEqual([]);
});

test.each([
  ['银两不足', 1],
  ['两次密码输入不一致，请重新输入密码', 1.8],
  ['这封信写得很长，[color=#ff0000]长得[/color]要从头到尾慢慢读完，才知道里面说的是哪一件事', 3.5],
])('%s can be read for %d seconds', async (text, seconds) => {
  mpopupUtil.toast(text);
  let clear = 0;
  for (let time = 0; time < 8; time += FRAME) {
    // Counts only frames in which the background is fully opaque, so time spent fading adds
    // nothing. The total must lie within one second above the given figure: over 1 and under 2
    // seconds for the shortest text.
    if (lines<CompToastItemGui>('ToastModule')[0]?.m_bg.alpha === 1) clear += FRAME;
    await world.run(FRAME);
  }
  expect(clear).toBeGreaterThan(seconds);
  expect(clear).toBeLessThan(seconds + 1);
});

test('the same message again and again is said once, and again when it comes back', async () => {
  mpopupUtil.toast('起');
  // The first message keeps the screen busy, so the other five have to queue behind it.
  for (const text of ['甲', '甲', '', '乙', '甲']) mpopupUtil.toast(text);
  const said: string[] = [];
  for (let i = 0; i < 8 / FRAME; i++) {
    const [line] = lines<CompToastItemGui>('ToastModule');
    // Notes a text when it differs from the last one noted. An empty message on screen would get
    // an entry of its own, so the expected list also shows that it is skipped.
    if (line && line.m_richCtx.text !== said.at(-1)) said.push(line.m_richCtx.text);
    await world.run(FRAME);
  }
  expect(said).toEqual(['起', '甲', '乙', '甲']);
});

test('a storm of 100 gains: in their order, none over another', async () => {
  // The amounts run from 1 to 100, so each line's text, X1 to X100, tells which gain it is.
  mpopupUtil.propToast({ itemData: Array.from({ length: 100 }, (_, i) => ({ itemId: 3010001, itemNum: i + 1 })) });
  const texts = () => {
    const now = lines<CompPropToastItemGui>('PropToasttModule');
    // Adds the background's own offset, since it can stand elsewhere than its line. Sorted from
    // the top down, neighbours must be at least one line height apart; with no line or only one
    // there is nothing to compare.
    const tops = now.map(line => line.y + line.m_bg2.y).sort((a, b) => a - b);
    for (let i = 1; i < tops.length; i++) expect(tops[i]! - tops[i - 1]!).toBeGreaterThanOrEqual(now[0]!.height);
    return now.map(line => line.m_numCtx.text);
  };
  const seen = await watch('PropToasttModule', texts, 60);
  expect([...seen.keys()]).toEqual(Array.from({ length: 100 }, (_, i) => `X${i + 1}`));
  // The last gain must appear within 25 seconds, so a gain gets less than about a quarter of a
  // second before the next one starts.
  expect([...seen.values()].at(-1)).toBeLessThan(25);
});

// A list of messages makes one line each. Where items come with a message, the items make the
// lines and the message is left out. An empty request or none at all makes no line.
test.each([
  [{ msg: ['甲', '乙'] }, ['甲', '乙'], 2],
  [{ msg: '甲', itemData: [{ itemId: 3010001, itemNum: 1 }] }, [''], 1],
  [{ itemData: { itemId: 99, itemNum: 1 } }, [''], 1],
  [{}, [], 0],
  [undefined, [], 0],
])('what a request is made of: %j', async (request, texts, count) => {
  mpopupUtil.propToast(request as never);
  await world.run(0.6);
  const now = lines<CompPropToastItemGui>('PropToasttModule');
  expect(now).toHaveLength(count);
  // A line that is not on its text-only page is reported as an empty string, which is how the
  // table above marks item lines.
  expect(now.map(line => (line.m_isOnlyStr.selectedPage === 'yes' ? line.m_richCtx.text : ''))).toEqual(texts);
  mtrace.takeFaults();
});

const toastTexts = () => lines<CompToastItemGui>('ToastModule').map(line => line.m_richCtx.text);

test('a second message is seen, whenever it comes', async () => {
  // Moves the second message through the first two seconds one frame at a time, so that one lost
  // only at a particular moment, such as while the first is leaving, is still found. Each round
  // watches until the screen has closed, so the next starts afresh.
  for (let delay = 0; delay < 2; delay += FRAME) {
    mpopupUtil.toast('甲');
    await world.run(delay);
    mpopupUtil.toast('乙');
    expect([...(await watch('ToastModule', toastTexts, 5)).keys()], `after ${delay} s`).toContain('乙');
  }
});

test('the queue goes on after a reconnect has unscheduled all timers', async () => {
  mpopupUtil.toast('甲');
  await world.run(0.5);
  // Drops every scheduled timer while the first message is up; the second must still get its turn.
  ScheduleManager.instance.unScheduleAll();
  mpopupUtil.toast('乙');
  expect([...(await watch('ToastModule', toastTexts, 5)).keys()]).toEqual(['甲', '乙']);
});

test.each([
  ['ToastModule', (msg: string) => mpopupUtil.toast(msg)],
  ['PropToasttModule', (msg: string) => mpopupUtil.propToast({ msg })],
])('%s loses no line while it waits for its pictures', async (name, say) => {
  // Makes the pictures arrive three seconds late, so both lines are requested while the screen is
  // still waiting. The watch of 8 seconds outlasts that delay.
  const pictured = vi.spyOn(UiPackage, 'whenPictured').mockImplementation(done => void UiTween.delayedCall(3, done));
  // Puts the real function back even if an expectation fails, so that later tests don't wait as
  // well.
  onTestFinished(() => pictured.mockRestore());
  say('甲');
  say('乙');
  const seen = await watch(name, () => lines<CompToastItemGui>(name).map(line => line.m_richCtx.text), 8);
  expect([...seen.keys()]).toEqual(['甲', '乙']);
});
