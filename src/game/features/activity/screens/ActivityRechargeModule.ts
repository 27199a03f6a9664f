import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ActivityRechargeUIGui } from '#src/gen/gui/Activity';
import { mactivityProto } from '../ActivityProto';
import { showIcon } from '#src/game/bases/offerViews';

/** Lets a player who holds enough recharge cards pay with them. */
@fClass('ActivityRechargeModule')
export class ActivityRechargeModule extends CompPanelUIBase<ActivityRechargeUIGui, OpenData<'ActivityRechargeModule'>> {
  override guiCls = ActivityRechargeUIGui;
  override binderCls = ActivityRechargeBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActivityRechargeBinder')
class ActivityRechargeBinder extends FViewBinder<ActivityRechargeModule> {
  override addEvents(): void {
    followGoods(this, () => this.update());
    this.guiComp.m_playBtn.onClick(() => {
      const { activityId, uniqueId, itemId, num } = this.moduleData;
      const succCb = () => mactivityProto.activityToPayOrderByRechargeCardReq(activityId, uniqueId, itemId, num);
      mbagUtil.costOrConvert({ itemArray: [{ itemId, num }], succCb });
      this.module.hide();
    });
    this.guiComp.m_rechargeBtn.onClick(() => {
      this.moduleData.payMoney();
      this.module.hide();
    });
  }

  override update(): void {
    const { m_useIcon, m_haveIcon, m_useNum, m_haveNum } = this.guiComp;
    const { itemId, num } = this.moduleData;
    for (const icon of [m_useIcon, m_haveIcon]) showIcon(icon, ItemCfg.getItemCfgById(itemId)?.ItemIcon);
    m_useNum.text = `${num}    `;
    m_haveNum.text = mstring.numFormat(BagLogic.instance.getItemNumById(itemId));
  }
}
