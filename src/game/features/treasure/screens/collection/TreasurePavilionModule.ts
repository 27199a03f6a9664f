/*
 * Shows either the tabs of the collection (gifts, atlas, talents, resonances, challenges) or, when
 * opened with a shopType, the gifts of that one shop. The binder's update picks the page and hands
 * it to the PageSwitch, whose entries call back into the methods that fill a tab. Gifts are drawn
 * from what pavilionLogic already holds, and again when an update event follows the request. The
 * shop type and the gift tab together say which gifts are meant, so requests, replies and rows are
 * all keyed by that pair.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { PavilionUIGui, type PresentItemGui } from '#src/gen/gui/TreasureEquip';
import { UI_EVENT } from '#src/uikit';
import { GIFT_SHOP_TYPE_GIFT, mtreasureEquipConst } from '../../TreasureEquipConst';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { thresholdOf } from '../../TreasurePavilionLogic';
import { TreasureBaseModule } from '../TreasureBaseModule';
import { CollectionPages } from './CollectionPages';
import { PageSwitch } from './PageSwitch';

const { PAVILION } = mtreasureEquipEvent;
const { TREASURE_GIFT_STATUS, TREASURE_GIFT_TYPE, TREASURE_PAGES } = mtreasureEquipConst;

/** The gifts and the pages of the collection, or one gift shop alone. */
@fClass('TreasurePavilionModule')
export class TreasurePavilionModule extends TreasureBaseModule<PavilionUIGui, OpenData<'TreasurePavilionModule'>> {
  override guiCls = PavilionUIGui;
  override binderCls = TreasurePavilionBinder;
}

@fClass('TreasurePavilionBinder')
class TreasurePavilionBinder extends FViewBinder<TreasurePavilionModule> {
  private shopType = GIFT_SHOP_TYPE_GIFT;
  /** That of the previous opening. */
  private page = 0;
  /**
   * Row i of the gift list shows giftIds[i], so this has to be replaced before numItems is set.
   */
  private giftIds: number[] = [];
  private pages!: CollectionPages;
  private pageSwitch!: PageSwitch;

  /**
   * Gift types count from 1 but the pages of the tab from 0, so page 0 stands for type 1.
   */
  private get giftType(): number {
    return this.guiComp.m_giftPageState.selectedIndex + 1;
  }

  override initViews(): void {
    const { m_btnState, m_listGift, m_cbxSort, m_btnTalent, m_btnRenance, m_btnChallenge } = this.guiComp;
    m_listGift.itemRenderer = (i, row) => this.drawGift(row, this.giftIds[i]!);
    m_listGift.setVirtual();
    const pages = (this.pages = new CollectionPages(this.guiComp, this.module, true));
    const showResonances = () => {
      this.pageSwitch.applySubPage(m_cbxSort);
      pages.showResonances();
    };
    // The second entry has two uses: with a shopType it shows the gifts of that shop, without one
    // the atlas. That is why update opens the ATLAS page for a shop. The sub-page is passed as a
    // function so that it is read from the current opening data and not fixed here.
    this.pageSwitch = new PageSwitch(
      m_btnState,
      [
        { refresh: () => this.showGifts() },
        { refresh: () => (this.moduleData.shopType ? this.showGifts() : this.showAtlas()) },
        // 4031 is named after the resonances and 4032 after the talents; both open at the same time.
        { unlock: { id: 4031, tab: m_btnTalent }, refresh: () => pages.showTalents() },
        { unlock: { id: 4032, tab: m_btnRenance }, refresh: showResonances },
        { unlock: { id: 4033, tab: m_btnChallenge }, refresh: () => pages.showChallenges() },
      ],
      () => this.moduleData.subPageIndex,
    );
  }

  override addEvents(): void {
    const { m_areaState, m_giftPageState, m_btnState } = this.guiComp;
    const logic = this.module.pavilionLogic;
    m_areaState.on(UI_EVENT.STATUS_CHANGED, () => this.pages.showAtlas());
    m_giftPageState.on(UI_EVENT.STATUS_CHANGED, () => this.askGifts());
    m_btnState.on(UI_EVENT.STATUS_CHANGED, () => this.fitGiftPage());
    // A reply redraws the list just when it belongs to the tab on show, but the dots are checked
    // in either case, because the presents may have come in for a tab that is not showing.
    this.listen(logic, [PAVILION.GIFTS_UPDATE, PAVILION.GIFTS_UPDATE_SINGLE], ({ shopType, giftType }) => {
      this.updateGifts(shopType, giftType);
      this.checkGiftsRed();
    });
    this.listen(logic, PAVILION.TALENT_UPDATE, this.updateTalent);
    this.listen(logic, PAVILION.CHALLENGE_FIGHT_RESULT, reply => this.pages.updateItemChallengeInfo(reply));
  }

