import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { JuntoCfg } from '#src/game/features/junto/JuntoCfg';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { StoreTipGui } from '#src/gen/gui/Store';
import { followShop } from '../followShop';
import { StoreCfg } from '../StoreCfg';
import { mstoreConst } from '../StoreConst';
import { StoreLogic } from '../StoreLogic';
import { mstoreProto } from '../StoreProto';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import type { ItemNum } from '#src/game/config/ItemNum';

const { ENOUGH, LESS } = mcommonConst.PROP_NUM_COLOR_OBJ;

/** Manual restocks allowed between two resets. */
function restockLimit(shopType: number): number {
  if (shopType !== mstoreConst.SHOP_TYPE.GANG) return StoreCfg.getStoreTypeConfigFormShopType(shopType)!.RefreshTime;
  return JuntoCfg.getStoreCfgByLevel(JuntoLogic.instance.getBuildingLevel(BUILD_ID.STORE))?.RefreshNum ?? 0;
}

const restocksLeft = (shopType: number): number =>
  Math.max(0, restockLimit(shopType) - StoreLogic.instance.getStoreRepNum(shopType));

/** Offers to restock a shop; each restock costs more than the last. */
@fClass('StoreTipModule')
export class StoreTipModule extends CompPanelUIBase<StoreTipGui, OpenData<'StoreTipModule'>> {
  override guiCls = StoreTipGui;
  override binderCls = StoreTipBinder;
  override langKey = mstoreConst.LANG_KEY;
}

@fClass('StoreTipBinder')
class StoreTipBinder extends FViewBinder<StoreTipModule> {
  private cost: ItemNum = { itemId: 0, num: 0 };

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_cancelBtn);
    this.guiComp.m_compBtn.onClick(this.onConfirm, this);
    followShop(this, () => this.update());
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_compBtn);
    const { ShopType } = this.moduleData;
    const { m_itemIcon, m_counsumeLabel, m_currentNumLabel, m_maxNumLabel } = this.guiComp;
    const { RefreshPrice, PriceDiff } = StoreCfg.getStoreTypeConfigFormShopType(ShopType)!;
    const [itemId = 0, price = 0] = RefreshPrice;
    const num = price + PriceDiff * StoreLogic.instance.getStoreRepNum(ShopType);
    this.cost = { itemId, num };
    mitemUtil.setItemIcon(itemId, m_itemIcon);
    m_counsumeLabel.text = String(num);
    m_counsumeLabel.color = BagLogic.instance.getPayableNum(itemId) >= num ? ENOUGH : LESS;
    m_currentNumLabel.text = String(restocksLeft(ShopType));
    m_maxNumLabel.text = `/${restockLimit(ShopType)}`;
  }

  private onConfirm(): void {
    const { ShopType } = this.moduleData;
    if (!restocksLeft(ShopType)) return mpopupUtil.toast(this.mLang.STORE_REPL_END);
    const succCb = () => {
      mstoreProto.updateReplenishment(ShopType);
      this.module.hide();
    };
    mbagUtil.costOrConvert({ itemArray: [this.cost], isAgreed: true, succCb });
  }
}
