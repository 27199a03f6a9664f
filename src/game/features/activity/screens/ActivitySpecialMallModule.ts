/*
 * Runs the mall: a tab for each sale, with the day's specials on one page and festival packs on
 * the others. onInit reads the pages from the logic and updateItem redraws the current one,
 * filling either specials or packs, from which the shared list draws its cells. Opening, tab taps
 * and events all lead to that pair. Another module can lie over this screen, and it is hidden
 * whenever the player picks a tab or leaves.
 */
import { countDown, daysOrClock, fClass, FViewBinder, mmodule, mtime, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import {
  type ActivSpeciaItemGui,
  type ActivityGiftOpenServerItemGui,
  ActivitySpeciaMallUIGui,
} from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { drawFestivalPack, drawPack, type FestivalPack, festivalPacks, festivalEnd, mallRow } from './festivalPacks';
import { isMall } from './hubSlots';
import { iconUrl, showDailyBox, showIcon, showPicture, yuanOf, yuanText } from '#src/game/bases/offerViews';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';

const TAB_LIGHT = 'Ani/shanghao/ui_mrtm';
/** The page that this screen can lay over itself. */
const ALL_SALES = ModuleName.ActGiftOpenServerModule;
const TAB_LIGHT_AT = { x: 80, y: 120 };

type Special = Row<'dailygift_config'>;

/**
 * The row may be missing; the page still exists, but without banner or tab pictures, and its sales
 * button does nothing.
 */
interface Page {
  activity: ActivityInfo;
  row: Row<'shoponsale_total'> | undefined;
}

/** The daily special comes first. */
function onUpCurActData(): Page[] {
  // Sorts by businessID from high to low, so the special leads only while its id is the highest
  // among the malls. onSpecialBuy depends on this when it takes index 0 for the special page.
  return ActivityLogic.instance
    .getActivityArray(mactivityConst.ACTIVITY_ENTER_TYPE.MAIN_STORE, true)
    .filter(isMall)
    .map(({ activityInfo: activity }) => ({ activity, row: mallRow(activity) }))
    .sort((a, b) => b.activity.businessID - a.activity.businessID);
}

/**
 * Purchase counts are kept by AccID. A count of 0, or no data yet, means not bought.
 */
const isBought = ({ AccID }: Special): boolean => !!ActivityLogic.instance.offers.dailySpecial?.giftMap[AccID];
const isSpecialPage = ({ activity }: Page): boolean =>
  activity.businessID === mactivityConst.ACTIVITY_TYPE.ACTIVITY_1002;

/** The reward for buying all, the day's gifts, and all of them at once. */
function specialsOf({ batch }: ActivityInfo): Special[] {
  // Only gifts the server lists in giftMap are kept, even with a count of 0, so the result is
  // empty until that data arrives. The order is the config's, and callers rely on it: first the
  // streak reward, last the bundle, the single gifts between.
  const { giftMap = {} } = ActivityLogic.instance.offers.dailySpecial ?? {};
  return (ActivityCfg.getStrategyCfg('dailygift_config', batch) ?? []).filter(({ AccID }) => AccID in giftMap);
}

/** Who comes without a page in mind came to pay: packs that cost ingots don't help him. */
function firstSelling(pages: readonly Page[]): number {
  // slice(1, -1) drops the streak reward and the bundle, leaving the single gifts. A page counts
  // when something with a RechargeID can still be bought.
  const sells = (page: Page) =>
    isSpecialPage(page)
      ? specialsOf(page.activity)
          .slice(1, -1)
          .some(gift => gift.RechargeID && !isBought(gift))
      : festivalPacks(page.activity).some(({ row, remaining }) => row.RechargeID && remaining > 0);
  // No match gives -1, which becomes 0, so the first page opens.
  return Math.max(pages.findIndex(sells), 0);
}

/** The day's specials, and a page for each opening sale. */
@fClass('ActivitySpecialMallModule')
export class ActivitySpecialMallModule extends CompFullUIBase<
  ActivitySpeciaMallUIGui,
  OpenData<'ActivitySpecialMallModule'>
> {
  override guiCls = ActivitySpeciaMallUIGui;
  override binderCls = ActivitySpecialMallBinder;
  override langKey = mactivityConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };

  protected override onClickBack(): void {
    // Back first closes the sales page lying on top; only with that gone does it leave this
    // screen.
    if (mmodule.isModuleShow(ALL_SALES)) mmodule.hideModule(ALL_SALES);
    else super.onClickBack();
  }
}

