// Also runs in the gallery's page: no imports of Node.js.
import { engine, type Point } from '#src/engine';
import { type FViewModule, GameLayer, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { type UiInput, type UiObject, uiTouch } from '#src/uikit';
import { find, findByCaption, finger, middleOf, pathOf, reach, tapAt, textsOf, touchPoint } from './touch';

/** These come and go over whatever is played, and are not counted as screens. */
const OVERLAYS: readonly string[] = [ModuleName.LogModule, ModuleName.TaskTipsModule, ModuleName.UnderWayModule];

/** An object, the path of a screen's member (`MailModule.m_list.0`), or the caption of a button. */
export type Target = UiObject | string;

export const FRAME = 1 / 30;
/** Seconds of game time: for anything to happen, for an object to become touchable, and after each touch. */
const TIMEOUT = 40;
const TOUCH_TIMEOUT = 10;
export const SETTLE = 0.5;
const PATH = /^[A-Z]\w+(\.\w+)*$/;

/** Opens, reads and touches the screens of a game whose time is moved by hand: in tests and in the gallery. */
export abstract class GameControls {
  /** Lets frames pass on both sides. */
  abstract run(seconds: number): Promise<void>;

  /** An error that also tells the state of the game. */
  protected abstract failure(what: string): Error;

  async until(what: string, done: () => unknown, seconds = TIMEOUT): Promise<void> {
    for (let left = seconds; left > 0 && !done(); left -= FRAME) await this.run(FRAME);
    if (!done()) throw this.failure(`waited in vain for ${what}`);
  }

  // ---- screens ----

  /** The names of those that show, the lowest first; without the log console, which always lies on top unseen. */
  get screens(): string[] {
    return Object.values(GameLayer)
      .flatMap(layer => mmodule.getManager().getLayerModule(layer) ?? [])
      .filter(screen => screen.visible && screen.isOpened && !OVERLAYS.includes(screen.moduleName))
      .map(screen => screen.moduleName);
  }

  /** Whether the sign shows that something is under way. */
  get isWaiting(): boolean {
    return mmodule.isModuleOpened(ModuleName.UnderWayModule);
  }

  /** Opens a screen by its name, and lets the replies to its first requests arrive. */
  async open<Screen extends FViewModule = FViewModule, Name extends string = string>(
    name: Name,
    data?: OpenData<Name>,
  ): Promise<Screen> {
    const manager = mmodule.getManager();
    manager.showGuiModule(name, data);
    await this.until(name, () => manager.isModuleOpened(name, data?.instanceName), TOUCH_TIMEOUT);
    await this.run(SETTLE);
    return manager.getModule(name, data?.instanceName) as Screen;
  }

  shown(name: string): Promise<void> {
    return this.until(name, () => mmodule.isModuleOpened(name));
  }

  /** Waits for each screen in turn, and closes it. */
  async dismiss(...names: string[]): Promise<void> {
    for (const name of names) {
      await this.shown(name);
      mmodule.hideModule(name);
      await this.run(SETTLE);
    }
  }

  find<T extends UiObject = UiObject>(path: string): T {
    return find<T>(path);
  }

  /** What can be read on a screen or on a member of it, without markup. */
  texts(path: string): string[] {
    return textsOf(find(path));
  }

  /** The last text of a member, as a number. */
  numberOn(path: string): number {
    return Number(this.texts(path).at(-1));
  }

  // ---- touches ----

  /** Waits until the target can be touched, scrolling to it if need be; taps; lets replies and animations pass. */
  async tap(target: Target, settle = SETTLE): Promise<void> {
    tapAt(await this.reach(target));
    await this.run(settle);
  }

  async hold(target: Target, seconds = 1.2): Promise<void> {
    finger.down(await this.reach(target));
    await this.run(seconds);
    finger.up();
    await this.run(SETTLE);
  }

  /** Points count from the upper left corner of the stage. The finger rests before it lets go, so nothing is flung. */
  async drag(from: Target | Point, to: Target | Point): Promise<void> {
    const isPoint = (what: Target | Point): what is Point => typeof what !== 'string' && !('node' in what);
    const start = isPoint(from) ? from : await this.reach(from);
    const end = isPoint(to) ? to : middleOf(resolve(to));
    finger.down(start);
    for (const share of [0.25, 0.5, 0.75, 1]) {
      finger.move({ x: start.x + (end.x - start.x) * share, y: start.y + (end.y - start.y) * share });
      await this.run(FRAME);
    }
    await this.run(0.3);
    finger.up();
    await this.run(SETTLE);
  }

  /** Replaces the text of an input, as the keyboard does. */
  type(path: string, text: string): void {
    find<UiInput>(path).edit(text);
  }

  private async reach(target: Target): Promise<Point> {
    const deadline = engine.frame.time + TOUCH_TIMEOUT;
    for (;;) {
      try {
        const object = resolve(target);
        if (object.onStage && !touchPoint(object)) await this.bringIntoView(object);
        const at = reach(object);
        if (!uiTouch.hitsNew(at.x, at.y)) return at;
        throw new Error('a touch here goes nowhere, because a screen has just come or gone');
      } catch (error) {
        if (engine.frame.time > deadline) throw this.failure((error as Error).message);
        await this.run(0.1);
      }
    }
  }

  /** Lists scroll; scenes that are wider or higher than the stage, as the town is, are dragged. */
  private async bringIntoView(object: UiObject): Promise<void> {
    for (let child = object; child.parent; child = child.parent) child.parent.scrollPane?.scrollToView(child);
    await this.run(FRAME);
    const { width, height } = engine.screen.size;
    const { x, y } = middleOf(object);
    const isOnStage = x >= 0 && y >= 0 && x < width && y < height;
    if (touchPoint(object) || (isOnStage && !isUnderTownButtons(object))) return;
    const middle = { x: width / 2, y: height / 2 };
    const towards = (at: number, size: number) => Math.max(1, Math.min(size - 1, size - at));
    await this.drag(middle, { x: towards(x, width), y: y < 0 || y >= height ? towards(y, height) : middle.y });
  }

  /** Until the town shows. What greets the player there is closed, so that no test depends on another feature's popups. */
  async arrive(): Promise<void> {
    const town = ModuleName.MainSceneModule;
    await this.until(
      'the town',
      () => mmodule.isModuleOpened(town) && !mmodule.isModuleShow(ModuleName.LoadingMainModule),
    );
    for (let round = 0; round < 20; round++) {
      await this.run(SETTLE);
      const greetings = this.screens.filter(name => name !== town);
      if (!greetings.length) return;
      for (const name of greetings) mmodule.hideModule(name);
    }
    throw this.failure('screens keep opening over the town');
  }
}

/** The columns of buttons at the town's sides lie over its houses. */
function isUnderTownButtons(object: UiObject): boolean {
  const { x, y } = middleOf(object);
  const hit = uiTouch.objectAt(x, y);
  const town = `${ModuleName.MainSceneModule}.`;
  return pathOf(object).startsWith(`${town}m_bg.`) && !!hit && pathOf(hit).startsWith(town);
}

function resolve(target: Target): UiObject {
  if (typeof target !== 'string') return target;
  return PATH.test(target) ? find(target) : findByCaption(target);
}
