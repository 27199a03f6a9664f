/*
 * Shows the coffers, today's donations and the log of donors, and sends a donation once its cost
 * is paid. The offer is derived from the building's level, its config row and today's counts, and
 * is kept in a field that the cost and reward lists draw from. The log takes its own path: each
 * showing and each guild change requests it, and the answer arrives as an event that also
 * refreshes the amounts at the top.
 */
import { HtmlTextParser } from '#src/engine';
import { countUp, fClass, FViewBinder, mstring, mview } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { isAtEnd } from '#src/game/widgets/lists/isAtEnd';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoDonateUIGui } from '#src/gen/gui/Junto';
import type { DonateRec, DonateRecSC } from '#src/gen/messages';
import type { UiLoader } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';

const { GOLD_DONATE, GOLD_DONATE_LOG, GUILD_CHANGED } = mjuntoEvent.JUYI_EVENT;

/** Coffers that are nearly full take only what fits. */
function fitting(funds: ItemNum[]): ItemNum[] {
  const { fundRoom } = JuntoLogic.instance;
  // With room for 30, a reward of 100 becomes 30; with no room it becomes 0 and the filter drops
  // the entry, so no empty reward is listed. Each entry is measured against the whole room, not
  // against what earlier entries leave.
  return funds.map(({ itemId, num }) => ({ itemId, num: Math.min(num, fundRoom) })).filter(({ num }) => num);
}

/** The next donation: of the first kind while any is left today, then of the second. */
function nextDonation(): { cost: ItemNum[]; reward: ItemNum[]; lost: number; left: number; total: number } {
  const junto = JuntoLogic.instance;
  const row = JuntoCfg.getGoldHouseCfgByLevel(junto.getBuildingLevel(mjuntoConst.BUILD_ID.GOLD_HOUSE));
  // Without a config row for the level there is nothing to give. The 0 left then greys the button
  // and makes a tap show the limit message.
  if (!row) return { cost: [], reward: [], lost: 0, left: 0, total: 0 };
  const { donateNum1 = 0, donateNum2 = 0 } = junto.getDonateDic() ?? {};
  // Say the row allows 3 of the first kind and 2 of the second. After 3 and 1, the kind is 2, with
  // 0 + 1 = 1 left of a total of 5. Once both are used up the kind stays 2, so its cost and reward
  // remain on view with 0 left.
  const kind = donateNum1 < row.Num1 ? 1 : 2;
  const items = (text: string) => BagLogic.instance.getItemCfg(text);
  // The kind selects the config columns by name, here Capital1 or Capital2. The first entry also
  // gives the loss: 100 for coffers with room for 30 means 30 in the reward and 70 lost.
  const funds = items(row[`Capital${kind}`]);
  return {
    cost: items(row[`DonationCost${kind}`]),
    reward: [...items(row[`Contribution${kind}`]), ...fitting(funds)],
    lost: Math.max(0, (funds[0]?.num ?? 0) - junto.fundRoom),
    left: Math.max(0, row.Num1 - donateNum1) + Math.max(0, row.Num2 - donateNum2),
    total: row.Num1 + row.Num2,
  };
}

/** The coffers: the day's donations, and who has given. */
@fClass('JuntoDonateModule')
export class JuntoDonateModule extends JuntoPanel<JuntoDonateUIGui> {
  override guiCls = JuntoDonateUIGui;
  override binderCls = JuntoDonateBinder;
}

@fClass('JuntoDonateBinder')
class JuntoDonateBinder extends FViewBinder<JuntoDonateModule> {
  /**
   * Replaced by drawDonation before each showing and on later changes. The item renderers read it
   * by index, so it has to match the row counts of both lists.
   */
  private donation = nextDonation();
  private records: DonateRec[] = [];
  private isFirstLog = true;

