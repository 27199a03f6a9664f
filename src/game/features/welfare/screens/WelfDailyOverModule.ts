/*
 * Draws the page of reward tiers for the amount recharged today. The binder takes the day's record
 * and the config of each tier from WelfareLogic, turns them into reward rows and hands these to
 * the shared list code, which draws them and wires their buttons. A claim only sends a request;
 * the page is drawn again when the logic fires DAILY_OVER_DATA.
 */
import { countDown, fClass, FViewBinder, mstring, mtime } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { WelfareBaseUIGui } from '#src/gen/gui/Welfare';
import { mWelfareConst } from '../WelfareConst';
import { WelfareEvent } from '../WelfareEvent';
import { WelfareLogic } from '../WelfareLogic';
import { mwelfareInfoProto } from '../WelfareProto';
import { drawDailyGift, listRewardRows, openCycleGifts, type RewardRow, WelfareBaseModule } from './WelfareBaseModule';

const { AHEAD, CLAIMED } = mWelfareConst.DAILY_STATUS;

/** Tiers of the amount recharged today. */
@fClass('WelfDailyOverModule')
export class WelfDailyOverModule extends WelfareBaseModule<WelfareBaseUIGui> {
  override guiCls = WelfareBaseUIGui;
  override binderCls = WelfDailyOverBinder;
}

@fClass('WelfDailyOverBinder')
class WelfDailyOverBinder extends FViewBinder<WelfDailyOverModule> {
  override initViews(): void {
    const { m_list, m_pageType, m_banner } = this.guiComp;
    m_list.setVirtual();
    m_pageType.selectedPage = 'dailyOver';
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Welfare, 'S_mrlc_banner', m_banner);
  }

  override addEvents(): void {
    this.listen(WelfareLogic.instance, WelfareEvent.DAILY_OVER_DATA, this.updateView);
  }

  override update(): void {
    // Only a fresh opening resets the list. The data event goes straight to updateView, so rows
    // keep their places after a claim.
    this.guiComp.m_list.reset();
    this.updateView();
  }

  private updateView(): void {
    const { m_list, m_giftItem, m_labelTime } = this.guiComp;
    const record = WelfareLogic.instance.dailyOverchargeData;
    // Set before the return below, so that without a record the label gets an end time of 0.
    countDown(m_labelTime, record?.nextRefreshTime ?? 0, mtime.ZDHMS);
    if (!record) return;
    // Sorted as a copy, because sort works in place and the list belongs to the shared record.
    const tiers = [...record.dailyList].sort((a, b) => a.dailyId - b.dailyId);
    const rows = tiers.map(({ dailyId, status }): RewardRow => {
      // Every dailyId of the record needs its config row, as the destructuring throws without one.
      const { Overcharge, ItemNum } = WelfareLogic.instance.getDailyOverInfoById(dailyId)!;
      return {
        title: mstring.replaceString(this.mLang.DAILY_ITEM_TITLE, Overcharge),
        amount: record.amount,
        target: Overcharge,
        isReached: status !== AHEAD,
        isClaimed: status === CLAIMED,
        goods: ItemNum,
        claim: () => mwelfareInfoProto.dailyOverchargeDrawReq(dailyId),
      };
    });
    listRewardRows(m_list, rows, openCycleGifts);
    drawDailyGift(m_giftItem, this.moduleData.activityInfo);
  }
}
