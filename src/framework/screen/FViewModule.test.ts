/*
 * Takes screens through their whole life, from opening to disposal and restart, with a small
 * package made up in code. Binder hooks, callbacks and manager events write into one shared list,
 * `said`, so the tests can compare the order in which they run; `heard` empties it, and the next
 * look finds just what came since. The screen classes derive from `TeaRoom` and differ in whether
 * they cover others, whose page they are, how they are animated or which bundle they need. Each
 * test starts with a new world and ends by emptying the engine's assets.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { engine, Emitter, SceneNode } from '#src/engine';
import {
  Application,
  fClass,
  FViewBinder,
  FViewModule,
  GameLayer,
  mevent,
  mmodule,
  ModuleEvent,
  ModuleManager,
  mtrace,
  type ModuleShowData,
} from '#src/framework';
import { Motion, type PackageData, type UiButton, type UiComponent, type UiText, UiTween } from '#src/uikit';
import { madeUpBundles } from '#test/samples/madeUpBundles';
import { World } from '#test/world';

/**
 * Merged into the framework's own interface, so that opening a screen by name checks its data.
 * `Kitchen` has no class behind it: it serves the type test, as a screen whose data is required.
 */
declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    TeaRoom: { guest?: string };
    Kitchen: { dish: string };
  }
}

/**
 * A child of the component becomes a member with `m_` before its name: `txtGuest` in the package
 * below is `m_txtGuest` here.
 */
interface RoomGui extends UiComponent {
  m_txtGuest: UiText;
  m_btnTea: UiButton;
  m_topNode: UiButton;
}

/**
 * The room is exactly as large as the stage of 750 by 1334. `topNode` has no position of its own
 * and so starts at 0, which the notch test relies on.
 */
const INN: PackageData = {
  id: 'inninnin',
  name: 'Inn',
  items: [
    {
      id: 'room',
      name: 'Room',
      component: {
        w: 750,
        h: 1334,
        children: [
          { kind: 'text', name: 'txtGuest' },
          { kind: 'component', name: 'btnTea', src: 'ui://Inn/Btn', x: 100, y: 900 },
          { kind: 'component', name: 'topNode', src: 'ui://Inn/Btn' },
        ],
      },
    },
    { id: 'btn', name: 'Btn', component: { kind: 'button', w: 200, h: 80, children: [] } },
  ],
};

/** What screens and manager said, in order. */
let said: string[] = [];
/**
 * The instance name follows the module name without a space, so `Hall` opened as `East` writes
 * `HallEast onShow`.
 */
const say = (screen: FViewModule | undefined, what: string) =>
  void said.push(`${screen?.moduleName}${screen?.instanceName ?? ''} ${what}`);

/**
 * Writes a line for the hooks it overrides. `onDispose` does not go through `say`, because the
 * module is already unset by then and there is no name left to write.
 */
class RoomBinder extends FViewBinder<TeaRoom> {
  override initViews(): void {
    say(this.module, 'initViews');
    this.guiComp.m_btnTea.onClick(() => say(this.module, 'tea'));
  }
  override update(data: { guest?: string }): void {
    this.guiComp.m_txtGuest.text = data.guest ?? '';
    say(this.module, `update ${data.guest ?? ''}`);
  }
  override beforeShow(): void {
    say(this.module, 'beforeShow');
  }
  override onShow(): void {
    say(this.module, 'onShow');
  }
  override onBeHide(): void {
    say(this.module, 'onBeHide');
  }
  override onBeVisible(): void {
    say(this.module, 'onBeVisible');
  }
  override beforeHide(): void {
    say(this.module, 'beforeHide');
  }
  override onHide(): void {
    say(this.module, 'onHide');
  }
  override onDispose(): void {
    said.push(`onDispose, ${this.module ? 'bound' : 'unbound'}`);
  }
}

