/*
 * Sets the node's clip when the component starts running, and again whenever the node's size or
 * anchor changes.
 */
import { Component } from './Component';

/** Shows the node's children only within its own rectangle. */
export class ClipBox extends Component {
  override onEnable(): void {
    this.onRect();
  }

  override onDisable(): void {
    // Hiding the node also leads here, but `enabled` is then still true and the clip stays.
    if (this.node.isValid && !this.enabled) this.node.setClip(null);
  }

  override onRect(): void {
    const { width, height, anchorX, anchorY } = this.node;
    if (this.enabled) this.node.setClip({ x: -anchorX * width, y: -anchorY * height, width, height });
  }

  override onDestroy(): void {
    if (this.node.isValid) this.node.setClip(null);
  }
}
