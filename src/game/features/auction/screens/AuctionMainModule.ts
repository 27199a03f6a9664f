/*
 * Shows the lots of one auction house at a time, filtered by bag type, and lets the player bid or
 * buy out. Choosing a house draws the lots already known and asks for fresh ones; the answer goes
 * through `AuctionLogic`, whose events redraw the list. While the house is open and the screen
 * visible, a timer repeats the request. Both ways to pay go through the same check of funds and
 * confirmation. The lots drawn are the logic's own objects, so an ended lot can still change in
 * its row.
 */
import { countDown, fClass, FViewBinder, type JTimer, mlang, mmodule, mtime, type OpenData } from '#src/framework';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { type AuctionListItemGui, AuctionMainUIGui } from '#src/gen/gui/Auction';
import { CompBtnBagItemGui } from '#src/gen/gui/Common';
import type { AuctionLotInfo } from '#src/gen/messages';
import { AuctionCfg } from '../AuctionCfg';
import { mauctionConst } from '../AuctionConst';
import { AuctionEvent } from '../AuctionEvent';
import { AuctionLogic } from '../AuctionLogic';
import { mauctionProto } from '../AuctionProto';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { yesNo } from '#src/game/widgets/yesNo';

const { AUCTION_ID, AUCTION_RES_IMG } = mauctionConst;
const { AUCTION_BP, AUCTION_SJ } = mauctionConst.AUCTION_TYPE;
const { SHOW, LOT, OUT } = mauctionConst.AUCTION_LOT_TIME_STATE;
const { PROP_TYPE } = mbagConst;

const TABS = [
  { bagType: PROP_TYPE.All, x: 0, title: 'ALL' },
  { bagType: PROP_TYPE.Prop, x: 121, title: 'PROP' },
  { bagType: PROP_TYPE.Equip, x: 245, title: 'EQUIP' },
  { bagType: PROP_TYPE.RareBook, x: 370, title: 'RAREBOOK' },
  { bagType: PROP_TYPE.Material, x: 495, title: 'MATERIAL' },
  { bagType: PROP_TYPE.Special, x: 620, title: 'TREASURE' },
] as const;
/**
 * In pixels of the layout, apart from the font size.
 */
const TAB = { BELOW_NODE: 246, FONT_SIZE: 26, PICTURE_SIZE: 88 };
const REFRESH_SECONDS = 5;
const FADE_SECONDS = 0.05;

/**
 * With a show time of 100 and an end of 200, 99 is SHOW, 100 to 199 is LOT, and 200 is OUT.
 */
function phaseOf({ showTime, endTime }: AuctionLotInfo): number {
  const now = mtime.getTime();
  if (now < showTime) return SHOW;
  return now < endTime ? LOT : OUT;
}

/** The own bid is paid already. */
const buyoutPrice = ({ finalBid, mine, amount }: AuctionLotInfo): number => finalBid - (mine ? amount : 0);

const nameOf = ({ itemId }: AuctionLotInfo): string => ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';

