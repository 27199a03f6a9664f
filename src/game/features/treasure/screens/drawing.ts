// Small things that the treasure screens draw or do alike.
import { type Listeners, mmodule, mstring } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { costColor } from '#src/game/widgets/costColor';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import type { CompTopItemGui } from '#src/gen/gui/Common';
import type { CompPreviewBtnGui, TreasureEquipAttrItemGui } from '#src/gen/gui/TreasureEquip';
import type { UiList, UiLoader, UiObject, UiText } from '#src/uikit';
import { type Meterial, mtreasureEquipConst } from '../TreasureEquipConst';
import { mtreasureEquipEvent } from '../TreasureEquipEvent';
import { TreasureEquipLogic } from '../TreasureEquipLogic';
import { mtreasureEquipProto } from '../TreasureEquipProto';
import { TreasurePavilionLogic } from '../TreasurePavilionLogic';
import { BONUS_COLOR, NOTE_COLOR } from '../treasureTexts';

const { PAVILION } = mtreasureEquipEvent;

export const showPreview = (treasureId: number): void =>
  void mmodule.showGuiModule(ModuleName.TreasurePerviewModule, { treasureId });

/**
 * The button on the way to a gift shop tells that a present waits there. Returns the question for the presents, to be
 * sent at each show and after what earns one.
 */
export function followPresents(listeners: Listeners, button: CompPreviewBtnGui, shopType: number): () => void {
  const redraw = () => setRed(button, TreasurePavilionLogic.instance.hasPresent(shopType));
  listeners.listen(TreasurePavilionLogic.instance, [PAVILION.GIFTS_UPDATE, PAVILION.GIFTS_UPDATE_SINGLE], redraw);
  return () => {
    redraw();
    mtreasureEquipProto.treasureGiftsReq(shopType, mtreasureEquipConst.TREASURE_GIFT_TYPE.PRESENTS);
  };
}

/** The item's picture and the amount, which is red when the player has less. */
export function drawCost(icon: UiLoader, label: UiText, [itemId, num]: Meterial, on: 'paper' | 'ink'): void {
  mitemUtil.setItemIcon(itemId, icon);
  label.text = String(num);
  label.color = costColor(on, BagLogic.instance.checkItemEnough(itemId, num));
}

export function drawTopItem(button: CompTopItemGui, itemId: number): void {
  button.title = mstring.numFormat(BagLogic.instance.getItemNumById(itemId));
  button.icon = itemIconUrl(itemId);
}

/** One label a line; the list becomes as high as they are. The greens of the lines are swapped for the one that reads on the ground. */
export function drawLines<Line extends UiObject>(
  list: UiList<Line>,
  lines: readonly string[],
  on: 'paper' | 'ink',
): void {
  const [from, to] = on === 'paper' ? [BONUS_COLOR, NOTE_COLOR] : [NOTE_COLOR, BONUS_COLOR];
  list.itemRenderer = (i, label) => (label.text = lines[i]!.replaceAll(from, to));
  list.numItems = lines.length;
  list.resizeToFit();
}

/** A treasure's attributes and effects, on paper. */
export function drawSections(list: UiList<TreasureEquipAttrItemGui>, treasureId: number): void {
  const sections = TreasureEquipLogic.instance.getAllEffects(treasureId).filter(({ attr }) => attr.length);
  list.itemRenderer = (i, row) => {
    row.m_title.text = sections[i]!.title;
    drawLines(row.m_listEffect, sections[i]!.attr, 'paper');
    row.height = row.m_listEffect.y * 2 + row.m_listEffect.height;
  };
  list.numItems = sections.length;
}
