import type { Skeleton } from '#src/engine';
import type { UiLoader, UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from './SpineUtil';

const EFFECT = 'Ani/KnightEquipUpStarAnim/piaoti_tyfx_sxcg';

/** The heading of a success: the picture makes its entrance inside the effect, which then loops. */
export function playHeading(holder: UiSkeleton, picture: UiLoader): void {
  const fill = (figure: Skeleton) =>
    void (picture.frame && mspineUtil.replaceSlotBySpriteFrame(picture.frame, figure, 'slot1'));
  mspineUtil.setSpine(BundleName.Common, EFFECT, holder, 'start', false, fill, 1, null, false, () => {
    holder.content.onComplete = null;
    holder.loop = true;
    holder.animationName = 'idle';
  });
}