@fClass('ActivitySpecialMallBinder')
class ActivitySpecialMallBinder extends FViewBinder<ActivitySpecialMallModule> {
  private pages: Page[] = [];
  private index = 0;
  /**
   * At most one of specials and packs is filled at a time, because updateItem empties both before
   * it draws a page.
   */
  private specials: Special[] = [];
  private packs: FestivalPack[] = [];

  /**
   * Worked out from the pages and the index, so replacing either one changes it. It is 0 when
   * there is no page.
   */
  private get activityId(): number {
    return this.pages[this.index]?.activity.id ?? 0;
  }

  override initViews(): void {
    const { m_typeList, m_msList1 } = this.guiComp;
    m_typeList.itemRenderer = (i, tab) => this.onTypeList(i, tab);
    m_msList1.itemRenderer = (i, cell) => this.onMsList(i, cell);
    m_msList1.setVirtual();
  }

  override addEvents(): void {
    const { m_typeList, m_compBtn, m_compItem, m_btnSales } = this.guiComp;
    const logic = ActivityLogic.instance;
    m_typeList.onClickItem(i => {
      // The overlay was opened with the data of the page being left, so it goes before the new
      // page is drawn.
      mmodule.hideModule(ALL_SALES);
      this.turnTo(i);
    });
    m_btnSales.onClick(() => {
      const dataCfg = this.pages[this.index]?.row;
      if (dataCfg) mmodule.showGuiModule(ALL_SALES, { activityId: this.activityId, dataCfg });
    });
    m_compBtn.onClick(() => this.buyAll());
    m_compItem.onClick(() => this.onClickStreak());
    this.listen(
      logic,
      [ActiviyEvent.ACTIVITY_UPDATE_MAIN_LEFT, ActiviyEvent.ACTIVITY_FESTIVAL_GIFT_UPDATE],
      this.onInit,
    );
    // Only the tabs carry these red dots, so the packs are left alone.
    this.listen(logic, ActiviyEvent.ACTIVITY_RED_POINT_UPDATE, () => m_typeList.refresh());
    this.listen(logic, ActiviyEvent.DAILY_SPECIAL_BUY, this.onSpecialBuy);
    followGoods(this, () => this.guiComp.m_msList1.refresh());
  }

  override update(): void {
    mmodule.hideModule(ALL_SALES);
    const { jump, index = 0, activityId } = this.moduleData ?? {};
    const pages = onUpCurActData();
    // With jump set, the index is a tab position; otherwise the tab is looked up by activity id.
    // An unknown id gives -1, no page is found there, and the first page still selling something
    // is taken.
    const named = jump ? index : pages.findIndex(({ activity }) => activity.id === activityId);
    this.index = pages[named] ? named : firstSelling(pages);
    // Always goes back to the top on opening, whereas onInit does so only when the page's activity
    // changes.
    this.guiComp.m_msList1.reset();
    this.onInit();
  }

  /** The activity named at the opening counts only once. */
  override onBeVisible(): void {
    const { jump, index = 0 } = this.moduleData ?? {};
    // turnTo draws from the pages already held and does nothing if the index stays the same, so
    // onInit follows to read them afresh.
    this.turnTo(jump ? index : firstSelling(onUpCurActData()));
    this.onInit();
  }

  override onHide(): void {
    mmodule.hideModule(ALL_SALES);
  }

  private onInit(): void {
    // Has to be taken before the pages are replaced, as it depends on them. The list then keeps
    // its position on a plain data update and is reset only if this index now holds another
    // activity.
    const before = this.activityId;
    this.pages = onUpCurActData();
    // The list may have become shorter: index 2 with two pages left falls back to 0.
    if (!this.pages[this.index]) this.index = 0;
    if (this.activityId !== before) this.guiComp.m_msList1.reset();
    this.updateItem();
  }

