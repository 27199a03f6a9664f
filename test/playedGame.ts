import { passPrologue } from '#server/base/character';
import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { FutureTimeManager, ModuleManager, type ModuleShowData, mstorage, mtrace } from '#src/framework';
import { readFrame } from '#src/framework/network/gameFrame';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { forwardDevice, resetDevice } from './device';
import { FRAME, SETTLE } from './GameControls';
import { Guest } from './Guest';
import { type LocalGame, openLocalGame } from './localGame';
import { ServedGame } from './ServedGame';
import { StandInVideo } from './standIns/StandInVideo';
import { watchRequests } from './watchRequests';
import { World } from './world';

export type Start = GameServer['startAs'];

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
export class PlayedGame extends ServedGame {
  /** There is one client in a process. */
  static running: PlayedGame | null = null;

  /** Names of the screens that were asked for since the last call of `opens`. */
  readonly wanted: string[] = [];
  /** What each was last opened with. */
  readonly data: Partial<Record<string, ModuleShowData>> = {};
  /** The text of every toast so far. They show one after the other, 1.6 seconds each. */
  readonly toasts: string[] = [];
  /** The packet id of every request so far; `PlayedGame.as` empties it on arrival. */
  readonly sent: number[] = [];
  /** Called with the data of each screen that is asked for. */
  onOpen: ((data: ModuleShowData) => void) | null = null;
  /** Requests to the account service that have no answer yet. */
  private asked = new Set<Promise<unknown>>();

  private constructor(
    readonly world: World,
    readonly local: LocalGame,
  ) {
    super();
    PlayedGame.running = this;
    watchRequests(local.server.game, fault => void local.log.push(fault));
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
    const opened = (openData: ModuleShowData) => this.onOpen?.(openData);
    ModuleManager.prototype.showGuiModule = function (name, openData, layer, isNew) {
      wanted.push(name);
      data[name] = openData ?? {};
      opened(data[name]);
      if (name === ModuleName.ToastModule) toasts.push((openData as unknown as { msg: string }).msg);
      showGuiModule.call(this, name, openData as never, layer, isNew);
    };
  }

  /** Logged in and standing in the town, the prologue behind. `prepare` changes the player before the login. */
  static async as(start: Start, prepare?: (player: Player) => void): Promise<PlayedGame> {
    const game = await this.start();
    const player = game.server.createPlayer(start, start);
    passPrologue(player);
    prepare?.(player);
    await game.enter(start);
    await game.arrive();
    game.sent.length = game.wanted.length = 0;
    return game;
  }

  /** A newcomer with the guides on, just logged in; what greets the player stays open. In all other games no guide starts. */
  static async guided(prepare?: (player: Player) => void): Promise<PlayedGame> {
    const game = await this.start();
    GuideLogic.isOff = false;
    prepare?.(game.server.createPlayer('newcomer', 'newcomer'));
    await game.enter('newcomer');
    return game;
  }

  /** At the login screen. */
  static async start(seed?: number): Promise<PlayedGame> {
    this.running?.close();
    resetDevice(seed);
    mtrace.takeFaults();
    GuideLogic.isOff = true;
    StandInVideo.use();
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
    this.world.close();
    mstorage.clear();
    leftOver.push(...this.takeFaults());
  }

  // ---- faults ----

  /** What client and server have logged since the last call. A test that causes a fault takes it here. */
  takeFaults(): string[] {
    // The client logs a line that the server closed as an error. Where that was the client's fault, the server says so.
    const client = mtrace.takeFaults().filter(line => !line.includes('Socket closed'));
    return [...client, ...this.local.log.splice(0)];
  }

  /** Runs after every test. */
  static check(): void {
    const faults = [...leftOver.splice(0), ...(this.running?.takeFaults() ?? [])];
    if (faults.length) throw new Error(`the game logged faults:\n${faults.join('\n')}`);
  }

  // ---- the server ----

  /** How many requests with this packet id were sent. */
  timesSent(id: number): number {
    return this.sent.filter(sent => sent === id).length;
  }

  get server(): GameServer {
    return this.local.server.game;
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

  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) {
      await this.answered();
      this.local.clock.advance(FRAME);
      await this.world.run(FRAME);
    }
  }

  /** The threads that hash passwords take as long as they like: the client has each answer before the next frame. */
  private async answered(): Promise<void> {
    while (this.asked.size) {
      await Promise.all(this.asked);
      await new Promise(setImmediate);
    }
  }

  /** Jumps ahead on both sides without the frames in between: for hours and days. Alarms and new days are caught up. */
  async skip(seconds: number): Promise<void> {
    forwardDevice(seconds);
    FutureTimeManager.instance.setNowTime(this.server.clock.now() + seconds * 1000);
    this.server.clock.forward(seconds);
    await this.run(SETTLE);
  }

  /** Until the game asks for a screen that it had not asked for since the last call. */
  async opens(...names: string[]): Promise<void> {
    await this.until(names.join(' or '), () => names.some(name => this.wanted.includes(name)));
    this.wanted.length = 0;
  }

  protected failure(what: string): Error {
    const faults = [...mtrace.faults, ...this.local.log];
    const state = [`showing: ${this.screens.join(', ')}`, `toasts: ${this.toasts.slice(-3).join(' | ')}`];
    return new Error([what, ...state, ...faults].join('\n'));
  }

  /** Registers first, if need be. */
  override async enter(account = this.account): Promise<void> {
    await this.local.login(account);
    await super.enter(account);
  }
}
