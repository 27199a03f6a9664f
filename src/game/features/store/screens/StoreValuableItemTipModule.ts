/*
 * A confirmation dialog whose opener may pass `sureCallBack`; confirming runs it and then hides
 * the panel, while the cancel button is handed to the module as its way out. The toggle writes its
 * choice to `StoreLogic` at once, without waiting for either button.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { StoreValuableItemTipGui } from '#src/gen/gui/Store';
import { StoreLogic } from '../StoreLogic';

/** Asks before a refresh of the market throws marked goods away. */
@fClass('StoreValuableItemTipModule')
export class StoreValuableItemTipModule extends CompPanelUIBase<
  StoreValuableItemTipGui,
  OpenData<'StoreValuableItemTipModule'>
> {
  override guiCls = StoreValuableItemTipGui;
  override binderCls = StoreValuableItemTipBinder;
}

@fClass('StoreValuableItemTipBinder')
class StoreValuableItemTipBinder extends FViewBinder<StoreValuableItemTipModule> {
  override addEvents(): void {
    const { m_cancelBtn, m_compBtn, m_singleBtn } = this.guiComp;
    // The stored flag says whether to ask, so it is the inverse of the button's selected state.
    m_singleBtn.onClick(() => StoreLogic.instance.setIsValuableItemTip(!m_singleBtn.selected));
    this.module.leaveBy(m_cancelBtn);
    m_compBtn.onClick(() => {
      this.moduleData.sureCallBack?.();
      this.module.hide();
    });
  }

  override update(): void {
    this.guiComp.m_singleBtn.selected = false;
  }
}
