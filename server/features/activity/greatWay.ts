// The fourteen-day road: tasks and a pack for each day, a reward for a full day, and boxes for each week's points.
import { ITEM_ID } from '#src/game/config/ItemId';
import { CAMP } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { TeachingTaskInfo } from '#src/gen/fields';
import { activitiesOf, type Activity, endingNow, requireActivity } from '../../base/activities';
import { campOf } from '../../base/character';
import { sendLeftOvers } from '../../base/mail';
import { dayStart, daysBetween } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, rewardGoods, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached, progressOf } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

/**
 * Runs a road of daily tasks whose rewards carry points, which in turn open boxes for each
 * seven-day period. A task's status is not stored: `recordOf` works it out from the claimed ids,
 * the day and the player's progress. Claims write to the run that `runOf` returns, which is tied
 * to the activity's start time. `tellAll` sends the whole picture and notes it in `told`;
 * `afterRequest` then sends just the tasks that differ from that note. When the run ends,
 * unclaimed rewards go out by mail.
 */
const GREAT_WAY = 701;
const PERIOD_DAYS = 7;
/**
 * The order counts: `isDayFull` takes `DONE` and above as finished, so `CLAIMED` has to stay the
 * higher one.
 */
const [LOCKED, UNDER_WAY, DONE, CLAIMED] = [0, 1, 2, 3];
const { HONEST } = CAMP;

type Task = Row<'teaching_task'>;

/** Tasks by id, days by number; `boxes` and `points` by period. */
const newRun = (startTime: number) => ({
  startTime,
  tasks: [] as number[],
  fullDays: [] as number[],
  packs: [] as number[],
  boxes: {} as Partial<Record<number, number[]>>,
  points: {} as Partial<Record<number, number>>,
  /** The state and progress of each task as the client has them. */
  told: null as Record<number, string> | null,
});
const greatWay = new PlayerState('greatWay', () => ({ run: newRun(0) }));

export const feature: Feature = {
  activityKinds: {
    [GREAT_WAY]: {
      detail: tellAll,
      hint: (player, activity) =>
        periodsOf(player, activity).some(period => dueBoxes(player, activity, period).length > 0) ||
        daysOf(activity).some(
          ({ UniqueID: day }) => dueTasks(player, activity, day).length > 0 || isFullDue(player, activity, day),
        ),
      // orders.ts asks for the offer when an order is placed and again when it is paid. A day paid
      // for twice is therefore refused the second time, and the money becomes ingots there.
      offer(player, activity, day) {
        const { RechargeID, Content } = requireDay(player, activity, day);
        const { packs } = runOf(player, activity);
        if (packs.includes(day)) refuse('已经买过了');
        const deliver = () => {
          packs.push(day);
          player.give(toGoods(Content), mwinTypeConst.REWARD_TYPE_TEACHING_BUY_REWARD);
          tellAll(player, activity);
        };
        return { rechargeId: RechargeID, deliver };
      },
    },
  },

  answers: {
    [PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGTASKREWARD]: (player, { actId, dayId }) => {
      const activity = requireActivity(player, actId, GREAT_WAY);
      const { pickTaskIds, goods } = takeTasks(player, activity, dayId);
      if (!pickTaskIds.length) refuse('这一天还没有办完的事');
      player.give(goods, mwinTypeConst.REWARD_TYPE_TEACHING_TASK_REWARD);
      const isFull = Number(isDayFull(player, activity, dayId));
      player.push(PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGTASKREWARD, { actId, dayId, isFull, pickTaskIds });
      // Only an open screen applies the reply, so the record follows it.
      tellAll(player, activity);
    },

    [PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGLIVENESS]: (player, { actId, taskType }) => {
      const activity = requireActivity(player, actId, GREAT_WAY);
      const due = dueBoxes(player, activity, taskType);
      if (!due.length) refuse('这只箱子已经开过了');
      const activePickValues = due.map(({ KeyID }) => KeyID);
      // `due` was worked out before this push. Asking `dueBoxes` again afterwards would leave
      // these boxes out, and nothing would be given for them.
      (runOf(player, activity).boxes[taskType] ??= []).push(...activePickValues);
      player.give(goodsIn(player, due), mwinTypeConst.REWARD_TYPE_TEACHING_LVES_REWARD);
      return { actId, taskType, activePickValues };
    },

    [PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGFULL]: (player, { actId, dayId }) => {
      const activity = requireActivity(player, actId, GREAT_WAY);
      const day = requireDay(player, activity, dayId);
      if (!isFullDue(player, activity, dayId)) refuse('全勤奖现在领不了');
      runOf(player, activity).fullDays.push(dayId);
      player.give(fullDayGoods(player, day), mwinTypeConst.REWARD_TYPE_TEACHING_FULL_REWARD);
      player.push(PacketID.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGFULL, { actId, dayId, status: 1 });
      tellAll(player, activity);
    },
  },

  // After a login `afterRequest` stays silent until `tellAll` has sent a full picture to compare
  // with.
  atLogin: player => void (greatWay.of(player).run.told = null),

  onNewDay(player) {
    const { startTime } = greatWay.of(player).run;
    // The start time must match the stored run. Otherwise `runOf` would put an empty run in its
    // place, and there would be no claims or points of the player's to settle.
    const ended = endingNow(player, GREAT_WAY).find(activity => activity.startTime === startTime);
    if (ended) sendLeftOvers(player, '半山客栈', leftOversOf(player, ended));
  },

  // Progress comes from outside this feature, so the tasks are compared with what was last sent
  // instead of being reported where they change.
  afterRequest(player) {
    const [activity] = activitiesOf(player, GREAT_WAY);
    const told = activity && runOf(player, activity).told;
    if (!activity || !told) return;
    const taskInfos = tables
      .rows('teaching_task')
      .flatMap(task => (task.TaskID in told ? [recordOf(player, activity, task)] : []))
      .filter(record => told[record.taskId] !== markOf(record));
    for (const record of taskInfos) told[record.taskId] = markOf(record);
    if (taskInfos.length) player.push(PacketID.WS_MSG_ACTIVITY_ACTIVATE_TEACHINGTASKUPDATE, { taskInfos });
  },
};

