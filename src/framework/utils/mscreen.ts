import { engine, type Size } from '../../engine';
import { mtrace } from '../log/mtrace';

/** A notch may cover more, but no more than this is given up. */
const MOST_INSET = 50;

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

  /** Height of what covers the upper edge. */
  get topInset(): number {
    const { size, safeArea } = engine.screen;
    return Math.min(size.height - safeArea.y - safeArea.height, MOST_INSET);
  },

  onWinSizeChange(): void {
    const { size, design, frame, pixelRatio, scale } = engine.screen;
    mtrace.log('winSize===============>WH', size, design, frame, pixelRatio, scale);
  },
};