  override initViews(): void {
    const { m_topItem, m_listCost, m_listReward, m_listLog } = this.guiComp;
    mview.lower(m_topItem);
    m_listCost.itemRenderer = (i, cell) => mitemUtil.setItemCost(cell, this.donation.cost[i]!);
    m_listReward.itemRenderer = (i, cell) => {
      const { itemId, num } = this.donation.reward[i]!;
      mitemUtil.setItemInfo(cell, itemId, num);
    };
    m_listLog.itemRenderer = (i, row) => {
      const { playerName, time } = this.records[i]!;
      // The name goes into a rich text field, where markup typed by a player would otherwise be
      // interpreted.
      row.m_richContent.text = mstring.replaceString(this.mLang.JUYI.DONATE_LOG_TIP, HtmlTextParser.escape(playerName));
      countUp(row.m_lblTime, time);
    };
    m_listReward.setVirtual();
    m_listLog.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_btnDonate.onClick(this.onClickDonate, this);
    this.listen(JuntoLogic.instance, GOLD_DONATE, this.drawDonation);
    const redraw = () => {
      this.drawAmounts();
      this.drawDonation();
    };
    this.listen(JuntoLogic.instance, [mjuntoEvent.MY_JUNTO_UPDATE, GUILD_CHANGED], () => {
      redraw();
      mjuntoProto.toGangDonateLogReq(); // tells the server what the donor has seen of the coffers
    });
    followGoods(this, redraw);
    this.listen(JuntoLogic.instance, GOLD_DONATE_LOG, this.drawLog);
  }

  override beforeShow(): void {
    // Makes the first log of this showing scroll to its end, wherever the list was left the last
    // time.
    this.isFirstLog = true;
    this.guiComp.m_listLog.numItems = 0;
    this.drawAmounts();
    this.drawDonation();
    mjuntoProto.toGangDonateLogReq();
  }

  override onBeVisible(): void {
    this.drawDonation();
  }

  private drawAmounts(): void {
    const { m_gold, m_ingot } = this.guiComp.m_topItem;
    mitemUtil.setItemIcon(ITEM_ID.JUNTO_DONATE, m_gold.getChild('icon') as UiLoader);
    mitemUtil.setItemIcon(ITEM_ID.JUNTO_FUND, m_ingot.getChild('icon') as UiLoader);
    m_gold.title = mstring.numFormat(BagLogic.instance.getItemNumById(ITEM_ID.JUNTO_DONATE));
    m_ingot.title = mstring.numFormat(JuntoLogic.instance.getMyJuntoInfo()?.growInfo.fund ?? 0);
  }

  private drawDonation(): void {
    const { m_listCost, m_listReward, m_lblDonateNum, m_btnDonate } = this.guiComp;
    // The new offer is stored before the row counts are set, because setting a count can draw
    // rows, and they read the stored offer.
    const { cost, reward, lost, left, total } = (this.donation = nextDonation());
    m_listCost.numItems = cost.length;
    m_listReward.numItems = reward.length;
    m_lblDonateNum.text = mstring.replaceString(this.mLang.JUYI.DONATE_LEFT_NUM, left, total);
    m_btnDonate.stake = lost; // others fill the coffers too
    m_btnDonate.m_isAsh.selectedPage = yesNo(!left);
    m_btnDonate.setRed(JuntoLogic.instance.checkJuntoDonateRedPoint());
  }

  private drawLog({ recList }: DonateRecSC): void {
    const { m_listLog } = this.guiComp;
    // Asked before renew changes the rows, since the old end is no longer the end once entries are
    // added. A reader who has scrolled up stays there; one at the end is taken to the newest
    // entry.
    const follows = this.isFirstLog || isAtEnd(m_listLog);
    this.records = recList;
    m_listLog.renew(recList.length);
    if (follows) m_listLog.scrollToView(recList.length - 1);
    this.isFirstLog = false;
    this.drawAmounts();
  }

  private onClickDonate(): void {
    // What is left is worked out afresh at the tap, while the cost is that of the offer last
    // drawn. The donation request is handed over as the success callback, so it is sent only after
    // the payment.
    if (!nextDonation().left) mpopupUtil.toast(this.mLang.JUYI.DONATE_MAX_LIMIT);
    else mbagUtil.costOrConvert({ itemArray: this.donation.cost, succCb: mjuntoProto.toGangDonateReq });
  }
}