/** Each run of the activity starts afresh. */
function runOf(player: Player, { startTime }: Activity) {
  // The stored object itself is returned, and callers push into its lists. A different start time
  // drops all claims, points and `told` together.
  const own = greatWay.of(player);
  if (own.run.startTime !== startTime) own.run = newRun(startTime);
  return own.run;
}

const today = ({ game }: Player, { startTime }: Activity): number => daysBetween(startTime, game.clock.now()) + 1;
/**
 * Days 1 to 7 fall in period 1 and days 8 to 14 in period 2: 7 / 7 gives 1, while 8 / 7 is rounded
 * up to 2.
 */
const periodOf = (day: number): number => Math.ceil(day / PERIOD_DAYS);
/**
 * The periods begun so far: `[1]` on day 7, `[1, 2]` on day 8.
 */
const periodsOf = (player: Player, activity: Activity): number[] =>
  Array.from({ length: periodOf(today(player, activity)) }, (_, i) => i + 1);
const daysOf = ({ batch }: Activity) => tables.where('teachingtask_config', 'Batch', batch);
const tasksOf = (day: number): readonly Task[] => tables.where('teaching_task', 'DayID', day);
const markOf = ({ status, progress }: TeachingTaskInfo): string => `${status} ${progress}`;

const bySide = (player: Player, justiceId: number, evilId: number): Goods[] =>
  rewardGoods(campOf(player) === HONEST ? justiceId : evilId);

const requireDay = (player: Player, activity: Activity, day: number) =>
  daysOf(activity).find(({ UniqueID }) => UniqueID === day && day <= today(player, activity)) ?? refuse('还没到那一天');

/**
 * A claimed task shows full progress, whatever `progressOf` would say later. For the others, a
 * `ProgressParam` of 5 with 3 reached gives `UNDER_WAY`, while 7 reached is capped to 5 and gives
 * `DONE`. A task that is not open yet is `LOCKED` even when its progress is complete.
 */
function recordOf(player: Player, activity: Activity, task: Task): TeachingTaskInfo {
  const { TaskID: taskId, DayID: dayId, TargetTypeID, TargetParam, ProgressParam } = task;
  const named = { taskId, dayId, taskType: periodOf(dayId) };
  if (runOf(player, activity).tasks.includes(taskId)) return { ...named, status: CLAIMED, progress: ProgressParam };
  const least = Number(TargetParam);
  const progress = Math.min(ProgressParam, progressOf(player, TargetTypeID, least ? [[0, least]] : []));
  const isOpen = dayId <= today(player, activity) && isReached(player, task.UnlockType, task.UnlockPara);
  return { ...named, status: !isOpen ? LOCKED : progress < ProgressParam ? UNDER_WAY : DONE, progress };
}

const dueTasks = (player: Player, activity: Activity, day: number): Task[] =>
  tasksOf(day).filter(task => recordOf(player, activity, task).status === DONE);

