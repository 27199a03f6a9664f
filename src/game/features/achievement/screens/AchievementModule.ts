/*
 * Shows the achievements of one game system on one page and its gifts on another. Config rows are
 * merged with the player's records from AchievementLogic into two arrays, and the list renderers
 * draw from these by index. A tap only sends a request or starts a payment; the rows change when
 * an update event makes the binder read the logic again. Each refresh therefore has to replace its
 * array before it sets the list's count.
 */
import { Color } from '#src/engine';
import { EventManager, fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Id, Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type AchievementItemGui, type AchievementPayItemGui, AchievementUIGui } from '#src/gen/gui/Lobby';
import type { List } from '#src/gen/tables';
import { AchievementCfg } from '../AchievementCfg';
import { machievementConst } from '../AchievementConst';
import { machievementEvent } from '../AchievementEvent';
import { AchievementLogic, type Standing } from '../AchievementLogic';
import { machievementProto } from '../AchievementProto';

const { ALREADY_GET, NOT_GET, WAIT_GET } = machievementConst.AHIEVEMENT_STATUS;
const { COME_REWARD, COME_PAY } = machievementConst.ACHIEVEMENT_PAGE;
const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
const [ENOUGH, LACKING] = [Color.hex('#000000'), Color.hex('#ca2121')];

/**
 * The columns that `withStanding` needs; achievement and gift rows both have them.
 */
interface Target {
  ID: number;
  ProgressParam: number;
}
/**
 * `progressNum` is a percentage from 0 to 100, and `progree_str` is the capped count over the
 * target, such as `30/50`.
 */
type Shown<T> = T & { currentProgress: number; state: number; progressNum: number; progree_str: string };

/** The order of each system's last drawing, for as long as its rows are loaded. */
const lastOrder = new WeakMap<readonly Target[], readonly Target[]>();

/** Claimable first, claimed last; rows of one state keep the order that they had. */
function withStanding<T extends Target>(rows: readonly T[], records?: ReadonlyMap<number, Standing>): Shown<T>[] {
  // A row without a record counts as not reached, so the list can be drawn before any records have
  // arrived.
  const stateOf = ({ ID }: Target) => records?.get(ID)?.status ?? NOT_GET;
  // Sorts by falling status number, so the order depends on WAIT_GET being the highest value and
  // ALREADY_GET the lowest. The sort is stable and starts from the last order, which keeps equal
  // rows from jumping. It works on a copy because sort would otherwise rearrange the shared config
  // array.
  const sorted = [...((lastOrder.get(rows) ?? rows) as readonly T[])].sort((a, b) => stateOf(b) - stateOf(a));
  // The key is the array object itself, so an order is found again only if the config hands out
  // the same array each time.
  lastOrder.set(rows, sorted);
  return sorted.map(row => {
    const currentProgress = records?.get(row.ID)?.progress ?? 0;
    // With 30 of 50 the bar stands at 60 and the text is `30/50`; with 70 of 50 both are capped,
    // at 100 and `50/50`. The target must be above 0, since 0 / 0 would give NaN.
    const progressNum = 100 * Math.min(1, currentProgress / row.ProgressParam);
    const progree_str = `${Math.min(currentProgress, row.ProgressParam)}/${row.ProgressParam}`;
    // The spread makes a new object, so the player's progress is never written into the config
    // row.
    return { ...row, currentProgress, state: stateOf(row), progressNum, progree_str };
  });
}

/** The achievements of one system of the game, and the gifts that they put on sale. */
@fClass('AchievementModule')
export class AchievementModule extends CompFullUIBase<AchievementUIGui, OpenData<'AchievementModule'>> {
  override guiCls = AchievementUIGui;
  /**
   * The binder class is declared further down. That works because this field is set when an
   * instance is made, after the whole module has loaded.
   */
  override binderCls = AchievementBinder;
  override langKey = mactivityConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };
}

@fClass('AchievementBinder')
class AchievementBinder extends FViewBinder<AchievementModule> {
  /**
   * The page on view. It decides which array the empty tip looks at and whether a refresh calls
   * `seeGifts`.
   */
  private currentType: number = COME_REWARD;
  private rewardArray: Shown<Row<'achieve_main'>>[] = [];
  private giftArray: Shown<Row<'achieve_gift'>>[] = [];

  /**
   * A missing type becomes 0; a system without config rows gives empty lists.
   */
  private get system(): number {
    return this.moduleData.achievementType ?? 0;
  }

  override initViews(): void {
    const { m_rewardList, m_payList } = this.guiComp;
    // The renderers read the array field at each draw, so they see a replaced array without being
    // set again. A virtual list reuses its row objects, so the draw functions must set everything
    // that can differ between rows.
    m_rewardList.itemRenderer = (i, row) => this.drawAchievement(this.rewardArray[i]!, row);
    m_payList.itemRenderer = (i, row) => this.drawGift(this.giftArray[i]!, row);
    m_rewardList.setVirtual();
    m_payList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_rewardBtn.onClick(() => this.selectPage(COME_REWARD));
    this.guiComp.m_payBtn.onClick(() => this.selectPage(COME_PAY));
    this.listen(EventManager.instance, UPDATE_CHIEVEN_DATA, this.refreshAchievements);
    this.listen(EventManager.instance, UPDATE_GIFT_DATA, this.refreshGifts);
    // The colour of a gift's price depends on what the player holds. Only the drawn rows are
    // refreshed here; the order stays.
    followGoods(this, () => this.guiComp.m_payList.refresh());
  }

