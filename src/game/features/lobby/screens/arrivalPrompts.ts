/*
 * Decides which popups an arriving player gets and queues them through mpopupUtil.showPop. Each
 * method checks its condition first and then hands a check along as a function, so that it can be
 * evaluated afresh later. The methods share no state here; what has been shown is kept in the
 * logics or reported to the server.
 */
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst, OFFER_SEEN } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ModuleName } from '#src/game/config/ModuleName';
import { FuncPreviewLogic } from '#src/game/features/guide/FuncPreviewLogic';
import { mguideProto } from '#src/game/features/guide/GuideProto';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mswordUtil } from '#src/game/features/sword/SwordUtil';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';

const { ACTIVITY_ENTER_TYPE, ACTIVITY_TYPE } = mactivityConst;
const AWAY = '少侠，您离线的这段时间里，积攒了大量资源，请前往收取。';

/** The popups queued when the player arrives in the lobby. */
export const arrivalPrompts = {
  /** The offline income; shown once. */
  showHangUpReward(): void {
    const travel = TravelLogic.instance;
    // Leaving here keeps the flag set, so a player who is in another module can still get the
    // prompt later.
    if (ActivityLimitLogic.instance._getIsInOtherModule() || !travel.getHasHangupReward()) return;
    // Cleared before the income is looked at: an income that is too small uses up the prompt as
    // well.
    travel.setHasHangupReward(false);
    const hasIncome = () => travel.hasMuchIncome;
    if (!hasIncome()) return;
    const yesFunc = () => {
      if (FuncPreviewLogic.instance.hasUnlockPreview()) mguideProto.getGuidelistReq();
      muiUtil.showMultModuleByNames([ModuleName.TravelMainViewModule, ModuleName.TraveRewardModule]);
    };
    mpopupUtil.showPop(ModuleName.TravelHangUpRwTip, { msg: AWAY, yesFunc }, null, POPUP_ZINDEX.ORDINARY, hasIncome);
  },

  checkAutoSwordAlert(): void {
    const { checkAutoSwordSign, checkAutoSwordMatch } = mswordUtil;
    if (checkAutoSwordSign())
      mpopupUtil.showPop(
        ModuleName.SwordNoticeSignModule,
        { showType: 0 },
        null,
        POPUP_ZINDEX.LOWER,
        checkAutoSwordSign,
      );
    if (checkAutoSwordMatch())
      mpopupUtil.showPop(
        ModuleName.SwordNoticeMatchModule,
        { showType: 1 },
        null,
        POPUP_ZINDEX.LOWER,
        checkAutoSwordMatch,
      );
  },

  /** As long as the server wants the cards offered. */
  checkMonthCard(): void {
    const logic = ActivityLogic.instance;
    for (const { activityInfo } of logic.getActivityArray(ACTIVITY_ENTER_TYPE.MAIN_STORE, true)) {
      if (activityInfo.businessID !== ACTIVITY_TYPE.ACTIVITY_601) continue;
      // One card with `send` 0 is enough: values 1 and 0 give true, 1 and 1 give false. Missing
      // card data gives false too.
      const isWanted = () => !!logic.offers.getCardInfoData(activityInfo.id)?.some(card => card.send === 0);
      if (isWanted())
        mpopupUtil.showPop(
          ModuleName.ActivityMonthlyCardModule,
          { activityInfo },
          null,
          POPUP_ZINDEX.ORDINARY,
          isWanted,
        );
    }
  },

  /** Once for each account, unless the player has looked at it before. */
  firstRechargeShow(): void {
    const find = () => ActivityLogic.instance.getActivityInfoByBusinessId(ACTIVITY_TYPE.FIRST_CHARGE);
    const activity = find();
    const row = activity && ActivityCfg.getActivityCfg(ACTIVITY_TYPE.FIRST_CHARGE, activity.batch);
    // The progress may be a single value or a list, and flat() makes a list of both: 5 becomes
    // [5], and [5, 6] stays [5, 6].
    const isOpen =
      row &&
      UnlockLogic.instance.isUnlockByCfg({ UnlockType: row.UnlockType, UnlockProgress: [row.UnlockProgress].flat() });
    if (!isOpen || muser.myData.attrInfo.firstRecharge === OFFER_SEEN) return;
    mpopupUtil.showPop(
      ModuleName.FirstChargeMainUIModule,
      { activityId: activity.id, fromModule: ModuleName.MainSceneModule },
      null,
      POPUP_ZINDEX.LOWER,
      () => !!find(),
    );
    // Reached only when the popup has been queued. An arrival that ends at the return above
    // reports nothing, so the offer can still be made later.
    mactivityProto.noteFirstCharge();
  },
};
