import { fClass, FViewBinder } from '#src/framework';
import { UnderWayUIGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';

/** The one sign that something is under way. It takes no taps. */
@fClass('UnderWayModule')
export class UnderWayModule extends CompPanelUIBase<UnderWayUIGui> {
  override guiCls = UnderWayUIGui;
  override binderCls = UnderWayBinder;
  override defData: PanelOptions = {
    showMask: false,
    noShowAni: true,
    noHideAni: true,
    opaque: false,
    openTouchSwallow: false,
    showChatBtn: false,
  };

  override isAddOpenIng(): boolean {
    return false;
  }
}

@fClass('UnderWayBinder')
class UnderWayBinder extends FViewBinder<UnderWayModule> {
  override update(): void {
    this.guiComp.m_aniWait.play({ times: -1 });
  }
}
