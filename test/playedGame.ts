import { ModuleManager, mmodule, type ModuleShowData, mstorage } from '#src/framework';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { msessionSteps } from '#src/game/net/SessionSteps';
import type { UiInput } from '#src/uikit';
import { type LocalGame, openLocalGame } from './localGame';
import { World } from './world';

const FRAME = 1 / 30;
const PATIENCE = 40;
const { send } = httpPlatform;
const { open } = socketPlatform;
const { showGuiModule } = ModuleManager.prototype;

/** The whole game from its login screen on, with a server in the same process and one clock for both. */
export class PlayedGame {
  /** Names of the screens that were asked for since the last call of `opens`, also of those nobody has written yet. */
  readonly wanted: string[] = [];
  /** What each was last opened with. */
  readonly data: Partial<Record<string, ModuleShowData>> = {};
  /** Requests to the account service that have no answer yet. */
  private asked = new Set<Promise<unknown>>();

  private constructor(
    readonly world: World,
    readonly local: LocalGame,
  ) {
    httpPlatform.send = async ({ url, body }) => {
      const answer = local.server.accounts.call(url, JSON.parse(body!), 'memory:80');
      this.asked.add(answer);
      const reply = await answer;
      this.asked.delete(answer);
      return { status: reply ? 200 : 404, text: JSON.stringify(reply) };
    };
    const { wanted, data } = this;
    ModuleManager.prototype.showGuiModule = function (name, openData, layer, isNew) {
      wanted.push(name);
      data[name] = openData ?? {};
      showGuiModule.call(this, name, openData as never, layer, isNew);
    };
  }

  static async start(): Promise<PlayedGame> {
    const local = await openLocalGame();
    return new PlayedGame(await World.start(), local);
  }

  /** As a restart does, and with nothing left on the device. */
  close(): void {
    ModuleManager.prototype.showGuiModule = showGuiModule;
    httpPlatform.send = send;
    socketPlatform.open = open;
    msessionSteps.run('restart');
    this.world.close();
    mstorage.clear();
  }

  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) {
      await Promise.all(this.asked);
      this.local.clock.advance(FRAME);
      await this.world.run(FRAME);
    }
  }

  async until(what: string, done: () => boolean): Promise<void> {
    for (let left = PATIENCE; left > 0 && !done(); left -= FRAME) await this.run(FRAME);
    if (!done())
      throw new Error(
        `waited in vain for ${what} after ${this.wanted.join(', ')}\n${this.local.log.join('\n')}\n${this.world.faults.join('\n')}`,
      );
  }

  shown(name: string): Promise<void> {
    return this.until(name, () => mmodule.isModuleOpened(name));
  }
  /** Until the game asks for a screen that it had not asked for since the last call. */
  async opens(...names: string[]): Promise<void> {
    await this.until(names.join(' or '), () => names.some(name => this.wanted.includes(name)));
    this.wanted.length = 0;
  }

  type(path: string, text: string): void {
    (this.world.find(path) as UiInput).text = text;
  }

  /** Registers, logs in, agrees and presses enter. */
  async enter(account = 'a'): Promise<void> {
    await this.local.login(account);
    await this.logIn(account);
    if (!LoginLogic.instance.isAgreePrivacy()) this.world.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    this.world.tap('LoginEnterModule.m_bottom.m_btnEnter');
  }

  async logIn(account: string): Promise<void> {
    this.type('LoginMainModule.m_bottom.m_inputAccount', account);
    this.type('LoginMainModule.m_bottom.m_inputPwd', '1');
    this.world.tap('LoginMainModule.m_bottom.m_btnLogin');
    await this.shown('NoticeMainModule');
    mmodule.hideModule('NoticeMainModule');
    await this.run(1);
  }
}
