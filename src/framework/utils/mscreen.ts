import { engine, type Size } from '../../engine';
import { mtrace } from '../log/mtrace';

/** A notch may cover more, but no more than this is given up. */
const MOST_INSET = 50;

/** Sizes of the window and the stage, in design units. */
export const mscreen = {
  stageSize: { ...engine.screen.size } as Size,
  designSize: { ...engine.screen.design } as Size,

  /** Reads the sizes anew. */
  onWinSizeChange(): void {
    const { size, design, frame, pixelRatio, scale } = engine.screen;
    this.stageSize = { ...size };
    this.designSize = { ...design };
    mtrace.log('winSize===============>WH', size, design, frame, pixelRatio, scale);
  },

  /** By how much the stage is larger than the design. */
  getAdaptationSize(): Size {
    return { width: this.stageSize.width - this.designSize.width, height: this.stageSize.height - this.designSize.height };
  },

  /** Height of what covers the upper edge. */
  get topInset(): number {
    const { size, safeArea } = engine.screen;
    return Math.min(size.height - safeArea.y - safeArea.height, MOST_INSET);
  },
};
