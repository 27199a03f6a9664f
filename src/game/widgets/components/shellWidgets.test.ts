/*
 * Tries the small widgets, and the helpers for figures and pictures, in an opened shell world.
 * Widgets are created from their UI packages and driven by setters, dispatched events and
 * simulated taps; the tests then read back pages, labels, positions and module calls. The world is
 * opened anew for each test and the spies are restored after it, because the tests alter shared
 * state such as `ChatLogic.instance` and `muser.myData`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mmodule, mtrace } from '#src/framework';
import type { BaseChatInfo, RedPacketInfo } from '#src/gen/messages';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { muser } from '#src/game/player/UserData';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type { CompBtnRedItemExt } from '#src/game/widgets/components/CompBtnRedItemExt';
import type { CompPlayerCircleHeadExt } from '#src/game/widgets/components/CompPlayerCircleHeadExt';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { UiLoader, type UiObject, UiPackage, UiRoot, UiSkeleton } from '#src/uikit';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => {
  vi.restoreAllMocks();
  world.close();
});

/**
 * Putting the widget on the root enables it, and the chat and red packet buttons do their first
 * drawing then. State they read must therefore be prepared before this call. The type argument is
 * not checked against the address.
 */
const build = <T extends UiObject>(url: string) => UiRoot.inst.addChild(UiPackage.create(url)!) as unknown as T;

test.each(['ui://Loading/CompBtn', 'ui://Common/CompLockBtn', 'ui://Common/CompSingleSelBtn'])(
  '%s: a red dot waits until the button is open',
  url => {
    const button = build<CompBtnExt>(url);
    const dot = () => button.m_redState.selectedPage;
    button.setUnlock(false);
    // Requested while locked, the dot stays off but is remembered, so unlocking alone turns it on
    // below.
    button.setRed(true);
    expect(dot()).toBe('no');
    button.setUnlock(true);
    expect(dot()).toBe('yes');
    button.setUnlock(false);
    expect(dot()).toBe('no');
    // Unlocked again first, so that the "no" that follows can come only from `setRed(false)`.
    button.setUnlock(true);
    button.setRed(false);
    expect(dot()).toBe('no');
  },
);

test('the chat button counts what people say, and stands where it was dragged to, on every screen', () => {
  const unread = new Map([
    [0, 5],
    [1, 7],
  ]);
  // Only the length of the list matters here, so empty objects stand for the messages. Asked
  // without a channel, it gives the sum of both, 12 at first.
  vi.spyOn(ChatLogic.prototype, 'getTotalUnReadMsg').mockImplementation(channel =>
    Array.from(
      { length: channel === undefined ? [...unread.values()].reduce((a, b) => a + b) : unread.get(channel)! },
      () => ({}) as BaseChatInfo,
    ),
  );
  const { m_btn } = build<CompBtnChatItemExt>('ui://Common/CompBtnChatItem');
  // The label must say 7, the count of channel 1, and neither 12 nor the 5 of channel 0.
  expect([m_btn.m_lblCount.text, m_btn.m_red.visible]).toEqual(['7', true]);
  unread.set(1, 100);
  // The button recounts when an event comes, not when the map changes; two different events are
  // used to show that both are heard.
  ChatLogic.instance.dispatchEventWith('MESSAGE_ADD_WORLD');
  expect(m_btn.m_lblCount.text).toBe('99+');
  unread.set(1, 0);
  ChatLogic.instance.dispatchEventWith('MESSAGE_UPDATE_UNREADED');
  // Channel 0 still has its 5 unread messages, yet number and dot are gone.
  expect([m_btn.m_lblCount.visible, m_btn.m_red.visible]).toEqual([false, false]);
  ChatLogic.instance.setChatBtnLasPos({ x: 300, y: 400 });
  // A second button, built after the position was stored, must pick it up by itself. The exact 300
  // and 400 also mean that the place lies within the bounds and was not pulled in.
  const next = build<CompBtnChatItemExt>('ui://Common/CompBtnChatItem').m_btn;
  expect([next.x, next.y]).toEqual([300, 400]);
});

