/*
 * Asks the server for the auction records whenever the panel is about to show, and meanwhile draws
 * those that AuctionLogic already holds. The module class only ties gui, binder and logic
 * together; the binder does the work. It keeps no records itself: two events of AuctionLogic lead
 * to a redraw, which reads the count and the rows from there afresh.
 */
import { fClass, FViewBinder, mtime } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type AuctionRecordListItemGui, AuctionRecordUIGui } from '#src/gen/gui/Auction';
import type { DealRecordInfo } from '#src/gen/messages';
import { AuctionEvent } from '../AuctionEvent';
import { AuctionLogic } from '../AuctionLogic';
import { mauctionProto } from '../AuctionProto';

/** What the guild's house sold, and what it passed on. */
@fClass('AuctionRecordModule')
export class AuctionRecordModule extends CompPanelUIBase<AuctionRecordUIGui> {
  override guiCls = AuctionRecordUIGui;
  override binderCls = AuctionRecordBinder;
  override depLogic = AuctionLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('AuctionRecordBinder')
class AuctionRecordBinder extends FViewBinder<AuctionRecordModule> {
  override initViews(): void {
    const { m_mlist, m_emptyTip } = this.guiComp;
    m_emptyTip.m_rich.text = '帮里还没有拍过东西';
    // The record is looked up when its row is drawn, so the index must stay below the count that
    // drawList last gave to the list.
    m_mlist.itemRenderer = (i, row) => this.drawRecord(row, AuctionLogic.instance.getAuctionRecord()[i]!);
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    this.listen(AuctionLogic.instance, [AuctionEvent.AUCTION_RECORD, AuctionEvent.AUCTION_HOURS], this.drawList);
  }

  override beforeShow(): void {
    // Sent before drawList, which then finds the request waiting and holds back the empty tip.
    mauctionProto.auctionRecordUpdateReq();
    this.guiComp.m_mlist.reset();
    this.drawList();
  }

  private drawList(): void {
    const { m_mlist, m_emptyTip } = this.guiComp;
    m_mlist.renew(AuctionLogic.instance.getAuctionRecord().length);
    m_emptyTip.visible = !m_mlist.numItems && !GameProxy.instance.isWaitingFor(PacketID.WS_MSG_AUCTION_RECORD_UPDATE);
  }

  private drawRecord(row: AuctionRecordListItemGui, { itemId, num, status, amount, time }: DealRecordInfo): void {
    mitemUtil.setItemInfo(row.m_itemIcon, itemId, num);
    // Status 0 selects the page of a deal, any other status that of no deal.
    row.m_isDeal.selectedPage = status ? 'no' : 'yes';
    row.m_curOfferLabel.text = String(amount);
    row.m_noDealLabel.text = '流拍世界拍卖';
    row.m_timeLabel.text = mtime.timeToMD(time) + mtime.convert2HHMMSS(time);
  }
}
