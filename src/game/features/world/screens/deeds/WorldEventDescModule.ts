/*
 * Shows one world task as a name, a description and a list of the affairs in it that the player
 * has already been through. The module names the GUI class and the binder; the binder's update
 * looks the task up by the taskId of the open data and stores the ids to show. Setting the row
 * count comes last, because the renderer reads those ids by index.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { WorldEventDescUIGui } from '#src/gen/gui/World';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { WorldCfg } from '../../WorldCfg';
import { WorldLogic } from '../../WorldLogic';

/** One deed's story, up to the player's progress. */
@fClass('WorldEventDescModule')
export class WorldEventDescModule extends CompPanelUIBase<WorldEventDescUIGui, OpenData<'WorldEventDescModule'>> {
  override guiCls = WorldEventDescUIGui;
  override binderCls = WorldEventDescBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('WorldEventDescBinder')
class WorldEventDescBinder extends FViewBinder<WorldEventDescModule> {
  private affairIds: readonly number[] = [];

  override initViews(): void {
    const { m_listEventDesc } = this.guiComp;
    m_listEventDesc.itemRenderer = (i, row) => {
      const affair = TravelCfg.getAffairCfg(this.affairIds[i]!);
      row.m_compText.title = affair?.AffairName ?? '';
      row.m_lblDesc.text = affair?.AffairDesc ?? '';
    };
    m_listEventDesc.setVirtual();
  }

  override update({ taskId }: OpenData<'WorldEventDescModule'>): void {
    const { m_lblName, m_lblDesc, m_listEventDesc } = this.guiComp;
    const { TaskName, TaskDes, TaskAffair } = WorldCfg.getWorldTaskCfg(taskId)!;
    const played = WorldLogic.instance.getTaskList().taskMap[taskId]?.affairList ?? [];
    // The configured order is kept, not the order of play: with TaskAffair [11, 12, 13] and played
    // [13, 11] the rows are 11 and 13. A task that is not in taskMap gives no rows.
    this.affairIds = TaskAffair.filter(id => played.includes(id));
    m_lblName.text = TaskName;
    m_lblDesc.text = TaskDes;
    m_listEventDesc.reset();
    m_listEventDesc.numItems = this.affairIds.length;
  }
}
