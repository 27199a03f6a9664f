/*
 * Plays the cross-server feature end to end through a PlayedGame: taps and clock steps drive the
 * real screens, and the checks read drawn texts, list lengths, item counts and the logic's state.
 * Some steps go round the screens and send requests straight through the proto object or a second
 * player's `ask`. Within a test the steps share one player and one clock, so their order matters
 * and an amount left by one step is the starting point of the next.
 */
import { expect, test } from 'vitest';
import { clearScores } from '#server/base/boards';
import { tables } from '#server/core/Tables';
import { mailbox } from '#server/features/mail';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';
import { CrossServerLogic } from '#src/game/features/crossserver/CrossServerLogic';
import { mcrossServerProto } from '#src/game/features/crossserver/CrossServerProto';

const MAIN = 'CrossServerMainModule';
const LAMP_OIL = 3020431;
/**
 * In seconds, as `skip` and `forward` take it; the player's `since` is in milliseconds and needs a
 * further factor of 1000.
 */
const DAY = 86_400;

/**
 * The tap near the top edge falls outside a panel, which closes those with `emptyClose`. The
 * second before it lets the panel finish opening.
 */
async function closeTop(game: PlayedGame): Promise<void> {
  await game.run(1);
  tapAt({ x: 740, y: 20 });
  await game.run(1);
}

test('a stage is handed in with items and with ingots, ends by the clock, and is drawn once', async () => {
  // Changes the stock by the difference, so the player starts with exactly 52 whatever the veteran
  // held.
  const game = await PlayedGame.as('veteran', player =>
    player.game.keeperOf(LAMP_OIL).change(player, LAMP_OIL, 52 - player.count(LAMP_OIL)),
  );
  const { player } = game;
  const shownRewards = () =>
    [0, 1, 2].map(row => game.find<UiList>(`CrossServerGiveResultModule.m_list${row}.m_list`).numItems);
  await game.tap('MainSceneModule.m_left.m_optionList.0');
  await game.shown('PlayTeachingCrossModule');
  await game.tap('跨服排行');
  expect(game.texts('CrossServerTipModule').join()).toContain('排行榜');
  mmodule.hideModule('CrossServerTipModule');
  mmodule.hideModule('PlayTeachingCrossModule');
  await game.tap(`${MAIN}.m_btnDonate`, 1.5);
  // Ten hand-ins at 5 lamp oil take 50 of the 52 and leave 2; their ten rewards fill the rows as
  // 3, 4 and 3.
  expect([shownRewards(), player.count(LAMP_OIL)]).toEqual([[3, 4, 3], 2]);
  await closeTop(game);
  expect(game.texts(`${MAIN}.m_lblDonate`)).toEqual(['我出了46次力']);
  // 2 and 5 make 7, enough for one hand-in, and the button must follow without the screen being
  // reopened.
  player.give([{ itemId: LAMP_OIL, num: 5 }]);
  await game.run(0.5);
  expect(game.texts(`${MAIN}.m_btnDonate`)).toEqual(['交1次']);
  // Back to 2, too few for a hand-in, so the next tap on the same button opens the ingot panel
  // instead.
  player.spend([{ itemId: LAMP_OIL, num: 5 }]);
  await game.run(0.5);

  const ingots = player.count(ITEM_ID.INGOT);
  await game.tap(`${MAIN}.m_btnDonate`);
  await game.tap('CrossServerGiveTipModule.m_btnTen', 1.5);
  expect([shownRewards(), ingots - player.count(ITEM_ID.INGOT)]).toEqual([[3, 0, 0], 300]);
  await closeTop(game);
  // The first close takes away the result, the second the ingot panel, which stays open after a
  // hand-in.
  await closeTop(game);
  expect(game.find(`${MAIN}.m_btnGet`).visible).toBe(false);

  await game.skip(13 * DAY);
  // Leaves time for the request that the main screen sends one second after its countdown ends.
  await game.run(3);
  for (const name of game.screens.slice(game.screens.indexOf(MAIN) + 1)) mmodule.hideModule(name);
  const letters = mailbox.of(player).letters.map(({ title }) => title);
  expect(letters).toEqual(expect.arrayContaining(['点灯完工', '四方同心']));
  expect(['m_title', 'm_time'].flatMap(name => game.texts(`${MAIN}.${name}`))).toEqual(['点灯', '已结束']);
  const before = player.count(ITEM_ID.INGOT);
  await game.tap(`${MAIN}.m_btnGet`);
  // Asks again for the stage just drawn; the gain below must still be 300, not 600.
  mcrossServerProto.crossServerGetUnlockRwReq(2);
  await game.run(1);
  expect([player.count(ITEM_ID.INGOT) - before, game.find(`${MAIN}.m_btnGet`).visible]).toEqual([300, false]);
  // With the other stage's reward drawn as well, nothing is left to wait for and the feature
  // closes.
  mcrossServerProto.crossServerGetUnlockRwReq(1);
  await game.run(1);
  expect(CrossServerLogic.instance.getCrossOpen()).toBe(false);
});

