import type { ChildProps } from './PackageData';
import { UiObject } from './UiObject';

/** A picture of the layout. */
export class UiImage extends UiObject {
  /** Address of the picture in a package. */
  src = '';

  override applyProps(p: ChildProps): void {
    if (p.src !== undefined) this.src = p.src;
    super.applyProps(p);
  }
}
