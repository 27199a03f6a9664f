// What the item panels share: the head, the description, the fitted height, the price cell.
import { type Listeners, mlang, mmodule, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { BagRewardItemGui } from '#src/gen/gui/Bag';
import type { UiList, UiObject, UiRichText, UiText } from '#src/uikit';
import { type ItemDetailData, type ItemExtData, mbagConst } from '../BagConst';
import { BagItemLogic } from '../BagItemLogic';
import { BagLogic } from '../BagLogic';
import { followGoods } from '../followGoods';

const MARGIN = 40;
const GAP = 18;
/** The room below the paper for the hint that a tap closes the panel. */
const HINT_HEIGHT = 50;
/** With the line above the description. */
const TEXT_PADDING = 74;
const LEAST_DESC_HEIGHT = 104;

interface ItemHead {
  m_item: CompBtnItemExt;
  m_lblName: UiText;
  m_lblType: UiText;
  m_lblHas: UiRichText;
}

export const isBuying = ({ type }: ItemDetailData): boolean => type === mbagConst.BAG_TYPE.STORE;

/** The opener's count; without one the count owned, which is written back. */
export const heldCount = (data: Pick<ItemDetailData, 'itemId' | 'num'>): number =>
  (data.num ??= BagLogic.instance.getItemNumById(data.itemId));

export interface ItemPanel {
  listeners: Listeners;
  moduleData: ItemDetailData;
  module: { hide(): void };
}

/** `redraw` runs when the count owned is no longer what the panel tells. It closes with the last of a stack. */
export function followHeldCount(panel: ItemPanel, redraw: () => void): void {
  followGoods(panel, () => {
    const { itemId, uuid, num } = panel.moduleData;
    if (isBuying(panel.moduleData)) return;
    const bag = BagLogic.instance;
    const held = uuid ? (bag.getItemInfoByUuid(uuid)?.num ?? 0) : bag.getItemNumById(itemId);
    if (held === num) return;
    panel.moduleData.num = held;
    if (uuid && !held) panel.module.hide();
    else redraw();
  });
}

export function drawHead(head: ItemHead, cfg: Row<'item'>, has: number | string, extData?: ItemExtData): void {
  head.m_item.closeItemPreview();
  head.m_item.touchable = false;
  mitemUtil.setItemInfo(head.m_item, cfg.ItemID, 0, false, true, extData);
  head.m_lblName.text = cfg.ItemName;
  head.m_lblType.text = cfg.ItemTypeName;
  head.m_lblHas.text = mstring.replaceString(mlang.text('BAG').DETAIL.HAS, has);
}

interface ItemWords {
  m_lblUse: UiText;
  m_richCtx: UiRichText;
}

export const useText = ({ UseDescribe }: Row<'item'>): string => `用途:${UseDescribe}`;

/** Tells what the item is for and describes it, and fits the group around both. */
export function drawDescription(group: UiObject, words: ItemWords, cfg: Row<'item'>, extraHeight = 0): void {
  const { m_lblUse, m_richCtx } = words;
  m_lblUse.text = useText(cfg);
  m_richCtx.text = cfg.ItemDesc;
  group.height = Math.max(LEAST_DESC_HEIGHT, m_richCtx.textHeight + TEXT_PADDING + extraHeight);
}

/** Stacks the parts from the top of the sheet and fits the sheet. `foot` hangs on its lower edge, with the button `yes`. */
export function stackSheet(
  sheet: UiObject,
  parts: readonly UiObject[],
  foot: UiObject | null = null,
  yes = foot ?? sheet,
): void {
  const content = parts.reduce((sum, part) => sum + part.height + GAP, 0) + (foot?.height ?? -GAP);
  const height = content + 2 * MARGIN + HINT_HEIGHT;
  if (foot) muiUtil.placeQuestion(sheet, yes, height);
  else muiUtil.popCenterNodeMiddle(sheet, height);
  let y = sheet.y + MARGIN;
  for (const part of parts) {
    part.y = y;
    y += part.height + GAP;
  }
}

/** Resizes the sheet, with which the list stretches, until the list shows all its rows or is `most` high. */
export function fitSheetToList<Cell extends UiObject>(
  sheet: UiObject,
  list: UiList<Cell>,
  most: number,
  least = 0,
): void {
  const height = Math.max(least, Math.min(most, list.scrollPane.contentHeight));
  muiUtil.popCenterNodeMiddle(sheet, sheet.height + height - list.height);
}

export const countText = (count: number, most: number): string =>
  mstring.replaceString(mlang.text('BAG').DETAIL.PRO, count, most);

export function rewardItemRender(cell: BagRewardItemGui, { itemId, num }: ItemNum): void {
  mitemUtil.setItemIcon(itemId, cell.m_icon1);
  cell.m_knightLabel.text = mstring.numFormat(num);
}

/** Whatever the item's button labels say, and in the one shared panel. */
export function showSources(itemId: number, num: number): void {
  const source = BagItemLogic.instance.getSource(itemId);
  mmodule.showGuiModule(ModuleName.BagItemSourceModule, { itemId, num, source });
}
