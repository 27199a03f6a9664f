// Small things that the screens of equipment and jade draw alike.
import { BundleName } from '#src/game/config/BundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { UiSkeleton } from '#src/uikit';

/** The attribute's id first and its value last; some tables keep them as texts. */
type Entry = readonly (number | string)[];

const LIGHT_EFFECT = 'Equip/Progress/qianghuan_jingdutiao';

/** Ids and values, without the fight value. */
export const listedAttrs = (entries: readonly Entry[] | null | undefined): [id: number, value: number][] =>
  (entries ?? [])
    .map((entry): [number, number] => [Number(entry[0]), Number(entry.at(-1))])
    .filter(([id]) => id !== mknightConst.ATTR_ID.FIGHT);

/** The gleam that runs along a bar. Without `play` it is only loaded. */
export function setLight(holder: UiSkeleton, play: boolean): void {
  mspineUtil.setSpine(BundleName.Animation, LIGHT_EFFECT, holder, play ? 'jingdutiao' : null, false);
}