@fClass('TeaRoom')
class TeaRoom extends FViewModule<RoomGui, { guest?: string }> {
  override bundleName = 'Inn';
  override guiPackageName = 'Inn';
  override guiResName = 'Room';
  override binderCls = RoomBinder;
  override opaque = true;
}

/**
 * A full screen: what lies below it on the layer is hidden while it is open. `Garden` is a second
 * one, so that tests can lay one full screen over another.
 */
@fClass('Hall')
export class Hall extends TeaRoom {
  override hideOther(): boolean {
    return true;
  }
}
@fClass('Garden')
export class Garden extends Hall {}

/** A page of the hall or of the garden. */
@fClass('Alcove')
export class Alcove extends TeaRoom {
  override hostNames = ['Hall', 'Garden'];
}

/** Fades in and out for a second each. */
@fClass('Curtain')
export class Curtain extends TeaRoom {
  /**
   * An animated screen has to report the end of its animation itself; until
   * `onShowAnimationComplete` is called it counts as opening and not as opened.
   */
  override playShowAnimation(): void {
    UiTween.to(0, 1, 1)
      .setTarget(this, 'alpha')
      .onComplete(() => this.onShowAnimationComplete());
  }
  override playHideAnimation(): void {
    UiTween.to(1, 0, 1)
      .setTarget(this, 'alpha')
      .onComplete(() => this.onHideAnimationComplete());
  }
  /**
   * A fade-out left running would take alpha down to 0 and then call `onHideAnimationComplete`,
   * closing a screen that has been opened again meanwhile. The tween is found by the target it was
   * given.
   */
  override stopHideAnimation(): void {
    UiTween.killOf(this);
  }
}

/**
 * No bundle of this name is made up; tests that open it send its reads to the files of `Inn`. That
 * gives a screen which still has to load while the others are ready.
 */
@fClass('Cellar')
export class Cellar extends TeaRoom {
  override bundleName = 'Cellar';
}

let world: World;
const inn = madeUpBundles({ Inn: [INN] });
const get = (name: string, instance?: string) => mmodule.getManager().getModule(name, instance)!;
/**
 * Names come from the bottom of the layer to the top, so the last one lies over the rest.
 */
const onLayer = () =>
  mmodule
    .getManager()
    .getLayerModule()!
    .map(s => s.moduleName);
/**
 * A covered screen stays on the layer and is just not visible, so this list can be shorter than
 * `onLayer`.
 */
const visible = () =>
  mmodule
    .getManager()
    .getLayerModule()!
    .filter(s => s.visible)
    .map(s => s.moduleName);
/** What was said since the last look. */
const heard = () => said.splice(0);

function start(): World {
  said = [];
  const made = new World();
  // Some tests put their own reader here, so it is set again for each test.
  engine.assets.read = inn;
  return made;
}

beforeEach(() => {
  world = start();
});
afterEach(() => {
  world.close();
  // The engine is shared by the tests; without this a later one would find the bundle already
  // loaded and skip the waiting it wants to check.
  engine.assets.removeAll();
});

