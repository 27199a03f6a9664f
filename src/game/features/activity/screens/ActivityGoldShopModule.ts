/*
 * Lists packs of ingots and starts a pay order for the one pressed. Opening the screen only resets
 * the list and requests the activity's details; the packs are drawn when ActivityGoldShopLogic
 * raises one of its two events, as the bonus on each depends on what that logic knows of earlier
 * purchases. The same events redraw the packs later on.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { type ActivityGoldItemGui, ActivityGoldShopUIGui } from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import type { List } from '#src/gen/tables';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityGoldShopLogic } from '../ActivityGoldShopLogic';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { ActivityBaseModule, WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { activityOf, showIcon, showPicture } from '#src/game/bases/offerViews';

/** Ingots for money. */
@fClass('ActivityGoldShopModule')
export class ActivityGoldShopModule extends ActivityBaseModule<
  ActivityGoldShopUIGui,
  OpenData<'ActivityGoldShopModule'>
> {
  override guiCls = ActivityGoldShopUIGui;
  override binderCls = ActivityGoldShopBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivityGoldShopBinder')
class ActivityGoldShopBinder extends FViewBinder<ActivityGoldShopModule> {
  private packs: List<Row<'goldingot_config'>> = [];

  /**
   * Looked up on each use and not stored, so it follows the present open data. It can be null, and
   * the callers that send something check for that first.
   */
  private get activity(): ActivityInfo | null {
    return activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.GOLD_SHOP);
  }

  override initViews(): void {
    this.guiComp.m_listGoldItem.itemRenderer = (i, cell) => this.drawGoldPack(this.packs[i]!, cell);
  }

  override addEvents(): void {
    const { ACTIVITY_GOLD_SHOP_INFO, ACTIVITY_GOLD_SHOP_UPDATE } = ActiviyEvent;
    this.guiComp.m_listGoldItem.onClickItem(i => {
      // Gear is both the price printed on the cell and the sum handed to payOrder, so the two
      // cannot differ.
      const { UniqueID, Gear, Describtion1 } = this.packs[i]!;
      if (this.activity) ActivityLogic.instance.payOrder(this.activity.id, UniqueID, Gear, Describtion1);
    });
    this.listen(
      ActivityGoldShopLogic.instance,
      [ACTIVITY_GOLD_SHOP_INFO, ACTIVITY_GOLD_SHOP_UPDATE],
      this.initActivityList,
    );
  }

  override updateLang(): void {
    this.guiComp.m_lblTip.text = this.mLang.ACTIVITY_GOLD_SHOP_TIP;
  }

  override update(): void {
    this.guiComp.m_listGoldItem.reset();
    if (this.activity) mactivityProto.activityInfoDetailReq(this.activity.id);
  }

  private initActivityList(): void {
    const batch = this.activity?.batch ?? 0;
    const isDouble = ActivityGoldShopLogic.instance.checkDoubleReward(batch);
    // Assigned before numItems, since the renderer and the click handler both read the packs by
    // index.
    this.packs = ActivityCfg.getGoldShopItemArray(batch);
    this.guiComp.m_listGoldItem.numItems = this.packs.length;
    // The title goes by the batch as a whole, while the tag on a cell goes by its own pack.
    showPicture(this.guiComp.m_loaderTitle, isDouble ? 'S_yb_bg_ziti1' : 'S_yb_bg_ziti2');
  }

  private drawGoldPack(pack: Row<'goldingot_config'>, cell: ActivityGoldItemGui): void {
    // Asked for each pack by its UniqueID, so one cell can carry the double tag while its
    // neighbour does not.
    const isFirst = ActivityGoldShopLogic.instance.isFirstPurchase(pack.UniqueID);
    showIcon(cell.m_loaderIcon, pack.Icon);
    cell.m_loaderTagDouble.visible = isFirst;
    cell.m_lblGoldNum.text = pack.Describtion1;
    cell.m_lblPriceNum.text = mstring.replaceString(this.mLang.PRICE, pack.Gear);
    // Both gift fields are arrays, and the number printed is their second element: a first
    // purchase with FirstRechargeGift [5, 60] shows 60.
    cell.m_lblGoldHandselNum.text = String((isFirst ? pack.FirstRechargeGift : pack.NonFirstRechargeGift)[1]);
  }
}
