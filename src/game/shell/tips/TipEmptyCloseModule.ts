/*
 * Shows one text under a title, in a panel that grows with the text up to a limit. The text is the
 * single row of a list, so one that is too long can be scrolled. The row's renderer takes text and
 * colour from moduleData, while update sets the title, fills the list and then sizes the panel by
 * its content.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import { CompTipEmptyCloseGui } from '#src/gen/gui/Common';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { muiUtil } from '../UIUtil';

/** Of the panel, and what it has around its text. */
const MOST = 960;
const AROUND = 112;

type Data = OpenData<'TipEmptyCloseModule'>;

/** One text under a title. */
@fClass('TipEmptyCloseModule')
export class TipEmptyCloseModule extends CompPanelUIBase<CompTipEmptyCloseGui, Data> {
  override guiCls = CompTipEmptyCloseGui;
  override binderCls = TipEmptyCloseBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('TipEmptyCloseBinder')
class TipEmptyCloseBinder extends FViewBinder<TipEmptyCloseModule> {
  override initViews(): void {
    this.guiComp.m_listCtx.itemRenderer = (_, row) => {
      row.titleColor = this.moduleData.color ?? Color.BLACK;
      row.title = this.moduleData.msg;
      row.height = row.titleObject!.height;
    };
  }

  override update({ title }: Data): void {
    const { m_listCtx, m_centerNode } = this.guiComp;
    this.guiComp.title = title || mlang.text('ALERT').TITLE;
    m_listCtx.numItems = 0;
    m_listCtx.numItems = 1;
    // The limit holds for the whole panel, surroundings included: content of 500 gives 612, while
    // content of 900 would give 1012 and is held at 960.
    muiUtil.popCenterNodeMiddle(m_centerNode, Math.min(MOST, m_listCtx.scrollPane.contentHeight + AROUND));
    mlist.setListScrollByCtxOutView(m_listCtx);
  }
}
