// Main-line, daily and weekly tasks, and the boxes for their liveness.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mtaskConst } from '#src/game/features/task/TaskConst';
import { PacketID } from '#src/game/net/PacketID';
import type { TaskData } from '#src/gen/fields';
import { levelOf } from '../../base/character';
import { isFunctionOpen } from '../../base/functions';
import { sendLeftOvers } from '../../base/mail';
import { setAmount } from '../../base/wallet';
import { dayStart, weekStart } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import { type Goods, parseGoods, rewardGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { isReached, PROGRESS, progressOf } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { runsScore } from '../pass';
import { addTip } from './tips';

const { TRAVEL, DAY, WEEK } = mtaskConst.TASK_TYPE;
/**
 * The numeric order of these matters: tellChanges takes a lower state than before as a task taken
 * back, with DELETE standing in for one no longer held.
 */
const { DELETE, ING, OVER_NOT_GET_REW: DONE, REW_GETED: CLAIMED } = mtaskConst.TASK_STATE;

type Task = Row<'task'>;
type PeriodType = typeof DAY | typeof WEEK;

/** The wallet holds each period's liveness. */
const SCORE = { [DAY]: ITEM_ID.SCORE_DAY, [WEEK]: ITEM_ID.SCORE_WEEK };

/** `counts` are the deeds of this day or week by type, `picked` the liveness up to which boxes are claimed. */
const newPeriod = () => ({ counts: {} as Record<number, number>, claimed: [] as number[], picked: 0 });

export const tasks = new PlayerState('tasks', () => ({
  /** Of the main line. */
  claimed: [] as number[],
  periods: { [DAY]: newPeriod(), [WEEK]: newPeriod() },
  /** The records that the client has; null until it has asked. */
  told: null as TaskData[] | null,
}));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_TASK_INFO]: tellAll,

    [PacketID.WS_MSG_TASK_GET_REWARD]: (player, { taskId }) => {
      const task = tables.find('task', 'TaskID', taskId) ?? refuse('没有这件事');
      if (claimedOf(player, task).includes(taskId)) refuse('已经领过了');
      // Both are worked out anew, so a task the player no longer qualifies for is refused even if
      // the client still shows it.
      if (!isHeld(player, task) || recordOf(player, task).status !== DONE) refuse('这件事还没办完');
      // Noted before tellChanges runs, since that is what lets a following task, whose predecessor
      // is this one, enter the list.
      claimedOf(player, task).push(taskId);
      const type = task.TaskType;
      // Liveness is handed out as an item along with the reward; main-line tasks bring none.
      const points = isPeriod(type) ? [{ itemId: SCORE[type], num: task.TaskLiveness }] : [];
      player.give([...points, ...rewardGoods(task.RewardID)], mwinTypeConst.REWARD_TYPE_TASK_REWARD);
      // Sent after the goods are given, so that it reads the wallet with the new points in it.
      if (isPeriod(type)) player.push(PacketID.WS_MSG_TASK_LIVENESS, livenessOf(player));
      // The reply redraws the list, so the task that follows this one is sent before it.
      tellChanges(player, taskId);
      // A claimed daily or weekly task stays on the list, while one of the main line leaves it,
      // just as isHeld decides.
      return { taskId, status: isPeriod(type) ? CLAIMED : DELETE };
    },

    [PacketID.WS_MSG_TASK_LIVENESS]: (player, { type }) => {
      if (!isPeriod(type)) return refuse('没有这种宝箱');
      const due = boxesDue(player, type, player.count(SCORE[type]));
      if (!due.length) refuse('还没有能开的宝箱');
      // One number is enough to remember the boxes, as all due ones open together. With boxes at
      // 20, 40, 60 and 80, a `picked` of 20 and a liveness of 70, those at 40 and 60 open and
      // `picked` becomes 60. The check above keeps the maximum from being taken of nothing.
      tasks.of(player).periods[type].picked = Math.max(...due.map(({ Liveness }) => Liveness));
      player.give(
        due.flatMap(box => goodsIn(player, box)),
        mwinTypeConst.REWARD_TYPE_TASK_LIVE_REWARD,
      );
      return livenessOf(player);
    },
  },

  on: {
    counted(player, { type, by }) {
      // A veteran's history is counted before the first login, and belongs to no day.
      if (!player.data.lastLogin) return;
      // A deed counts for the day and the week at once, whether or not a held task asks for it, so
      // a task unlocked later in the period finds the earlier deeds.
      for (const { counts } of Object.values(tasks.of(player).periods)) counts[type] = (counts[type] ?? 0) + by;
    },
  },

  // With null, tellChanges stays silent until the client has asked for its list.
  atLogin: player => void (tasks.of(player).told = null),
  afterRequest: player => tellChanges(player),
  onNewWeek: player => restart(player, WEEK),
  onNewDay(player) {
    // The left-overs are mailed from the old day's records before these are replaced.
    restart(player, DAY);
    tasks.of(player).told = null; // the client asks for all of them
  },

  veteran(player) {
    const { claimed, periods } = tasks.of(player);
    claimed.push(1, 2, 3, 4, 5, 6, 11, 12, 13, 14, 21, 22, 41, 42, 31);
    const today = { [PROGRESS.IDLE_COLLECTIONS]: 2, [PROGRESS.HERO_LEVEL_UPS]: 5, [PROGRESS.MEETINGS]: 1 };
    // Counts, claim and wallet have to agree: task 1001 is marked as claimed here, and its
    // liveness is put into the wallet below.
    periods[DAY] = { counts: today, claimed: [1001], picked: 0 };
    // Today's deeds belong to the week too, so the week starts from a copy of them.
    periods[WEEK].counts = { ...today, [PROGRESS.INGOTS_SPENT]: 120 };
    setAmount(player, SCORE[DAY], tables.row('task', 'TaskID', 1001).TaskLiveness);
  },
};

