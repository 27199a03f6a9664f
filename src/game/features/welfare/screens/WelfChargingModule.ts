/*
 * Draws the page of the top-up streak, with one row for each reward of the level named in the
 * player's record. `updateUi` reads that record from `WelfareLogic`; if there is none yet, it asks
 * for it and stops, and the event fired on the reply calls it again. A claim takes the same way
 * round, from request to push to event to redraw.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { WelfareBaseUIGui } from '#src/gen/gui/Welfare';
import { WelfareCfg } from '../WelfareCfg';
import { mWelfareConst } from '../WelfareConst';
import { WelfareEvent } from '../WelfareEvent';
import { WelfareLogic } from '../WelfareLogic';
import { mwelfareInfoProto } from '../WelfareProto';
import { drawDailyGift, listRewardRows, openCycleGifts, type RewardRow, WelfareBaseModule } from './WelfareBaseModule';

const target = mWelfareConst.CHARRGE_TAG_NUM;

/** The top-up streak: one reward for each day with a recharge. */
@fClass('WelfChargingModule')
export class WelfChargingModule extends WelfareBaseModule<WelfareBaseUIGui> {
  override guiCls = WelfareBaseUIGui;
  override binderCls = WelfareChargingBinder;
}

@fClass('WelfareChargingBinder')
class WelfareChargingBinder extends FViewBinder<WelfChargingModule> {
  override initViews(): void {
    const { m_list, m_pageType, m_banner } = this.guiComp;
    m_list.setVirtual();
    m_pageType.selectedPage = 'charging';
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Welfare, 'S_lcjl_banner', m_banner);
  }

  override addEvents(): void {
    this.listen(WelfareLogic.instance, WelfareEvent.CHARGING_REWARD_UPDATE, this.updateUi);
  }

  override update(): void {
    // Done here and not in `updateUi`, so a push that arrives while the page is open redraws the
    // rows without a reset.
    this.guiComp.m_list.reset();
    this.updateUi();
  }

  private updateUi(): void {
    const { m_list, m_pageTitleLabel, m_giftItem } = this.guiComp;
    const streak = WelfareLogic.instance.chargingRewardData;
    if (!streak) return mwelfareInfoProto.getContiunouRechargeReq();
    const { level, unlockId, todayChargeNum, gotList } = streak;
    const rows = (WelfareCfg.getChargingRewardCfgByLv(level) ?? []).map(({ ID, GrandPrize, Award1 }): RewardRow => {
      // Days before `unlockId` count as full, later ones as empty. With `unlockId` 3, a target of
      // 6 and 4 recharged today, day 2 shows 6, day 3 shows 4 and day 4 shows 0. A recharge of 10
      // today is capped at 6.
      const amount = ID < unlockId ? target : ID === unlockId ? Math.min(todayChargeNum, target) : 0;
      return {
        title: mstring.replaceString(this.mLang.COM_ITEM_TITLE, ID, target),
        amount,
        target,
        isReached: amount >= target,
        isClaimed: gotList.includes(ID),
        isGrand: GrandPrize === 1,
        goods: Award1,
        claim: () => mwelfareInfoProto.getContiunouRechargeRewardReq(ID),
      };
    });
    listRewardRows(m_list, rows, openCycleGifts);
    m_pageTitleLabel.text = mstring.replaceString(this.mLang.CHARGING_TITLE, target, rows.length);
    drawDailyGift(m_giftItem, this.moduleData.activityInfo);
  }
}
