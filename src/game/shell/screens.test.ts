/*
 * Checks how panels, full screens and binders open, close, listen and lay themselves out, in a
 * shell opened anew for each test. Small test screens stand in for real ones. A test sets the
 * shared options before it opens the panel, because the panel copies them when it is created.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import {
  fClass,
  FViewBinder,
  LangManager,
  mevent,
  mlangConst,
  mmodule,
  mtrace,
  ScheduleManager,
  withData,
} from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { CompUIBase } from '#src/game/shell/CompUIBase';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { AlertUIGui, CompCommonHelperGui } from '#src/gen/gui/Common';
import { openShell } from '#test/shellWorld';
import { UiButton, UiComponent } from '#src/uikit';
import type { World } from '#test/world';

let options: PanelOptions = {};
const GIFT = withData<{ count: number }>('GIFT');

@fClass('TestPanelModule')
class TestPanel extends CompPanelUIBase<CompCommonHelperGui> {
  override guiCls = CompCommonHelperGui;
  override depLogic = VipLogic;
  override defData = { ...options };
  override binderCls = TestBinder;
  /**
   * Counts the events that reach the panel, to show both missed and doubled ones.
   */
  heard = 0;

  protected override addLogicEvents(): void {
    this.addLogicEvt(this.logic, this, 'TEST', () => this.heard++);
  }
}

@fClass('TestBinder')
class TestBinder extends FViewBinder<TestPanel> {
  heard: (number | string)[] = [];

  override addEvents(): void {
    this.listen(VipLogic.instance, GIFT, this.onGift);
  }
  override updateLang(): void {
    this.heard.push('language');
  }
  private onGift({ count }: { count: number }): void {
    this.heard.push(count);
  }
}

@fClass('TestFullModule')
class TestFull extends CompFullUIBase<AlertUIGui> {
  override guiCls = AlertUIGui;
  override defData = { showLobbyTop: true, showBack: true };
}

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => {
  options = {};
  vi.useRealTimers();
  world.close();
});

const say = () => VipLogic.instance.dispatchEventWith('TEST');
/**
 * Taps near a corner, where the panel has nothing, and tells whether the screen is still shown.
 */
const tapBare = (screen: CompUIBase) => {
  const id = 0;
  engine.input.begin(id, 3, 3);
  engine.input.end(id);
  return screen.isShow();
};

test('a binder hears payloads only while its screen is shown, and the language without any call to super', async () => {
  const give = (count: number) => VipLogic.instance.dispatchEventWith(GIFT, { count });
  const panel = await world.open<TestPanel>('TestPanelModule');
  const binder = panel.binder!;
  give(1);
  LangManager.instance.dispatchEventWith(mlangConst.LANG_CHANGE);
  mmodule.hideModule('TestPanelModule');
  give(2);
  await world.run(0.3);
  await world.open('TestPanelModule');
  give(3);
  panel.dispose();
  // Disposing of the panel must also take away what its binder listens to.
  expect(VipLogic.instance.hasEventByTarget(binder)).toBeUndefined();
  // @ts-expect-error the event needs its payload
  VipLogic.instance.dispatchEventWith(GIFT);
  // The first 'language' comes with the opening, before the 1. The 2 was given while the panel was
  // hidden and is missing.
  expect(binder.heard).toEqual(['language', 1, 'language', 3]);
});

test('a panel opened and closed 200 times leaves nothing behind, and hears each event once', async () => {
  const panel = await world.open<TestPanel>('TestPanelModule');
  const count = () => ({
    children: panel.numChildren,
    nodes: countNodes(engine.root!),
    timers: (ScheduleManager.instance as unknown as { list: unknown[] }).list.length,
  });
  // Taken while the panel is open. Each round ends with it open too, so the counts can be
  // compared.
  const before = count();
  for (let i = 0; i < 200; i++) {
    mmodule.hideModule('TestPanelModule');
    await world.run(0.3);
    say();
    await world.open('TestPanelModule');
    say();
  }
  // Each round sends the event twice, once hidden and once shown. Of 400 only the 200 shown ones
  // count; a listener left over from an earlier round would raise the number.
  expect(panel.heard).toBe(200);
  expect(count()).toEqual(before);
  // Hiding keeps the panel, and opening brings back the same object.
  expect(mmodule.getManager().getModule('TestPanelModule')).toBe(panel);
  expect(mtrace.takeFaults()).toEqual([]);
});

// The columns are the panel's own options, the opener's data, and whether the panel survives a tap
// once taps count.
test.each<[string, PanelOptions, { emptyClose?: boolean }, boolean]>([
  ['a panel stays', {}, {}, true],
  ['one that asks for it closes', { emptyClose: true }, {}, false],
  ['any closes where its opener asks for it', {}, { emptyClose: true }, false],
])('a tap on the bare background: %s', async (_, own, data, stays) => {
  options = own;
  // Only Date is faked. The real timers go on, so that the opening can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: 1000 });
  const panel = await world.open<TestPanel>('TestPanelModule', data as never);
  // For the first 350 milliseconds a tap closes nothing, whatever the options say: 349 is too
  // early, 350 is enough.
  vi.setSystemTime(panel.showTime + 349);
  expect(tapBare(panel)).toBe(true);
  vi.setSystemTime(panel.showTime + 350);
  expect(tapBare(panel)).toBe(stays);
});

