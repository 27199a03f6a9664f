/*
 * Shows a short text passed by the opener, with one animation as it appears and another as it
 * goes.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { CrossServerTipUIGui } from '#src/gen/gui/CrossServer';
import { mCrossServerConst } from '../CrossServerConst';

/** A few words on something that a stage opens. */
@fClass('CrossServerTipModule')
export class CrossServerTipModule extends CompPanelUIBase<CrossServerTipUIGui, OpenData<'CrossServerTipModule'>> {
  override guiCls = CrossServerTipUIGui;
  override binderCls = CrossServerTipBinder;
  override langKey = mCrossServerConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CrossServerTipBinder')
class CrossServerTipBinder extends FViewBinder<CrossServerTipModule> {
  /**
   * The text is in place before the animation starts, so it does not change while the panel comes
   * in.
   */
  override update({ txt }: OpenData<'CrossServerTipModule'>): void {
    this.guiComp.m_lbl.text = txt;
    this.guiComp.m_showAnim.play();
  }

  /**
   * Starts the closing animation before the panel is hidden, while its view can still be seen.
   */
  override beforeHide(): void {
    this.guiComp.m_hide.play();
  }
}
