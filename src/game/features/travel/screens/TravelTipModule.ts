/*
 * Shows the level required by the current travel node and leads on to other screens. update reads
 * the node at mazeData.traveId, while the three buttons open the speed-up, cycle gift and travel
 * reward modules. A route that opens its screen also hides this panel; a refused one leaves it up,
 * so that another can be chosen.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { TravelTipUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../TravelCfg';
import { TravelLogic } from '../TravelLogic';

const { ACTIVITY_801, ACTIVITY_802, ACTIVITY_803 } = mactivityConst.ACTIVITY_TYPE;
/**
 * Compared with an activity's businessID to pick the cycle gifts out of the store's activities.
 */
const CYCLE_GIFTS: readonly number[] = [ACTIVITY_801, ACTIVITY_802, ACTIVITY_803];

/** Names the level that the next node needs, and three ways to get there. */
@fClass('TravelTipModule')
export class TravelTipModule extends CompPanelUIBase<TravelTipUIGui> {
  override guiCls = TravelTipUIGui;
  override binderCls = TravelTipBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TravelTipBinder')
class TravelTipBinder extends FViewBinder<TravelTipModule> {
  override addEvents(): void {
    const { m_toGuajiBtn, m_toShopBtn, m_toTraveRewardBtn } = this.guiComp;
    m_toGuajiBtn.onClick(() => this.toSpeedUp());
    m_toShopBtn.onClick(() => this.toShop());
    m_toTraveRewardBtn.onClick(() => {
      this.module.hide();
      mmodule.showGuiModule(ModuleName.TraveRewardModule, { showMask: true });
    });
  }

  override update(): void {
    const node = TravelCfg.getTravelPointFormTravelId(TravelLogic.instance.mazeData.traveId);
    // A node missing from the table shows level 0 instead of an empty text.
    this.guiComp.m_level.text = `${node?.LevelRequire ?? 0}级`;
  }

  private toSpeedUp(): void {
    // The lock is looked up under the main view and its button key, not under SpeedUpModule
    // itself.
    if (!UnlockLogic.instance.isUnlockBtn(ModuleName.TravelMainViewModule, 'speedUpBtn', true)) return;
    mmodule.showGuiModule(ModuleName.SpeedUpModule, { emptyClose: true });
    this.module.hide();
  }

  private toShop(): void {
    // Takes the first match in the order of the array, so with several cycle gifts open only that
    // one is offered.
    const gift = ActivityLogic.instance
      .getActivityArray(mactivityConst.ACTIVITY_ENTER_TYPE.MAIN_STORE, true)
      .find(({ activityInfo }) => CYCLE_GIFTS.includes(activityInfo.businessID));
    // Returns before hide, leaving the panel open behind the toast.
    if (!gift) return mpopupUtil.toastNotOpen();
    mmodule.showGuiModule(ModuleName.ActCycleGiftModule, { activityInfo: gift.activityInfo });
    this.module.hide();
  }
}
