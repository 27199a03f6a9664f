/*
 * Shows a single board without its neighbours: stepping is switched off through the opening data,
 * and the two server buttons are hidden after the base binder has drawn. The reward button stays
 * on, looks selected, and passes the `reward` of the opening data to a separate reward screen.
 */
import { fClass, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { RankSingleListBinder, RankSingleListModule } from './RankSingleListModule';

/** The hand-ins of a stage of the cross-server unlock, whose rewards go by place. */
@fClass('CrossServerRankModule')
export class CrossServerRankModule extends RankSingleListModule {
  override binderCls = CrossServerRankBinder;

  override show(...[layer, data]: Parameters<RankSingleListModule['show']>): void {
    // The spread makes a copy, so the caller's object keeps its own `noPreNext`.
    super.show(layer, data && { ...data, noPreNext: true });
  }
}

@fClass('CrossServerRankBinder')
class CrossServerRankBinder extends RankSingleListBinder {
  override update(): void {
    // The base update must come first, because it sets the visibility of these same buttons from
    // the board's `Cross` and would undo the lines below.
    super.update();
    this.showBtnThisServer(false);
    this.showBtnAllServer(false);
    this.showBtnRew(true);
    this.guiComp.m_btnRew.selected = true;
    this.guiComp.m_btnRew.title = '名次奖励';
  }

  protected override onClickRew(): void {
    const { reward } = this.moduleData as OpenData<'RankSingleListModule'> & OpenData<'CrossServerRankModule'>;
    mmodule.showGuiModule(ModuleName.CrossServerRewardModule, { reward });
  }
}
