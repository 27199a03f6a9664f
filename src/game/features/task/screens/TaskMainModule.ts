/*
 * Runs the task screen with its four pages, each made of a tab, a model that draws it and a test
 * for its red dot. `initViews` builds these, and `addEvents` and `update` need them in place.
 * `update` picks the page to open, and a change of page ends in `onPageStateChange`, which draws
 * it and refreshes the dots. Later events from the logic classes redraw a row, a list, the
 * liveness or the whole page.
 */
import { EventManager, fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mtravelEvent } from '#src/game/features/travel/TravelEvent';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import type { CompBarTabExt } from '#src/game/widgets/components/CompBarTabExt';
import { TaskMainUIGui } from '#src/gen/gui/Task';
import { UI_EVENT } from '#src/uikit';
import { mtaskConst, type TaskPage } from '../TaskConst';
import { mtaskEvent } from '../TaskEvent';
import { TaskLogic } from '../TaskLogic';
import { TaskDayModel, TaskTravelModel, TaskWeekModel } from './taskPages';
import type { TaskModelBase } from './TaskModelBase';
import { TaskWorldModel } from './TaskWorldModel';

const { TASK_PAGE, TASK_STATE, TASK_TYPE_2_PAGE } = mtaskConst;
const { DAY, WEEK, TRAVEL, WORLD } = TASK_PAGE;

interface Page<Model> {
  tab: CompBarTabExt;
  model: Model;
  isRed(): boolean;
}
/**
 * The world page has a model type of its own, so code that redraws task rows must first rule out
 * WORLD, as `pageOf` does by its return type.
 */
type Pages = { [P in TaskPage]: Page<P extends typeof WORLD ? TaskWorldModel : TaskModelBase> };

/** Daily, weekly and main-line tasks, and what waits in the world. */
@fClass('TaskMainModule')
export class TaskMainModule extends CompFullUIBase<TaskMainUIGui, OpenData<'TaskMainModule'>> {
  override guiCls = TaskMainUIGui;
  override binderCls = TaskMainBinder;
  override depLogic = TaskLogic;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };
  override bundles = [BundleName.World, BundleName.SceneMap, BundleName.Travel].map(bundleName => ({
    bundleName,
    pkgNames: [bundleName],
  }));
}

@fClass('TaskMainBinder')
class TaskMainBinder extends FViewBinder<TaskMainModule> {
  private mPageModel!: Pages;
  /** In the order in which red dots are looked for. */
  private readonly _curBtnArray: readonly TaskPage[] = [DAY, WEEK, TRAVEL, WORLD];

  private get page(): TaskPage {
    return this.guiComp.m_pageState.selectedPage || WORLD;
  }

  /** Of the page that is shown, where that has liveness. */
  private get livenessModel(): TaskModelBase | null {
    return this.page === DAY || this.page === WEEK ? this.mPageModel[this.page].model : null;
  }

  override initViews(): void {
    const view = this.guiComp;
    const logic = () => TaskLogic.instance;
    const dayModel = new TaskDayModel(view.m_listDay, view.m_dayRewPro);
    const weekModel = new TaskWeekModel(view.m_listWeek, view.m_weekRewPro);
    const travelModel = new TaskTravelModel(view.m_listTravel, undefined, view.m_noTaskTip);
    const worldModel = new TaskWorldModel(view);
    const isWorldRed = () => logic().mazeShowRed() || logic().meetShowRed();
    this.mPageModel = {
      [DAY]: { tab: view.m_radioDay, model: dayModel, isRed: () => logic().dayShowRed() },
      [WEEK]: { tab: view.m_radioWeek, model: weekModel, isRed: () => logic().weekShowRed() },
      [TRAVEL]: { tab: view.m_radioTravel, model: travelModel, isRed: () => logic().travelShowRed() },
      [WORLD]: { tab: view.m_radioWorld, model: worldModel, isRed: isWorldRed },
    };
    view.m_pageState.on(UI_EVENT.STATUS_CHANGED, () => this.onPageStateChange());
  }

