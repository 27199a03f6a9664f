/** Default settings of all scroll panes; the framework may change them at start. */
export const scrollDefaults = {
  /** Units to each degree the mouse wheel turns. */
  step: 5,
  /** Units a finger moves before the pane follows it. */
  sensitivity: 5,
  /** About the share of its speed that a glide keeps in a thirtieth of a second. */
  deceleration: 0.9,

  /** The same as a rate for any length of frame. */
  get drag(): number {
    return 30 * (1 - this.deceleration);
  },
};