/** The guild's and the server's auction house. */
@fClass('AuctionMainModule')
export class AuctionMainModule extends CompFullUIBase<AuctionMainUIGui, OpenData<'AuctionMainModule'>> {
  override guiCls = AuctionMainUIGui;
  override binderCls = AuctionMainBinder;
  override depLogic = AuctionLogic;
  override langKey = 'AUCTION' as const;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('AuctionMainBinder')
class AuctionMainBinder extends FViewBinder<AuctionMainModule> {
  private currentType: number = AUCTION_BP;
  /** The bag type of the selected tab. */
  private currentIndex: number = PROP_TYPE.All;
  /**
   * The renderer looks rows up here by index, so this must be the very array the list was last
   * filled with.
   */
  private listData: AuctionLotInfo[] = [];
  /**
   * In the order of `TABS`; titles and pictures are matched by index.
   */
  private tabButtons: CompBtnBagItemGui[] = [];
  private refreshing: JTimer | null = null;
  /** To be brought into view as soon as it is listed. */
  private soughtLot = 0;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawLot(row, this.listData[i]!);
    // Rows are reused for other lots while scrolling, so `drawLot` has to set every part of a row
    // each time.
    m_list.setVirtual();
    this.tabButtons = TABS.map(({ bagType, x }) => {
      const button = this.guiComp.addChild(CompBtnBagItemGui.createInstance());
      const picture = button.getChild('icon')!;
      picture.setSize(TAB.PICTURE_SIZE, TAB.PICTURE_SIZE);
      // Centred across the button: a width of 120 would give an x of 16. The picture stands out 12
      // above the top edge.
      picture.setXY((button.width - TAB.PICTURE_SIZE) / 2, -12);
      button.x = x;
      button.addRelation(this.guiComp, 'bottom-bottom');
      // The house is read at the click and not when the button is made, so the tab applies to the
      // house then shown.
      button.onClick(() => this.show(this.currentType, bagType));
      return button;
    });
  }

  override addEvents(): void {
    const { m_btnJunto, m_btnWorld, m_btnRecord, m_helperBtn } = this.guiComp;
    // Switching the house keeps the selected tab, whereas opening the screen resets it to all.
    const turnTo = (type: number) => () => {
      AudioLogic.instance.playPageSound();
      this.chooseHouse(type, this.currentIndex);
    };
    m_btnJunto.onClick(turnTo(AUCTION_BP));
    m_btnWorld.onClick(turnTo(AUCTION_SJ));
    m_btnRecord.onClick(() => mmodule.showGuiModule(ModuleName.AuctionRecordModule));
    m_helperBtn.onClick(() => {
      const rowId = this.currentType === AUCTION_BP ? AUCTION_ID.AUCTION_BP_ID : AUCTION_ID.AUCTION_SJ_ID;
      const contentArr = [...(AuctionCfg.getAuctionCfg(rowId)?.Dec ?? [])];
      mmodule.showGuiModule(ModuleName.CompHelperModule, { title: '提示', contentArr });
    });
    // The opening hours matter too, since lots may have passed into another phase by then.
    this.listen(AuctionLogic.instance, [AuctionEvent.AUCTION_LOT_INFO, AuctionEvent.AUCTION_HOURS], () =>
      this.drawList(),
    );
  }

  override updateLang(): void {
    const { m_title, m_btnJunto, m_btnWorld } = this.guiComp;
    m_title.text = this.mLang.TITLE;
    m_btnJunto.title = this.mLang.JUNTO;
    m_btnWorld.title = this.mLang.WORLD;
    this.tabButtons.forEach((button, i) => (button.title = mlang.text('BAG').TITLE[TABS[i]!.title]));
  }

  override update(): void {
    // Set before the house is chosen, because that already draws the list and looks for this lot.
    this.soughtLot = this.moduleData.lotId ?? 0;
    this.chooseHouse(this.moduleData.index ?? AUCTION_BP, PROP_TYPE.All);
  }

  override beforeShow(): void {
    // The tabs hang below `m_bottomNode`, whose place is read at each showing.
    for (const button of this.tabButtons) button.y = this.guiComp.m_bottomNode.y + TAB.BELOW_NODE;
    // A link in the chat can open the screen while it is shown.
    this.refreshing?.stop();
    this.refreshing = this.module.timer.schedule(this, REFRESH_SECONDS, () => this.refresh());
  }

  /** Prices change only while the house is open. */
  private refresh(): void {
    const type = this.currentType;
    // The timer keeps running while the screen is hidden or the house closed; only the request is
    // left out, so polling resumes by itself.
    if (this.module.visible && AuctionLogic.instance.showRed(type)) mauctionProto.auctionUpdateReq({ type });
  }

