import type { GameServer } from '#server/core/GameServer';
import { engine } from '#src/engine';
import { ModuleManager, mmodule } from '#src/framework';
import { FRAME } from '#test/GameControls';
import { mark } from '../pages/bench/marks';
import type { GalleryGame } from './GalleryGame';

/** Frames that still count once the screen is open: the replies to its first requests are drawn in them. */
const REPLY_FRAMES = 3;
const REPEATS = 3;
/** A screen that has not opened by then cannot be opened again. */
const MOST_FRAMES = 45;
const LIMIT_MS = 100;

/**
 * Measures for the bench how screens open: all that the main thread does from the call until a screen is open, filled
 * and drawn, without the server's share.
 */
export class OpeningClock {
  private screen = '';
  private measured = false;
  private again: (() => void) | null = null;
  private running: { frames: number; instanceName?: string } | null = null;

  constructor(server: GameServer) {
    const manager = ModuleManager.prototype;
    const { showGuiModule } = manager;
    manager.showGuiModule = (name, data, layer, isNew) => {
      const show = () => showGuiModule.call(mmodule.getManager(), name, data as never, layer, isNew);
      if (name !== this.screen) return show();
      const instanceName = data?.instanceName;
      this.again = () => {
        mmodule.getManager().disposeModule(name, instanceName);
        manager.showGuiModule(name, data, layer, isNew);
      };
      this.running = { frames: 0, instanceName };
      mark('start', { name: `opening ${name}`, limit: LIMIT_MS });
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

  /** From now on, openings of this screen count. */
  watch(screen: string): void {
    this.screen = screen;
    this.again = this.running = null;
    this.measured = false;
  }

  /** The first opening includes loading, so it is followed by others, each time with the screen built anew. */
  async repeat(game: GalleryGame): Promise<void> {
    for (let i = 0; i < REPEATS; i++) {
      this.again?.();
      for (let frames = 0; this.running && frames < MOST_FRAMES; frames++) await game.run(FRAME);
    }
    if (this.screen && !this.measured) throw new Error(`the opening of ${this.screen} was not measured`);
    this.watch('');
  }

  private afterFrame(): void {
    const { running } = this;
    if (!running || !mmodule.getManager().isModuleOpened(this.screen, running.instanceName)) return;
    if (++running.frames < REPLY_FRAMES) return;
    engine.painter!.draw();
    mark('stop', { name: `opening ${this.screen}`, times: 1 });
    this.measured = true;
    this.running = null;
  }

  private unclocked(work: () => void): void {
    mark('pause', null);
    work();
    mark('resume', null);
  }
}
