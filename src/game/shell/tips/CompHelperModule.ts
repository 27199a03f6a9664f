/*
 * Shows paragraphs as rows under a title, in a panel that grows with them up to a limit.
 * beforeShow fills the list and starts a short timer; only when it fires does fit read the
 * content's height and size the panel. The timer belongs to one showing and is stopped on hide.
 */
import { fClass, FViewBinder, type JTimer, type OpenData } from '#src/framework';
import { CompHelperUIGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { muiUtil } from '../UIUtil';

type Data = OpenData<'CompHelperModule'>;

const MOST = 700;
/** The panel, with the hint below it, is this much higher than its list. */
const AROUND = 217;
/** By then the rows have been laid out. */
const FIT_DELAY = 0.1;

/** A help panel. */
@fClass('CompHelperModule')
export class CompHelperModule extends CompPanelUIBase<CompHelperUIGui, Data> {
  override guiCls = CompHelperUIGui;
  override binderCls = CompHelperBinder;
  override langKey = 'HELP' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CompHelperBinder')
class CompHelperBinder extends FViewBinder<CompHelperModule> {
  private _dataArray: string[] = [];
  private fitTimer: JTimer | null = null;

  override initViews(): void {
    this.guiComp.m_mlist.itemRenderer = (i, row) => {
      row.m_titleLabel.text = this._dataArray[i]!;
      row.height = row.m_titleLabel.height;
    };
  }

  override beforeShow(): void {
    const { m_mlist, m_titleLabel } = this.guiComp;
    const { contentArr, title } = this.moduleData;
    this._dataArray = contentArr;
    // An empty title counts as absent, hence || and not ??.
    m_titleLabel.text = title || this.mLang.TITLE;
    m_mlist.numItems = 0;
    m_mlist.numItems = contentArr.length;
    // Shown again within the delay, the panel would otherwise be fitted by two timers.
    this.fitTimer?.stop();
    this.fitTimer = this.module.timer.timeOut(this, FIT_DELAY, () => this.fit());
  }

  private fit(): void {
    const { m_mlist, m_centerNode } = this.guiComp;
    // Content 300 high gives a list of 300 and a panel of 517; content of 1200 stops at 700 and
    // 917, and the rest is reached by scrolling.
    const height = Math.min(MOST, m_mlist.scrollPane.contentHeight);
    muiUtil.popCenterNodeMiddle(m_centerNode, height + AROUND);
    m_mlist.height = height;
  }

  override onHide(): void {
    this.fitTimer?.stop();
    this.fitTimer = null;
  }
}