test.each<[string, { guild: number; packets: number; drawn: number }, boolean, string]>([
  ['outside a guild', { guild: 0, packets: 3, drawn: 0 }, false, ''],
  ['none open', { guild: 5, packets: 0, drawn: 0 }, false, '0'],
  ['some', { guild: 5, packets: 3, drawn: 0 }, true, '3'],
  ['too many to count', { guild: 5, packets: 1000, drawn: 0 }, true, '999'],
  ['the player has had his share', { guild: 5, packets: 3, drawn: 999 }, false, '3'],
])('red packets: %s', (_, { guild, packets, drawn }, visible, count) => {
  muser.myData.attrInfo.gangId = guild;
  // The getter is replaced before the button is built, since the button reads the list when it is
  // enabled and no event follows in this test.
  vi.spyOn(JuntoLogic.instance.redPackets, 'getScreenRedPack', 'get').mockReturnValue(
    Array.from({ length: packets }, (_, i) => ({ redId: String(i) }) as RedPacketInfo),
  );
  // With 3 packets open, 0 draws leave the button visible and 999 hide it, although its label says
  // 3 both times.
  JuntoLogic.instance.redPackets.drawCount = drawn;
  const { m_btn } = build<CompBtnRedItemExt>('ui://Common/CompBtnRedItem');
  expect(m_btn.visible).toBe(visible);
  // Outside a guild the refresh ends before it writes the label, so that row gives no count to
  // compare.
  if (count) expect(m_btn.m_lblCount.text).toBe(count);
});

test('a head tells of the player it was given last, keeping what that one did not say', () => {
  const show = vi.spyOn(mmodule, 'showGuiModule').mockReturnValue();
  const head = build<CompPlayerCircleHeadExt>('ui://Common/CompCircleHead');
  head.setPlayerInfo({ playerId: '5', serverId: 3 });
  // This record has no server, so the 3 of the first one must survive while the player changes
  // from 5 to 7. The formation was never given and comes from the head's initial value.
  head.setPlayerInfo({ playerId: '7' });
  world.tap(head);
  expect(show.mock.calls).toEqual([['UserInfoModule', { playerId: '7', serverId: 3, formationId: 102 }]]);
  head.closePreview();
  world.tap(head);
  // Still the one call from the first tap: setting the player twice did not double it, and the tap
  // after closing added none.
  expect(show).toHaveBeenCalledOnce();
});

test('a figure that another one has overtaken is dropped, and offsets never add up', async () => {
  const holder = UiRoot.inst.addChild(new UiSkeleton());
  holder.setXY(100, 200);
  const first = vi.fn();
  const second = vi.fn();
  const transition = (name: string, loaded: () => void) =>
    mspineUtil.setSpine('Common', 'Ani/Transeffects/transeffects', holder, name, false, loaded, 0, { x: 10, y: 20 });
  // No time passes before the next request for the same holder, so this figure is overtaken while
  // loading and `first` must never be called.
  mspineUtil.setSpine('Loading', 'Spine/dianji_fx/dianji_fx', holder, 'dianji', true, first);
  transition('transeffects_01', second);
  await world.run(0.5);
  transition('transeffects_02', second);
  await world.run(0.5);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 2]);
  // From (100, 200) the offset of (10, 20) leads to (110, 180): x grows and y shrinks. Two
  // transitions have been shown by now, so an offset that added up would give (120, 160).
  expect([holder.x, holder.y, holder.scaleX, holder.content.animation]).toEqual([110, 180, 1, 'transeffects_02']);
  transition('nothing', second);
  await world.run(0.5);
  // An unknown animation still counts as loaded and calls back a third time; the problem shows up
  // only among the faults.
  expect(second).toHaveBeenCalledTimes(3);
  expect(mtrace.takeFaults().join()).toContain('no track animation');
});

test('a picture that is missing leaves the one before it', () => {
  const loader = UiRoot.inst.addChild(new UiLoader());
  mspriteUtil.setSpriteFrameFromPkg('Icon', 'T_icon_zt_zheng', loader);
  const { src } = loader;
  // Makes sure that the first picture was really set; otherwise the comparison at the end could
  // pass with nothing shown at all.
  expect(src).toContain('ui://');
  for (const [pkg, name] of [
    ['Icon', 'nothing'],
    ['Nowhere', 'T_icon_zt_xie'],
    ['', 'T_icon_zt_xie'],
    ['Icon', null],
  ] as const)
    mspriteUtil.setSpriteFrameFromPkg(pkg, name, loader);
  // Each of the four requests fails at a different check or input and reports one fault, and the
  // source stays that of the first picture.
  expect([loader.src, mtrace.takeFaults().length]).toEqual([src, 4]);
});