  /** Also told when a day begins, which turns no page. */
  private onSpecialBuy(): void {
    const { giftMap = {} } = ActivityLogic.instance.offers.dailySpecial ?? {};
    // On the special page itself a redraw is enough. From another page the player is brought back
    // only if some gift has a count above 0.
    if (!this.index) this.updateItem();
    else if (Object.values(giftMap).some(count => count > 0)) this.turnTo(0);
  }

  private turnTo(index: number): void {
    if (index === this.index) return;
    this.index = index;
    this.guiComp.m_msList1.reset();
    this.updateItem();
  }

  private updateItem(): void {
    const view = this.guiComp;
    const page = this.pages[this.index];
    const isSpecial = !!page && isSpecialPage(page);
    view.m_isSpeciaNode.selectedPage = view.m_yjgmNode.selectedPage = yesNo(isSpecial);
    // Hidden first, because only some pages show them; drawing a festival page or a reward that is
    // due can bring them back.
    view.m_giftItem.visible = view.m_itemLight.visible = false;
    view.m_typeList.numItems = this.pages.length;
    this.specials = [];
    this.packs = [];
    if (page) {
      showPicture(view.m_banner, page.row?.Banner[0]);
      showPicture(isSpecial ? view.m_bgtitle : view.m_loaderTittle, page.row?.Banner[1]);
      if (isSpecial) this.specialMall(page.activity);
      else this.drawFestival(page.activity);
    }
    // The special page lists neither the streak reward nor the bundle, so 6 specials make 4 cells.
    // With no specials the result would be -2 and is held at 0. This comes last because the cells
    // read the arrays filled above.
    view.m_msList1.numItems = this.packs.length || Math.max(this.specials.length - 2, 0);
  }

  private drawFestival(activity: ActivityInfo): void {
    const { m_giftItem, m_uptime, m_msList1 } = this.guiComp;
    this.packs = inPlace(m_msList1, festivalPacks(activity), ({ row }) => row.GiftID);
    showDailyBox(m_giftItem, activity, activity.batch);
    countDown(m_uptime, festivalEnd(activity), seconds => this.mLang.OVER_BY_DAY_TIP + daysOrClock(seconds));
  }

  private specialMall(activity: ActivityInfo): void {
    const view = this.guiComp;
    const { allBuyCount = 0 } = ActivityLogic.instance.offers.dailySpecial ?? {};
    this.specials = specialsOf(activity);
    countDown(
      view.m_uptime,
      DayDataUpLogic.instance.nextDay,
      seconds => `刷新时间:<color=#a4e2f2>${mtime.secFormat(seconds, mtime.EHMS)}</color>`,
    );
    const [streak] = this.specials;
    const [reward] = toItemNums(streak?.ChargedGift);
    // Without a streak gift or its reward item the rest of the page is left as it is, with the
    // light already off from updateItem. Past this point specials has at least one entry, so
    // at(-1) exists.
    if (!streak || !reward) return;

    const days = CommonCfg.getGlobalNumber(GLOBAL_ID.MR_REWARD);
    // If 7 days are required, a count of 7 lights the reward until it is taken, while 6 leaves it
    // masked and the count red.
    const isDue = allBuyCount === days && !isBought(streak);
    view.m_xjLabel.text = `日礼包全买${days}天(<color=${allBuyCount >= days ? '#94eb80' : '#dc5d5d'}>${allBuyCount}</color>/${days})`;
    view.m_riLabel.text = `现价：<color=#94eb80>${yuanText(yuanOf(this.specials.at(-1)!))}</color>`;
    mitemUtil.setItemInfo(view.m_compItem, reward.itemId, reward.num, isDue);
    view.m_compItem.closeItemPreview();
    view.m_compItem.m_maskState.selectedPage = yesNo(allBuyCount < days);
    view.m_itemLight.visible = isDue;
    // Must follow the filling of specials, and overrides the m_yjgmNode page that updateItem chose
    // earlier.
    this.updateIsAsh();
  }

