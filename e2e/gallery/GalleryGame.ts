import type { HandClock } from '#server/core/Clock';
import type { GameServer } from '#server/core/GameServer';
import { engine } from '#src/engine';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import { FRAME } from '#test/GameControls';
import { loadPackages } from '#test/loadPackages';
import { ServedGame } from '#test/ServedGame';
import { ACCOUNT } from './GalleryEntry';
import type { OpeningClock } from './OpeningClock';
import type { OrderedLoads } from './OrderedLoads';

/** Loading that takes more rounds than this never ends. */
const MOST_ROUNDS = 600;

/** The game in the gallery's page. Time moves only inside these calls, and nothing is drawn meanwhile. */
export class GalleryGame extends ServedGame {
  override account = ACCOUNT.username;

  constructor(
    readonly server: GameServer,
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
