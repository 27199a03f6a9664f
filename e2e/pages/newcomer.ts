// The game with a new player who decides in the page and taps with the browser's mouse. Game time moves only while
// that player waits, so a busy machine changes nothing but the duration.
import { engine, type Point } from '#src/engine';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { GameControls } from '#test/GameControls';
import { goToTown, tapUntil } from '#test/newcomer';
import { finger } from '#test/touch';
import './game';

/** In pixels of the page. */
export type MouseAct = { kind: 'down' | 'move' | 'click'; x: number; y: number } | { kind: 'up' };

/** Given by the journey: moves the mouse, and returns when no file is on its way. */
declare function act(acts: MouseAct[]): Promise<void>;

const STEP = 0.1;
const MOST_LOOKS = 10;
/** Seconds of game time between two looks at the network. */
const STRIDE = 0.5;

export class NewcomerPage extends GameControls {
  private acts: MouseAct[] = [];
  /** The screens of the last picture. Drawing without a graphics card is slow, so only a change of them is drawn. */
  private drawn = '';

  /** Takes over finger and clock. */
  begin(): void {
    const inPage = ({ x, y }: Point) => ({ x: x * engine.screen.scale, y: y * engine.screen.scale });
    finger.down = at => void this.acts.push({ kind: 'down', ...inPage(at) });
    finger.move = at => void this.acts.push({ kind: 'move', ...inPage(at) });
    finger.up = () => {
      const last = this.acts.at(-1);
      if (last?.kind === 'down') last.kind = 'click';
      else this.acts.push({ kind: 'up' });
    };
    const tick = engine.tick.bind(engine);
    engine.tick = () => {};
    this.draw = () => tick(0);
  }

  draw = (): void => {};

  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > 1e-3; left -= STRIDE) {
      await act(this.acts.splice(0));
      for (let rest = Math.min(left, STRIDE); rest > 1e-3; rest -= STEP) engine.frame.step(Math.min(rest, STEP));
    }
    if (this.screens.join() !== this.drawn) this.draw();
    this.drawn = this.screens.join();
  }

  protected failure(what: string): Error {
    return new Error(`${what}\nshowing: ${this.screens.join(', ')}`);
  }

  walkToScreen(screen: string): Promise<void> {
    return this.walk(() => tapUntil(this, () => this.screens.includes(screen)));
  }
  walkPast(node: number): Promise<void> {
    const at = () => TravelLogic.instance.mazeData.traveId;
    return this.walk(async () => {
      for (let next = at() + 1; at() <= node; next++) await tapUntil(this, () => at() >= next);
    });
  }
  goToTown(): Promise<void> {
    return this.walk(() => goToTown(this));
  }

  /** A late file or reply may cover or remove what was about to be tapped: then the player looks again. */
  private async walk(way: () => Promise<void>): Promise<void> {
    for (let looks = 1; ; looks++) {
      try {
        return await way();
      } catch (error) {
        if (looks === MOST_LOOKS || (error as Error).message.startsWith('stuck on')) throw error;
      }
    }
  }
}

Object.assign(window, { newcomer: new NewcomerPage() });
