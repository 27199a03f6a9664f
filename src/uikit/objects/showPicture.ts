import type { SpriteFrame } from '#src/engine';
import { itemOf } from '../packages/build';
import type { UiObject } from './UiObject';

/**
 * Shows the picture an address names as soon as it is there: inside the call, or later if the object still wants it.
 * A missing one is logged and leaves the picture before it.
 */
export function showPicture(
  object: UiObject & { readonly src: string },
  url: string,
  show: (frame: SpriteFrame | null) => void,
): void {
  if (!url) return show(null);
  const item = itemOf(url, object.parent?.item ?? undefined);
  item?.pkg.picture(item, frame => {
    if (frame && !object.disposed && object.src === url) show(frame);
  });
}
