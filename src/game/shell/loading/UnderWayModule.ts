/*
 * Lays a waiting animation over the screens, with a button to go back that depends on canLeave.
 * The button hands over to UnderWayLogic, which closes what is loading and decides itself when the
 * sign goes.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { UnderWayUIGui } from '#src/gen/gui/Common';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '../CompPanelUIBase';
import { UnderWayLogic } from './UnderWayLogic';
import { yesNo } from '#src/game/widgets/yesNo';

/** The one sign that something is under way. Only its button takes taps. */
@fClass('UnderWayModule')
export class UnderWayModule extends CompPanelUIBase<UnderWayUIGui, OpenData<'UnderWayModule'>> {
  override guiCls = UnderWayUIGui;
  override binderCls = UnderWayBinder;
  override defData: PanelOptions = { ...OVERLAY };

  override isAddOpenIng(): boolean {
    return false;
  }
}

@fClass('UnderWayBinder')
class UnderWayBinder extends FViewBinder<UnderWayModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_btnBack, () => UnderWayLogic.instance.goBack());
  }

  override update({ canLeave }: OpenData<'UnderWayModule'>): void {
    this.guiComp.m_canLeave.selectedPage = yesNo(canLeave);
    // Runs with each update, so also when only canLeave has changed.
    this.guiComp.m_aniWait.play({ times: -1 });
  }
}
