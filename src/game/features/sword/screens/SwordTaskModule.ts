/*
 * Lists the tasks of one kind at a time, daily or season, with the reward for completing that kind
 * above them. `type` is the shared state: showType sets it, draw takes the tasks, reward and dots
 * from it, and the claim button sends it. Claims only send a request; the screen changes when
 * SwordLogic reports new task information and draw runs again.
 */
import { fClass, FViewBinder } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { setRed } from '#src/game/widgets/setRed';
import { type SwordTaskItemGui, SwordTaskUIGui } from '#src/gen/gui/Sword';
import type { HuaShanSwordFightTaskInfo } from '#src/gen/messages';
import { SwordCfg } from '../SwordCfg';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';
import { mswordRPUtil } from '../SwordRPUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

const { TASKS_TATE_2, TASKS_TATE_3 } = mswordConst.TASK_STATE;
const { DAILY, SEASON } = mswordConst.TASK_TYPE;
type TaskType = typeof DAILY | typeof SEASON;

/**
 * No id and no configuration both give an empty list, so a row without a reward still draws.
 */
const rewardsOf = (rewardId = 0) => RewardCfg.getRewardCfg(rewardId, true) ?? [];

/** The daily and the season's tasks, each kind with a reward for all of them. */
@fClass('SwordTaskModule')
export class SwordTaskModule extends CompPanelUIBase<SwordTaskUIGui> {
  override guiCls = SwordTaskUIGui;
  override binderCls = SwordTaskBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SwordTaskBinder')
class SwordTaskBinder extends FViewBinder<SwordTaskModule> {
  private type: TaskType = DAILY;
  private tasks: readonly HuaShanSwordFightTaskInfo[] = [];

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawTask(this.tasks[i]!, row);
    m_list.setVirtual();
  }

  override addEvents(): void {
    const gui = this.guiComp;
    // The tabs are found by name, `m_btn` followed by the type's value, so the values and the
    // names in the layout must stay in step.
    for (const type of [DAILY, SEASON])
      gui[`m_btn${type}`].onClick(() => this.showType(type, true), this, 0, SoundId.PAGE);
    // Read at the tap, so the claim is for the tab then shown.
    gui.m_btn_lq.onClick(() => mswordProto.toGetTaskAttEndRewRep(this.type));
    this.listen(SwordLogic.instance, mswordEvent.SWORD_TASK_INFO, this.draw);
  }

  override beforeShow(): void {
    // Each opening starts on the daily tab, whichever was left open before.
    this.showType(DAILY, false);
  }

  private showType(type: TaskType, animated: boolean): void {
    // Set before draw, which reads it, as do the row renderer and the claim.
    this.type = type;
    this.draw();
    this.guiComp.m_list.scrollPane.scrollTop(animated);
  }

  private draw(): void {
    const gui = this.guiComp;
    const sword = SwordLogic.instance;
    const attendance = sword.getAttendanceState(this.type);
    gui.m_tltle.text = this.type === DAILY ? this.mLang.TASK.ALL_DAILY : this.mLang.TASK.ALL_SEASON;
    listSmallItems(gui.m_titlelist, rewardsOf(SwordCfg.getSwordAttemdCfg(this.type)?.RewardID));
    // The attendance state is itself the name of the page; 'yes' also lights the dot.
    gui.m_lqStaue.selectedPage = attendance;
    gui.m_btn_lq.setRed(attendance === 'yes');
    // The tasks must be replaced before the length is set, because the renderer reads them by
    // index.
    this.tasks = sword.getSwordTaskInfo().get(this.type) ?? [];
    gui.m_list.numItems = this.tasks.length;
    for (const type of [DAILY, SEASON]) {
      const tab = gui[`m_btn${type}`];
      // Both tabs get their dot, so the hidden kind can still call for attention.
      tab.selected = type === this.type;
      setRed(tab, mswordRPUtil.taskTypeRed(type));
    }
  }

  private drawTask({ taskId, state, progress }: HuaShanSwordFightTaskInfo, row: SwordTaskItemGui): void {
    // The configuration is sought within the shown type, and a task missing there would make the
    // draw fail.
    const cfg = SwordCfg.getSwordFightTaskCfg(this.type)!.find(({ TaskID }) => TaskID === taskId)!;
    const isDone = state === TASKS_TATE_2;
    listSmallItems(row.m_listItemRew, rewardsOf(cfg.RewardID));
    row.m_lblTaskTit.text = cfg.TaskDesc;
    row.m_progress.max = cfg.ProgressParam;
    row.m_progress.value = progress;
    // The text is capped and the bar's value is not: 7 of 5 reads 5/5.
    row.m_lblProgress.text = `${Math.min(progress, cfg.ProgressParam)}/${cfg.ProgressParam}`;
    row.m_btnState.selectedPage = isDone ? 'getRew' : state === TASKS_TATE_3 ? 'geted' : 'go';
    row.m_btnGet.setRed(isDone);
    // Rows are reused and redrawn, so the old handler goes first. Otherwise one tap could send
    // several claims, or claim for a task drawn here earlier.
    row.m_btnGet.clearClick();
    if (isDone) row.m_btnGet.onClick(() => mswordProto.toGetTaskRewReq(taskId));
  }
}
