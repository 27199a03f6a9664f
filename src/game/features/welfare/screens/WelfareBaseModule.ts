// What the three welfare pages share.
import { fClass, mmodule } from '#src/framework';
import { type Pairs, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { BARE, CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { WelfareComItemGui } from '#src/gen/gui/Welfare';
import type { ActivityInfo } from '#src/gen/messages';
import type { UiComponent, UiList, UiObject } from '#src/uikit';
import { mWelfareConst, type WelfarePageData } from '../WelfareConst';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { setRed } from '#src/game/widgets/setRed';

const { CANNOT_RECEIVE, CAN_RECEIVE, RECEIVED } = mWelfareConst.RECEIVESTATE_PAGE;
const { YES, NO } = mWelfareConst.BETTER_RECEIVE_SELECTED_PAGE;

/** A page lies over the welfare screen, whose tabs stay usable. */
@fClass('WelfareBaseModule')
export class WelfareBaseModule<Gui extends UiComponent> extends CompPanelUIBase<Gui, WelfarePageData> {
  override hostNames = [ModuleName.WelfareMainModule];
  override langKey = mWelfareConst.LANG_KEY;
  override defData: PanelOptions = { ...BARE };

  /** Opened by itself, as from the banners, a page brings the screen with the tabs and the way back. */
  override show(layer: UiComponent, data?: WelfarePageData): void {
    // With the tabs already up this is an ordinary opening, and the data goes through unchanged.
    if (mmodule.isModuleShow(ModuleName.WelfareMainModule)) return super.show(layer, data);
    this.hide();
    // Only the page's name is passed on. The main screen looks up the tab with that name and opens
    // the page again with the tab's own activityInfo, and that second call takes the branch above.
    mmodule.showGuiModule(ModuleName.WelfareMainModule, { page: this.moduleName });
  }
}

export interface RewardRow {
  title: string;
  /** Yuan recharged, and needed. */
  amount: number;
  target: number;
  isReached: boolean;
  isClaimed: boolean;
  isGrand?: boolean;
  goods: Pairs;
  claim(): void;
}

/** In a list that begins anew claimed rows go last. The button of a row that is not reached calls `goRecharge`. */
export function listRewardRows(
  list: UiList<WelfareComItemGui>,
  rows: readonly RewardRow[],
  goRecharge: () => void,
): void {
  // False counts as 0 and true as 1, and the sort is stable: tiers A claimed, B open, C claimed
  // become B, A, C.
  const sorted = [...rows].sort((a, b) => Number(a.isClaimed) - Number(b.isClaimed));
  // The title serves as the key of a row, so two rows of one list should not share a title.
  const placed = inPlace(list, sorted, ({ title }) => title);
  // The renderer holds the rows of this call, so it is replaced before the count is set; an older
  // one would read an older array.
  list.itemRenderer = (i, widget) => drawRow(widget, placed[i]!, goRecharge);
  list.numItems = placed.length;
}

function drawRow(widget: WelfareComItemGui, row: RewardRow, goRecharge: () => void): void {
  const { m_listProp, m_btnBuy } = widget;
  const isDue = row.isReached && !row.isClaimed;
  // Claimed is asked first, since a claimed row is also a reached one.
  widget.m_receiveState.selectedPage = row.isClaimed ? RECEIVED : isDue ? CAN_RECEIVE : CANNOT_RECEIVE;
  widget.m_isBetterReward.selectedPage = row.isGrand ? YES : NO;
  widget.m_msLabel.text = row.title;
  // The amount is not capped at the target: 5 yuan against a tier of 4 reads 5/4, with only the 5
  // coloured.
  widget.m_progress.text = `[color=${row.isReached ? '#336d45' : '#000000'}]${row.amount}[/color]/${row.target}`;
  listSmallItems(m_listProp, toItemNums(row.goods));
  setRed(m_btnBuy, isDue);
  // The click keeps the isDue of this drawing, so the button changes its action only when the row
  // is drawn again.
  m_btnBuy.setClick(() => (isDue ? row.claim() : goRecharge()));
}

/** Shows the free box of the day until it has been taken. */
export function drawDailyGift(button: UiObject, opened: ActivityInfo): void {
  // The info held by the logic is preferred to the one the page was opened with, which serves when
  // the logic has none.
  const { id, businessID, dailyGiftList } = ActivityLogic.instance.getActivityInfoById(opened.id) ?? opened;
  const gifts = ActivityCfg.getBusinessGiftCfg(businessID) ?? [];
  // One taken gift is enough to hide the box. The length is checked too, because some() is false
  // for an empty list.
  button.visible = gifts.length > 0 && !gifts.some(({ GiftID }) => dailyGiftList.includes(GiftID));
  if (button.visible) mactivityUtil.setActivityBusinessGiftItem(button, id, gifts[0]!.GiftID);
}

export function openCycleGifts(): void {
  const { ACTIVITY_ENTER_TYPE, ACTIVITY_TYPE } = mactivityConst;
  const entries = ActivityLogic.instance.getActivityArray(ACTIVITY_ENTER_TYPE.MAIN_STORE, true);
  const activityInfo = entries
    .map(entry => entry.activityInfo)
    .find(info => info.businessID === ACTIVITY_TYPE.ACTIVITY_801);
  // Does nothing when the store has no such activity among its entries.
  if (activityInfo) mmodule.showGuiModule(ModuleName.ActCycleGiftModule, { activityInfo });
}
