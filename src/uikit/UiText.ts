import { SDFLabel } from '../engine/text/SDFLabel';
import type { ChildProps } from './PackageData';
import { UiObject } from './UiObject';

/** Text of one colour. */
export class UiText extends UiObject {
  readonly label = this.node.addComponent(SDFLabel);

  override get text(): string {
    return this.label.string;
  }
  override set text(value: string) {
    this.label.string = value;
  }

  override applyProps(p: ChildProps): void {
    super.applyProps(p);
    if (p.text !== undefined) this.text = p.text;
  }

  override readProps(): ChildProps {
    return { ...super.readProps(), text: this.text };
  }
}
