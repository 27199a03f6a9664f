/*
 * Shows a help text as rows and makes the panel as high as they need. Each update turns the
 * content into strings and fills the list; the renderer adds every row's height to _height, and
 * that sum then sizes panel and list. The rows must therefore be rendered while numItems is being
 * set.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompCommonHelperGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { muiUtil } from '../UIUtil';

type Data = OpenData<'CommonHelperModule'>;

const FONT_SIZE = 24;
/** Room below the last row. */
const FOOT = 20;
/** The panel, with the hint below it, is this much higher than its list. */
const AROUND = 217;

/** A help panel without a title. */
@fClass('CommonHelperModule')
export class CommonHelperModule extends CompPanelUIBase<CompCommonHelperGui, Data> {
  override guiCls = CompCommonHelperGui;
  override binderCls = CommonHelperBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CommonHelperBinder')
class CommonHelperBinder extends FViewBinder<CommonHelperModule> {
  private _strArr: string[] = [];
  private _height = 0;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => {
      row.titleFontSize = FONT_SIZE;
      row.width = m_list.width;
      row.title = this._strArr[i]!;
      // Taken last, as the text's height follows from font size, width and content.
      row.height = row.titleObject!.height;
      this._height += row.height;
    };
  }

  override update({ content, isCenter }: Data): void {
    const { m_list, m_centerNode } = this.guiComp;
    this._strArr = Array.isArray(content) ? content.slice() : content.split('\n');
    // Starts afresh on each update, or the heights of an earlier text would be counted too. Three
    // rows of 30 give 20 + 90 = 110, and a panel of 327.
    this._height = FOOT;
    m_list.numItems = 0;
    m_list.numItems = this._strArr.length;
    if (!isCenter) muiUtil.popCenterNodeMiddle(m_centerNode, this._height + AROUND);
    m_list.height = this._height;
  }
}