test('a screen is built once, bound, drawn, shown, hidden, shown again and disposed', async () => {
  const events = [
    'MODULE_ON_BEFORE_SHOW',
    'MODULE_ON_SHOW',
    'MODULE_ON_BEFORE_HIDE',
    'MODULE_ON_HIDE',
    'MODULE_ON_DISPOSE',
  ] as const;
  // Events are written bare and hooks with the screen's name, so one list shows how the two
  // interleave: the manager speaks before the first hook of a showing and again after the show
  // callback.
  for (const e of events) mmodule.getManager().addEvent(Application.scene!, ModuleEvent[e], () => said.push(e));
  const calls = { showCallback: () => said.push('shown'), closeCallback: () => said.push('closed') };
  const room = await world.open<TeaRoom>('TeaRoom', { guest: 'Lin', ...calls });
  expect(heard()).toEqual([
    'MODULE_ON_BEFORE_SHOW',
    'TeaRoom initViews',
    'TeaRoom update Lin',
    'TeaRoom beforeShow',
    'TeaRoom onShow',
    'shown',
    'MODULE_ON_SHOW',
  ]);
  expect([room.guiComp.m_txtGuest.text, room.width, room.guiComp.height]).toEqual(['Lin', 750, 1334]);
  const gui = room.guiComp;

  room.hide();
  expect(heard()).toEqual([
    'TeaRoom beforeHide',
    'MODULE_ON_BEFORE_HIDE',
    'TeaRoom onHide',
    'MODULE_ON_HIDE',
    'closed',
  ]);
  // Hiding takes the screen off its layer but keeps the built component, which is why the next
  // showing has no `initViews`.
  expect([onLayer(), room.isClosed, gui.disposed]).toEqual([[], true, false]);

  // Nothing is left to load, so the whole showing runs inside this call and needs no waiting.
  mmodule.showGuiModule('TeaRoom', { guest: 'Mei', ...calls });
  expect(heard()).toEqual([
    'MODULE_ON_BEFORE_SHOW',
    'TeaRoom update Mei',
    'TeaRoom beforeShow',
    'TeaRoom onShow',
    'shown',
    'MODULE_ON_SHOW',
  ]);
  expect([get('TeaRoom') === room, room.guiComp === gui]).toEqual([true, true]);

  mmodule.disposeModule('TeaRoom');
  // Disposing an open screen skips the binder's `beforeHide` and `onHide` as well as the manager's
  // hide event, but the close callback still runs.
  expect(heard()).toEqual(['MODULE_ON_BEFORE_HIDE', 'onDispose, unbound', 'closed', 'MODULE_ON_DISPOSE']);
  expect([gui.disposed, room.isValid, mmodule.getModules().size]).toEqual([true, false, 0]);
  // Calls on a disposed screen do nothing; above all, the close callback does not run a second
  // time.
  room.dispose();
  room.hide();
  expect(heard()).toEqual([]);
});

test('a full screen covers all below it; what lies down to the next full one comes back', async () => {
  for (const name of ['TeaRoom', 'Hall', 'Curtain', 'Garden']) await world.open(name);
  expect(visible()).toEqual(['Garden']);
  heard();
  mmodule.hideModule('Garden');
  // The way back goes from the top down and stops at the first full screen: `Curtain`, then
  // `Hall`. `TeaRoom` lies below `Hall` and stays covered. Both are told before the closing
  // screen's own `onHide`.
  expect(heard()).toEqual(['Garden beforeHide', 'Curtain onBeVisible', 'Hall onBeVisible', 'Garden onHide']);
  expect(visible()).toEqual(['Hall', 'Curtain']);
  await world.open('Garden');
  mmodule.disposeModule('Hall'); // from under another: nobody notices
  expect(visible()).toEqual(['Garden']);
  // Unlike `hideModule`, this does not bring back what was covered: `TeaRoom` and `Curtain` are
  // still on the layer but stay invisible.
  get('Garden').hideImmediately();
  expect(visible()).toEqual([]);
});

test('opened again while open, a screen comes to the top with its new data', async () => {
  await world.open('TeaRoom', { guest: 'Lin' });
  await world.open('Curtain');
  heard();
  // No hide hooks and no `initViews` run here: the open screen is moved up and goes through the
  // steps of a showing again.
  mmodule.showGuiModule('TeaRoom', { guest: 'Mei' });
  expect(heard()).toEqual(['TeaRoom update Mei', 'TeaRoom beforeShow', 'TeaRoom onShow']);
  expect([onLayer(), mmodule.isModuleTop('TeaRoom')]).toEqual([['Curtain', 'TeaRoom'], true]);
});