/**
 * Claimed tasks count as finished too, so claiming does not undo a full day. A day without tasks
 * is also full, since `every` holds for an empty list.
 */
const isDayFull = (player: Player, activity: Activity, day: number): boolean =>
  tasksOf(day).every(task => recordOf(player, activity, task).status >= DONE);

const isFullDue = (player: Player, activity: Activity, day: number): boolean =>
  !runOf(player, activity).fullDays.includes(day) && isDayFull(player, activity, day);

/**
 * With 50 points, boxes that need 20 and 50 are due and one that needs 60 is not. A period without
 * an entry in `points` counts as 0, and boxes already opened are left out.
 */
function dueBoxes(player: Player, activity: Activity, period: number) {
  const { boxes, points } = runOf(player, activity);
  return tables
    .where('teaching_liveness', 'TaskType', period)
    .filter(({ KeyID, Liveness }) => Liveness <= (points[period] ?? 0) && !boxes[period]?.includes(KeyID));
}

/** Marks a day's finished tasks as claimed and counts their points. */
function takeTasks(player: Player, activity: Activity, day: number): { pickTaskIds: number[]; goods: Goods[] } {
  // Must be read before the ids are pushed: from then on `recordOf` reports these tasks as
  // `CLAIMED`, and none would be due.
  const due = dueTasks(player, activity, day);
  const { tasks, points } = runOf(player, activity);
  const pickTaskIds = due.map(({ TaskID }) => TaskID);
  const goods = due.flatMap(task => bySide(player, task.JusticeRewardID, task.EvilRewardID));
  tasks.push(...pickTaskIds);
  // Points come as an item among the rewards. They are added to the period here, but the item
  // stays in `goods`: a claim gives it to the player, the mail at the end drops it.
  for (const { itemId, num } of goods)
    if (itemId === ITEM_ID.GREAT_WAY) points[periodOf(day)] = (points[periodOf(day)] ?? 0) + num;
  return { pickTaskIds, goods };
}

const goodsIn = (player: Player, boxes: ReturnType<typeof dueBoxes>): Goods[] =>
  boxes.flatMap(box => bySide(player, box.JusticeRewardID, box.EvilRewardID));

const fullDayGoods = (player: Player, day: Row<'teachingtask_config'>): Goods[] =>
  bySide(player, day.JusticeFullRewardID, day.EvilFullRewardID);

/** The tasks' rewards, and the boxes that their points open. The points end with the run. */
function leftOversOf(player: Player, activity: Activity): Goods[] {
  const ofDays = daysOf(activity).flatMap(day => [
    ...takeTasks(player, activity, day.UniqueID).goods,
    ...(isFullDue(player, activity, day.UniqueID) ? fullDayGoods(player, day) : []),
  ]);
  // Has to follow the tasks, whose points may open more boxes. With 40 points and an unclaimed
  // task worth 20, a box at 60 is due now but would not have been before.
  const ofBoxes = periodsOf(player, activity).flatMap(period => goodsIn(player, dueBoxes(player, activity, period)));
  return [...ofDays, ...ofBoxes].filter(({ itemId }) => itemId !== ITEM_ID.GREAT_WAY);
}

/**
 * Sends every period begun so far, including its days that are still ahead. It has to stay a
 * function declaration: `feature` takes it as a value while the module loads, when a `const` down
 * here would not be set yet.
 */
function tellAll(player: Player, activity: Activity): void {
  const run = runOf(player, activity);
  const dayOf = ({ UniqueID: dayId }: Row<'teachingtask_config'>) => ({
    dayId,
    batch: activity.batch,
    isFull: Number(isDayFull(player, activity, dayId)),
    fullStatus: Number(run.fullDays.includes(dayId)),
    rechargeStatus: Number(run.packs.includes(dayId)),
    taskList: tasksOf(dayId).map(task => recordOf(player, activity, task)),
    unLockTime: dayStart(activity.startTime, dayId - 1),
  });
  const infoList = periodsOf(player, activity).map(taskType => ({
    taskType,
    activeValue: run.points[taskType] ?? 0,
    activePickValues: run.boxes[taskType] ?? [],
    dayList: daysOf(activity).flatMap(day => (periodOf(day.UniqueID) === taskType ? [dayOf(day)] : [])),
  }));
  const records = infoList.flatMap(({ dayList }) => dayList.flatMap(({ taskList }) => taskList));
  run.told = Object.fromEntries(records.map(record => [record.taskId, markOf(record)]));
  player.push(PacketID.WS_MSG_ACTIVITY_ACTIVATE_TEACHINGINFO, { actId: activity.id, batch: activity.batch, infoList });
}
