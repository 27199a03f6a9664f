/*
 * Small drawing helpers shared by the earning panels, so that rates and treasures look the same in
 * each. They keep no state and write straight into the cell they are given.
 */
import { mlang, mstring } from '#src/framework';
import type { WorldBuffIconGui } from '#src/gen/gui/World';
import type { BuildEarnProfiInfo } from '#src/gen/messages';
import type { UiLabel } from '#src/uikit';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { TreasureEquipCfg } from '#src/game/features/treasure/TreasureEquipCfg';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';

/**
 * The template is fetched at each call and not once at load, so a later draw can use another
 * language.
 */
export const rateText = (speed: number): string => mstring.replaceString(mlang.text('WORLD').UNIT_HOUR, speed);

/** What is earned, and how much of it in an hour. */
export function drawRate(label: UiLabel, { itemId, speed }: BuildEarnProfiInfo): void {
  label.icon = itemIconUrl(itemId);
  label.title = rateText(speed);
}

/** Gives the treasure's name. */
export function drawTreasure(cell: WorldBuffIconGui, treasureId: number): string {
  // An unknown id gives an empty name and no icon instead of an error.
  const treasure = TreasureEquipCfg.getBaseConfig(treasureId);
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, treasure?.Icon, cell.m_imgIcon);
  return treasure?.TreasureName ?? '';
}