test('a finger that slides off a button, or onto the panel, does not close it', async () => {
  options = { emptyClose: true };
  const panel = await world.open<TestPanel>('TestPanelModule');
  // Lifts the waiting time, so that the strokes below count at once.
  panel.emptyCloseMS = 0;
  const body = panel.guiComp.addChild(new UiComponent());
  body.setXY(100, 100);
  body.setSize(200, 200);
  body.opaque = true;
  const button = body.addChild(new UiButton());
  button.setSize(100, 100);
  button.opaque = true;
  const slide = ([x1, y1, x2, y2]: number[]) => {
    // Input counts y from the bottom, the screens from the top.
    engine.input.begin(0, x1!, engine.screen.size.height - y1!);
    engine.input.move(0, x2!, engine.screen.size.height - y2!);
    engine.input.end(0);
    return panel.isShow();
  };
  // In turn: from the button to the bare background, from the panel's body to it, from it to the
  // body, and within it. Only the last may close the panel, so it has to come last.
  const slides = [
    [150, 150, 10, 10],
    [250, 250, 10, 10],
    [10, 10, 250, 250],
    [10, 10, 20, 20],
  ];
  expect(slides.map(slide)).toEqual([true, true, true, false]);
});

test('the dim layer is as dark as the opener wants, or else as the panel', async () => {
  options = { bgAlpha: 0 };
  const panel = await world.open<TestPanel>('TestPanelModule', { bgAlpha: 0 } as never);
  // An alpha of 0 counts as not given, with the opener as with the panel, and the default of 0.8
  // holds. The 0.3 below is taken as it is.
  expect(panel.bg!.m_loaderBg.alpha).toBe(0.8);
  await world.open('TestPanelModule', { bgAlpha: 0.3 } as never);
  expect(panel.bg!.m_loaderBg.alpha).toBe(0.3);
  expect(panel.getChildIndex(panel.bg!)).toBe(0);
});

test('a panel that comes without a movement is there again after one with which it went', async () => {
  options = { noShowAni: true };
  const panel = await world.open<TestPanel>('TestPanelModule');
  mmodule.hideModule('TestPanelModule');
  await world.run(0.3);
  await world.open('TestPanelModule');
  // Nothing fades the panel in here, so the opening itself must undo what the fading out left.
  expect(panel.alpha).toBe(1);
});

test('an open panel follows the stage, whose height changes with the window', async () => {
  const panel = await world.open<TestPanel>('TestPanelModule');
  await world.run(1);
  engine.screen.resize(375, 812);
  const { x, y } = panel.guiComp.localToGlobal(0, 0);
  // The stage stays 750 wide, twice the window's 375, so a window height of 812 becomes 1624.
  expect([x, y, panel.guiComp.height]).toEqual([0, 0, 1624]);
  // Gives the tests that follow the usual size back.
  engine.screen.resize(750, 1334);
});

test('a full screen hides what lies below; a panel that wants to goes for good, without its callback', async () => {
  options = { disableHide: true };
  const closed = vi.fn();
  const panel = await world.open<TestPanel>('TestPanelModule', { closeCallback: closed } as never);
  await world.open('TestFullModule');
  // The panel is closed, not just hidden until the full screen goes, and its opener isn't told.
  expect(panel.isClosed).toBe(true);
  expect(closed).not.toHaveBeenCalled();
});

test('the back button tells the guide, sounds like closing, and closes with the callback', async () => {
  const heard: string[] = [];
  const closed = () => heard.push('closed');
  const full = await world.open<TestFull>('TestFullModule', { closeCallback: closed } as never);
  mevent.addEvent(full, 'UPDATE_GUIDE_NEXT', () => heard.push('guide'));
  void AudioLogic.instance;
  // Set after AudioLogic is there, so that the test's own hook is the one in place when the button
  // is tapped.
  CompUIBase.clickCloseHook = () => heard.push('sound');
  world.tap(full.guiComp.m_btnYes); // nothing that lies over the screen is in the way
  world.tap(full.btnBack!);
  await world.run(0.3);
  // The order counts too: the guide hears of the tap before the screen is closed.
  expect(heard).toEqual(['guide', 'sound', 'closed']);
});

test("the player's bar follows what changes while it shows, and catches up when it shows again", async () => {
  const full = await world.open<TestFull>('TestFullModule');
  const { m_gold, m_ingot } = full.compTop!.m_topBg;
  const { m_lblName, m_txtLevel, m_lblFight } = full.compTop!.m_role;
  expect([m_gold.title, m_ingot.title, m_lblName.text, m_txtLevel.text, m_lblFight.text]).toEqual([
    '86.4万',
    '12850',
    '凌小七',
    '58',
    '128万',
  ]);
  const wallet = (id: number, num: number) => muser.myData.onUpdateWalletInfo({ id, num });
  // 99999 is still written out; from 100000 on, 万 stands for ten thousands. The ingots add up two
  // wallets: 60000 and 60000 make 12.0万.
  wallet(3010001, 99999);
  wallet(3010002, 60000);
  wallet(3010000, 60000);
  expect([m_gold.title, m_ingot.title]).toEqual(['99999', '12.0万']);
  mmodule.hideModule('TestFullModule');
  wallet(3010001, 100000);
  // While the screen is hidden the bar keeps its old text, and takes the new amount when it opens
  // again.
  expect(m_gold.title).toBe('99999');
  await world.open('TestFullModule');
  expect(m_gold.title).toBe('10.0万');
  expect(mtrace.takeFaults()).toEqual([]);
});

/**
 * Counts the node itself and all below it, so a node without children gives 1.
 */
function countNodes(node: { children: readonly (typeof node)[] }): number {
  return node.children.reduce((sum, child) => sum + countNodes(child), 1);
}
