/*
 * Draws a reward list and a status page from what ActivityVQLogic holds, and gives the panel one
 * button that requests the reward and one that opens an outside page. The binder draws both parts
 * in update; after that, a PELLOR_STATUS_UPDATE event moves the status page alone and leaves the
 * list as it was drawn.
 */
import { fClass, FViewBinder } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { Platform } from '#src/game/platform/Platform';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { PellorRewardUIGui } from '#src/gen/gui/Activity';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActivityVQLogic } from '../ActivityVQLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { listRewards } from '#src/game/bases/offerViews';

/** The reward for registering on the outside site. */
@fClass('ActivityVQModule')
export class ActivityVQModule extends CompPanelUIBase<PellorRewardUIGui> {
  override guiCls = PellorRewardUIGui;
  /**
   * Read when an instance is made, not when the class is declared, so the binder class may stand
   * further down.
   */
  override binderCls = ActivityVQBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActivityVQBinder')
class ActivityVQBinder extends FViewBinder<ActivityVQModule> {
  override addEvents(): void {
    const { m_btnGet, m_btnJoin, m_status } = this.guiComp;
    m_btnGet.onClick(() => mactivityProto.onGetVQRewardReq());
    m_btnJoin.onClick(() => Platform.openUrl(mglobal.pellorUrl));
    this.listen(
      ActivityLogic.instance,
      ActiviyEvent.PELLOR_STATUS_UPDATE,
      ({ status }) => void (m_status.selectedIndex = status),
    );
  }

  override update(): void {
    const status = ActivityVQLogic.instance.getVQStatus();
    listRewards(this.guiComp.m_mlist, ActivityVQLogic.instance.getVQReward());
    // -1 until it is known, which shows neither button.
    this.guiComp.m_status.selectedIndex = status;
    // A status of ZERO or above is already known, so opening the panel again then sends no check.
    if (status < mactivityConst.PELLOR_STATUS.ZERO) mactivityProto.onCheckVQStatusReq();
  }
}
