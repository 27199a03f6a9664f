// What the shop screen, the tournament's page and the auto-buy settings draw alike.
import { Color } from '#src/engine';
import { mmodule, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { StoreDiscountGui, StoreItemGui, StoreTopItemGui } from '#src/gen/gui/Store';
import type { UiText } from '#src/uikit';
import type { StoreItemData } from '../StoreType';

const { PROP_TYPE, BAG_TYPE } = mbagConst;
const LEFT_COLOR = { SOME: Color.hex('#000000'), NONE: Color.hex('#ff0000') };

type Goods = Row<'shop'>;

export const priceText = ({ Price }: Goods): string => (Price ? mstring.numFormat(Price) : '免费');

export const priceColor = ({ Coin, Price }: Goods): 'white' | 'red' =>
  BagLogic.instance.getItemNumById(Coin) >= Price ? 'white' : 'red';

export function drawDiscount(badge: StoreDiscountGui, { Discount }: Goods): void {
  badge.visible = !!Discount;
  badge.m_discountLabel.text = Discount;
}

/** In the colour of its quality. */
export function drawItemName(label: UiText, itemId: number): void {
  const item = ItemCfg.getItemCfgById(itemId);
  if (!item) return;
  label.text = item.ItemName;
  label.color = mcommonConst.QUALITY_COLOR[item.ItemQuality]!;
}

export function drawGoods(cell: StoreItemGui, goods: StoreItemData): void {
  const [itemId = 0, count] = goods.ItemNum;
  const price = cell.m_compPrice.m_compTxt;
  drawDiscount(cell.m_discount, goods);
  drawItemName(cell.m_lblName, itemId);
  cell.m_payNum.selectedPage = goods.Limit_Num ? 'yes' : 'no';
  cell.m_maxLabel.text = String(goods.Limit_Num);
  cell.m_currentLabel.text = String(goods.currentNumber);
  cell.m_currentLabel.color = goods.currentNumber ? LEFT_COLOR.SOME : LEFT_COLOR.NONE;
  cell.m_btnItem.m_btnItem.closeItemPreview();
  mitemUtil.updateItemInfo(cell.m_btnItem, itemId, count, goods.ShopID, undefined, true);
  price.title = priceText(goods);
  price.icon = coinIcon(goods.Coin);
  price.m_ctrlColor.selectedPage = priceColor(goods);
  cell.m_inQueue.selectedPage = goods.itemStatus;
  cell.m_mark.selectedIndex = goods.Mark;
}

const coinIcon = (itemId: number): string => `ui://Icon/${ItemCfg.getItemCfgById(itemId)?.ItemIcon}`;

/** Without a currency the slot is hidden. */
export function drawAmount(slot: StoreTopItemGui, coin: number | undefined, amount?: number): void {
  slot.visible = !!coin;
  if (!coin) return;
  slot.title = mstring.numFormat(amount ?? BagLogic.instance.getItemNumById(coin));
  slot.icon = coinIcon(coin);
}

/** What the keeper says: how to get more goods, for as long as there are more to get. */
export function titleLine({ TextCondition, TextPara, FixedText, VariableText }: Row<'shop_type'>): string {
  const denied = TextPara.find(threshold => !UnlockLogic.instance.isUnlock(TextCondition, threshold));
  if (!VariableText || denied === undefined) return FixedText;
  if (TextCondition !== UNLOCK_TYPE.TRAVEL_NODE) return mstring.replaceString(VariableText, denied);
  const { section, travelIndex } = TravelLogic.instance.getTravelProgress();
  return mstring.replaceString(VariableText, `${section}-${travelIndex}`);
}

/** Opens the item's detail panel as a buy dialog; goods that are sold out open nothing. */
export function openBuyDialog(goods: StoreItemData, clickCallback: (count: number) => void): void {
  if (goods.currentNumber <= 0) return;
  const [itemId = 0, showNum] = goods.ItemNum;
  const { currentNumber: payMaxNum, Coin: moneyId } = goods;
  const data = { itemId, showNum, payMaxNum, moneyId, itemData: goods, type: BAG_TYPE.STORE, clickCallback };
  const item = ItemCfg.getItemCfgById(itemId);
  if (item?.BagType === PROP_TYPE.Equip) mmodule.showGuiModule(ModuleName.BagEquipModule, data);
  // Not by `BagType`: fragments of jade share its tab, but have no levels to show.
  else if (item?.ItemType === ITEM_TYPE.SOUL_JADE) mmodule.showGuiModule(ModuleName.BagSoulJadeModule, data);
  else muiUtil.showItemInfo(data);
}
