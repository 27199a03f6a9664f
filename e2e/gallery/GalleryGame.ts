import type { HandClock } from '#server/core/Clock';
import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { engine } from '#src/engine';
import { mmodule, type OpenData } from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import { ModuleName } from '#src/game/config/ModuleName';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import type { UiInput, UiObject } from '#src/uikit';
import { loadPackages } from '#test/loadPackages';
import { find, findByCaption, tap } from '#test/touch';
import { ACCOUNT } from './GalleryEntry';
import type { OrderedLoads } from './OrderedLoads';

const FRAME = 1 / 30;
const TIMEOUT_SECONDS = 20;
/** After a tap or an opening: for the server's answer and the screen's entrance. */
const SETTLE_SECONDS = 0.6;
/** More screens than this after a login never end. */
const MOST_GREETINGS = 30;

/** What an entry plays with. Time moves only inside these calls, and nothing is drawn meanwhile. */
export class GalleryGame {
  constructor(
    readonly server: GameServer,
    /** The player as the server knows him. */
    readonly player: Player,
    private clock: HandClock,
    private loads: OrderedLoads,
  ) {}

  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) {
      this.clock.advance(FRAME);
      await this.step(FRAME);
    }
  }

  async until(what: string, done: () => boolean): Promise<void> {
    for (let left = TIMEOUT_SECONDS; left > 0 && !done(); left -= FRAME) await this.run(FRAME);
    if (!done()) throw new Error(`waited in vain for ${what}`);
  }

  shown(screen: string): Promise<void> {
    return this.until(screen, () => mmodule.isModuleOpened(screen));
  }

  async open<Name extends string>(screen: Name, data?: OpenData<Name>): Promise<void> {
    const manager = mmodule.getManager();
    manager.showGuiModule(screen, data);
    await this.until(screen, () => manager.isModuleOpened(screen, data?.instanceName));
    await this.run(SETTLE_SECONDS);
  }

  find<T extends UiObject>(path: string): T {
    return find<T>(path);
  }

  /** Takes an object, a path or a caption; a path waits for its screen. Fails where something else lies under the finger. */
  async tap(what: UiObject | string): Promise<void> {
    const screen = typeof what === 'string' && /^([A-Z]\w+)\./.exec(what)?.[1];
    if (screen) await this.shown(screen);
    tap(typeof what === 'string' && !screen ? findByCaption(what) : what);
    await this.run(SETTLE_SECONDS);
  }

  type(path: string, text: string): void {
    this.find<UiInput>(path).text = text;
  }

  /** For boards: bundles with the packages of their names. */
  async loadPackages(...names: string[]): Promise<void> {
    const loading = loadPackages(...names);
    await Promise.all([loading, this.finishLoading()]);
  }

  /** From the login screen to the notices, which open over the choice of servers. */
  async logIn(): Promise<void> {
    this.type('LoginMainModule.m_bottom.m_inputAccount', ACCOUNT.username);
    this.type('LoginMainModule.m_bottom.m_inputPwd', ACCOUNT.password);
    tap('LoginMainModule.m_bottom.m_btnLogin');
    await this.shown(ModuleName.NoticeMainModule);
  }

  /** From the login screen into the game. */
  async enter(): Promise<void> {
    LoginLogic.instance.setAgreePrivacy(true);
    await this.logIn();
    mmodule.disposeModule(ModuleName.NoticeMainModule);
    await this.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await this.until(
      'the way into the game',
      () => LoginLogic.instance.isLoginSucc && !mmodule.isShowByModule(ModuleName.LoadingMainModule),
    );
  }

  /** Closes all that lies over the town, until no more comes. */
  async closeGreetings(): Promise<void> {
    for (let i = 0; i < MOST_GREETINGS; i++) {
      await this.run(SETTLE_SECONDS);
      const greetings = [...mmodule.getModules().values()].filter(
        screen => screen.isShow() && screen.moduleName !== ModuleName.MainSceneModule,
      );
      if (!greetings.length) return;
      for (const screen of greetings) screen.hideImmediately();
    }
    throw new Error('screens keep opening over the town');
  }

  booted(): Promise<void> {
    return this.until('the login screen', () => !MainSceneLoad.view.shown);
  }

  /** Frames of no duration, until all pictures and letters are there and laid out. */
  async finishLoading(): Promise<void> {
    for (let left = TIMEOUT_SECONDS / FRAME; left > 0; left--) {
      engine.frame.step(0);
      if (!engine.assets.counts.loading) return;
      await this.loads.flush();
    }
    throw new Error('loading never ends');
  }

  private step(seconds: number): Promise<void> {
    engine.frame.step(seconds);
    return this.loads.flush();
  }
}