  /** One paid gift rules out the bundle; with all of them bought it is not shown. */
  private updateIsAsh(): void {
    // Gifts without a RechargeID do not count, so taking a free one leaves the bundle on sale.
    const bought = this.specials.slice(1, -1).filter(gift => gift.RechargeID && isBought(gift)).length;
    this.guiComp.m_compBtn.m_isAsh.selectedPage = yesNo(bought);
    // The 3 stands for the streak reward, the bundle and one free gift. With 6 specials there are
    // 3 paid gifts, and once all 3 are bought the page turns to no.
    this.guiComp.m_yjgmNode.selectedPage = yesNo(bought !== this.specials.length - 3);
  }

  private buyAll(): void {
    const bundle = this.specials.at(-1);
    // Relies on the page updateIsAsh set, so the button's look and its answer cannot differ.
    if (this.guiComp.m_compBtn.m_isAsh.selectedPage === 'yes') mpopupUtil.toast('请单独购买剩余礼包');
    else if (bundle) ActivityLogic.instance.payOrder(this.activityId, bundle.AccID, yuanOf(bundle), bundle.GiftName);
  }

  private onClickStreak(): void {
    const [streak] = this.specials;
    const [reward] = toItemNums(streak?.ChargedGift);
    // The light is on exactly when the reward is due, so it decides between claiming and merely
    // previewing the item. Claiming takes the same way as buying a gift.
    if (streak && this.guiComp.m_itemLight.visible) this.buySpecial(streak);
    else if (reward) mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: reward.itemId });
  }

  private buySpecial(cfg: Special): void {
    const { activityId } = this;
    const giftId = cfg.AccID;
    // The order matters: a gift already bought is refused first, one without a RechargeID is
    // requested directly, and a paid one opens the tip dialog.
    if (isBought(cfg)) mpopupUtil.toast(this.mLang.BUY_LIMIT_LESS);
    else if (!cfg.RechargeID) mactivityProto.onDailySpecialBuyRep({ actId: activityId, giftId, count: 1 });
    else
      mmodule.showGuiModule(ModuleName.ActivityCycleGiftTipModule, { activityId, itemData: { cfg, data: { giftId } } });
  }

  private onMsList(index: number, cell: ActivityGiftOpenServerItemGui): void {
    const pack = this.packs[index];
    // Shifted by one because the streak reward at 0 has no cell here, so cell 0 shows specials[1].
    const special = this.specials[index + 1];
    if (pack) drawFestivalPack(cell, this.activityId, pack);
    else if (special) drawPack(cell, special, isBought(special), () => this.buySpecial(special));
    // Set for each drawing because cells are reused; a special, or a pack with none remaining,
    // shows no limit.
    cell.m_richLimitNum.visible = !!pack?.remaining;
    showIcon(cell.m_loaderRecommend, (pack?.row ?? special)?.Mark);
  }

  private onTypeList(index: number, { m_btnComp, m_isSelect, m_sp3d1, m_sp3d2 }: ActivSpeciaItemGui): void {
    const { activity, row } = this.pages[index]!;
    const isSelected = index === this.index;
    // The selected tab uses the picture whose name has _on added, so the tabs need a refresh when
    // the selection moves.
    m_btnComp.icon = row ? iconUrl(row.Button[0] + (isSelected ? '_on' : '')) : '';
    m_btnComp.m_redPos.selectedPage = 'yes';
    setRed(m_btnComp, activity.hint);
    m_isSelect.selectedPage = yesNo(isSelected);
    m_sp3d1.visible = m_sp3d2.visible = isSelected;
    // Tabs are drawn again on red-dot updates, and an animation already in place is not loaded a
    // second time.
    if (!isSelected || m_sp3d1.content?.animation) return;
    mspineUtil.setSpine(BundleName.Common, TAB_LIGHT, m_sp3d2, 'play1', true, null, 1, TAB_LIGHT_AT);
    mspineUtil.setSpine(BundleName.Common, TAB_LIGHT, m_sp3d1, 'play2', true, null, 1, TAB_LIGHT_AT);
  }
}