test('the entrance comes with its day, and a hand-in shows the rank it earns', async () => {
  const game = await PlayedGame.as('veteran', player => {
    player.data.since = player.game.clock.now() - 6 * DAY * 1000;
    clearScores(player.game, tables.row('cross_serveractivity', 'Id', 1).RankID, player.id);
  });
  const entrances = () => game.find<UiList>('MainSceneModule.m_left.m_optionList').numItems;
  const before = entrances();
  // The player began six days ago, so one more day brings the entrance.
  await game.skip(DAY);
  await game.run(5);
  for (const name of game.screens.filter(one => one !== 'MainSceneModule')) mmodule.hideModule(name);
  expect(entrances()).toBe(before + 1);

  await game.open(MAIN);
  mmodule.hideModule('PlayTeachingCrossModule');
  const rank = () => CrossServerLogic.instance.getNowCrossInfo()!.myRank;
  expect(rank()).toBe(-1);
  // Sent without the screen; the rank must move from -1, which stands for unranked, to a real
  // place.
  mcrossServerProto.crossServerGiveItemReq({ stage: 1, num: 10, type: 2 });
  await game.run(1);
  expect(rank()).toBeGreaterThan(0);
});

test('the open screen follows the other players on the page that the player chose, and agrees with the leaderboard', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  mmodule.hideModule('PlayTeachingCrossModule');
  await game.tap(`${MAIN}.m_btnJhcy`);
  expect(game.find(`${MAIN}.m_btnDonate`).onStage).toBe(false); // that stage takes no more
  const [title] = game.texts(`${MAIN}.m_title`);
  const total = () => CrossServerLogic.instance.getNowCrossInfo()!.serverGiveList[0]!.totalScore;
  const before = total();
  // Moves the server's clock alone by six hours, so the others' hand-ins add up there while the
  // open screen still holds the old total.
  game.server.clock.forward(DAY / 4);
  // Longer than the 30 seconds between two refreshes, so at least one new answer arrives.
  await game.run(40);
  expect(total()).toBeGreaterThan(before);
  expect(game.texts(`${MAIN}.m_title`)).toEqual([title]);

  await game.tap(`${MAIN}.m_btnXllj`);
  const { myRank, myScore } = CrossServerLogic.instance.getNowCrossInfo()!;
  // The first row is the player's own server, the kind of row that opens the leaderboard.
  await game.tap(`${MAIN}.m_serverList.0`);
  expect(game.texts('CrossServerRankModule').join()).toContain(`${myRank},${game.player.name},贡献 ${myScore}`);
});

test('on a slow line no stage is closed before the answer, and a hand-in answered over the leaderboard shows its gains', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  await game.open(MAIN);
  mmodule.hideModule('PlayTeachingCrossModule');
  // The tap comes before the first answer, due after 2.5 seconds, and the 3 seconds then let it
  // arrive. The early tap must give no toast and must not keep the page from going to the present
  // stage.
  await game.tap(`${MAIN}.m_btnJhcy`, 3);
  expect([game.toasts, game.texts(`${MAIN}.m_title`)]).toEqual([[], ['点灯']]);
  await game.tap(`${MAIN}.m_btnDonate`, 0.1);
  // Opened a tenth of a second after the hand-in, so the answer finds the leaderboard on top.
  await game.tap(`${MAIN}.m_serverList.0`);
  await game.run(6);
  expect(game.screens).toContain('PropModule');
});

test('hand-ins and draws are refused outside their stage, and for counts that no screen sends', async () => {
  const game = await PlayedGame.as('newcomer');
  const other = await game.join('other');
  // Asks the server directly, since the buttons would not send such counts; a refusal comes back
  // as a thrown error.
  const give = (stage: number, num: number) =>
    other.ask(PacketID.WS_MSG_CROSSSERVER_GIVE_ITEM, { stage, num, type: 2 });
  expect(() => give(1, 1)).toThrow('完工');
  expect(() => give(2, -1)).toThrow('数目');
  // One more than the ten that a single request may carry.
  expect(() => give(2, 11)).toThrow('数目');
  expect(() => other.ask(PacketID.WS_MSG_CROSSSERVER_GET_REWARD, { stage: 2 })).toThrow('还没完工');
  mcrossServerProto.crossServerRankInfoReq(401);
  await game.run(0.5);
  expect(CrossServerLogic.instance.getRankInfo(401)).toHaveLength(1); // for a newcomer the bots have yet to begin
});