const isPeriod = (type: number): type is PeriodType => type === DAY || type === WEEK;

/**
 * Returns the stored array itself, so a push by the caller is what records a claim.
 */
function claimedOf(player: Player, { TaskType }: Task): number[] {
  const own = tasks.of(player);
  return isPeriod(TaskType) ? own.periods[TaskType].claimed : own.claimed;
}

/** A claimed task of the main line leaves the list; the others stay until their reset. */
function isHeld(player: Player, task: Task): boolean {
  // The predecessor is looked for in this same list, so a daily task can only follow one claimed
  // today, and a weekly one follows one claimed this week.
  const [level, moral, claimed] = [levelOf(player), player.count(ITEM_ID.MORAL), claimedOf(player, task)];
  // Decided before the level and morality limits, so that a claimed daily or weekly task does not
  // vanish when the player outgrows it.
  if (claimed.includes(task.TaskID)) return task.TaskType !== TRAVEL;
  return (
    task.LevelMin <= level &&
    level <= task.LevelMax &&
    task.JusticeValMin <= moral &&
    moral <= task.JusticeValMax &&
    (!task.PrevTaskIDs || claimed.includes(task.PrevTaskIDs)) &&
    isReached(player, task.UnlockType, task.UnlockPara)
  );
}

function recordOf(player: Player, task: Task): TaskData {
  const { TaskID: taskId, TaskType, TargetTypeID, ProgressParam } = task;
  // Daily and weekly tasks count from zero after each reset, whereas the main line looks at the
  // player's overall progress.
  const count = isPeriod(TaskType)
    ? (tasks.of(player).periods[TaskType].counts[TargetTypeID] ?? 0)
    : progressOf(player, TargetTypeID);
  // CLAIMED goes first, because a claimed task still has its full count. Without a claim, a count
  // of 5 against a target of 5 is DONE and 4 is ING.
  const status = claimedOf(player, task).includes(taskId) ? CLAIMED : count >= ProgressParam ? DONE : ING;
  return { taskId, progress: Math.min(count, ProgressParam), status };
}

const recordsOf = (player: Player, rows: readonly Task[]): TaskData[] =>
  rows.filter(task => isHeld(player, task)).map(task => recordOf(player, task));

/**
 * Values come from the wallet and the picked marks from the periods; both refresh times are the
 * next reset seen from now.
 */
function livenessOf(player: Player) {
  const { periods } = tasks.of(player);
  const now = player.game.clock.now();
  return {
    dailyValue: player.count(SCORE[DAY]),
    dailyPickValue: periods[DAY].picked,
    dailyRefreshTime: dayStart(now, 1),
    weekValue: player.count(SCORE[WEEK]),
    weekPickValue: periods[WEEK].picked,
    WeeklyRefreshTime: weekStart(now, 1),
  };
}

/**
 * Points are kept only for those items whose score is running for this player; the rest of the box
 * is unaffected.
 */
