// The daily and the season's tasks. A task's `Counter` in the table names what it counts.
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { PacketID } from '#src/game/net/PacketID';
import { sendLeftOvers } from '../../base/mail';
import type { Answers } from '../../core/Feature';
import { type Goods, PLAIN_REWARD_WINDOW, rewardGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

/**
 * DONE means finished with the reward still waiting; it is the state that both the claim and the
 * left-over mail look for. CLAIMED is never stored: taskOf derives it from the `claimed` list.
 */
const { TASKS_TATE_1: OPEN, TASKS_TATE_2: DONE, TASKS_TATE_3: CLAIMED } = mswordConst.TASK_STATE;
const { DAILY, SEASON } = mswordConst.TASK_TYPE;

interface Period {
  /** `score` is the highest of the season. */
  counts: { fights: number; wins: number; revenges: number; score: number };
  /**
   * TaskIDs whose rewards were handed out.
   */
  claimed: number[];
  /**
   * Whether the one reward for finishing all tasks of the period was taken.
   */
  isAttended: boolean;
}

const newPeriod = (): Period => ({
  counts: { fights: 0, wins: 0, revenges: 0, score: 0 },
  claimed: [],
  isAttended: false,
});

const periods = new PlayerState('swordTasks', () => ({ today: newPeriod(), season: newPeriod() }));

/**
 * Every type but DAILY falls to the season, so the attendance answer looks the type up in its
 * table before it comes here.
 */
export const periodOf = (player: Player, taskType: number): Period =>
  periods.of(player)[taskType === DAILY ? 'today' : 'season'];

function taskOf(player: Player, { TaskID, TaskType, Counter, ProgressParam }: Row<'swordfight_task'>) {
  const { counts, claimed } = periodOf(player, TaskType);
  // Progress stops at the target: with a ProgressParam of 3, five fights still show as 3.
  const progress = Math.min(counts[Counter as keyof Period['counts']], ProgressParam);
  // The claim is tested first, since a claimed task has full progress too and would otherwise read
  // as DONE again.
  const state = claimed.includes(TaskID) ? CLAIMED : progress < ProgressParam ? OPEN : DONE;
  return { taskId: TaskID, state, progress };
}

const allTasks = (player: Player) => ({
  tasks: tables.rows('swordfight_task').map(row => taskOf(player, row)),
  attendanceRewards: [DAILY, SEASON].filter(type => periodOf(player, type).isAttended),
});

export function countFight(player: Player, fought: { won: boolean; isRevenge: boolean }): void {
  // One fight counts for today and for the season alike. The `score` is left to countScore.
  for (const { counts } of Object.values(periods.of(player))) {
    counts.fights++;
    counts.wins += Number(fought.won);
    counts.revenges += Number(fought.isRevenge);
  }
  player.push(PacketID.WS_MSG_SWORD_TASK_INFO, allTasks(player));
}

/** A score also rises by a defence that holds. */
export function countScore(player: Player, score: number): void {
  // Only the season keeps a best score, so a lower or equal one changes nothing and sends nothing.
  const { counts } = periodOf(player, SEASON);
  if (score <= counts.score) return;
  counts.score = score;
  player.push(PacketID.WS_MSG_SWORD_TASK_INFO, allTasks(player));
}

export function restartTasks(player: Player, taskType: number): void {
  // The mail has to be worked out before the reset, because it reads the counts and claims that
  // the next line wipes.
  sendLeftOvers(player, '论剑大会', leftOversOf(player, taskType));
  Object.assign(periodOf(player, taskType), newPeriod());
  player.push(PacketID.WS_MSG_SWORD_TASK_INFO, allTasks(player));
}

/** The rewards of the tasks that are done, and the one for all of them. */
function leftOversOf(player: Player, taskType: number): Goods[] {
  const rows = tables.where('swordfight_task', 'TaskType', taskType).map(row => ({ row, ...taskOf(player, row) }));
  // Tasks that are done but unclaimed are enough here. With two of three tasks claimed and the
  // third DONE, the mail brings the third's reward and the one for all.
  const isFull = rows.every(({ state }) => state !== OPEN) && !periodOf(player, taskType).isAttended;
  const forAll = isFull ? tables.where('swordfight_attendance', 'TaskType', taskType) : [];
  const done = rows.filter(({ state }) => state === DONE).map(({ row }) => row);
  return [...done, ...forAll].flatMap(({ RewardID }) => rewardGoods(RewardID));
}

export const taskAnswers: Answers = {
  [PacketID.WS_MSG_SWORD_TASK_INFO]: allTasks,

  [PacketID.WS_MSG_SWORD_TASK_REWARD]: (player, { taskId }) => {
    const row = tables.find('swordfight_task', 'TaskID', taskId) ?? refuse('没有这个任务');
    const { state } = taskOf(player, row);
    if (state !== DONE) refuse(state === CLAIMED ? '这份奖励已经领过了' : '任务还没有完成');
    // Noted before the reply is built, so that the returned task already reads CLAIMED.
    periodOf(player, row.TaskType).claimed.push(taskId);
    player.give(rewardGoods(row.RewardID), PLAIN_REWARD_WINDOW);
    return { task: taskOf(player, row) };
  },

  [PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD]: (player, { taskType }) => {
    const row = tables.find('swordfight_attendance', 'TaskType', taskType) ?? refuse('没有这类任务');
    const period = periodOf(player, taskType);
    if (period.isAttended) refuse('这份奖励已经领过了');
    // Stricter than the left-over mail: each task's own reward must have been claimed first.
    if (tables.where('swordfight_task', 'TaskType', taskType).some(({ TaskID }) => !period.claimed.includes(TaskID)))
      refuse('先把任务的奖励都领了');
    period.isAttended = true;
    player.give(rewardGoods(row.RewardID), PLAIN_REWARD_WINDOW);
    return { taskType };
  },
};