  override update({ showPage, shopType }: OpenData<'TreasurePavilionModule'>): void {
    const { m_bottomNode, m_shopType } = this.guiComp;
    this.shopType = shopType ?? GIFT_SHOP_TYPE_GIFT;
    // A shop opens on the atlas entry. Otherwise the requested page is used, or the one kept from
    // the last update when none is given, which is 0 at the start.
    this.page = shopType ? TREASURE_PAGES.ATLAS : showPage || this.page;
    m_bottomNode.visible = !shopType;
    m_shopType.selectedPage = yesNo(shopType);
    this.pageSwitch.show(this.page);
    // Called directly as well, because show may leave m_btnState as it was, and then its change
    // listener does not run.
    this.fitGiftPage();
    this.checkGiftsRed();
  }

  /** A treasure may have been activated meanwhile, and counts towards the gifts. */
  override onBeVisible(): void {
    this.requestGifts();
  }

  private fitGiftPage(): void {
    const { m_presentPage, m_btnState } = this.guiComp;
    m_presentPage.visible = !!this.moduleData.shopType || m_btnState.selectedPage === 'gifts';
  }

  private showAtlas(): void {
    this.pageSwitch.applySubPage(this.guiComp.m_areaState);
    this.pages.showAtlas();
  }

  private updateTalent(): void {
    // Nothing is lost while another tab shows, since opening the talents draws them afresh.
    if (this.guiComp.m_btnState.selectedIndex === TREASURE_PAGES.TALENT) this.pages.showTalents();
  }

  // ---- gifts ----

  private showGifts(): void {
    const before = this.giftType;
    this.pageSwitch.applySubPage(this.guiComp.m_giftPageState);
    // If applying the sub-page changed the tab, the listener on m_giftPageState asks for the
    // gifts. Asking here too would send the requests twice, while not asking for an unchanged tab
    // would leave its list unfilled.
    if (this.giftType === before) this.askGifts();
    this.checkGiftsRed();
  }

  /** The last known gifts stand in until the reply comes. */
  private askGifts(): void {
    this.guiComp.m_listGift.reset();
    this.updateGifts(this.shopType, this.giftType);
    this.requestGifts();
  }

  /** The dots need the presents, whichever tab shows. */
  private requestGifts(): void {
    // The set drops the duplicate when the presents tab itself shows: one request then, two on
    // another tab.
    for (const giftType of new Set([this.giftType, TREASURE_GIFT_TYPE.PRESENTS]))
      mtreasureEquipProto.treasureGiftsReq(this.shopType, giftType);
  }

  /** A late reply for another tab is not drawn. */
  private updateGifts(shopType: number, giftType: number): void {
    if (shopType !== this.shopType || giftType !== this.giftType) return;
    const logic = this.module.pavilionLogic;
    // With no known gifts the list is emptied, so that rows of the former tab do not stay on
    // screen.
    this.giftIds = logic.hasGifts(shopType, giftType) ? logic.getGiftIdsNoRepeat(shopType, giftType) : [];
    this.guiComp.m_listGift.numItems = this.giftIds.length;
  }

  private checkGiftsRed(): void {
    const isRed = this.module.pavilionLogic.hasPresent(this.shopType);
    setRed(this.guiComp.m_btnPresent, isRed);
    this.guiComp.m_btnGifts.setRed(isRed);
  }

  private drawGift(row: PresentItemGui, giftId: number): void {
    const { m_richTitle, m_listGoods, m_buyState, m_lblPrice, m_btnGet, m_btnBuy } = row;
    const logic = this.module.pavilionLogic;
    const gift = [this.shopType, this.giftType, giftId] as const;
    const tier = logic.getCurrentGift(...gift)!;
    const state = logic.getGiftPickState(...gift);
    const needed = thresholdOf(tier);
    const record = logic.getGiftData(...gift);
    // Progress is capped at the threshold: 7 with 5 needed reads (5/5), and a gift without a
    // record reads (0/5).
    m_richTitle.text = `${tier.GiftName}(${Math.min(record?.progress ?? 0, needed)}/${needed})`;
    m_listGoods.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell, tier.Reward[i]![0], tier.Reward[i]![1], i);
    m_listGoods.numItems = tier.Reward.length;
    m_listGoods.scrollPane.touchEffect = false;
    m_buyState.selectedIndex = state;
    m_lblPrice.text = String(tier.Cast);
    m_btnGet.setRed(state === TREASURE_GIFT_STATUS.CAN_GET);
    m_btnGet.setClick(() => mtreasureEquipProto.treasurePickGiftReq(...gift));
    // The part of the name before the full-width colon goes to the payment; a name without that
    // colon is passed whole.
    m_btnBuy.setClick(() => this.buy(giftId, tier.Cast, tier.GiftName.split('：')[0]!)); // without its condition
  }

  private buy(giftId: number, price: number, what: string): void {
    // Fixed before the payment starts, so that the request sent from its callback still names the
    // clicked gift if the tab has changed meanwhile.
    const gift = [this.shopType, this.giftType, giftId] as const;
    mbagUtil.pay([ITEM_ID.INGOT, price], () => mtreasureEquipProto.treasurePickGiftReq(...gift), what);
  }
}