  private chooseHouse(type: number, bagType: number): void {
    const { m_btnJunto, m_btnWorld, m_btnRecord, m_pageState } = this.guiComp;
    const isGuild = type === AUCTION_BP;
    // The chosen house's button is selected and cannot be touched, so a second tap does not ask
    // again. The records button belongs to the guild's house only.
    m_btnJunto.touchable = m_btnWorld.selected = !isGuild;
    m_btnWorld.touchable = m_btnJunto.selected = m_btnRecord.visible = isGuild;
    m_pageState.selectedPage = isGuild ? 'bangpai' : 'shijie';
    this.show(type, bagType);
    // Asked even when the house is closed, so lots on show appear as well.
    mauctionProto.auctionUpdateReq({ type });
  }

  private show(type: number, bagType: number): void {
    const { XZ, WXZ } = AUCTION_RES_IMG.AUCTION_BTN_ICON;
    this.currentType = type;
    this.currentIndex = bagType;
    this.tabButtons.forEach((button, i) => {
      button.icon = `ui://${PkgBundleName.Common}/${TABS[i]!.bagType === bagType ? XZ : WXZ}`;
      button.titleFontSize = TAB.FONT_SIZE;
    });
    this.guiComp.m_list.reset();
    this.drawList();
  }

  private drawList(): void {
    const { m_list, m_groupNoTips, m_noTipsLabel, m_lots } = this.guiComp;
    const logic = AuctionLogic.instance;
    // Lots can run out on the client's clock before the server says so; these are left out at
    // once.
    const all = logic.getAuctionLotDataByType(this.currentType).filter(lot => phaseOf(lot) !== OUT);
    // A bag type of 0 means no filter.
    const lots = this.currentIndex ? logic.filterAuctionLotDataByBagType(all, this.currentIndex) : all;
    // The result is what the list shows and may differ from `lots`, so it and not `lots` is kept
    // for the renderer.
    this.listData = inPlace(m_list, lots, ({ lotId }) => lotId);
    mlistEffectUtil.fadeInNew(this.module, m_list, 1, this.listData.length, FADE_SECONDS);
    // If the lot is not listed yet, the wish stays and the next update tries again. Once found it
    // is cleared, so later redraws do not pull the list away from where the player has scrolled.
    const sought = this.listData.findIndex(({ lotId }) => lotId === this.soughtLot);
    if (sought >= 0) {
      m_list.scrollToView(sought);
      this.soughtLot = 0;
    }

    // This goes by all lots and not by the filtered ones: with an empty tab the buttons must stay,
    // or the player could not get back to another one.
    for (const part of [m_list, ...this.tabButtons]) part.visible = all.length > 0;
    m_groupNoTips.visible = !all.length;
    m_lots.selectedPage = all.length ? 'some' : 'none';
    const bossEvent = ActivityLimitCfg.getActivityLimitCfg(mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_101);
    m_noTipsLabel.text =
      this.currentType === AUCTION_BP
        ? `帮派首领活动“${bossEvent?.Name}”结束后帮派获得的奖励进入拍卖行`
        : '帮派拍卖结束后，流拍的道具进入世界拍卖行';
  }

  /**
   * Runs when a countdown ends. From show to bidding the same row is drawn again with the time
   * until the end; after the end the lot is removed, and the event of the logic redraws the list.
   */
  private onPhaseOver(row: AuctionListItemGui, lot: AuctionLotInfo): void {
    if (phaseOf(lot) === OUT) AuctionLogic.instance.deleteAuctionLotInfo(this.currentType, lot.lotId);
    else this.drawLot(row, lot);
  }

