import type { GameServer } from '#server/core/GameServer';
import { engine } from '#src/engine';
import { ModuleManager, mmodule } from '#src/framework';
import { mark } from '../pages/bench/marks';
import type { GalleryGame } from './GalleryGame';

/** Frames that still count once the screen is open: the replies to its first requests are drawn in them. */
const REPLY_FRAMES = 3;
const REPEATS = 3;
const LIMIT_MS = 100;

/**
 * Measures each opening of one screen for the bench: all that the main thread does from the call until the screen is
 * open, filled and drawn, without the server's share.
 */
export class OpeningClock {
  private again: (() => void) | null = null;
  private running: { frames: number; instanceName?: string } | null = null;

  constructor(
    private screen: string,
    server: GameServer,
  ) {
    const manager = ModuleManager.prototype;
    const { showGuiModule } = manager;
    manager.showGuiModule = (name, data, layer, isNew) => {
      const show = () => showGuiModule.call(mmodule.getManager(), name, data as never, layer, isNew);
      if (name !== screen) return show();
      const instanceName = data?.instanceName;
      this.again = () => {
        mmodule.getManager().disposeModule(screen, instanceName);
        manager.showGuiModule(name, data, layer, isNew);
      };
      this.running = { frames: 0, instanceName };
      mark('start', { name: `opening ${screen}`, limit: LIMIT_MS });
      show();
    };
    const step = engine.frame.step.bind(engine.frame);
    engine.frame.step = dt => {
      step(dt);
      this.afterFrame();
    };
    const open = server.open.bind(server);
    server.open = line => {
      const client = open(line);
      return { ...client, receive: bytes => this.unclocked(() => client.receive(bytes)) };
    };
  }

  /** The first opening includes loading, so it is followed by others, each time with the screen built anew. */
  async repeat(game: GalleryGame): Promise<void> {
    for (let i = 0; i < REPEATS; i++) {
      this.again?.();
      await game.run(1.5);
    }
  }

  private afterFrame(): void {
    const { running } = this;
    if (!running || !mmodule.getManager().isModuleOpened(this.screen, running.instanceName)) return;
    if (++running.frames < REPLY_FRAMES) return;
    engine.painter!.draw();
    mark('stop', { times: 1 });
    this.running = null;
  }

  private unclocked(work: () => void): void {
    if (!this.running) return work();
    mark('pause', null);
    work();
    mark('resume', null);
  }
}
