import { Emitter } from './Emitter';
import type { Rect, Size } from './math';

/** Windows wider than this show the whole design with bars at the sides. */
const WIDEST = 640 / 1100;

const checkIsPad = (width: number, height: number): boolean => width / height > WIDEST;

/**
 * The window and the stage on it. The stage always has the design's width; on tall screens it is higher than the
 * design. Fires `resize`.
 */
export class Screen extends Emitter {
  design: Size = { width: 750, height: 1334 };
  /** The stage in design units. */
  size: Size = { ...this.design };
  /** The window in CSS pixels. */
  frame: Size = { ...this.design };
  pixelRatio = 1;
  /** Window pixels to a design unit, and where the stage's lower left corner lies in the window. */
  scale = 1;
  left = 0;
  bottom = 0;
  /** The area clear of notches and system bars, in design units from the lower left corner of the stage. */
  safeArea: Rect = { x: 0, y: 0, ...this.design };

  /** Insets are in CSS pixels. */
  resize(width: number, height: number, pixelRatio = 1, insets = { top: 0, right: 0, bottom: 0, left: 0 }): void {
    if (width <= 0 || height <= 0) return; // a minimised window
    const { design } = this;
    const wide = checkIsPad(width, height);
    const across = width / design.width;
    this.scale = wide ? Math.min(across, height / design.height) : across;
    this.size = wide ? { ...design } : { width: design.width, height: height / this.scale };
    this.frame = { width, height };
    this.pixelRatio = pixelRatio;
    this.left = (width - this.size.width * this.scale) / 2;
    this.bottom = (height - this.size.height * this.scale) / 2;
    const x = Math.max(0, insets.left - this.left) / this.scale;
    const y = Math.max(0, insets.bottom - this.bottom) / this.scale;
    const right = Math.max(0, insets.right - this.left) / this.scale;
    const top = Math.max(0, insets.top - this.bottom) / this.scale;
    this.safeArea = { x, y, width: this.size.width - x - right, height: this.size.height - y - top };
    this.emit('resize');
  }

  /** From window pixels, y downward, to the stage, y upward. */
  toStage(x: number, y: number): { x: number; y: number } {
    return { x: (x - this.left) / this.scale, y: (this.frame.height - y - this.bottom) / this.scale };
  }
}
