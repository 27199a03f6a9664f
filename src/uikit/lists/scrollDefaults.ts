/** Default settings of all scroll panes; the framework may change them at start. */
export const scrollDefaults = {
  /** Units to each degree the mouse wheel turns. */
  step: 5,
  /** Units a finger moves before the pane follows it. */
  sensitivity: 5,
  /** Share of the speed that is left after a sixtieth of a second. */
  deceleration: 0.9,

  /** The same as a rate for any length of frame; a glide goes twice as far as the deceleration alone would let it. */
  get drag(): number {
    return (60 * (1 - this.deceleration)) / 2;
  },
};
