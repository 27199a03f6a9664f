import type { Skeleton } from '#src/engine';
import type { UiLoader, UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from './SpineUtil';

const EFFECT = 'Ani/KnightEquipUpStarAnim/piaoti_tyfx_sxcg';

/** The heading of a success: the picture makes its entrance inside the effect, which then loops. */
export function playHeading(holder: UiSkeleton, picture: UiLoader): void {
  const fill = (figure: Skeleton) =>
    void (picture.frame && mspineUtil.replaceSlotBySpriteFrame(picture.frame, figure, 'slot1'));
  playThenIdle(BundleName.Common, EFFECT, holder, fill);
}

/** Plays an effect's `start` once, then loops its `idle`. */
export function playThenIdle(
  bundle: string,
  path: string,
  holder: UiSkeleton,
  onLoaded?: (figure: Skeleton) => void,
): void {
  // Taken before the effect sizes the holder, which its relations would answer by moving it.
  holder.srcPos ??= { x: holder.x, y: holder.y };
  mspineUtil.setSpine(bundle, path, holder, 'start', false, onLoaded, 1, null, false, () => {
    holder.content.onComplete = null;
    holder.loop = true;
    holder.animationName = 'idle';
  });
}
