import { fClass, FViewBinder, mlang, mstring, mtime, type OpenData } from '#src/framework';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { StoreFastBuyUIGui } from '#src/gen/gui/Store';
import { followShop } from '../followShop';
import { StoreCfg } from '../StoreCfg';
import { mstoreConst } from '../StoreConst';
import { quickBuyKey, StoreLogic } from '../StoreLogic';
import { mstoreProto } from '../StoreProto';
import type { StoreItemData } from '../StoreType';
import { drawItemName } from '#src/game/bases/shopGoods';
import { mbagUtil } from '#src/game/features/bag/BagUtil';

/** Sells the material that an upgrade lacks, on the spot. */
@fClass('StoreFastBuyModule')
export class StoreFastBuyModule extends CompPanelUIBase<StoreFastBuyUIGui, OpenData<'StoreFastBuyModule'>> {
  override guiCls = StoreFastBuyUIGui;
  override binderCls = StoreFastBuyBinder;
  override depLogic = StoreLogic;
  override langKey = mstoreConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('StoreFastBuyBinder')
class StoreFastBuyBinder extends FViewBinder<StoreFastBuyModule> {
  private goods?: StoreItemData;
  private count = 0;

  override addEvents(): void {
    const { m_btnBuy, m_checkBoxTip } = this.guiComp;
    m_btnBuy.onClick(this.onBuy, this);
    followShop(this, () => this.update(this.moduleData));
    m_checkBoxTip.onClick(() => {
      const { shopType, itemId } = this.moduleData;
      muser.myData.localStorage?.setItem(quickBuyKey(shopType, itemId), m_checkBoxTip.selected ? mtime.getTime() : 0);
    });
  }

  override update({ shopType, itemId, buyNum }: OpenData<'StoreFastBuyModule'>): void {
    const gui = this.guiComp;
    muiUtil.placeQuestion(gui.m_centerNode, gui.m_btnBuy);
    const store = StoreLogic.instance;
    const goods = (this.goods = store.getShopItemInfo(shopType, itemId));
    if (!goods) return;
    const count = (this.count = Math.min(buyNum, goods.currentNumber));
    const total = goods.Price * count;
    const owned = BagLogic.instance.getPayableNum(goods.Coin);
    const { COST_NUM_LESS, COST_NUM_ENOUGH } = mlang.text('COMMON');
    const shopName = StoreCfg.getStoreTypeConfigFormShopType(shopType)?.ShopName;
    mitemUtil.setItemInfo(gui.m_itemProp, itemId, count);
    drawItemName(gui.m_lblPropName, itemId);
    gui.m_richTip.text = mstring.replaceString(this.mLang.FAST_BUY_TIP, shopName, `${gui.m_lblPropName.text}*${count}`);
    gui.m_lblLimitTip.text = mstring.replaceString(this.mLang.BUY_LIMIT_TIP, goods.currentNumber);
    mitemUtil.setItemIcon(goods.Coin, gui.m_itemCost.m_icon);
    const cost = owned < total ? COST_NUM_LESS : COST_NUM_ENOUGH;
    gui.m_itemCost.m_content.text = mstring.replaceString(cost, mstring.numFormat(owned), total);
    gui.m_checkBoxTip.selected = !store.checkStoreOpenQuickBuy(shopType, itemId);
  }

  private onBuy(): void {
    const { goods, count } = this;
    if (goods) {
      const cost = { itemId: goods.Coin, num: goods.Price * count };
      if (BagLogic.instance.getPayableNum(cost.itemId) < cost.num) return mactivityUtil.gotoActSpecialMallModule();
      const succCb = () => mstoreProto.pay(goods.ShopID, count);
      mbagUtil.costOrConvert({ itemArray: [cost], isAgreed: true, succCb });
    }
    this.module.hide();
  }
}
