import type { HandClock } from '#server/core/Clock';
import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import { ModuleName } from '#src/game/config/ModuleName';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { FRAME, GameControls } from '#test/GameControls';
import { loadPackages } from '#test/loadPackages';
import { tap } from '#test/touch';
import { ACCOUNT } from './GalleryEntry';
import type { OpeningClock } from './OpeningClock';
import type { OrderedLoads } from './OrderedLoads';

/** Loading that takes more rounds than this never ends. */
const MOST_ROUNDS = 600;

/** What an entry plays with. Time moves only inside these calls, and nothing is drawn meanwhile. */
export class GalleryGame extends GameControls {
  constructor(
    readonly server: GameServer,
    /** The player as the server knows him. */
    readonly player: Player,
    private clock: HandClock,
    private loads: OrderedLoads,
    /** Only for the bench. */
    readonly openings?: OpeningClock,
  ) {
    super();
  }

  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) {
      this.clock.advance(FRAME);
      engine.frame.step(FRAME);
      await this.loads.flush();
    }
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

  booted(): Promise<void> {
    return this.until('the login screen', () => !MainSceneLoad.view.shown);
  }

  /** Frames of no duration, until all pictures and letters are there and laid out. */
  async finishLoading(): Promise<void> {
    for (let left = MOST_ROUNDS; left > 0; left--) {
      engine.frame.step(0);
      if (!engine.assets.counts.loading) return;
      await this.loads.flush();
    }
    throw new Error('loading never ends');
  }

  protected failure(what: string): Error {
    return new Error(`${what}; showing: ${this.screens.join(', ')}`);
  }
}
