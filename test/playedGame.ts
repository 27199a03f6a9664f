import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { engine, type Point } from '#src/engine';
import {
  FutureTimeManager,
  type FViewModule,
  GameLayer,
  ModuleManager,
  mmodule,
  type ModuleShowData,
  mstorage,
  mtrace,
  type OpenData,
} from '#src/framework';
import { readFrame } from '#src/framework/network/gameFrame';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { ModuleName } from '#src/game/config/ModuleName';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { msessionSteps } from '#src/game/net/SessionSteps';
import type { UiInput, UiObject } from '#src/uikit';
import { forwardDevice, resetDevice } from './device';
import { Guest } from './Guest';
import { type LocalGame, openLocalGame } from './localGame';
import { find, findByCaption, finger, middleOf, reach, tap, tapAt, textsOf, touchPoint } from './touch';
import { unexcused } from './unbuilt';
import { World } from './world';

export type Start = GameServer['startAs'];
/** An object, the path of a screen's member (`MailModule.m_list.0`), or the caption of a button. */
export type Target = UiObject | string;

const FRAME = 1 / 30;
/** Seconds of game time: for anything to happen, for an object to become touchable, and after each touch. */
const TIMEOUT = 40;
const TOUCH_TIMEOUT = 10;
const SETTLE = 0.5;
const PATH = /^[A-Z]\w+(\.\w+)*$/;

const { send } = httpPlatform;
const { open } = socketPlatform;
const { showGuiModule } = ModuleManager.prototype;
/** Faults of closed games, until `check` reports them: throwing at once would cut a test's own clean-up short. */
const leftOver: string[] = [];

/**
 * The whole game with a server in the same process and one clock for both. A test that plays it fails on whatever client
 * or server log as a fault, and on a request that no feature answers. It is closed with the test, or with the file if it
 * was started in `beforeAll`.
 */
export class PlayedGame {
  /** There is one client in a process. */
  static running: PlayedGame | null = null;

  /** Names of the screens that were asked for since the last call of `opens`, also of those nobody has written yet. */
  readonly wanted: string[] = [];
  /** What each was last opened with. */
  readonly data: Partial<Record<string, ModuleShowData>> = {};
  /** The text of every toast so far. They show one after the other, 1.6 seconds each. */
  readonly toasts: string[] = [];
  /** The packet id of every request so far; `PlayedGame.as` empties it on arrival. */
  readonly sent: number[] = [];
  private account = '';
  /** Requests to the account service that have no answer yet. */
  private asked = new Set<Promise<unknown>>();

  private constructor(
    readonly world: World,
    readonly local: LocalGame,
  ) {
    PlayedGame.running = this;
    httpPlatform.send = async ({ url, body }) => {
      const answer = local.server.accounts.call(url, JSON.parse(body!), 'memory:80');
      this.asked.add(answer);
      const reply = await answer;
      this.asked.delete(answer);
      return { status: reply ? 200 : 404, text: JSON.stringify(reply) };
    };
    const { wanted, data, toasts, sent } = this;
    const connect = socketPlatform.open!;
    socketPlatform.open = (...args) => {
      const socket = connect(...args);
      const write = socket.send.bind(socket);
      socket.send = bytes => {
        sent.push(readFrame(bytes)!.packetId);
        write(bytes);
      };
      return socket;
    };
    ModuleManager.prototype.showGuiModule = function (name, openData, layer, isNew) {
      wanted.push(name);
      data[name] = openData ?? {};
      if (name === ModuleName.ToastModule) toasts.push((openData as unknown as { msg: string }).msg);
      showGuiModule.call(this, name, openData as never, layer, isNew);
    };
  }

  /** Logged in and standing in the town, the prologue behind. `prepare` changes the player before the login. */
  static async as(start: Start, prepare?: (player: Player) => void, seed?: number): Promise<PlayedGame> {
    const game = await this.start(seed);
    game.server.skipsPrologue = true;
    const player = game.server.createPlayer(start, start);
    prepare?.(player);
    await game.enter(start);
    await game.arrive();
    game.sent.length = game.wanted.length = 0;
    return game;
  }

  /** At the login screen. */
  static async start(seed?: number): Promise<PlayedGame> {
    this.running?.close();
    resetDevice(seed);
    mtrace.takeFaults();
    const local = await openLocalGame();
    return new PlayedGame(await World.start(), local);
  }

  /** As a restart does, and with nothing left on the device. */
  close(): void {
    if (PlayedGame.running !== this) return;
    PlayedGame.running = null;
    ModuleManager.prototype.showGuiModule = showGuiModule;
    httpPlatform.send = send;
    socketPlatform.open = open;
    msessionSteps.run('restart');
    this.world.close();
    mstorage.clear();
    leftOver.push(...this.takeFaults());
  }

