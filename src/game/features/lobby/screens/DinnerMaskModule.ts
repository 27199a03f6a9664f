/*
 * Shows today's limited activities in a small panel centred on the button given in `moduleData`.
 * The module decides how the panel closes, while its binder places it, fills the list and keeps it
 * current through `ACT_LIMIT_REFRESH`. Each row counts down to its start or, once open, to its
 * end, and a tap on an open one leads to its screen.
 */
import { countDown, fClass, FViewBinder, mlang, mtime, type OpenData } from '#src/framework';
import { type DinnerMaskItemGui, DinnerMaskUIGui } from '#src/gen/gui/Lobby';
import { UI_EVENT } from '#src/uikit';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitLogic, type ActivityLimitState } from '#src/game/features/activity/ActivityLimitLogic';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';

type Data = OpenData<'DinnerMaskModule'>;

/** What is on today, beside the button that was tapped. */
@fClass('DinnerMaskModule')
export class DinnerMaskModule extends CompPanelUIBase<DinnerMaskUIGui, Data> {
  override guiCls = DinnerMaskUIGui;
  /**
   * The binder class is declared further down. This works because field initialisers run when an
   * instance is created, after the whole file has been evaluated; a static field would fail here.
   */
  override binderCls = DinnerMaskBinder;
  override defData: PanelOptions = { emptyClose: true, showMask: false, showChatBtn: false, opaque: false };

  protected override addLogicEvents(): void {
    this.addAnyTouchCapture(
      UI_EVENT.TOUCH_BEGIN,
      ({ downTargets }) => {
        // A touch that begins anywhere outside `m_dinner` closes the panel, while touches inside
        // it still reach the rows.
        if (this.isShow() && !downTargets.includes(this.guiComp.m_dinner)) this.hide();
      },
      this,
    );
  }
}

@fClass('DinnerMaskBinder')
class DinnerMaskBinder extends FViewBinder<DinnerMaskModule> {
  private _actLimitData: ActivityLimitState[] = [];

  override initViews(): void {
    this.guiComp.m_dinner.m_list.itemRenderer = (i, row) => this.draw(this._actLimitData[i]!, row);
  }

  override addEvents(): void {
    this.listen(ActivityLimitLogic.instance, mcommonEvent.ACT_LIMIT_REFRESH, this.refresh);
  }

  override beforeShow(): void {
    const { btn } = this.moduleData;
    // The button and the panel have different parents, so the button's centre goes through global
    // coordinates before it can be used as a position in `guiComp`.
    const middle = btn.localToGlobal(btn.width / 2, btn.height / 2);
    const { x, y } = this.guiComp.globalToLocal(middle.x, middle.y);
    this.guiComp.m_dinner.setXY(x, y);
    this.refresh();
  }

  private refresh(): void {
    const { m_dinner } = this.guiComp;
    // The data must be replaced before `numItems` is set, since the renderer reads `_actLimitData`
    // by index.
    this._actLimitData = ActivityLimitLogic.instance.getLobbyActivityLimit();
    m_dinner.m_list.numItems = this._actLimitData.length;
    // Grows or shrinks the panel by what the list lacks or has to spare: content of 300 in a list
    // of 200 adds 100. The list is expected to follow the panel's height, so that a further
    // refresh with the same content adds 0. An empty list leaves the height alone.
    if (this._actLimitData.length) m_dinner.height += m_dinner.m_list.scrollPane.contentHeight - m_dinner.m_list.height;
  }

  private draw({ activityId, state }: ActivityLimitState, item: DinnerMaskItemGui): void {
    const logic = ActivityLimitLogic.instance;
    const row = logic.getActivityLimitCfg().find(({ ActivityID }) => ActivityID === activityId);
    // An activity without a configuration row leaves its item undrawn.
    if (!row) return;
    const isOpen = state === mactivityConst.ACT_LIMIT_STATE.OPEN;
    item.m_textName1.text = `【${row.Name}】`;
    item.m_isShow.selectedPage = yesNo(isOpen);
    if (!isOpen) {
      // The end of `PreTime` is the moment the activity starts. `endOf` takes the second entry of
      // the window and gives 0 if no date can be made of it.
      countDown(item.m_text1, endOf(row.PreTime), seconds => `${green(seconds)}后开始`);
      return;
    }
    item.m_text1.text = '<color=#d5a068>进行中...</color>';
    countDown(item.m_text2, endOf(row.OpenTime), seconds => `${green(seconds)}后结束`);
    item.m_btnComp.setClick(() => {
      // Without a junto the toast appears and the panel stays open; otherwise the panel is hidden
      // before the activity's screen is requested.
      if (row.NeedClub && !muser.myData.checkIsInJunto()) mpopupUtil.toast(mlang.text('JUNTO').MAIN.HAS_NO_JUNTO);
      else {
        this.module.hide();
        logic.showModuleByActivityLimitData(row);
      }
    }, this);
  }
}

/** The end of a window of hours. */
const endOf = ([, end = '']: readonly string[]): number => mtime.timeToDate(end)?.getTime() ?? 0;
const green = (seconds: number): string => `<color=#91d885>${mtime.convertSec2HHMMSS(seconds)}</color>`;
