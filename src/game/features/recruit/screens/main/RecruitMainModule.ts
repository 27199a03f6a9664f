/*
 * Connects the recruit logic and two activity logics to the binder of the recruit screen. It holds
 * no state of its own: each event is passed to the one binder method that redraws the affected
 * part or shows the result. Whenever the screen is enabled, it also has the binder choose the pool
 * again.
 */
import { fClass, type OpenData } from '#src/framework';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { RecruitMainUIGui } from '#src/gen/gui/Recruit';
import { mRecruitEventEvent } from '../../RecruitEvent';
import { RecruitLogic } from '../../RecruitLogic';
import { RecruitMainBinder } from './RecruitMainBinder';

const EVENT = mRecruitEventEvent.RECRUIT_EVENT_ID;

/** The four pools. It stays open below the other recruit screens and receives every draw reply, also theirs. */
@fClass('RecruitMainModule')
export class RecruitMainModule extends CompFullUIBase<RecruitMainUIGui, OpenData<'RecruitMainModule'>> {
  override guiCls = RecruitMainUIGui;
  override binderCls = RecruitMainBinder;
  override depLogic = RecruitLogic;
  override langKey = 'RECRUIT' as const;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };

  protected override addLogicEvents(): void {
    // The binder is taken once and kept by the handlers, so it must exist before this runs.
    const [logic, binder] = [RecruitLogic.instance, this.binder!];
    this.listen(logic, EVENT.UPDATE_RECRUIT_RESULT, reply => binder.onShowRole(reply));
    this.listen(logic, EVENT.UPDATE_SCORE_RECRUIT_RESULT, reply => binder.onShowScoreRecruitRole(reply));
    this.listen(logic, EVENT.UPDATE_RECRUIT_JHL, reply => binder.onShowjhlView(reply));
    this.listen(logic, EVENT.UPDATE_RECRUIT_BD, () => binder.onUpdateBD());
    this.listen(logic, EVENT.UPDATE_RECRUIT_SCORE, () => binder.updateIntegrateRecruit());
    this.listen(logic, EVENT.UPDATE_RECRUIT_REWARD, () => binder.updateExchangeReward());
    this.listen(logic, EVENT.UPDATE_RECRUIT_WISH_ROLES, () => binder.updataXYred());
    // The whole view is refreshed, because the gift card and the layout around it are drawn as
    // part of drawMeans.
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, () =>
      binder.updateView(),
    );
    this.listen(ActivityGoldShopLogic.instance, ActiviyEvent.ACTIVITY_GOLD_SHOP_UPDATE, () =>
      binder.updateIntegrateRecruit(),
    );
  }

  protected override onEnable(): void {
    super.onEnable();
    // Selecting the pool again also redraws what may have changed under another screen. Without a
    // binder there is nothing to select yet.
    this.binder?.reselectPool();
  }
}
