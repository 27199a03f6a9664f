/*
 * Shows one text under a title in a shared panel whose options default to closing on a tap beside
 * it. The module names the package and component to build and the binder to use; the binder draws
 * the message as the single row of a list, so a long text can scroll.
 */
import { Color } from '../../engine';
import { fClass, FViewBinder, mlang, type OpenData } from '../../framework';
import { CommonBinderGui, type CompTipEmptyCloseGui } from '../../gen/gui/Common';
import { BundleName } from '../config/BundleName';
import { PkgBundleName } from '../config/PkgBundleName';
import { mlist } from '../widgets/ListUtil';
import { CompPanelUIBase, type PanelOptions } from './CompPanelUIBase';

type Data = OpenData<'TipEmptyCloseModule'>;

/** One text under a title. */
@fClass('TipEmptyCloseModule')
export class TipEmptyCloseModule extends CompPanelUIBase<CompTipEmptyCloseGui, Data> {
  override bundleName = BundleName.Common;
  override guiPackageName = PkgBundleName.Common;
  override guiResName = 'CompTipEmptyClose';
  override guiBinderCls = CommonBinderGui;
  override binderCls = TipEmptyCloseBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('TipEmptyCloseBinder')
class TipEmptyCloseBinder extends FViewBinder<CompTipEmptyCloseGui, Data> {
  override initViews(): void {
    this.guiComp.m_listCtx.itemRenderer = (_, row) => {
      row.titleColor = this.moduleData.color ?? Color.BLACK;
      row.title = this.moduleData.msg;
      // Read after the title is set, because the row takes the height of the text it now holds.
      row.height = row.titleObject!.height;
    };
  }

  override update({ title }: Data): void {
    const { guiComp } = this;
    guiComp.title = title || mlang.text('ALERT').TITLE;
    // Going through 0 makes 1 a change of count even where the panel is already up, so the row is
    // rendered from the current message.
    guiComp.m_listCtx.numItems = 0;
    guiComp.m_listCtx.numItems = 1;
    mlist.setListScrollByCtxOutView(guiComp.m_listCtx);
  }
}
