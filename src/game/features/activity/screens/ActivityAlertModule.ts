import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ActivityAlertUIGui } from '#src/gen/gui/Activity';

/** Confirms a price in money. */
@fClass('ActivityAlertModule')
export class ActivityAlertModule extends CompPanelUIBase<ActivityAlertUIGui, OpenData<'ActivityAlertModule'>> {
  override guiCls = ActivityAlertUIGui;
  override binderCls = ActivityAlertBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('ActivityAlertBinder')
class ActivityAlertBinder extends FViewBinder<ActivityAlertModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnNo);
    this.guiComp.m_btnYes.onClick(() => {
      this.moduleData.payCallback?.();
      this.module.hide();
    });
  }

  override update(): void {
    this.guiComp.m_ingotLabel.text = `￥${this.moduleData.num}`;
  }
}
