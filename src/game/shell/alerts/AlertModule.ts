import { fClass, FViewBinder } from '#src/framework';
import { AlertUIGui } from '#src/gen/gui/Common';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type AlertData, AlertLogic } from './AlertLogic';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { TapRun } from '../TapRun';
import { muiUtil } from '../UIUtil';

/** What lies below the message, and above: each with the gap before it. */
const HEIGHT = { TOP: 68, GOODS_GAP: 24, GOODS: 96, DAY_TIP: 70, BUTTONS: 166 };

/** Asks the player something. */
@fClass('AlertModule')
export class AlertModule extends CompPanelUIBase<AlertUIGui, AlertData> {
  override guiCls = AlertUIGui;
  override binderCls = AlertBinder;
  override depLogic = AlertLogic;
  override langKey = 'ALERT' as const;
  override defData: PanelOptions = { showChatBtn: false };

  /** Never one of its answers. A message whose button leads on stays as well. */
  override leave = (): void => {
    const { mustAnswer, justOne, yesFunc } = this.moduleData;
    if (!mustAnswer && !(justOne && yesFunc)) this.hide();
  };

  /** Another may open while it fades out: what has been answered still counts. */
  override show(...args: Parameters<CompPanelUIBase<AlertUIGui, AlertData>['show']>): void {
    if (this.isCloseing && this.moduleData.hideAct) this.callCloseCb();
    super.show(...args);
  }

  /** The callback runs after the dialog has closed, because it may open another alert with new data. */
  protected override callCloseCb(data: AlertData = this.moduleData): void {
    const { hideAct, yesFunc, noFunc } = data;
    data.hideAct = null;
    if (hideAct)
      this.attempt('answer', hideAct === 'yes' ? TapRun.instance.agreed(() => yesFunc?.()) : () => noFunc?.());
    super.callCloseCb(data);
  }
}

@fClass('AlertBinder')
class AlertBinder extends FViewBinder<AlertModule> {
  override addEvents(): void {
    const { m_btnNo, m_btnYes, m_checkBox } = this.guiComp;
    m_btnNo.onClick(() => this.close('no'), this);
    m_btnYes.onClick(() => this.close('yes'), this);
    m_checkBox.onClick(() => this.moduleData.checkCallBack?.(m_checkBox.selected), this);
  }

  private close(act: AlertData['hideAct']): void {
    this.moduleData.hideAct = act;
    this.module.hide();
  }

  override update(data: AlertData): void {
    const { guiComp: gui, mLang } = this;
    gui.m_richCtx.align = data.txtAlign ?? 'left';
    gui.m_richCtx.text = data.msg;
    for (const [name, tapped] of Object.entries(data.richClick ?? {})) gui.m_richCtx.setLink(name, tapped);
    gui.m_compTit.text = data.title || mLang.TITLE;
    gui.m_btnNo.title = data.no || mLang.NO;
    gui.m_btnYes.title = data.yes || mLang.YES;
    gui.m_justOneState.selectedPage = yesNo(data.justOne);
    gui.m_isNumIcon.selectedPage = yesNo(data.isItmeBool);
    if (data.isItmeBool) {
      showIcon(data.itmeid, gui.m_Icon);
      gui.m_text.text = String(data.itmeNum ?? '');
    }
    gui.m_groupDayTip.visible = data.isCheckDayTip !== undefined;
    gui.m_checkBox.selected = !!data.isCheckDayTip;
    this.fit(data);
  }

  /** Fits the dialog's height to its message. */
  private fit({ isItmeBool, isCheckDayTip }: AlertData): void {
    const { m_richCtx, m_numBg, m_centerNode, m_btnYes } = this.guiComp;
    const end = HEIGHT.TOP + m_richCtx.height;
    const goods = isItmeBool ? HEIGHT.GOODS_GAP + HEIGHT.GOODS : 0;
    const dayTip = isCheckDayTip === undefined ? 0 : HEIGHT.DAY_TIP;
    muiUtil.placeQuestion(m_centerNode, m_btnYes, end + goods + dayTip + HEIGHT.BUTTONS);
    m_numBg.y = m_centerNode.y + end + HEIGHT.GOODS_GAP;
  }
}
