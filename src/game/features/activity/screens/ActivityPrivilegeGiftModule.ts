/*
 * Shows the player's privilege gifts as a sorted list of cards, with the daily box beside it.
 * Opening the screen, a privilege-gift update and a change in goods all end in the same full
 * redraw; only opening also resets the list.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mlvPrivilegeUtil } from '#src/game/features/vip/LvPrivilegeUtil';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { ActivityPrivilegeUIGui } from '#src/gen/gui/Activity';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityPrivilegeGiftLogic } from '../ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { activityOf, showDailyBox } from '#src/game/bases/offerViews';

/**
 * Undefined when the gift has no config row, which draw uses to leave the gift out.
 */
const sortOf = ({ privilegeId }: { privilegeId: number }) => ActivityCfg.getActivityPrivilegeGiftCfg(privilegeId)?.Sort;

/** All privilege gifts as cards. */
@fClass('ActivityPrivilegeGiftModule')
export class ActivityPrivilegeGiftModule extends CompFullUIBase<
  ActivityPrivilegeUIGui,
  OpenData<'ActivityPrivilegeGiftModule'>
> {
  override guiCls = ActivityPrivilegeUIGui;
  override binderCls = ActivityPrivilegeGiftBinder;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivityPrivilegeGiftBinder')
class ActivityPrivilegeGiftBinder extends FViewBinder<ActivityPrivilegeGiftModule> {
  override addEvents(): void {
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, this.draw);
    followGoods(this, () => this.draw());
  }

  override update(): void {
    this.guiComp.m_activityList.reset();
    this.draw();
  }

  private draw(): void {
    const { m_activityList, m_giftItem } = this.guiComp;
    // Rowless gifts must go before sorting, since subtracting undefined gives NaN and an
    // unreliable order. The test is against undefined, not falsiness, so a Sort of 0 stays and
    // comes ahead of 1.
    const gifts = [...ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftData().values()]
      .filter(gift => sortOf(gift) !== undefined)
      .sort((a, b) => sortOf(a)! - sortOf(b)!);
    // The renderer closes over this call's gifts, so it is replaced on each draw, before numItems
    // makes the list use it.
    m_activityList.itemRenderer = (i, card) => mlvPrivilegeUtil.setPrivilegeGiftItemInfo(card, gifts[i]!);
    m_activityList.numItems = gifts.length;
    showDailyBox(m_giftItem, activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_603));
  }
}