test('a page lies right above its host: below what has opened over that, and up with it again', async () => {
  for (const name of ['Garden', 'Hall', 'TeaRoom', 'Alcove', 'Curtain']) await world.open(name);
  // Both hosts are open, and the page goes to the upper one, `Hall`. It lands directly above that,
  // and so below `TeaRoom`, although it was opened later.
  expect(onLayer()).toEqual(['Garden', 'Hall', 'Alcove', 'TeaRoom', 'Curtain']);
  await world.open('Garden');
  expect([onLayer().at(-1), visible()]).toEqual(['Garden', ['Garden']]);
  // `Garden` is now the upper host, so the page moves over to it and from here on comes up
  // together with it.
  await world.open('Alcove');
  await world.open('TeaRoom');
  await world.open('Garden');
  expect([onLayer().slice(-2), visible()]).toEqual([
    ['Garden', 'Alcove'],
    ['Garden', 'Alcove'],
  ]);
  mmodule.hideModule('Alcove');
  mmodule.hideModule('Garden');
  // `TeaRoom` does not come back: it lay over `Garden` and its page and was closed when `Garden`
  // came up again.
  expect(visible()).toEqual(['Hall', 'Curtain']);
  await world.open('Alcove');
  expect(visible()).toEqual(['Hall', 'Alcove', 'Curtain']);
});

test('pages of one host keep their order, the newest on top, and a panel over it closes when it comes up again', async () => {
  await world.open('Hall');
  // Two instances of one page class under the same host: the second goes above the first, not
  // between it and the host.
  for (const instanceName of ['East', 'West']) await world.open('Alcove', { instanceName });
  const order = () =>
    mmodule
      .getManager()
      .getLayerModule()!
      .map(s => s.instanceName ?? s.moduleName);
  expect(order()).toEqual(['Hall', 'East', 'West']);
  await world.open('TeaRoom');
  await world.open('Hall');
  expect(order()).toEqual(['Hall', 'East', 'West']);
});

test('a full screen that closes as soon as it has shown leaves those below it visible', async () => {
  await world.open('TeaRoom');
  // The callback runs while `Hall` is still in the middle of its showing. What is left of that
  // must not cover `TeaRoom` for a screen that has already gone.
  mmodule.showGuiModule('Hall', { showCallback: () => mmodule.hideModule('Hall') });
  await world.run(0.1);
  expect([get('Hall').isClosed, visible()]).toEqual([true, ['TeaRoom']]);
});

test('opened twice while its bundle loads, it is built once and shows the latest data; touches wait', async () => {
  await world.open('Hall');
  engine.assets.removeBundle('Inn');
  mmodule.disposeModule('Hall');
  const under = await world.open<TeaRoom>('TeaRoom');
  heard();
  const calls: string[] = [];
  engine.assets.read = url => inn(url.replace('Cellar', 'Inn')); // the same files under another name
  mmodule.showGuiModule('Cellar', { closeCallback: () => calls.push('first') } as ModuleShowData);
  // A screen that is still loading already counts as the top one and takes the touches, so a tap
  // on the button below it fails with its name.
  expect([mmodule.isModuleOpenIng('Cellar'), mmodule.isModuleTop('Cellar')]).toEqual([true, true]);
  expect(() => world.tap(under.guiComp.m_btnTea)).toThrow('Cellar');
  // The second opening replaces data and callbacks of the first: `Mei` is drawn, and on closing
  // just `second` is called.
  mmodule.showGuiModule('Cellar', { guest: 'Mei', closeCallback: () => calls.push('second') } as ModuleShowData);
  await world.run(1);
  expect(heard()).toEqual(['Cellar initViews', 'Cellar update Mei', 'Cellar beforeShow', 'Cellar onShow']);
  // A single child shows that the component was built once for the two openings.
  expect([onLayer(), get('Cellar').numChildren, mmodule.isModuleOpenIng('Cellar')]).toEqual([
    ['TeaRoom', 'Cellar'],
    1,
    false,
  ]);
  mmodule.hideModule('Cellar');
  expect(calls).toEqual(['second']);
  world.tap('TeaRoom.m_btnTea');
  expect(heard()).toContain('TeaRoom tea');
});

