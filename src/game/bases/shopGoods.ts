// The cell and the buy dialog of goods, for every shop.
import { Color } from '#src/engine';
import { mmodule, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { StoreItemGui } from '#src/gen/gui/Store';
import type { UiText } from '#src/uikit';
import type { StoreItemData } from '#src/game/features/store/StoreType';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { yesNo } from '#src/game/widgets/yesNo';

const { PROP_TYPE, BAG_TYPE } = mbagConst;
/**
 * Colours of the remaining count: black while something is left, red at 0.
 */
const LEFT_COLOR = { SOME: Color.hex('#000000'), NONE: Color.hex('#ff0000') };

/** What the rows of all shop tables have. */
type Goods = Pick<Row<'shop'>, 'ShopID' | 'ItemNum' | 'Coin' | 'Price' | 'Limit_Num' | 'Discount' | 'Mark'>;
type DiscountedCell = Pick<StoreItemGui, 'm_discount' | 'm_btnItem'>;
/** A row with the player's state. */
type StockedGoods = Goods & Pick<StoreItemData, 'currentNumber' | 'itemStatus'>;

/**
 * A price of 0 is written as free, not as a number.
 */
export const priceText = ({ Price }: Goods): string => (Price ? mstring.numFormat(Price) : '免费');

/**
 * An exact balance is enough: with 100 held, a price of 100 is white and 101 is red. The currency
 * is the row's own `Coin`, not a fixed one.
 */
export const priceColor = ({ Coin, Price }: Goods): 'white' | 'red' =>
  BagLogic.instance.getPayableNum(Coin) >= Price ? 'white' : 'red';

/** The badge lies on the corner in which equipment names its stage. */
export function drawDiscount(cell: DiscountedCell, { Discount }: Goods): void {
  // Badge and stage label exclude each other. Both are set on each draw, so a cell that showed a
  // discount before gets its stage label back for goods without one.
  cell.m_discount.visible = !!Discount;
  cell.m_discount.m_discountLabel.text = Discount;
  cell.m_btnItem.m_btnItem.m_equipStage.visible = !Discount;
}

/** In the colour of its quality. */
export function drawItemName(label: UiText, itemId: number): void {
  const item = ItemCfg.getItemCfgById(itemId);
  // An unknown item leaves the label's text and colour as they were.
  if (!item) return;
  label.text = item.ItemName;
  label.color = mcommonConst.QUALITY_COLOR[item.ItemQuality]!;
}

export function drawGoods(cell: StoreItemGui, goods: StockedGoods): void {
  // `ItemNum` is a pair of item id and count. An empty one gives id 0 and no count.
  const [itemId = 0, count] = goods.ItemNum;
  const price = cell.m_compPrice.m_compTxt;
  drawDiscount(cell, goods);
  drawItemName(cell.m_lblName, itemId);
  // A limit of 0 means no limit and gives the 'no' page; the two counts below are written in
  // either case.
  cell.m_payNum.selectedPage = yesNo(goods.Limit_Num);
  cell.m_maxLabel.text = String(goods.Limit_Num);
  cell.m_currentLabel.text = String(goods.currentNumber);
  cell.m_currentLabel.color = goods.currentNumber ? LEFT_COLOR.SOME : LEFT_COLOR.NONE;
  // A preview left open by the cell's previous goods is closed before the new item is drawn.
  cell.m_btnItem.m_btnItem.closeItemPreview();
  mitemUtil.updateItemInfo(cell.m_btnItem, itemId, count, goods.ShopID, undefined, true);
  price.title = priceText(goods);
  price.icon = itemIconUrl(goods.Coin);
  price.m_ctrlColor.selectedPage = priceColor(goods);
  // The status is itself the page name, so a new status needs a page of that name in the cell.
  cell.m_inQueue.selectedPage = goods.itemStatus;
  // Unlike the status, the mark is a page number.
  cell.m_mark.selectedIndex = goods.Mark;
}

/** Opens the item's detail panel as a buy dialog. */
export function showBuyDialog(goods: Goods, payMaxNum: number, clickCallback: (count: number) => void): void {
  const [itemId = 0, showNum] = goods.ItemNum;
  const moneyId = goods.Coin;
  // Nothing is bought here: the dialog receives the callback, and the caller supplies `payMaxNum`,
  // which is passed on unchecked.
  const data = { itemId, showNum, payMaxNum, moneyId, itemData: goods, type: BAG_TYPE.STORE, clickCallback };
  const item = ItemCfg.getItemCfgById(itemId);
  // Equipment is told by its bag tab, before the item type is looked at. An item that is not found
  // matches neither test and goes to the general panel.
  if (item?.BagType === PROP_TYPE.Equip) mmodule.showGuiModule(ModuleName.BagEquipModule, data);
  // Not by `BagType`: fragments of jade share its tab, but have no levels to show.
  else if (item?.ItemType === ITEM_TYPE.SOUL_JADE) mmodule.showGuiModule(ModuleName.BagSoulJadeModule, data);
  else muiUtil.showItemInfo(data);
}