  override addEvents(): void {
    const logic = TaskLogic.instance;
    const world = this.mPageModel[WORLD].model;
    // The whole state comes again when a day begins.
    this.listen(logic, mtaskEvent.TASK_INFO, this.onPageStateChange);
    this.listen(logic, mtaskEvent.TASK_UPDATE, this.onTaskUpdate);
    this.listen(logic, mtaskEvent.TASK_GET_REW, this.updateTaskList);
    this.listen(logic, mtaskEvent.TASK_GET_LIVENESS_REW, this.updateLiveness);
    this.listen(WorldMazeLogic.instance, mworldEvent.MAZE_LIST, () => {
      world.onMazeList();
      this.updateRed([WORLD]);
    });
    this.listen(EventManager.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_MEET_CLUEDATA, () => {
      world.onMeetReadUpdate();
      this.updateRed([WORLD]);
    });
  }

  override update(): void {
    const { showPage = WORLD, isJump } = this.moduleData;
    // With `isJump` the asked page opens, WORLD by default. Otherwise, with week and world red,
    // WEEK opens since it comes first in `_curBtnArray`; with no dot at all it is DAY.
    const page = isJump ? showPage : (this._curBtnArray.find(one => this.mPageModel[one].isRed()) ?? DAY);
    // Setting `selectedPage` leads to `onPageStateChange` through the status event. A page already
    // selected brings no change, so it is drawn by a direct call.
    if (page === this.page) this.onPageStateChange();
    else this.guiComp.m_pageState.selectedPage = page;
  }

  override beforeShow(): void {
    this.updateRed();
  }

  private onPageStateChange(): void {
    // Keeps the open data in step with the tab; `update` reads it back when `isJump` is set.
    this.moduleData.showPage = this.page;
    this.mPageModel[this.page].model.updateUI();
    this.updateRed();
  }

  private updateRed(pages = this._curBtnArray): void {
    // `isRed` is taken off its page and called alone, so it must not rely on `this`; the arrow
    // functions from `initViews` do not.
    for (const { tab, isRed } of pages.map(page => this.mPageModel[page])) tab.setRed(isRed());
  }

  private onTaskUpdate(taskId: number): void {
    const status = TaskLogic.instance.taskMap.get(taskId)?.status;
    // A task now done or deleted changes place or leaves the list, so the whole list is updated;
    // other states update its one row.
    if (status === TASK_STATE.OVER_NOT_GET_REW || status === TASK_STATE.DELETE) this.updateTaskList(taskId);
    else this.updateTaskById(taskId);
  }

  /** The page that lists a task; `caller` heads the warning for a type without one. */
  private pageOf(taskId: number, caller: string): Exclude<TaskPage, typeof WORLD> | undefined {
    const record = TaskLogic.instance.taskMap.get(taskId);
    // `??` matters here, as main-line tasks have type 0. The -1 stands for no record or no type
    // and finds no page; the warning needs a record.
    const page = TASK_TYPE_2_PAGE[record?.taskType ?? -1];
    if (record && !page) mtrace.warn(caller, record.taskType, taskId);
    return page;
  }

  private updateTaskById(taskId: number): void {
    const page = this.pageOf(taskId, 'updateTaskById not find page by type###');
    if (page) this.mPageModel[page].model.udpateByTaskId(taskId);
  }

  private updateTaskList(taskId: number): void {
    const page = this.pageOf(taskId, 'updateTaskList not find page by type###');
    if (page) this.mPageModel[page].model.updateTaskList();
    // Without a page the argument is `undefined`, so the default applies and the dots of all four
    // tabs are refreshed.
    this.updateRed(page && [page]);
  }

  private updateLiveness(): void {
    // On the main-line or world page there is no liveness to draw, and just the dots change.
    this.livenessModel?.updateLiveness();
    this.updateRed();
  }
}