test('hidden while it loads, a screen closes at once; shown again, it goes on where it was', async () => {
  // With 0 the screen is opened again right after it was hidden; with 1 its load has had time to
  // end while it was closed. It must not have been built in either case.
  for (const wait of [0, 1]) {
    mmodule.showGuiModule('TeaRoom', { guest: 'Lin', closeCallback: () => said.push('closed') });
    mmodule.hideModule('TeaRoom');
    expect([heard(), onLayer()]).toEqual([['closed'], []]);
    await world.run(wait);
    expect(get('TeaRoom').guiComp).toBeUndefined();
    const room = await world.open('TeaRoom', { guest: 'Mei' });
    expect(heard()).toEqual(['TeaRoom initViews', 'TeaRoom update Mei', 'TeaRoom beforeShow', 'TeaRoom onShow']);
    expect(room.numChildren).toBe(1);
    // Screen and assets are both removed, so that the second round has to load from the beginning
    // too.
    mmodule.disposeModule('TeaRoom');
    engine.assets.removeAll();
    heard();
  }
});

test.each([
  { what: 'a bundle it depends on', set: { bundles: [{ bundleName: 'Attic' }] } },
  { what: 'an asset', set: { assets: [{ path: 'menu' }] } },
  { what: 'its own bundle', set: { bundleName: 'Attic' } },
  { what: 'its package', set: { guiPackageName: 'Attic' } },
  { what: 'its component', set: { guiResName: 'Attic' } },
  { what: 'the name of its component', set: { guiResName: '' } },
])('without $what a screen says so, closes, and lets touches through', async ({ set }) => {
  await world.open('Hall');
  const manager = mmodule.getManager();
  // Makes the object without showing it, so that one thing can be taken from it first; the opening
  // below then uses this same object.
  manager.newIfNotExist('TeaRoom');
  Object.assign(get('TeaRoom'), set);
  mmodule.showGuiModule('TeaRoom', { closeCallback: () => said.push('closed') });
  await world.run(1);
  expect(mtrace.takeFaults().join()).toContain('TeaRoom open failed');
  // The failed opening calls the close callback exactly once, removes the object and leaves
  // nothing marked as opening. Otherwise the tap below would not reach `Hall`.
  expect([
    heard().filter(s => s === 'closed').length,
    manager.hasModule('TeaRoom'),
    manager.hasModuleOpenIng(),
  ]).toEqual([1, false, false]);
  world.tap('Hall.m_btnTea');
  expect(heard()).toEqual(['Hall tea']);
  await world.open('TeaRoom'); // a new object, with everything in place
});

test('a hook that fails leaves a line in the log and a screen that works; a screen that cannot be built goes', async () => {
  // The two differ in where they fail. An error in `update` comes when the component is built and
  // its button bound, so it is logged and the screen stays; an error in `initViews` ends the
  // opening, and the screen is taken away.
  class Clumsy extends RoomBinder {
    override update(): void {
      throw new Error('no such guest');
    }
  }
  class Broken extends RoomBinder {
    override initViews(): void {
      throw new Error('no such table');
    }
  }
  mmodule.getManager().newIfNotExist('Hall')!.binderCls = Clumsy;
  await world.open('Hall');
  world.tap('Hall.m_btnTea');
  expect([heard().at(-1), mtrace.takeFaults().join()]).toEqual(['Hall tea', expect.stringContaining('no such guest')]);
  mmodule.getManager().newIfNotExist('TeaRoom')!.binderCls = Broken;
  await expect(world.open('TeaRoom')).rejects.toThrow('no such table');
  world.tap('Hall.m_btnTea');
  expect([heard().at(-1), onLayer()]).toEqual(['Hall tea', ['Hall']]);
});

