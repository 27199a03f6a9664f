import { Component } from '../Component';
import { engine } from '../engine';

/** Visible items that wait for layout at the end of the frame, or for their font. */
const pending = new Set<LateLayout>();

/** What has to follow a frame's layouts, and precede its drawing. */
export const afterLayout = new Set<() => void>();

function layoutPending(): void {
  for (const one of pending) one.forceLayout();
  for (const next of afterLayout) next();
}

/**
 * Something that is laid out anew after changes: at the end of the frame while it is shown, else when it is shown
 * again, and at once when anybody calls `forceLayout`.
 */
export abstract class LateLayout extends Component {
  protected laying = false;
  protected dirty = true;

  /** Returns false if the layout must wait, as for a font. */
  protected abstract layout(): boolean;

  /** Lays it out now, if anything has changed. */
  forceLayout(): void {
    if (!this.dirty || this.laying) return;
    this.laying = true;
    this.dirty = false; // a size listener may change the text again
    try {
      if (!this.layout()) this.dirty = true;
    } finally {
      this.laying = false;
      if (!this.dirty) pending.delete(this);
    }
  }

  changed(): void {
    this.dirty = true;
    if (this.running) this.wait();
  }

  override onEnable(): void {
    if (this.dirty) this.wait();
  }

  override onDisable(): void {
    pending.delete(this);
  }

  private wait(): void {
    pending.add(this);
    engine.frame.late.add(layoutPending);
  }
}
