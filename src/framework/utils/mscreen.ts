import { engine, type Point, type Size } from '#src/engine';
import { UiRoot } from '#src/uikit';
import { JTimer } from '../core/FSingleBase';
import { mtrace } from '../log/mtrace';

/** The largest top inset that is applied, even if the notch is taller. */
const MOST_INSET = 50;

let shaking: JTimer | null = null;

const either = (reach: number): number => Math.round((Math.random() * 2 - 1) * reach);

/** Sizes of the stage, in design units. */
export const mscreen = {
  get stageSize(): Size {
    return engine.screen.size;
  },
  get designSize(): Size {
    return engine.screen.design;
  },

  /** By how much the stage is larger than the design. */
  getAdaptationSize(): Size {
    const { size, design } = engine.screen;
    return { width: size.width - design.width, height: size.height - design.height };
  },

  /** The height of the top inset, such as a notch. */
  get topInset(): number {
    const { size, safeArea } = engine.screen;
    return Math.min(size.height - safeArea.y - safeArea.height, MOST_INSET);
  },

  onWinSizeChange(): void {
    const { size, design, frame, pixelRatio, scale } = engine.screen;
    mtrace.log('winSize===============>WH', size, design, frame, pixelRatio, scale);
  },

  /** Shakes the whole screen, by a new random offset in every frame. */
  shakeScreen(seconds: number, onDone?: () => void, amplitude: Point = { x: 15, y: 15 }): void {
    this.removeShakeFramer();
    const { node } = UiRoot.inst;
    let time = 0;
    const shake = (dt: number) => {
      time += dt;
      if (time < seconds) return node.setPosition(either(amplitude.x), engine.screen.size.height + either(amplitude.y));
      this.removeShakeFramer();
      onDone?.();
    };
    shaking = JTimer.schedule(node, 0, shake);
  },

  removeShakeFramer(): void {
    shaking?.stop();
    shaking = null;
    if (UiRoot.exists) UiRoot.inst.restore();
  },
};