test('the upper part of a screen keeps clear of a notch, as long as there is one', async () => {
  engine.screen.resize(375, 812, 3, { top: 20, right: 0, bottom: 0, left: 0 });
  const room = await world.open<TeaRoom>('TeaRoom');
  // The window is scaled by 2, so a height of 812 makes 1624, and the inset of 20 at the top moves
  // `topNode` down by 40. Without an inset it returns to 0.
  expect([room.guiComp.height, room.guiComp.m_topNode.y]).toEqual([1624, 40]);
  engine.screen.resize(750, 1334);
  expect([room.guiComp.height, room.guiComp.m_topNode.y]).toEqual([1334, 0]);
});

test('covered while it still comes in, a screen ends its animation and is covered like any other', async () => {
  mmodule.showGuiModule('Curtain');
  await world.run(0.5);
  expect(get('Curtain').isOpening).toBe(true);
  // The fade of one second is half done here. Being covered ends it at once, at full alpha, so
  // that the screen can later come back without an animation left over.
  await world.open('Hall');
  expect([visible(), get('Curtain').isOpened, get('Curtain').alpha]).toEqual([['Hall'], true, 1]);
  mmodule.hideModule('Hall');
  expect(visible()).toEqual(['Curtain']);
  mmodule.showGuiModule('Curtain');
  await world.run(0.5);
  await world.open('Hall'); // the same when it is shown again
  expect([visible(), get('Curtain').isOpened]).toEqual([['Hall'], true]);
  mmodule.hideModule('Hall');
  mmodule.hideModule('Curtain');
  await world.run(0.5);
  expect(get('Curtain').isCloseing).toBe(true);
  // The other direction: `Curtain` is halfway through its fade-out, and the full screen makes it
  // close at once instead of being kept as a covered one.
  await world.open('Hall');
  expect([onLayer(), get('Curtain').isClosed]).toEqual([['Hall'], true]);
});

test('a screen that opens a full one while it is being filled lies covered below it', async () => {
  class Usher extends RoomBinder {
    override update(): void {
      mmodule.showGuiModule('Hall');
    }
  }
  // Loaded and built beforehand, so that the call in `update` shows `Hall` at once, in the middle
  // of the showing of `TeaRoom`.
  await world.open('Hall');
  mmodule.hideModule('Hall');
  mmodule.getManager().newIfNotExist('TeaRoom')!.binderCls = Usher;
  // In the first round `TeaRoom` is still being built, in the second it is shown again from its
  // finished component; the order must be the same.
  for (let i = 0; i < 2; i++) {
    await world.open('TeaRoom');
    expect([onLayer(), visible()]).toEqual([['TeaRoom', 'Hall'], ['Hall']]);
    mmodule.hideModule('Hall');
    expect(visible()).toEqual(['TeaRoom']);
  }
});

test.each(['show', 'update', 'beforeShow'] as const)(
  'a screen that closes itself in %s is not waited for, neither the first time nor later',
  async hook => {
    let isEmpty = true;
    const leave = (screen: FViewModule) => void (isEmpty && screen.hide());
    class Shy extends RoomBinder {
      override update(): void {
        if (hook === 'update') leave(this.module);
      }
      override beforeShow(): void {
        if (hook === 'beforeShow') leave(this.module);
      }
    }
    const manager = mmodule.getManager();
    const room = manager.newIfNotExist('TeaRoom')!;
    const { show } = room;
    room.binderCls = Shy;
    // Replaced on this one object: while `isEmpty` holds, the screen hides instead of showing
    // itself; otherwise the saved method runs as usual.
    if (hook === 'show') room.show = (...args) => (isEmpty ? room.hide() : show.apply(room, args));
    // The loop assigns the outer variable that the hooks read. So the screen leaves during its
    // first opening, then opens properly, and then leaves twice more once it is built.
    for (isEmpty of [true, false, true, true]) {
      mmodule.showGuiModule('TeaRoom');
      await world.run(0.1);
      expect([room.isOpened, manager.hasModuleOpenIng(), onLayer()]).toEqual([
        !isEmpty,
        false,
        isEmpty ? [] : ['TeaRoom'],
      ]);
      mmodule.hideModule('TeaRoom');
    }
  },
);

