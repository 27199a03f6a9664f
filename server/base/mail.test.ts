/*
 * Checks that rewards which a player earned but left unclaimed arrive by mail, joined in a single
 * letter for each source. Each case names the expected sender, a function that writes the earnings
 * straight into a feature's state, and the goods that should come. The shared body prepares a
 * veteran, lets two weeks pass and then searches the mailbox for letters with the right title and
 * sender.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import { dayStart } from '#server/core/calendar';
import type { Player } from '#server/core/Player';
import { PROGRESS } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { monthCards } from '#server/features/activity/monthCards';
import { cloud } from '#server/features/cloudspace/run';
import { mailbox } from '#server/features/mail';
import { periodOf } from '#server/features/sword/tasks';
import { tasks } from '#server/features/task/tasks';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mswordConst } from '#src/game/features/sword/SwordConst';
import { PlayedGame } from '#test/playedGame';

/**
 * In seconds, the unit in which the game's clock is moved on.
 */
const DAY = 86_400;

/** A veteran has finished tasks today. */
function forgetToday(player: Player): void {
  // Period 1 holds the day's tasks and period 2 the week's. Progress left in here would add its
  // own rewards to the letters under test.
  Object.assign(tasks.of(player).periods[1], { counts: {}, claimed: [] });
  setAmount(player, ITEM_ID.SCORE_DAY, 0);
  Object.assign(periodOf(player, mswordConst.TASK_TYPE.DAILY).counts, { fights: 0, wins: 0 });
}

// The pairs in `goods` must stand in the order of the letter, since arrays are compared place by
// place. What `earn` returns is ignored.
test.each<[what: string, sender: string, earn: (player: Player) => unknown, goods: [itemId: number, num: number][]]>([
  [
    'in the clouds',
    '云间客',
    player => Object.assign(cloud.of(player), { guardsBeaten: 10, bossesBeaten: 0, claimed: [1], foes: [] }),
    [
      [3010002, 30],
      [3010001, 6000],
      [3061001, 5],
    ],
  ],
  [
    'in a tournament season',
    '论剑大会',
    player =>
      Object.assign(periodOf(player, mswordConst.TASK_TYPE.SEASON), {
        counts: { fights: 10, wins: 0, revenges: 0, score: 1500 },
        claimed: [205],
      }),
    [
      [3010002, 30],
      [3010001, 5000],
      [3061002, 2],
    ],
  ],
  [
    "on a tournament's day",
    '论剑大会',
    player => {
      // The season has nothing left to give.
      const claimed = tables.where('swordfight_task', 'TaskType', mswordConst.TASK_TYPE.SEASON).map(row => row.TaskID);
      // With every season task marked as claimed, only the daily task can fill the letter.
      // `Object.assign` leaves the fields that are not named as they were.
      Object.assign(periodOf(player, mswordConst.TASK_TYPE.SEASON), { claimed, isAttended: true });
      Object.assign(periodOf(player, mswordConst.TASK_TYPE.DAILY), {
        counts: { fights: 3, wins: 1, revenges: 0, score: 0 },
        claimed: [101],
      });
    },
    [
      [3010001, 10_000],
      [3061001, 10],
    ],
  ],
  // The tasks' rewards, and the box that their points open.
  [
    "by the week's tasks",
    '阿盏',
    player => (tasks.of(player).periods[2].counts = { [PROGRESS.INGOTS_SPENT]: 300 }),
    [
      [3010001, 22_000],
      [3010044, 30],
    ],
  ],
  [
    "by the day's tasks",
    '阿盏',
    player => (tasks.of(player).periods[1].counts = { [PROGRESS.IDLE_COLLECTIONS]: 2, [PROGRESS.MEETINGS]: 2 }),
    [
      [3010001, 5000],
      [3010007, 300],
      [3010044, 10],
    ],
  ],
  // A share for each of three days.
  [
    'with a month card',
    '钱庄',
    player => (monthCards.of(player).until = { 1: dayStart(player.game.clock.now(), 3) }),
    [
      [3010002, 180],
      [3010001, 15_000],
    ],
  ],
])('what was earned %s and not claimed in time comes in one letter', async (_, sender, earn, goods) => {
  const game = await PlayedGame.as('veteran', player => {
    // This must come before `earn`: the other way round it would wipe the counts that the daily
    // cases have just set.
    forgetToday(player);
    earn(player);
  });
  // Fourteen days pass in two steps. The month card's three days end within the first, and its
  // shares add up: 180 is three times 60, and 15,000 three times 5000.
  await game.skip(7 * DAY);
  await game.skip(7 * DAY);
  const letters = mailbox.of(game.player).letters.filter(one => one.title === '没领的奖励' && one.sender === sender);
  // Comparing with a list of one checks number and content together: the same goods split over two
  // letters would fail, and so would a second letter from this sender.
  expect(letters.map(letter => letter.goods)).toEqual([goods.map(([itemId, num]) => ({ itemId, num }))]);
});
