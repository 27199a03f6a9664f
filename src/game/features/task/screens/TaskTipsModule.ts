import { fClass, FViewBinder, ModuleManager, type OpenData } from '#src/framework';
import { BARE, CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { TaskTipsUIGui } from '#src/gen/gui/Common';
import { TaskCfg } from '../TaskCfg';

/** A strip that tells of one finished task, and closes by itself. */
@fClass('TaskTipsModule')
export class TaskTipsModule extends CompPanelUIBase<TaskTipsUIGui, OpenData<'TaskTipsModule'>> {
  override guiCls = TaskTipsUIGui;
  override binderCls = TaskTipsBinder;
  override defData: PanelOptions = { ...BARE };
}

@fClass('TaskTipsBinder')
class TaskTipsBinder extends FViewBinder<TaskTipsModule> {
  override beforeShow(): void {
    const { m_title, m_Icon, m_dese, m_move } = this.guiComp;
    const { taskType, taskDesc } = this.moduleData.tips;
    const row = TaskCfg.getTaskTipsCfg(taskType);
    m_title.text = row?.TipsDes ?? '';
    m_Icon.visible = !!row;
    if (row) showIcon(row.TaskIcon, m_Icon);
    m_dese.text = taskDesc;
    this.guiComp.touchable = false;
    // Each tip has a screen of its own that is never shown again.
    m_move.play({ done: () => ModuleManager.instance.disposeModule(this.module.moduleName, this.module.instanceName) });
  }
}
