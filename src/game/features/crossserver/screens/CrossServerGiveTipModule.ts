/*
 * Offers one or ten hand-ins for ingots, with the rewards they can bring and the two prices. The
 * stage comes from the data the panel was opened with, and its table row supplies price and
 * rewards. A tap passes the total price to the bag's payment helper, which gets the hand-in
 * request as a callback; any change of goods redraws the prices.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { CrossServerGiveTipUIGui } from '#src/gen/gui/CrossServer';
import { CrossServerCfg } from '../CrossServerCfg';
import { mCrossServerConst } from '../CrossServerConst';
import { mcrossServerProto } from '../CrossServerProto';

const { GIVE_ITEM_TYPE, MOST_HAND_INS } = mCrossServerConst;

/** Hand-ins paid in ingots, for who has none of the stage's item. */
@fClass('CrossServerGiveTipModule')
export class CrossServerGiveTipModule extends CompPanelUIBase<
  CrossServerGiveTipUIGui,
  OpenData<'CrossServerGiveTipModule'>
> {
  override guiCls = CrossServerGiveTipUIGui;
  override binderCls = CrossServerGiveTipBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CrossServerGiveTipBinder')
class CrossServerGiveTipBinder extends FViewBinder<CrossServerGiveTipModule> {
  private rewards: ItemNum[] = [];

  /**
   * Looked up at each use, so a panel opened again for another stage does not keep the old row.
   */
  private get stageRow() {
    return CrossServerCfg.getCrossServerCfgByStage(this.moduleData.stage)!;
  }

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, cell) =>
      mitemUtil.updateItemInfo(cell, this.rewards[i]!.itemId, this.rewards[i]!.num, i, undefined, true);
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    // Builds the click handler for a count. Stage and price are read inside it, at the time of the
    // tap, and not when the events are bound.
    const handIn = (num: number) => () => {
      const body = { stage: this.moduleData.stage, num, type: GIVE_ITEM_TYPE.YUANBAO };
      const [itemId = 0, price = 0] = this.stageRow.YuanBaoCost;
      // The price is for the whole batch: at 30 ingots a hand-in, ten cost 300. The request waits
      // in the callback, so it is not sent ahead of the payment check.
      mbagUtil.pay([itemId, price * num], () => mcrossServerProto.crossServerGiveItemReq(body));
    };
    this.guiComp.m_btnOne.onClick(handIn(1));
    this.guiComp.m_btnTen.onClick(handIn(MOST_HAND_INS));
    followGoods(this, this.drawCosts);
  }

  override update(): void {
    // The renderer reads this array by index, so it is filled before the list gets its length.
    this.rewards = toItemNums(RewardCfg.getRewardCfg(this.stageRow.YuanBaoReward)?.RewardList1);
    this.guiComp.m_mlist.numItems = this.rewards.length;
    this.drawCosts();
  }

  /**
   * Runs on opening and after each change of goods, so the colours keep up with what the player
   * can pay.
   */
  private drawCosts(): void {
    const { m_costOne, m_costTen } = this.guiComp;
    const { WHITE, LESS } = mcommonConst.PROP_NUM_COLOR;
    const [itemId, price] = this.stageRow.YuanBaoCost as [number, number];
    for (const [label, cost] of [
      [m_costOne, price],
      [m_costTen, price * MOST_HAND_INS],
    ] as const) {
      // Having exactly the cost counts as enough. With 100 ingots and a price of 30, the single
      // price is drawn as payable and the 300 for ten as short.
      const color = BagLogic.instance.getPayableNum(itemId) >= cost ? WHITE : LESS;
      mitemUtil.setItemIcon(itemId, label.m_icon);
      label.m_content.text = mstring.replaceString(mlang.text('ALERT').PROP_COST2, color, cost);
    }
  }
}
