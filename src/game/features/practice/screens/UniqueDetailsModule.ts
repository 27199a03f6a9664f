/*
 * Shows one building's name and its comprehension bonuses in a pop-up with a button to leave.
 * Opening it hands over the building's id, and update looks up the row and passes it on for
 * drawing.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { UniqueDetailUIGui } from '#src/gen/gui/Unique';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muniqueConst } from '../UniqueConst';
import { drawBuildingBonuses } from './buildingBonuses';

/** What the building adds to a comprehension. */
@fClass('UniqueDetailsModule')
export class UniqueDetailsModule extends CompPanelUIBase<UniqueDetailUIGui, OpenData<'UniqueDetailsModule'>> {
  override guiCls = UniqueDetailUIGui;
  /**
   * The binder class is declared further down. That works because an instance field is evaluated
   * when a module is created, after the whole file has run.
   */
  override binderCls = UniqueDetailsBinder;
  override langKey = muniqueConst.LANG_KEY;
}

@fClass('UniqueDetailsBinder')
class UniqueDetailsBinder extends FViewBinder<UniqueDetailsModule> {
  override initViews(): void {
    this.guiComp.m_mlist.setVirtual();
  }

  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_goBtn);
  }

  override update({ buildId }: OpenData<'UniqueDetailsModule'>): void {
    const building = WorldCfg.getWorldBuildCfg(buildId)!;
    this.guiComp.m_titleLabel.text = building.BuildName;
    drawBuildingBonuses(this.guiComp, building);
  }
}
