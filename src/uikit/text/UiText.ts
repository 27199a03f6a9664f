/*
 * Draws plain text with a label on the object's own node, so a size change of that node is passed
 * on to the box where the fit follows the text.
 */
import { SDFLabel, type VerticalAlign } from '#src/engine';
import type { ChildData } from '../packages/PackageData';
import { UiTextBox } from './UiTextBox';

/** Text of one colour. */
export class UiText extends UiTextBox {
  readonly label = this.node.addComponent(SDFLabel);

  #cut = 0;

  constructor() {
    super();
    this.fontSize = 24;
    this.node.on('size', this.followLabel, this);
  }

  get valign(): VerticalAlign {
    return this.label.verticalAlign;
  }
  set valign(value: VerticalAlign) {
    this.label.verticalAlign = value;
  }

  get textHeight(): number {
    return this.label.textHeight;
  }

  override setupChild(data: ChildData): void {
    this.label.spacingX = data.font?.space ?? 0;
    this.#cut = data.font?.cut ?? 0;
    super.setupChild(data);
  }

  protected override onEnable(): void {
    super.onEnable();
    // Divided by the surrounding scale so that the cut holds for the size as shown: 10 under a
    // scale of 0.5 becomes 20.
    if (this.#cut) this.label.cutBelow = this.#cut / this.scaleAround;
  }

  protected onFit(): void {
    const { label, fit } = this;
    // Fits that do not follow the text, such as 'one' and 'box', keep the box and shrink the
    // letters instead.
    label.overflow = fit === 'both' ? 'none' : fit === 'height' ? 'height' : 'shrink';
    label.enableWrapText = fit === 'box' || fit === 'height';
  }

  private followLabel(): void {
    const { width, height } = this.node;
    // Equal sizes are skipped, so a size event caused by setSize itself goes no further.
    if (this.follows && (width !== this.boxWidth || height !== this.boxHeight)) this.setSize(width, height);
  }
}
