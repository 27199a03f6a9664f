import { type UiComponent, UiLoader } from '#src/uikit';
import { mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import { showIcon } from './PersonalUtil';

const { EQUIP_QUELITY_INDEXICON, EQUIP_QUELITY_ICON } = mknightEquipConst;
const STARS = 5;
const GREY = 1;

/** Colours of a row's five stars, the first ones already in the next colour. */
const colors = (tier: number, ahead: number): number[] =>
  Array.from({ length: STARS }, (_, i) => (i < ahead ? tier : tier - 1));

/**
 * Draws a star count into a row of five stars, and what one star more would look like into another row. Gives the
 * colours of both. `leading`: the row's first child is no star. `hideGrey`: stars that are not there yet are not seen.
 */
export function drawStars(
  count: number,
  row?: UiComponent | null,
  nextRow?: UiComponent | null,
  leading = false,
  hideGrey = false,
): { lostStarArr: number[]; nextStarArr: number[] } {
  const found = Object.entries(EQUIP_QUELITY_INDEXICON).find(([, [from, to]]) => count >= from && count <= to);
  if (!found) return { lostStarArr: [], nextStarArr: [] };
  const tier = Number(found[0]);
  const lostStarArr = colors(tier, count % STARS);
  const nextStarArr = colors(tier, STARS - (found[1][1] - count));
  row?.children.forEach((star, i) => {
    const place = leading ? i : i + 1;
    if (star.name !== `starIcon_${place}` || !(star instanceof UiLoader)) return;
    const color = lostStarArr[place - 1]!;
    star.visible = !hideGrey || color !== GREY;
    show(star, color);
    const next = nextRow?.getChildAt(i);
    if (next instanceof UiLoader) show(next, nextStarArr[place - 1]!);
  });
  return { lostStarArr, nextStarArr };
}

/** There is no colour above red. */
function show(star: UiLoader, color: number): void {
  showIcon(EQUIP_QUELITY_ICON[color] ?? EQUIP_QUELITY_ICON[7], star);
}