  private drawLot(row: AuctionListItemGui, lot: AuctionLotInfo): void {
    const phase = phaseOf(lot);
    row.m_isShow.selectedPage = phase === SHOW ? 'show' : 'auction';
    // A status takes precedence over the clock, so a lot bought out early is marked as ended
    // although its time still runs.
    row.m_timeLabel.text = lot.status ? '已落槌' : ({ [SHOW]: '展示中', [LOT]: '竞拍中' }[phase] ?? '');
    if (lot.status) row.m_time.text = '';
    else
      countDown(row.m_time, phase === SHOW ? lot.showTime : lot.endTime, mtime.EHMS, () => this.onPhaseOver(row, lot));
    mitemUtil.setItemInfo(row.m_itemIcon, lot.itemId, lot.num);
    row.m_itemName.text = nameOf(lot);
    row.m_isHighest.selectedPage = yesNo(lot.mine);
    // Without a bid the amount is 0, and the starting price stands in for it.
    row.m_curOfferLabel.text = String(lot.amount || lot.baseBid);
    row.m_nextOfferLabel.text = String(lot.nextBid);
    row.m_fixedPriceLabel.text = String(lot.finalBid);
    // Grey, but still clickable: `bid` then explains by a toast why it is refused.
    row.m_btnBidding.m_isAsh.selectedPage = yesNo(lot.mine || lot.nextBid === lot.finalBid);
    row.m_btnBidding.setClick(() => this.bid(lot));
    row.m_btnFixed.setClick(() => this.buyOut(lot));
  }

  /**
   * The checks run on the lot as it is at the click. House, lot and price are fixed before the
   * question, so the request matches what the player read even if he switches or the price rises
   * meanwhile.
   */
  private bid(lot: AuctionLotInfo): void {
    const { lotId, nextBid: bid } = lot;
    const type = this.currentType;
    // The phase is tested first, as nothing else matters before bidding has begun.
    if (phaseOf(lot) === SHOW) mpopupUtil.toast('竞拍展示期不能进行竞价');
    else if (lot.mine) mpopupUtil.toast('当前您的出价最高，无需竞价！');
    else if (bid === lot.finalBid) mpopupUtil.toast('竞拍价格不能超过一口价！');
    else
      this.confirm(lot, bid, `确定要花费${bid}元宝参与${nameOf(lot)}*${lot.num}的竞拍吗?`, () =>
        mauctionProto.auctionLotReq({ type, lotId, bid }),
      );
  }

  /**
   * Unlike a bid, this is open to the leader, who pays only the rest.
   */
  private buyOut(lot: AuctionLotInfo): void {
    const body = { type: this.currentType, lotId: lot.lotId };
    const price = buyoutPrice(lot);
    if (phaseOf(lot) === SHOW) mpopupUtil.toast('竞拍展示期不能进行购买');
    else
      this.confirm(lot, price, `确定要花费${price}元宝一口价购买${nameOf(lot)}*${lot.num}吗?`, () => {
        // Whoever is outbid while the question is open has to pay the whole price.
        const present = AuctionLogic.instance.getAuctionLotDataByType(body.type).find(one => one.lotId === lot.lotId);
        // Example: the fixed price is 500 and the own bid 100, so 400 is agreed. If someone bids
        // higher meanwhile, the price is 500 again, and the player is asked anew instead of being
        // charged more. A lot no longer listed is still requested, and the server decides.
        if (present && buyoutPrice(present) !== price) this.buyOut(present);
        else mauctionProto.auctionDirectlyLotReq(body);
      });
  }

  private confirm(lot: AuctionLotInfo, num: number, msg: string, succCb: () => void): void {
    // Too few ingots lead to the panel of sources without any question; having exactly the price
    // is enough.
    if (BagLogic.instance.getPayableNum(ITEM_ID.INGOT) < num) BagItemLogic.instance.showSourcePanel(ITEM_ID.INGOT);
    else {
      const itemArray = [{ itemId: ITEM_ID.INGOT, num }];
      // The request is only a callback here: it is left to `costOrConvert` to run it after the
      // player has said yes.
      mpopupUtil.alert({ msg, yesFunc: () => mbagUtil.costOrConvert({ itemArray, what: nameOf(lot), succCb }) });
    }
  }
}
