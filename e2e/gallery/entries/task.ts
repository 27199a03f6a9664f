/*
 * Lists gallery entries for the task screen and its tip. Data picks the page to open, while
 * arrange functions set progress, claims or the road on the server beforehand. The newcomer
 * entries share road node 6 and differ in the page asked for.
 */
import { tables } from '#server/core/Tables';
import { setRoadNode } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { PROGRESS } from '#server/core/progress';
import { tasks } from '#server/features/task/tasks';
import { ITEM_ID } from '#src/game/config/ItemId';
import { picture } from '../GalleryEntry';

/**
 * Mixes states on one day: some counts raised, three tasks claimed and a score of 45.
 */
function busyDay(player: Player): void {
  const day = tasks.of(player).periods[1];
  // Merges into the counts, so counters not named here keep their values, whereas claimed below is
  // replaced as a whole.
  Object.assign(day.counts, { [PROGRESS.RECRUITS]: 1, [PROGRESS.SHOP_PURCHASES]: 1, [PROGRESS.ARENA_FIGHTS]: 2 });
  Object.assign(day, { claimed: [1001, 1004, 1005], picked: 20 });
  setAmount(player, ITEM_ID.SCORE_DAY, 45);
}

export const entries = [
  picture('TaskMainModule', { arrange: busyDay }),
  picture('TaskMainModule tall', { arrange: busyDay, tall: true }),
  picture('TaskMainModule locked', {
    as: 'newcomer',
    arrange: player => setRoadNode(player, 6),
    data: { showPage: 'week', isJump: true },
  }),
  picture('TaskMainModule travel', { data: { showPage: 'travel', isJump: true } }),
  picture('TaskMainModule road done', {
    // Marks every task of the table as claimed, so that the road page has none left to offer.
    arrange: player => void (tasks.of(player).claimed = tables.rows('task').map(({ TaskID }) => TaskID)),
    data: { showPage: 'travel', isJump: true },
  }),
  picture('TaskMainModule world', { data: { showPage: 'world', isJump: true } }),
  picture('TaskMainModule maze', {
    steps: [
      'TaskMainModule',
      '江湖',
      'TaskMainModule.m_listMain.0.m_iconArrow',
      'TaskMainModule.m_listMain.1.m_iconArrow',
    ],
  }),
  picture('TaskMainModule nothing', {
    as: 'newcomer',
    arrange: player => setRoadNode(player, 6),
    data: { showPage: 'world', isJump: true },
  }),
  picture('TaskTipsModule', { data: { tips: { taskType: 1, taskDesc: '领2次挂机收益' } } }),
];
