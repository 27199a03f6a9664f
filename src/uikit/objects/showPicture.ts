import type { SpriteFrame } from '#src/engine';
import { itemOf } from '../packages/build';
import type { UiObject } from './UiObject';

type Show = (frame: SpriteFrame | null) => void;

/** While a picture is late its place is empty; one that is missing leaves `before`. */
export function fillPlace(before: SpriteFrame | null, load: (done: Show) => void, show: Show): void {
  let isLate = false;
  let isThere = false;
  load(frame => {
    isThere = true;
    if (frame || isLate) show(frame ?? before);
  });
  if (isThere) return;
  isLate = true;
  show(null);
}

/** Shows the picture an address names: inside the call where it is there, or later if the object still wants it. */
export function showPicture(
  object: UiObject & { readonly src: string },
  url: string,
  before: SpriteFrame | null,
  show: Show,
): void {
  if (!url) return show(null);
  const item = itemOf(url, object.parent?.item ?? undefined);
  if (!item) return;
  fillPlace(
    before,
    done => item.pkg.picture(item, done),
    frame => {
      if (!object.disposed && object.src === url) show(frame);
    },
  );
}
