/*
 * Offers the player a stretch of idle income at once, in a popup drawn from TravelLogic's
 * hangUpInfo. The free and paid counts in that record decide which of two buttons shows, and the
 * click handler reads the same counts again to choose between spending and offering the privilege
 * gift. Logic events run the drawing again, so the click handler itself changes no label.
 */
import { countDown, fClass, FViewBinder, mmodule, mtime } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { TravelSpeedUpUIGui } from '#src/gen/gui/Travel';
import { mtravelEvent } from '../TravelEvent';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';
import { showPrivilegeCard } from './showPrivilegeCard';

const { UPDATE_HANGUP_INFO, UPDATE_TRAVEL_SUR } = mtravelEvent.TRAVEL_EVENT_ID;
const { HANGUP } = mactivityConst.PRIVILEGE_GIFT_TYPE;

const NAME = '快速挂机';

/** Also an expired one. */
const hasGift = (): boolean => !!ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(HANGUP)?.status;

/** The quick hang-up: a stretch of idle income at once, free or for ingots. */
@fClass('SpeedUpModule')
export class SpeedUpModule extends CompPanelUIBase<TravelSpeedUpUIGui> {
  override guiCls = TravelSpeedUpUIGui;
  override binderCls = SpeedUpBinder;
  override depLogic = TravelLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SpeedUpBinder')
class SpeedUpBinder extends FViewBinder<SpeedUpModule> {
  override addEvents(): void {
    const { m_speedUpBtn, m_payBtn } = this.guiComp.m_view;
    for (const button of [m_speedUpBtn, m_payBtn]) button.onClick(this.onClickSpeedUp, this);
    this.listen(TravelLogic.instance, [UPDATE_HANGUP_INFO, UPDATE_TRAVEL_SUR], this.update);
    // The card can change at once, but the buttons wait for the hang-up record asked for here,
    // because updateButton takes its counts from that record.
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, () => {
      mtravelProto.getHangUpInfo();
      showPrivilegeCard(this.guiComp.m_privilegeItem, HANGUP);
    });
  }

  override update(): void {
    this.updateButton();
    showPrivilegeCard(this.guiComp.m_privilegeItem, HANGUP);
    // Without a record the countdown starts from 0.
    countDown(this.guiComp.m_view.m_downcountLabel, TravelLogic.instance.hangUpInfo?.restTime ?? 0, mtime.ZHM);
  }

  private updateButton(): void {
    const { m_titleLabel, m_numLabel, m_speedUpBtn, m_payBtn } = this.guiComp.m_view;
    const { speedNumber = 0, freeNumber = 0, costNum = 0 } = TravelLogic.instance.hangUpInfo ?? {};
    const isFree = freeNumber > 0;
    // Cooling means that the gift is held but no use is left. With freeNumber 0 and speedNumber 2
    // the pay button shows; with 1 and 2 the free use goes first; with 0 and 0 the other button
    // reads 冷却中 for a gift holder and 获取更多 for anyone else.
    const isCooling = !isFree && speedNumber <= 0 && hasGift();
    m_titleLabel.text = NAME;
    m_numLabel.text = String(speedNumber);
    m_payBtn.visible = !isFree && speedNumber > 0;
    m_payBtn.title = `<color=#00ff00>${costNum}</color>加速`;
    m_speedUpBtn.visible = !m_payBtn.visible;
    m_speedUpBtn.title = isFree ? '免费加速' : isCooling ? '冷却中' : '获取更多';
    m_speedUpBtn.touchable = !isCooling;
    m_speedUpBtn.m_isAsh.selectedPage = yesNo(isCooling);
  }

  private onClickSpeedUp(): void {
    const { speedNumber = 0, freeNumber = 0, costNum = 0 } = TravelLogic.instance.hangUpInfo ?? {};
    // The last use closes the popup: speedNumber 1 or 0 hides it, while 2 leaves it open for
    // another go. The counts were read beforehand, so hiding does not affect the choice below.
    if (speedNumber <= 1) this.module.hide();
    if (speedNumber > 0 || freeNumber > 0 || hasGift())
      return mbagUtil.costOrConvert({
        itemArray: [{ itemId: ITEM_ID.INGOT, num: costNum }],
        what: NAME,
        succCb: mtravelProto.setOptSpeedUp,
      });
    // Reached with no uses and no gift, which is when the button reads 获取更多.
    const activityInfo = ActivityLogic.instance.getActivityInfoByBusinessId(mactivityConst.ACTIVITY_TYPE.ACTIVITY_603);
    if (activityInfo) mmodule.showGuiModule(ModuleName.ActivityPrivilegeGiftModule, { activityInfo });
    else mpopupUtil.toastNotOpen();
  }
}
