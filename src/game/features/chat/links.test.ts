/*
 * Follows the links of the system lines by calling `jumpModule` with the function of each table
 * row, so a new row is covered without a change here. A link must open its screen or else say why
 * it does not. Each try starts from a fresh arrival, so that no screen of an earlier one counts.
 */
import { expect, test } from 'vitest';
import { leaveGuild } from '#server/base/guilds';
import { tables } from '#server/core/Tables';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PlayedGame } from '#test/playedGame';
import { ChatLogic } from './ChatLogic';

const { BANQUET, JUNTO, JUNTO_GRAB_RED, JUNTO_LOOK_RED, TOWER_MAIN } = mfunctionUnlockConst.FUNC_ID;
/** These links name a guild or a red packet. */
const WITH_ARGUMENTS: readonly number[] = [JUNTO, JUNTO_GRAB_RED, JUNTO_LOOK_RED];
/** From noon until the banquet has begun. */
const EVENING = 7.6 * 3600;

test('the link of every system line opens its screen', async () => {
  const game = await PlayedGame.as('veteran');
  await game.skip(EVENING);
  // The empty array drops rows without a link. Several rows may share a function, so the set below
  // tries each just once.
  const linked = tables.rows('system_message').flatMap(row => (row.HyperlinkCon ? row.FunctionID : []));
  const missed: string[] = [];
  for (const id of new Set(linked.filter(one => !WITH_ARGUMENTS.includes(one)))) {
    const { FunctionName, TaskModule } = tables.row('scene_function', 'FunctionID', id);
    await game.arrive();
    ChatLogic.instance.jumpModule([], id);
    await game.run(2);
    // The tower is the one function whose expected screen is not the `TaskModule` of its row.
    if (!game.screens.includes(id === TOWER_MAIN ? 'TowerUIModule' : TaskModule)) missed.push(FunctionName);
  }
  expect(missed).toEqual([]);
});

test.each([
  ['a newcomer', 'newcomer'],
  ['a player without a guild', 'veteran'],
] as const)('a link that opens nothing tells %s why', async (_name, role) => {
  const game = await PlayedGame.as(role, leaveGuild);
  await game.skip(EVENING);
  const silent: string[] = [];
  for (const { FunctionID, MessageCon } of tables.rows('system_message').filter(row => row.HyperlinkCon)) {
    await game.arrive();
    const [before, said] = [game.screens.join(), game.toasts.length];
    ChatLogic.instance.jumpModule(['1'], FunctionID);
    await game.run(2);
    // Either a changed list of screens or a new toast counts as an answer; only a link that does
    // neither is reported.
    if (game.screens.join() === before && game.toasts.length === said) silent.push(MessageCon);
  }
  expect(silent).toEqual([]);
});

test('the call to a banquet leads nowhere outside its hours', async () => {
  const game = await PlayedGame.as('veteran');
  // Unlike in the tests above, no time is skipped, so the banquet has not begun yet.
  ChatLogic.instance.jumpModule([], BANQUET);
  await game.run(2);
  expect(game.screens).not.toContain('JuntoDinnerModule');
  expect(game.toasts).toEqual(['还没到时候，晚点再来']);
});