test('one that loads for long arrives below the full screen opened after it, and is covered', async () => {
  engine.assets.read = url => inn(url.replace('Cellar', 'Inn'));
  await world.open('TeaRoom');
  mmodule.showGuiModule('Cellar' as string);
  mmodule.showGuiModule('Hall');
  await world.run(1);
  // The place on the layer follows the order of opening, not of arrival: `Cellar` is ready last
  // but lies below `Hall`, and arrives already covered.
  expect([onLayer(), visible()]).toEqual([['TeaRoom', 'Cellar', 'Hall'], ['Hall']]);
  mmodule.hideModule('Hall');
  expect(visible()).toEqual(['TeaRoom', 'Cellar']);
});

test('instances of one class stand side by side; a new one replaces the old', async () => {
  const first = await world.open('Hall', { instanceName: 'East' });
  const second = await world.open('Hall', { instanceName: 'West' });
  expect([first === second, mmodule.getModules().size]).toEqual([false, 2]);
  // The last argument asks for a new object under the same name. The old one closes at once but
  // stays valid until the new one has come, and is disposed then.
  mmodule.showGuiModule('Hall', { instanceName: 'West' }, null, true);
  expect([get('Hall', 'West') === second, second.isClosed, second.isValid]).toEqual([false, true, true]);
  await world.run(0.1);
  expect([second.isValid, onLayer(), visible()]).toEqual([false, ['Hall', 'Hall'], ['Hall']]);
  await world.open('Curtain');
  mmodule.showGuiModule('Curtain', null, null, true);
  await world.run(0.5); // the old one is disposed while the new one fades in
  // Old and new share a name, so disposing the old one must not remove the mark that says the new
  // one is still opening.
  expect([mmodule.isModuleOpenIng('Curtain'), get('Curtain').isOpening]).toEqual([true, true]);
});

test('opened again by a listener while it closes, a screen stays, and each close callback runs in its turn', async () => {
  const manager = mmodule.getManager();
  const again = (event: string, guest: string) =>
    manager.addEvent(manager, event, () => {
      // Removed before opening, so that the listener acts on one closing and not on the later ones
      // as well.
      manager.removeByTarget(manager);
      mmodule.showGuiModule('Curtain', { closeCallback: () => void said.push(`${guest} leaves`) });
    });
  await world.open('Curtain', { closeCallback: () => void said.push('Lin leaves') });
  await world.run(1.1);
  // This event comes before the close callback of the same closing. Opening again here sets the
  // callback of `Mei` while that of `Lin` is still due; `Lin` must be called and `Mei` must wait.
  again(ModuleEvent.MODULE_ON_HIDE, 'Mei');
  heard();
  mmodule.hideModule('Curtain');
  // One second to fade out, one to fade in again, and a little over.
  await world.run(2.2);
  expect(heard().filter(line => line.endsWith('leaves'))).toEqual(['Lin leaves']);
  // Here the screen is opened again before it has begun to fade out, so the closing has to be
  // given up: it ends opened, visible and at full alpha.
  again(ModuleEvent.MODULE_ON_BEFORE_HIDE, 'Yan');
  mmodule.hideModule('Curtain');
  await world.run(2.2);
  expect([get('Curtain').isOpened, get('Curtain').alpha, visible()]).toEqual([true, 1, ['Curtain']]);
  heard();
  mmodule.hideModule('Curtain');
  await world.run(1.1);
  expect(heard().at(-1)).toBe('Yan leaves');
});

test('timers of a screen end with its showing', async () => {
  const room = await world.open('TeaRoom');
  let ticks = 0;
  room.timer.schedule(room, 0.2, () => ticks++);
  await world.run(1);
  // About five ticks fit into the second, 1 / 0.2; the bound is loose so that frame lengths do not
  // matter.
  expect(ticks).toBeGreaterThan(2);
  room.hide();
  ticks = 0;
  await world.run(1);
  expect(ticks).toBe(0);
});

