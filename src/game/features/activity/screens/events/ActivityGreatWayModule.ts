/*
 * Shows one day of a two-period road as a list of tasks and one pack, and sends the claims and
 * purchases made there. showDay sets period and day together, marks the day buttons, resets the
 * list and calls updateActivityDate, which rebuilds the rows from the shared teaching data and
 * then draws title, header and red dots. Server events and claim replies also end in a redraw of
 * the shown day. Days are numbered straight through both periods while buttons count from 0; dayAt
 * and periodOf convert between the two.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ActivityBaseModule } from '#src/game/bases/ActivityBaseModule';
import { activityOf, yuanOf, yuanText } from '#src/game/bases/offerViews';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type ActivityGreaItemGui, ActivityGreatWayUIGui } from '#src/gen/gui/Activity';
import type {
  PickTeachingFullSC,
  PickTeachingTaskRewardSC,
  TeachingDayInfo,
  TeachingTaskInfo,
} from '#src/gen/messages';
import { ActivityCfg } from '../../ActivityCfg';
import { mactivityConst } from '../../ActivityConst';
import { ActivityLogic } from '../../ActivityLogic';
import { mactivityProto } from '../../ActivityProto';
import { ActiviyEvent } from '../../ActiviyEvent';
import { GreatWayHeader, hasDueBox } from './GreatWayHeader';
import { cheackDay, hasClaim, rewardBySide } from './greatWayRules';

const { DAY_ID } = mactivityConst.GreatWay;
const { ZERO, ONE, TWO, THREE } = mactivityConst.TASKINFO_STATUS;
/** The login task shows no count in its title. */
const LOGIN_TARGET = 1125;
/**
 * Turns a task's status into a page of the row's button; the same page names are the keys of
 * TITLES.
 */
const TASK_BUTTONS = { [ZERO]: 'no', [ONE]: 'go', [TWO]: 'getRew', [THREE]: 'geted' } as const;
const PACK_NAME = '超值礼包';
const TITLES = { getRew: '领取', buy: '购买', go: '前往', geted: '', no: '' };

type Pack = Row<'teachingtask_config'>;
/**
 * The 'task' key tells this kind of row from a Pack, so both the drawing and the click handler
 * test for it.
 */
type TaskRow = { cfg: Row<'teaching_task'>; task: TeachingTaskInfo };

const road = (): ActivityLogic => ActivityLogic.instance;
/**
 * With seven days to a period, day 7 gives 1 and day 8 gives 2.
 */
const periodOf = (day: number): number => Math.ceil(day / DAY_ID);

/** The fourteen-day road: two periods of seven days, each day with its tasks and its pack. */
@fClass('ActivityGreatWayModule')
export class ActivityGreatWayModule extends ActivityBaseModule<
  ActivityGreatWayUIGui,
  OpenData<'ActivityGreatWayModule'>
> {
  override guiCls = ActivityGreatWayUIGui;
  override binderCls = ActivityGreatWayBinder;
  override depLogic = ActivityLogic;
}

@fClass('ActivityGreatWayBinder')
class ActivityGreatWayBinder extends FViewBinder<ActivityGreatWayModule> {
  private header!: GreatWayHeader;
  /** The last day that has unlocked, as read when the screen became active. */
  private today = 0;
  /** The shown period and day. */
  private period = 1;
  /**
   * Runs on through the second period and does not start again at 1.
   */
  private day = 1;
  /**
   * What the list shows, in order. renderListItem reads it by index, so it has to be replaced
   * before the list gets its new length.
   */
  private rows: (TaskRow | Pack)[] = [];
  /** The player left by a task's button, and comes back to the same day. */
  private hasGone = false;

