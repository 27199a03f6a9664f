import type { GameServer } from '#server/core/GameServer';
import { engine } from '#src/engine';
import { ModuleManager, mmodule } from '#src/framework';
import type { GalleryGame } from './GalleryGame';

/** Frames that still count once the screen is open: the replies to its first requests are drawn in them. */
const REPLY_FRAMES = 3;
const REPEATS = 3;

/**
 * Times each opening of one screen: all that the main thread does from the call until the screen is open, filled and
 * drawn, without the server's share.
 */
export class OpeningClock {
  private times: number[] = [];
  private again: (() => void) | null = null;
  private running: { start: number; frames: number; instanceName?: string } | null = null;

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
      this.running = { start: performance.now(), frames: 0, instanceName };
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

  /**
   * Milliseconds of the quickest opening, each time built anew. A screen that can't be opened again has only its first,
   * which includes loading.
   */
  async measure(game: GalleryGame): Promise<number | undefined> {
    for (let i = 0; i < REPEATS; i++) {
      this.again?.();
      await game.run(1.5);
    }
    return this.times.length ? Math.min(...this.times) : undefined;
  }

  private afterFrame(): void {
    const { running } = this;
    if (!running || !mmodule.getManager().isModuleOpened(this.screen, running.instanceName)) return;
    if (++running.frames < REPLY_FRAMES) return;
    engine.painter!.draw();
    this.times.push(performance.now() - running.start);
    this.running = null;
  }

  private unclocked(work: () => void): void {
    const start = performance.now();
    work();
    if (this.running) this.running.start += performance.now() - start;
  }
}