function passPoints(player: Player, { BattlePassExp }: Row<'task_liveness_reward'>): Goods[] {
  return parseGoods(BattlePassExp).filter(({ itemId }) => runsScore(player, itemId));
}

const goodsIn = (player: Player, box: Row<'task_liveness_reward'>): Goods[] => [
  ...rewardGoods(box.RewardID),
  ...passPoints(player, box),
];

/**
 * Takes the liveness as an argument because leftOversOf asks about points that are not in the
 * wallet yet. A box counts when it lies above `picked` and no higher than that liveness.
 */
function boxesDue(player: Player, type: PeriodType, liveness: number) {
  const { picked } = tasks.of(player).periods[type];
  return tables
    .where('task_liveness_reward', 'TaskType', type)
    .filter(box => box.MinLevel <= levelOf(player) && levelOf(player) <= box.MaxLevel)
    .filter(({ Liveness }) => picked < Liveness && Liveness <= liveness);
}

/** The rewards of the tasks that are done, and the boxes that open with them. */
function leftOversOf(player: Player, type: PeriodType): Goods[] {
  const done = tables
    .where('task', 'TaskType', type)
    .filter(task => isHeld(player, task) && recordOf(player, task).status === DONE);
  // Unclaimed tasks add their points as if claimed: 40 in the wallet and two done tasks worth 10
  // and 20 make 70, so a box at 60 is mailed as well.
  const liveness = done.reduce((sum, { TaskLiveness }) => sum + TaskLiveness, player.count(SCORE[type]));
  const boxes = boxesDue(player, type, liveness);
  return [...done.flatMap(({ RewardID }) => rewardGoods(RewardID)), ...boxes.flatMap(box => goodsIn(player, box))];
}

function restart(player: Player, type: PeriodType): void {
  // Must precede the reset, as the mail depends on the counts, the claims, `picked` and the
  // wallet, all of which are cleared next.
  sendLeftOvers(player, '阿盏', leftOversOf(player, type));
  tasks.of(player).periods[type] = newPeriod();
  setAmount(player, SCORE[type], 0);
}

function tellAll(player: Player): void {
  const ofType = (type: number) => recordsOf(player, tables.where('task', 'TaskType', type));
  const lists = { mainTasks: ofType(TRAVEL), dailyTasks: ofType(DAY), weeklyTasks: ofType(WEEK) };
  // Remembers exactly what is sent, as the base for later comparisons in tellChanges.
  tasks.of(player).told = Object.values(lists).flat();
  player.push(PacketID.WS_MSG_TASK_INFO, { ...lists, ...livenessOf(player) });
}

/** The task that is being claimed is left to the reply. */
function tellChanges(player: Player, claimedId?: number): void {
  const own = tasks.of(player);
  if (!own.told) return;
  // Worked out afresh from the current state, so this also finds tasks that have just become
  // available.
  const records = recordsOf(player, tables.rows('task'));
  const told = new Map(own.told.map(record => [record.taskId, record]));
  const now = new Map(records.map(record => [record.taskId, record]));
  // A change of level or morality can take a task away.
  const isTakenBack = ({ taskId, status }: TaskData) => (now.get(taskId)?.status ?? DELETE) < status;
  // Single updates cannot remove a task, so the whole list goes out instead. The claimed one is
  // exempt: a main-line task leaves the list by being claimed, which would otherwise look like a
  // loss.
  if (own.told.some(record => record.taskId !== claimedId && isTakenBack(record))) return tellAll(player);
  // Replaced before the loop, which compares against the `told` map built from the old records.
  own.told = records;
  // Until then a tip would speak of a reward that nobody can claim.
  const hasDoor = isFunctionOpen(player, mfunctionUnlockConst.FUNC_ID.TASK);
  for (const taskData of records) {
    const old = told.get(taskData.taskId);
    // A new task has no old record and so always differs; a known one is sent only when its
    // progress moved, say from 3 to 5.
    if (taskData.taskId === claimedId || old?.progress === taskData.progress) continue;
    player.push(PacketID.WS_MSG_TASK_UPDATE, { taskData });
    const { TaskType, TaskDesc } = tables.row('task', 'TaskID', taskData.taskId);
    // A task that is already done when it first appears is sent without a tip; only one seen under
    // way before earns it.
    if (old && taskData.status === DONE && hasDoor) addTip(player, TaskType, TaskDesc);
  }
}