  private get activity() {
    return activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_701);
  }
  private get actId(): number {
    return this.activity?.id ?? 0;
  }
  /**
   * Undefined when the teaching data has no such day; the drawing then stops early.
   */
  private get dayInfo(): TeachingDayInfo | undefined {
    return road().teaching.getTeachingDayInfo(this.period, this.day);
  }
  private get dayButtons() {
    const view = this.guiComp;
    return [view.m_Btn_0, view.m_Btn_1, view.m_Btn_2, view.m_Btn_3, view.m_Btn_4, view.m_Btn_5, view.m_Btn_6];
  }
  private get periodTabs() {
    return [this.guiComp.m_Btn_7, this.guiComp.m_Btn_8];
  }

  /** The number of the shown period's day at a position from 0. */
  private dayAt(position: number): number {
    // With seven-day periods, position 2 of period 2 is (2 - 1) * 7 + 2 + 1 = day 10.
    return (this.period - 1) * DAY_ID + position + 1;
  }

  override initViews(): void {
    const { m_list2 } = this.guiComp;
    this.header = new GreatWayHeader(this.guiComp, period =>
      mactivityProto.onPickTeachingLivenessReq(this.actId, period),
    );
    m_list2.itemRenderer = (i, row) => this.renderListItem(i, row);
    m_list2.setVirtual();
    // The blocked look of a button borrows the button's own icon, so the icon is set in one place.
    for (const button of [...this.dayButtons, ...this.periodTabs]) button.m_blockIcon.icon = button.icon;
  }

  override addEvents(): void {
    this.dayButtons.forEach((button, i) => button.onClick(() => this.onBtnClick(this.dayAt(i), false)));
    // A tab stands for the first day of its period: day 1 for the first and, with seven days each,
    // day 8 for the second.
    this.periodTabs.forEach((tab, i) => tab.onClick(() => this.onBtnClick(i * DAY_ID + 1, true)));
    this.guiComp.m_btn_lq.onClick(() => this.onTitlelq());
    // While the unlocked day is unchanged, new info just redraws, so the player stays on the day
    // being viewed. A changed day goes through onEnableDate, which can move the screen to it.
    this.listen(road(), ActiviyEvent.TEACHING_INFO, () =>
      this.today === road().teaching.getTeachingInfoDate()?.pointDay ? this.updateActivityDate() : this.onEnableDate(),
    );
    this.listen(road(), ActiviyEvent.TEACHING_TASKREWARD, this.updateReward);
    this.listen(road(), ActiviyEvent.PICKTEA_CHING_FULL, this.updatePickteaChingfull);
    this.listen(road(), ActiviyEvent.PICKTEA_LIVENESS, this.updateActivityDate);
  }

  /**
   * A new opening forgets an earlier trip to a task and starts from the current day.
   */
  override update(): void {
    this.hasGone = false;
    this.onEnableDate();
  }

  /**
   * Here hasGone is left as it is: after a trip through a task button it keeps the player on the
   * day they left from.
   */
  override onBeVisible(): void {
    this.onEnableDate();
  }

  override onShow(): void {
    const { fromModule } = this.moduleData;
    this.module.uploadEvt({ uniqueId: this.activity?.batch, activityId: this.actId, fromModule });
  }

  // ---- choosing the day ----

  private onEnableDate(): void {
    // Read and cleared together, so the flag holds for one return and the next one goes to the
    // current day again.
    const { hasGone } = this;
    this.hasGone = false;
    if (hasGone) return this.updateActivityDate();
    // Without info the day is 0, which leaves all days marked as locked, and the screen falls back
    // to day 1.
    const { pointDay = 0, pointType = 1 } = road().teaching.getTeachingInfoDate() ?? {};
    this.today = pointDay;
    this.guiComp.m_Btn_8.m_isDefUnlock.selectedPage = yesNo(pointType > 1);
    this.showDay(Math.max(1, pointDay));
  }

  /**
   * A day without info is refused: a tab says that the activity is not open, a day button tells
   * the days left. A day that has info opens even when it lies ahead, and its rows then show as
   * not unlocked.
   */
  private onBtnClick(day: number, isTab: boolean): void {
    const period = periodOf(day);
    if (!road().teaching.getTeachingDayInfo(period, day))
      return isTab ? mpopupUtil.toast('活动未开启') : this.tellWhen(day);
    // Pressing what is already shown does nothing, so the list keeps its scroll position.
    if (isTab ? period === this.period : day === this.day) return;
    // A tab lets cheackDay pick a day from the period's list, and takes the period's first day if
    // it finds none.
    this.showDay(isTab ? (cheackDay(road().teaching.getTeachingInfo(period)!.dayList, this.today) ?? day) : day);
  }

  private tellWhen(day: number): void {
    // On day 8, day 10 is announced as 2 days away.
    mpopupUtil.toast(`${day - this.today}天后解锁`);
  }

  private showDay(day: number): void {
    // Both fields change before the calls below, because dayAt and dayInfo read them. Deriving the
    // period from the day keeps the pair in agreement.
    [this.period, this.day] = [periodOf(day), day];
    this.guiComp.m_qishu.selectedPage = yesNo(this.period === 1);
    this.onBtnts();
    this.guiComp.m_list2.reset();
    this.updateActivityDate();
  }

  private onBtnts(): void {
    const view = this.guiComp;
    const locked = [view.m_xts0, view.m_xts1, view.m_xts2, view.m_xts3, view.m_xts4, view.m_xts5, view.m_xts6];
    const open = [view.m_djt0, view.m_djt1, view.m_djt2, view.m_djt3, view.m_djt4, view.m_djt5, view.m_djt6];
    locked.forEach((mark, i) => {
      // The current day itself counts as open. Each position shows one of its two marks, never
      // both.
      mark.visible = this.dayAt(i) > this.today;
      open[i]!.visible = !mark.visible;
    });
    // The place within the period: day 10 of a period that starts at day 8 gives 2.
    view.m_tianshu.selectedIndex = this.day - this.dayAt(0);
  }

  // ---- drawing it ----

  private updateActivityDate(): void {
    const { dayInfo } = this;
    // The info's batch and the shown day choose the pack. Without day info or pack the method
    // ends, leaving what was drawn before.
    const pack = dayInfo && ActivityCfg.getActivityGreatWaycfg(road().teaching.getTeachingInfoDate()!.batch, this.day);
    if (!dayInfo || !pack) return;
    const tasks = this.teachingSort(dayInfo);
    // A pack still on sale leads the list; once bought it drops below the tasks.
    this.rows = dayInfo.rechargeStatus ? [...tasks, pack] : [pack, ...tasks];
    this.guiComp.m_list2.numItems = this.rows.length;
    this.updateTitle(dayInfo, pack);
    this.cheakRed();
  }

  /**
   * Joins each task with its config row and drops tasks that have none. No sorting happens here:
   * the order is that of taskList.
   */
  private teachingSort({ dayId, taskList }: TeachingDayInfo): TaskRow[] {
    return taskList.flatMap(task => {
      const cfg = ActivityCfg.getActivityTeachingcfg(dayId)?.find(({ TaskID }) => TaskID === task.taskId);
      return cfg ? [{ cfg, task }] : [];
    });
  }

  private updateTitle({ isFull, fullStatus }: TeachingDayInfo, pack: Pack): void {
    const { m_lqStaue, m_btn_lq, m_list1, m_listlabel2 } = this.guiComp;
    // Three cases: not full gives 'no', full and unclaimed gives 'yes', full and claimed gives
    // 'ywc'. onTitlelq reads this page back to decide whether a press may send the claim.
    const state = !isFull ? 'no' : fullStatus ? 'ywc' : 'yes';
    m_lqStaue.selectedPage = state;
    m_btn_lq.setRed(state === 'yes');
    m_btn_lq.m_isAsh.selectedPage = yesNo(state === 'no');
    listSmallItems(m_list1, rewardBySide(pack.JusticeFullRewardID, pack.EvilFullRewardID));
    // Counted from 1 for the reader: day 10 in a period that starts at day 8 shows 3.
    m_listlabel2.text = String(this.day - this.dayAt(0) + 1);
    this.header.draw(road().teaching.getTeachingInfo(this.period)!);
  }

  private cheakRed(): void {
    // A day ahead gets no dot, even if its data already holds something to claim.
    const isRed = (day?: TeachingDayInfo) => !!day && day.dayId <= this.today && hasClaim(day);
    this.dayButtons.forEach(({ m_redState }, i) => {
      setRed({ m_redState }, isRed(road().teaching.getTeachingDayInfo(this.period, this.dayAt(i))));
    });
    this.periodTabs.forEach(({ m_redState }, i) => {
      const period = road().teaching.getTeachingInfo(i + 1);
      // The tab's dot covers the header's boxes as well as the days, so a due box alone lights it.
      setRed({ m_redState }, period && (hasDueBox(period) || period.dayList.some(isRed)));
    });
  }

  private renderListItem(index: number, row: ActivityGreaItemGui): void {
    const data = this.rows[index]!;
    const isTask = 'task' in data;
    row.m_czState.selectedPage = yesNo(!isTask);
    this.updateItemState(row, isTask ? this.drawTask(data, row) : this.drawPack(data, row), isTask);
    row.m_btnGet.setClick(() => this.onClickGet(data));
  }

  /** This and the next return the page of the row's button. */
  private drawTask({ cfg, task }: TaskRow, row: ActivityGreaItemGui): keyof typeof TITLES {
    const { TaskDesc, TargetTypeID, ProgressParam, UnlockType, UnlockPara } = cfg;
    // Progress is capped at the goal: 7 towards 5 reads as (5/5).
    row.m_lblTaskTit.text =
      TaskDesc + (TargetTypeID === LOGIN_TARGET ? '' : `(${Math.min(task.progress, ProgressParam)}/${ProgressParam})`);
    row.m_lblDesc.text = UnlockType ? UnlockLogic.instance.getUnlockTipByUnlockType(UnlockType, UnlockPara) : '';
    // The unlock hint needs both a task in status ZERO and an unlock condition in its config.
    row.m_descState.selectedPage = yesNo(task.status === ZERO && UnlockType);
    listSmallItems(row.m_listItemRew, rewardBySide(cfg.JusticeRewardID, cfg.EvilRewardID), task.status === THREE);
    row.m_btnDo.setClick(() => {
      // Set before the other screen opens, so that coming back finds it.
      this.hasGone = true;
      munlockUIUtil.showGuiModuleByFunctionId(cfg.FunctionID, { type: Number(cfg.TargetParam) });
    });
    // A status outside the table is drawn as 'no', which also puts the lock mask on the row.
    return TASK_BUTTONS[task.status as keyof typeof TASK_BUTTONS] ?? 'no';
  }

  private drawPack(pack: Pack, row: ActivityGreaItemGui): keyof typeof TITLES {
    const isBought = !!this.dayInfo?.rechargeStatus;
    row.m_czlabel2.text = PACK_NAME;
    row.m_czlabel1.text = `${pack.Cut}%`;
    row.m_zkLabel2.text = yuanText(yuanOf(pack));
    row.m_zkLabel1.text = yuanText(Number(pack.Discount));
    // List rows are reused, so a pack has to clear the hint that a task may have left showing.
    row.m_descState.selectedPage = 'no';
    listSmallItems(row.m_listItemRew, toItemNums(pack.Content), isBought);
    return isBought ? 'geted' : 'buy';
  }

  /**
   * On a day ahead the button keeps the page of its kind but turns grey, loses its dot and reads
   * as not unlocked. The mask follows the row's own state in both cases.
   */
  private updateItemState(row: ActivityGreaItemGui, state: keyof typeof TITLES, isTask: boolean): void {
    const isAhead = this.day > this.today;
    row.m_maskState.selectedPage = state === 'geted' ? 'geted' : state === 'no' ? 'lock' : 'no';
    row.m_btnState.selectedPage = !isAhead ? state : isTask ? 'getRew' : 'buy';
    row.m_btnGet.setRed(!isAhead && state === 'getRew');
    row.m_btnGet.m_isAsh.selectedPage = yesNo(isAhead);
    row.m_btnGet.title = isAhead ? '未解锁' : TITLES[state];
  }

  // ---- claims ----

  private onClickGet(data: TaskRow | Pack): void {
    // The grey button of a day ahead still answers a press, by telling when the day unlocks. A
    // task claim sends the day and no task id, and the reply lists the tasks that were picked.
    if (this.day > this.today) this.tellWhen(this.day);
    else if ('task' in data) mactivityProto.onPickTeachingTaskRewardReq(this.actId, this.day);
    else road().payOrder(this.actId, data.UniqueID, yuanOf(data), PACK_NAME);
  }

  private onTitlelq(): void {
    if (this.guiComp.m_lqStaue.selectedPage === 'yes') mactivityProto.onPickTeachingFullReq(this.actId, this.day);
  }

  // A reply is applied to the day that it names: the player may have turned to another meanwhile.

  private updateReward(reply: PickTeachingTaskRewardSC): void {
    for (const taskId of reply.pickTaskIds)
      road().teaching.getTeachInfoStatus(periodOf(reply.dayId), reply.dayId, taskId, reply);
    // Sorted once, after all picked tasks have been updated, and before the redraw that reads the
    // order.
    road().teaching.updateSort();
    this.updateActivityDate();
  }

  private updatePickteaChingfull({ dayId, status }: PickTeachingFullSC): void {
    const day = road().teaching.getTeachingDayInfo(periodOf(dayId), dayId);
    // Written into the shared teaching data, so it shows when the player next turns to that day. A
    // day no longer held is passed over.
    if (day) day.fullStatus = status;
    this.updateActivityDate();
  }
}
