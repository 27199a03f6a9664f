/*
 * Lets the player pick how many poisons to buy, shows the total price and sends the purchase once
 * the cost has been settled. `redraw` derives the remaining limit from the configured maximum and
 * the purchases already made, then resets the picker with it. The picker's callback runs
 * `drawCount`, which refreshes the count texts and the price list. An item update runs `redraw`
 * again, so stock and limit follow a purchase.
 */
import { fClass, FViewBinder, mlang, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { CloudSpaceBuyPoisonUIGui } from '#src/gen/gui/CloudSpace';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';

const { G_ID } = mcloudSpaceConst;
const POISON = ITEM_ID.SANXIAODUANCHANGSAN;

/** Sells poison for ingots, up to the cycle's limit. */
@fClass('CloudSpaceBuyPoisonModule')
export class CloudSpaceBuyPoisonModule extends CloudSpacePanel<CloudSpaceBuyPoisonUIGui> {
  override guiCls = CloudSpaceBuyPoisonUIGui;
  override binderCls = CloudSpaceBuyPoisonBinder;
}

@fClass('CloudSpaceBuyPoisonBinder')
class CloudSpaceBuyPoisonBinder extends FViewBinder<CloudSpaceBuyPoisonModule> {
  private count!: CountPicker;
  /** Of one poison. */
  private prices: ItemNum[] = [];

  override initViews(): void {
    const { m_sliderView, m_rewardList } = this.guiComp;
    // A missing price entry gives an empty list: no price rows are drawn and the cost in
    // `onClickBuy` falls back to 0.
    const pairs = CloudSpaceCfg.getSingledoutConstantCfgById(G_ID.POISON_BUY_PRICE)?.Value ?? [];
    this.prices = pairs.map(([itemId, num]) => ({ itemId: Number(itemId), num: Number(num) }));
    this.count = new CountPicker(m_sliderView, mbagConst.USE_GOODS_NUM_MIN, () => this.drawCount());
    // The sign of the refused step picks the message: upwards means the limit is reached,
    // downwards that at least one must be bought.
    this.count.onRefused = step => mpopupUtil.toast(mlang.text('BAG').TIPS[step > 0 ? 'UP_TO_LIMIT' : 'LEAST_ONE']);
    m_rewardList.itemRenderer = (i, { m_icon1, m_knightLabel }) => {
      const { itemId, num } = this.prices[i]!;
      m_icon1.src = itemIconUrl(itemId);
      // The row shows the total for the picked count: a unit price of 20 and a count of 3 give 60.
      // A unit price of 0 reads as free.
      m_knightLabel.text = num ? mstring.numFormat(num * this.count.currentNum) : mlang.text('COMMON').FREE;
    };
  }

  override addEvents(): void {
    this.guiComp.m_btnBuy.onClick(this.onClickBuy, this);
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.UPDATE_ITEM, this.redraw);
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_btnBuy);
  }

  override beforeShow(): void {
    this.redraw();
  }

  /** The count stays, also above a limit that has fallen. */
  private redraw(): void {
    const { m_item, m_txtCount } = this.guiComp;
    const logic = CloudSpaceLogic.instance;
    // With a maximum of 10 and 3 already bought, 7 remain. Before the data arrives, nothing counts
    // as bought.
    const limit = CloudSpaceCfg.getConstant(G_ID.POISON_BUY_MAX) - (logic.cloudSpaceAllData?.toxicPotionBuyTimes ?? 0);
    mitemUtil.setItemInfo(m_item, POISON, logic.getItemCnt(POISON));
    m_txtCount.text = String(logic.getItemCnt(POISON));
    // Raises the count to the minimum if it is lower, but does not cut it to the limit: a count of
    // 8 stays 8 when the limit drops to 7.
    this.count.reset(Math.max(this.count.currentNum, this.count.minNum), limit);
  }

  private drawCount(): void {
    const { m_sliderView, m_rewardList, m_txtButCnt } = this.guiComp;
    const { currentNum, maxNum } = this.count;
    m_sliderView.m_lblPro.text = mstring.replaceString(this.mLang.PRO, currentNum, maxNum);
    // Setting the length again makes the list render its rows with the new count.
    m_rewardList.numItems = this.prices.length;
    m_txtButCnt.text = String(currentNum);
  }

  private onClickBuy(): void {
    const { currentNum: count, maxNum } = this.count;
    // Needed because `redraw` can leave the count above the limit; 8 against 7 stops here, before
    // any cost is raised.
    if (count > maxNum) return mpopupUtil.toast(mlang.text('BAG').TIPS.UP_TO_LIMIT);
    mbagUtil.costOrConvert({
      itemArray: [{ itemId: ITEM_ID.INGOT, num: count * (this.prices[0]?.num ?? 0) }],
      what: ItemCfg.getItemCfgById(POISON)?.ItemName,
      needsFreshTap: true, // the button lies where the gain is closed
      // Sends the `count` captured at the tap, so moving the picker afterwards cannot make the
      // amount differ from the price charged.
      succCb: () => mcloudSpaceProto.toBuyShopReq(POISON, count),
    });
  }
}
