// Small things that the screens of equipment and jade draw alike.
import type { Skeleton } from '#src/engine';
import { BundleName } from '#src/game/config/BundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { UiLoader, UiSkeleton } from '#src/uikit';

/** The attribute's id first and its value last; some tables keep them as texts. */
type Entry = readonly (number | string)[];

const TITLE_EFFECT = 'Ani/KnightEquipUpStarAnim/piaoti_tyfx_sxcg';
const LIGHT_EFFECT = 'Equip/Progress/qianghuan_jingdutiao';

export const yesNo = (flag: unknown): 'yes' | 'no' => (flag ? 'yes' : 'no');
export const attrName = (id: number): string => RoleCfg.getRoleFightPower(id)?.PropertyName ?? '';
export const attrValue = (id: number, value: number): string => RoleCfg.getRoleFightPowerPropertyShowText(id, value);

/** Ids and values, without the fight value. */
export const listedAttrs = (entries: readonly Entry[] | null | undefined): [id: number, value: number][] =>
  (entries ?? [])
    .map((entry): [number, number] => [Number(entry[0]), Number(entry.at(-1))])
    .filter(([id]) => id !== mknightConst.ATTR_ID.FIGHT);

/** The heading of a success: the picture makes its entrance inside the effect, which then loops. */
export function playTitle(holder: UiSkeleton, picture: UiLoader): void {
  const fill = (figure: Skeleton) =>
    void (picture.frame && mspineUtil.replaceSlotBySpriteFrame(picture.frame, figure, 'slot1'));
  mspineUtil.setSpine(BundleName.Common, TITLE_EFFECT, holder, 'start', false, fill, 1, null, false, () => {
    holder.content.onComplete = null;
    holder.loop = true;
    holder.animationName = 'idle';
  });
}

/** The gleam that runs along a bar. Without `play` it is only loaded. */
export function setLight(holder: UiSkeleton, play: boolean): void {
  mspineUtil.setSpine(BundleName.Animation, LIGHT_EFFECT, holder, play ? 'jingdutiao' : null, false);
}
