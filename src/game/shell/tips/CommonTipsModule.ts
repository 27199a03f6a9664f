/*
 * Shows one text in a panel that is as high as the text needs, and repeats this on each update.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { TipsDescUIGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { muiUtil } from '../UIUtil';

type Data = OpenData<'CommonTipsModule'>;

const MARGIN = 40;

/** A short description over what it describes. */
@fClass('CommonTipsModule')
export class CommonTipsModule extends CompPanelUIBase<TipsDescUIGui, Data> {
  override guiCls = TipsDescUIGui;
  override binderCls = CommonTipsBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CommonTipsBinder')
class CommonTipsBinder extends FViewBinder<CommonTipsModule> {
  override update({ text }: Data): void {
    const { m_lblDesc, m_centerNode } = this.guiComp;
    m_lblDesc.text = text;
    // The label must have its text before its height is read. A label 60 high makes a panel of 60
    // + 2 * 40 = 140.
    muiUtil.popCenterNodeMiddle(m_centerNode, m_lblDesc.height + 2 * MARGIN);
  }
}
