/*
 * Checks the current scene and its neighbours in a running world: the mediator's start, layers and
 * touches, timers across a restart, the shaken screen and the parsing of the page address. Each
 * test gets a new world, and `world.run` lets the given seconds pass in it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import {
  Application,
  fClass,
  FMediator,
  FScene,
  JTimer,
  mapplicationEvent,
  mevent,
  mfGlobal,
  mscreen,
  mtrace,
  murl,
} from '#src/framework';
import { UI_EVENT } from '#src/uikit';
import { World } from '#test/world';

let world: World;
beforeEach(() => {
  world = new World();
});
afterEach(() => {
  world.close();
  // The engine's screen outlives the world, so the size a test has set is put back.
  engine.screen.resize(750, 1334);
});

@fClass('FirstMediator')
class FirstMediator extends FMediator {
  steps: string[] = [];
  override initModules(): void {
    this.steps.push('initModules');
  }
  override showModules(): void {
    this.steps.push('showModules');
  }
  override addEvents(): void {
    this.steps.push('addEvents');
  }
  override initDatas(): void {
    this.steps.push('initDatas');
  }
}

test('the mediator prepares a scene once, and goes on without what is missing', async () => {
  const scene = Application.scene!;
  const mediator = new FirstMediator();
  mediator.setCommBundles([{ bundleName: 'Nowhere' }]);
  // `initModules` must not run again at the real start. The first `scene.start` finds no mediator
  // and does nothing, the second starts it, and the third is stopped by `isStarted`.
  mediator.initialize();
  scene.start();
  scene.mediator = mediator;
  scene.start();
  scene.start();
  await world.run(0.5);
  expect(mediator.steps).toEqual(['initModules', 'showModules', 'addEvents', 'initDatas']);
  expect(mtrace.takeFaults().join()).toContain('Nowhere');
});

test('layers fill the stage, follow its size, and every touch is told', () => {
  const scene = Application.scene!;
  const heard: unknown[] = [];
  mevent.addEvent(scene, mapplicationEvent.CAPTURE_TOUCH, ({ data }) =>
    heard.push(data.evt.type, data.downTargets.at(-1) === scene.gRoot),
  );
  mevent.addEvent(scene, mapplicationEvent.ON_WIN_RESIZE, () => heard.push(scene.getGuiLayer('Top')!.height));
  expect(scene.gRoot.children.map(c => c.name)).toEqual(['UI', 'Popup', 'Loading', 'Top']);
  // The stage is scaled by 2 here: 375 becomes 750 and 812 becomes 1624. The listener reads the
  // layer's height, so the layer must be resized before the event goes out.
  engine.screen.resize(375, 812);
  expect(heard.splice(0)).toEqual([1624]);
  engine.input.begin(0, 10, 10);
  engine.input.end(0);
  expect(heard).toEqual([UI_EVENT.TOUCH_BEGIN, true, UI_EVENT.TOUCH_END, true]);
});

test('a restart from within a frame ends all timers of the old session', async () => {
  let late = 0;
  const owner = Application.scene!;
  JTimer.scheduleOnce(owner, () => Application.restart());
  // Due in the same frame as the restart and scheduled after it, so it would count up if the old
  // timers ran on to the frame's end.
  JTimer.schedule(owner, 0, () => late++);
  await world.run(0.5);
  expect([late, Application.scene instanceof FScene, Application.scene === owner]).toEqual([0, true, false]);
});

test('a shaken screen comes to rest where it was', async () => {
  const { node } = Application.scene!.gRoot;
  const seen = new Set<number>();
  node.on('position', () => seen.add(node.x));
  const done = vi.fn();
  mscreen.shakeScreen(0.5, done);
  await world.run(1);
  expect([seen.size > 3, node.x, node.y, done.mock.calls.length]).toEqual([true, 0, 1334, 1]);
});

test('the page address is taken apart as it is written', () => {
  // Values stay encoded. `test` has no equals sign and `x=1=2` has two, so both are left out; the
  // second question mark ends the query, which leaves `0#end` for `guide`.
  expect(murl.parseUrl('host/game?json=a%20b&test&x=1=2&guide=0#end?more=1')).toEqual({
    url: 'host/game?json=a%20b&test&x=1=2&guide=0#end?more=1',
    host: 'host/game',
    params: { json: 'a%20b', guide: '0#end' },
  });
  expect(mfGlobal.hrefParams.params).toEqual({});
});