  override update(): void {
    this.guiComp.m_payList.reset();
    // Both arrays have to be filled first, as the tabs' visibility and the choice of the opening
    // page depend on their lengths.
    this.refreshAchievements();
    this.refreshGifts();
    this.guiComp.m_rewardBtn.visible = this.rewardArray.length > 0;
    this.guiComp.m_payBtn.visible = this.giftArray.length > 0;
    // Achievements come first; the gift page opens only if there are none.
    this.selectPage(this.rewardArray.length ? COME_REWARD : COME_PAY);
  }

  private selectPage(page: number): void {
    const view = this.guiComp;
    const isReward = page === COME_REWARD;
    const banner = isReward ? 'T_yj_jl_banner' : 'T_yj_lb_banner';
    // Set before the refresh below, which reads it for the tip and for `seeGifts`.
    this.currentType = page;
    view.m_isReward.selectedPage = yesNo(isReward);
    view.m_rewardBtn.selected = isReward;
    view.m_payBtn.selected = !isReward;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, banner, view.m_bannerItem.m_banner);
    (isReward ? view.m_rewardList : view.m_payList).reset();
    if (isReward) this.refreshAchievements();
    else this.refreshGifts();
  }

  private refreshAchievements(): void {
    const logic = AchievementLogic.instance;
    const rows = AchievementCfg.getAchieveCfgBySysType()?.[this.system] ?? [];
    this.rewardArray = withStanding(rows, logic.achieveMap.get(this.system));
    this.guiComp.m_rewardList.numItems = rows.length;
    this.guiComp.m_rewardBtn.setRed(logic.isShowAchieventDot(this.system));
    this.updateTip();
  }

  private refreshGifts(): void {
    const logic = AchievementLogic.instance;
    const rows = AchievementCfg.getAchieveGiftCfgBySysType()?.[this.system] ?? [];
    const { m_payList } = this.guiComp;
    // `inPlace` may decide on the order, so the renderer and the count both use the array that it
    // returns, not `rows`.
    this.giftArray = inPlace(m_payList, withStanding(rows, logic.giftMap.get(this.system)), ({ ID }) => ID);
    m_payList.numItems = this.giftArray.length;
    this.guiComp.m_payBtn.setRed(logic.isShowAchieventGiftDot(this.system));
    this.updateTip();
    // Comes after the dot is set, and only with the gift page on view, so a refresh behind the
    // other page does not mark gifts as seen.
    if (this.currentType === COME_PAY) logic.seeGifts(this.system);
  }

  private updateTip(): void {
    const { m_notDataTip } = this.guiComp;
    const isReward = this.currentType === COME_REWARD;
    // Both refreshes end here, but only the array of the page on view counts.
    m_notDataTip.visible = !(isReward ? this.rewardArray : this.giftArray).length;
    m_notDataTip.m_rich.text = isReward ? '暂无成就' : '暂无礼包';
  }

  private drawAchievement(data: Shown<Row<'achieve_main'>>, row: AchievementItemGui): void {
    row.m_contentLabel.text = data.Desc;
    row.m_progressLabel.text = data.progressNum >= 100 ? this.mLang.ACHIEVEMENT.COMPLETE : data.progree_str;
    row.m_progress.value = data.progressNum;
    drawOffer(row, row.m_receiveBtn, data.state, data.reward, () =>
      machievementProto.getAchieveRewardReq({ achieveId: data.ID }),
    );
  }

  private drawGift(data: Shown<Row<'achieve_gift'>>, row: AchievementPayItemGui): void {
    const { ID: giftId, Name, prizeDiscount, state } = data;
    // `prize` is a single pair of item id and amount; if it is empty, both fall back to 0.
    const [itemId = 0, num = 0] = data.prize.map(Number);
    row.m_titleLabel.text = `${Name}(${data.progree_str})`;
    row.m_isDisCount.selectedPage = yesNo(prizeDiscount > 0);
    if (prizeDiscount > 0) showIcon(`T_icon_zhek_${prizeDiscount}`, row.m_discountNum);
    row.m_payLabel.visible = row.m_itemIcon.visible = state === WAIT_GET;
    row.m_payLabel.text = String(num);
    // Turns red when the player can pay less than the price: 50 held against a price of 68 is
    // lacking, 68 is enough.
    row.m_payLabel.color = BagLogic.instance.getPayableNum(itemId) >= num ? ENOUGH : LACKING;
    mitemUtil.setItemIcon(itemId, row.m_itemIcon);
    // Passed on as the success callback of the payment step; the tap itself does not send the
    // request.
    const succCb = () => machievementProto.getAchieveGiftReq({ giftId });
    drawOffer(row, row.m_payBtn, state, data.item, () =>
      mbagUtil.costOrConvert({ itemArray: [{ itemId, num }], what: Name, succCb }),
    );
  }
}

/** What both kinds of rows have: items, and a button that acts only while the row waits. */
function drawOffer(
  row: AchievementItemGui | AchievementPayItemGui,
  button: AchievementItemGui['m_receiveBtn'],
  state: number,
  pairs: List<readonly [Id, Id]>,
  take: () => void,
): void {
  const items = toItemNums(pairs);
  const waits = state === WAIT_GET;
  row.m_mlist.itemRenderer = (i, cell) =>
    mitemUtil.updateItemInfo(cell, items[i]!.itemId, items[i]!.num, i, undefined, true);
  row.m_mlist.numItems = items.length;
  row.m_get.selectedPage = yesNo(waits);
  row.m_red.visible = waits;
  // A row that is not reached keeps a greyed button without a handler; only a claimed row loses
  // the button.
  button.visible = state !== ALREADY_GET;
  button.m_isAsh.selectedPage = waits ? 'no' : 'yes';
  // Row objects are reused, so without this a tap could also run the claim of a row drawn here
  // earlier.
  button.clearClick();
  if (waits) button.onClick(take);
}