test('the hook may refuse a screen, and unknown ones only leave a line in the log', () => {
  const manager = mmodule.getManager();
  manager.setCanShowHook(name => name !== 'Hall');
  // The hook refuses before an object is made. `Nowhere` passes the hook but has no class, so no
  // module exists after either call.
  mmodule.showGuiModule('Hall');
  mmodule.showGuiModule('Nowhere');
  expect(manager.modules.size).toBe(0);
  expect(mtrace.takeFaults().join()).toContain('not find class by name!!!');
});

test('what a screen may be opened with is checked by its name', () => {
  // The functions are not called; the check is made by the type checker. A line marked as an
  // expected error fails the check if it compiles, and a name typed as plain `string` gives up the
  // checking of its data.
  const open = mmodule.showGuiModule;
  const cases = [
    () => open('TeaRoom'),
    () => open('Kitchen', { dish: 'tofu', closeCallback: () => {} }),
    () => open('TeaRoom' as string, { anything: 1 }),
    // @ts-expect-error -- no such field
    () => open('TeaRoom', { gast: 'Lin' }),
    // @ts-expect-error -- the dish is missing
    () => open('Kitchen'),
  ];
  expect(cases).toHaveLength(5);
});

// ---- restart ----

const counts = () => ({
  nodes: SceneNode.alive,
  handlers: Emitter.handlers,
  motions: Motion.count,
  steps: engine.frame.update.size + engine.frame.tween.size + engine.frame.late.size,
  ...engine.assets.counts,
});

test('a restart in the middle of loading leaves nothing behind, and the next start is whole', async () => {
  await world.open('Hall');
  // `Hall` is open and built, but with the assets gone `TeaRoom` has to load again, so the restart
  // meets one finished screen and one in the middle of loading.
  engine.assets.removeAll();
  mmodule.showGuiModule('TeaRoom', { closeCallback: () => said.push('closed') });
  // Kept here because the manager no longer knows them after the restart.
  const old = [get('Hall'), get('TeaRoom')];
  heard();
  Application.restart();
  expect(old.map(s => s.isValid)).toEqual([false, false]);
  expect(mmodule.getModules().size).toBe(0);
  await world.run(1);
  expect(heard()).not.toContain('closed');
  expect([onLayer(), mtrace.takeFaults()]).toEqual([[], []]);
  await world.open('TeaRoom');
  world.tap('TeaRoom.m_btnTea');
  expect(heard()).toContain('TeaRoom tea');
});

test('a button may restart the game', async () => {
  const room = await world.open<TeaRoom>('TeaRoom');
  room.guiComp.m_btnTea.onClick(() => Application.restart());
  world.tap('TeaRoom.m_btnTea');
  await world.run(0.2);
  expect([room.isValid, onLayer(), mtrace.takeFaults()]).toEqual([false, [], []]);
  await world.open('TeaRoom');
  // The restart came from inside a tap, whose touch must not be left behind in the engine's input.
  expect(engine.input.touches.size).toBe(0);
});

test('twenty restarts leave as much as one', async () => {
  // Leaves screens in several states at the restart: one built and hidden, one open, one still
  // fading in on another layer, and a listener that nobody has removed.
  const day = async () => {
    await world.open('TeaRoom');
    await world.open('Hall');
    mmodule.showGuiModule('Curtain', null, GameLayer.Popup);
    mmodule.hideModule('TeaRoom');
    mevent.addEvent(get('Hall'), 'ANY', () => {});
    Application.restart();
    await world.run(0.2);
  };
  await day();
  // Measured after the first round and not before it, since things made once and then kept are no
  // leak; the twenty further rounds must add nothing.
  const once = counts();
  for (let i = 0; i < 20; i++) await day();
  expect(counts()).toEqual(once);
  expect(ModuleManager.instanceJustGet()?.modules.size ?? 0).toBe(0);
});
