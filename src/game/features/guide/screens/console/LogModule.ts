/*
 * Lays the log over the game, hidden until a multi-finger gesture reveals a button that opens and
 * closes the list. LogLogic calls back for new lines, which only marks the list as changed and
 * asks for a redraw. The redraw happens when the mark is set, the module is active, the list is
 * open and no drawing is under way. Lines that arrive while the list is closed therefore cost no
 * drawing and appear at the next opening.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { Platform } from '#src/game/platform/Platform';
import { FuncIsOpenConst } from '#src/game/platform/PlatformConst';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { LogMainGui, type ScreenLogListItemGui } from '#src/gen/gui/Loading';
import { UI_EVENT, type UiEvent, UiPackage, uiTouch } from '#src/uikit';
import { mlogConst } from '../../LogConst';
import { type LogEntry, LogLogic } from '../../LogLogic';
import { safeJSONStringify } from './logText';

/** The finger counts that reveal the console, each less `minFinger`. */
const GESTURE = { list: [3, 1, 4, 1, 3, 1, 4, 1], minFinger: 2 };
const EVALUATION_GESTURE = { list: [7], minFinger: 0 };
/** A line of this many characters or more is cut. */
const LONGEST = 300;

/** The last lines of the log, over the running game. It shows nothing until a gesture reveals its button. */
@fClass('LogModule')
export class LogModule extends CompPanelUIBase<LogMainGui> {
  override guiCls = LogMainGui;
  override binderCls = LogBinder;
  override depLogic = LogLogic;
  override defData: PanelOptions = { ...OVERLAY };

  protected override addLogicEvents(): void {
    // A line may come while there is no binder, hence the optional call.
    LogLogic.instance.setOnAddData(() => this.binder?.addData());
  }

  override dispose(): void {
    // LogLogic would otherwise keep this module through the callback and go on calling it after
    // disposal.
    LogLogic.instanceJustGet()?.setOnAddData(null);
    super.dispose();
  }
}

@fClass('LogBinder')
class LogBinder extends FViewBinder<LogModule> {
  private curStep = 0;
  private isRevealed = false;
  private isChanged = true;
  /** Drawing may log, and must not draw again from inside. */
  private isDrawing = false;
  private entries: readonly LogEntry[] = [];

  override initViews(): void {
    const { m_groupBtns: buttons, m_listLog, width, height } = this.guiComp;
    buttons.draggable = true;
    // Lets the group slide out to the right until only the log button's width is left. On a width
    // of 750, with a group of 300 and a button of 100, the range is 950, so the group's left edge
    // can reach 650.
    buttons.dragBounds = { x: 0, y: 0, width: width + buttons.width - buttons.m_btnLog.width, height };
    m_listLog.itemRenderer = (i, row) => drawLine(row, this.entries[i]!);
    m_listLog.setVirtual();
  }

  override addEvents(): void {
    const { m_groupBtns, m_listLog, m_colorState } = this.guiComp;
    const { m_btnLog, m_btnColor, m_btnClear } = m_groupBtns;
    const { TOUCH_BEGIN, TOUCH_MOVE, TOUCH_END, STATUS_CHANGED } = UI_EVENT;
    // Hands on only touches that begin on the list itself, not those on a row's parts.
    for (const type of [TOUCH_BEGIN, TOUCH_MOVE, TOUCH_END])
      m_listLog.on(type, (event: UiEvent) => event.initiator === m_listLog && uiTouch.replay(event, m_listLog), this);
    this.module.addAnyTouchCapture(TOUCH_BEGIN, () => this.checkGesture(uiTouch.count), this);
    m_btnLog.on(STATUS_CHANGED, () => this.showLog(m_btnLog.selected), this);
    m_btnColor.on(STATUS_CHANGED, () => (m_colorState.selectedPage = yesNo(m_btnColor.selected)), this);
    m_btnLog.onLongPress(() => this.openGM());
    m_btnClear.onLongPress(() => Platform.copyText(safeJSONStringify(LogLogic.instance.logList), true, '复制成功'));
    m_btnClear.onClick(() => {
      LogLogic.instance.clearData();
      // Marks the list as changed, so an open list is redrawn empty.
      this.addData();
    });
  }

  override update(): void {
    this.refreshListUI();
  }

  private checkGesture(fingers: number): void {
    if (this.isRevealed) return;
    const { list, minFinger } = Platform.checkFuncIsOpen(FuncIsOpenConst.EVALUATION) ? EVALUATION_GESTURE : GESTURE;
    // The usual gesture needs 5, 3, 6, 3, 5, 3, 6 and 3 fingers in turn; the other needs 7 once.
    const needed = list[this.curStep]! + minFinger;
    // Fingers land one after another, so counts from 2 up to the needed one are ignored on the
    // way. A count of 1 starts over, so at least one finger must stay down between steps: after
    // five, lift to two and add one to make three.
    if (fingers === needed) this.curStep++;
    else if (fingers > needed || fingers === 1) this.curStep = 0;
    this.isRevealed = this.curStep === list.length;
    if (this.isRevealed) this.showLog(false);
  }

  private showLog(flag: boolean): void {
    const { m_logState, m_groupBtns } = this.guiComp;
    // The gesture and openGM come here without a press, so the button's own state has to be set as
    // well.
    m_groupBtns.m_btnLog.selected = flag;
    m_groupBtns.m_btnsState.selectedPage = flag ? 'all' : 'log';
    m_logState.selectedPage = yesNo(flag);
    // Forces a pass even without new lines; otherwise refreshListUI would return before it scrolls
    // to the bottom.
    this.isChanged = true;
    this.refreshListUI(true);
  }

  private openGM(): void {
    // The command screen's layout is in the Lobby package, which may not be loaded yet.
    if (!UiPackage.get(PkgBundleName.Lobby)) return mpopupUtil.toast('主界面资源未加载');
    this.showLog(false);
    mmodule.showGuiModule(ModuleName.GMModule);
  }

  addData(): void {
    this.isChanged = true;
    this.refreshListUI();
  }

  private refreshListUI(toBottom = false): void {
    if (!this.isChanged || this.isDrawing || !this.module?.isActive()) return;
    const { m_logState, m_listLog } = this.guiComp;
    if (m_logState.selectedPage === 'no') return;
    // Cleared before drawing, so a line logged by the drawing itself sets the mark again and is
    // picked up by the next refresh.
    this.isChanged = false;
    this.isDrawing = true;
    // A copy keeps the renderer's indexes valid when logList grows or is cleared afterwards.
    this.entries = [...LogLogic.instance.logList];
    m_listLog.numItems = this.entries.length;
    // Without animation: each new line lays the list out again, which would stop it on its way.
    if (toBottom && this.entries.length) m_listLog.scrollToView(this.entries.length - 1);
    this.isDrawing = false;
  }
}

function drawLine(row: ScreenLogListItemGui, { type, msg }: LogEntry): void {
  const { m_lblCtx, m_btnCopy, m_copyState } = row;
  const text = safeJSONStringify(msg);
  // 299 characters are shown whole; from 300 on the line is cut and can be copied.
  const isCut = text.length >= LONGEST;
  m_copyState.selectedPage = yesNo(isCut);
  m_lblCtx.fit = 'height';
  m_lblCtx.text = isCut ? `${text.slice(0, LONGEST)} ...` : text;
  m_lblCtx.color = Color.hex(mlogConst.LOG_COLOR[type]);
  row.height = m_lblCtx.height;
  m_btnCopy.setClick((event: UiEvent) => {
    event.stop();
    // Copies the whole text, not the cut one.
    Platform.copyText(text);
  });
}