  // ---- faults ----

  /** What client and server have logged since the last call. A test that causes a fault takes it here. */
  takeFaults(): string[] {
    // The client logs a line that the server closed as an error. Where that was the client's fault, the server says so.
    const client = mtrace.takeFaults().filter(line => !line.includes('Socket closed'));
    return unexcused([...client, ...this.local.log.splice(0)]);
  }

  /** Runs after every test. */
  static check(): void {
    const faults = [...leftOver.splice(0), ...(this.running?.takeFaults() ?? [])];
    if (faults.length) throw new Error(`the game logged faults:\n${faults.join('\n')}`);
  }

  // ---- the server ----

  get server(): GameServer {
    return this.local.server.game;
  }

  /** As the server keeps it. */
  get player(): Player {
    return this.server.players.get(this.account)!;
  }

  /** Another player on the same server. */
  join(account: string, start: Start = 'veteran'): Promise<Guest> {
    if (!this.server.players.has(account)) this.server.createPlayer(account, start);
    return Guest.join(this.local, account);
  }

  /** Breaks the line, and waits until the client is back in the town. */
  async reconnect(): Promise<void> {
    this.server.cut(this.player);
    this.wanted.length = 0;
    await this.opens(ModuleName.MainSceneModule);
    await this.arrive();
  }

  // ---- time ----

  /** Lets frames pass on both sides. */
  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) {
      await Promise.all(this.asked);
      this.local.clock.advance(FRAME);
      await this.world.run(FRAME);
    }
  }

  /** Jumps ahead on both sides without the frames in between: for hours and days. Alarms and new days are caught up. */
  async skip(seconds: number): Promise<void> {
    forwardDevice(seconds);
    FutureTimeManager.instance.setNowTime(this.server.clock.now() + seconds * 1000);
    this.server.clock.forward(seconds);
    await this.run(SETTLE);
  }

  async until(what: string, done: () => unknown, seconds = TIMEOUT): Promise<void> {
    for (let left = seconds; left > 0 && !done(); left -= FRAME) await this.run(FRAME);
    if (!done()) throw this.failure(`waited in vain for ${what}`);
  }

  // ---- screens ----

  /** The names of those that show, the lowest first. */
  get screens(): string[] {
    return Object.values(GameLayer)
      .flatMap(layer => mmodule.getManager().getLayerModule(layer) ?? [])
      .filter(screen => screen.visible && screen.isOpened)
      .map(screen => screen.moduleName);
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

  /** Until the game asks for a screen that it had not asked for since the last call. */
  async opens(...names: string[]): Promise<void> {
    await this.until(names.join(' or '), () => names.some(name => this.wanted.includes(name)));
    this.wanted.length = 0;
  }

  find<T extends UiObject = UiObject>(path: string): T {
    return find<T>(path);
  }

  /** What can be read on a screen or on a member of it, without markup. */
  texts(path: string): string[] {
    return textsOf(find(path));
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
        return reach(object);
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
    if (touchPoint(object) || (x >= 0 && y >= 0 && x < width && y < height)) return;
    const middle = { x: width / 2, y: height / 2 };
    const towards = (at: number, size: number) => Math.max(1, Math.min(size - 1, size - at));
    await this.drag(middle, { x: towards(x, width), y: y < 0 || y >= height ? towards(y, height) : middle.y });
  }

  private failure(what: string): Error {
    const faults = unexcused([...mtrace.faults, ...this.local.log]);
    const state = [`showing: ${this.screens.join(', ')}`, `toasts: ${this.toasts.slice(-3).join(' | ')}`];
    return new Error([what, ...state, ...faults].join('\n'));
  }

  // ---- the way in ----

  /** Registers, logs in, agrees and presses enter. */
  async enter(account = 'a'): Promise<void> {
    await this.local.login(account);
    await this.logIn(account);
    if (!LoginLogic.instance.isAgreePrivacy()) tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    tap('LoginEnterModule.m_bottom.m_btnEnter');
  }

  async logIn(account: string): Promise<void> {
    this.account = account;
    this.type('LoginMainModule.m_bottom.m_inputAccount', account);
    this.type('LoginMainModule.m_bottom.m_inputPwd', '1');
    tap('LoginMainModule.m_bottom.m_btnLogin');
    await this.shown('NoticeMainModule');
    mmodule.hideModule('NoticeMainModule');
    await this.run(1);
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

function resolve(target: Target): UiObject {
  if (typeof target !== 'string') return target;
  return PATH.test(target) ? find(target) : findByCaption(target);
}
