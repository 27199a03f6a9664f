/*
 * Plays the leaderboards through client and server together: each test starts a `PlayedGame`, acts
 * by taps, requests or scores set directly on the server, and then compares the screens and
 * `RankLogic` with what the server holds. Sending a request does not wait for its answer, so
 * checks come after `run`, `until` or a tap has let the game go on. Expected rewards are read from
 * the config tables, while many expected texts are written out.
 */
import { expect, test } from 'vitest';
import { reportScore, standings } from '#server/base/boards';
import { setRoadNode } from '#server/base/character';
import { scoresOf } from '#server/features/rank';
import { climbOf } from '#server/features/tower';
import { trialOf } from '#server/features/trial';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { RankCfg } from '#src/game/features/rank/RankCfg';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import type { RankSingleListModule } from '#src/game/features/rank/screens/RankSingleListModule';
import { PacketID } from '#src/game/net/PacketID';
import type { RankProgressRewItemGui, RankRewardUIGui, RankSingleListUIGui } from '#src/gen/gui/Rank';
import type { UiController, UiObject } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const { RANK_ID } = mrankConst;
const LIST = 'RankSingleListModule.m_listCtx';
const held = (rankId: number) => RankLogic.instance.getListByRankId(rankId, 0);

test('from the town through the hub to a like, a claim and the hero behind a place', async () => {
  const game = await PlayedGame.as('veteran');
  await game.drag({ x: 560, y: 780 }, { x: 260, y: 780 }); // the sign starts under the column of events
  await game.tap('MainSceneModule.m_bg.m_layer2.m_btnRank');
  await game.tap('RankMainModule.m_listCtx.0');
  const first = game.server.playerById(standings(game.server, RANK_ID.TOT_FIGHT)[0]!.id)!;
  expect(game.texts(`${LIST}.m_rank0.m_lblName`)).toEqual([first.name.slice(0, 6)]);

  // The count is read before the first like, so the later check needs no fixed number: one more is
  // right, two more would mean that the refused like was counted.
  const likes = Number(game.texts(`${LIST}.m_rank1.m_compLike`)[0]);
  await game.tap(`${LIST}.m_rank1.m_compLike`);
  expect(game.toasts).toEqual(['点赞成功']);
  await game.run(2);
  await game.tap(`${LIST}.m_rank1.m_compLike`);
  expect(game.toasts).toContain('今天已经赞过这位了');
  expect(game.texts(`${LIST}.m_rank1.m_compLike`)).toEqual([String(likes + 1)]);
  // Status 2 is `LIKE_STATUS.FAILURE`. The packet is pushed by hand to see how the client tells of
  // a like that failed.
  game.player.push(PacketID.WS_MSG_RANK_LIKE_INFO, { rankId: 101, targetId: first.id, status: 2, likeCount: 0 });
  game.takeFaults(); // this server sends it only as an answer
  await game.until('the failure to be told', () => game.toasts.includes('这个赞没送到'));

  // Three steps to the right lead from board 101 to 104, the one whose entries carry a `roleId`.
  for (let step = 0; step < 3; step++) await game.tap(`${LIST}.m_compFlag.m_btnHRight`);
  expect(game.texts('RankSingleListModule.m_txtTit')).toEqual(['侠客榜']);
  // The list goes on below the podium, so its row 0 is place 4, found at index 3 of `ranks`.
  await game.tap(`${LIST}.m_listRank.0`);
  await game.shown(ModuleName.ShareKnightModule);
  expect(game.data.ShareKnightModule).toMatchObject({
    info: { roleInfo: { roleId: held(RANK_ID.KNIGHT).ranks[3]!.extendData!.roleId } },
  });
  await game.arrive();

  const { itemId, num } = RewardCfg.getRewardItemCfg(RankCfg.getRankRewCfgByRateId(20201)!.RewardID)!;
  const before = BagLogic.instance.getItemNumById(itemId);
  // Tower 100801 is the first in `TOWER_BOARDS`, so this opens `TOWER_MAIN`, the board to which
  // point 20201 belongs.
  mrankUIUtil.showRankByTowerId(100801);
  await game.shown(ModuleName.RankSingleListModule);
  await game.tap('RankSingleListModule.m_btnRew');
  await game.tap('RankRewardModule.m_listItem.0.m_btnGet');
  expect(BagLogic.instance.getItemNumById(itemId)).toBe(before + num);
  expect(RankLogic.instance.getProRewState(RANK_ID.TOWER_MAIN, 20201)).toBe(mrankConst.PRO_REW_STATE.GETED);
});

test('every board is filled, and tells its score in its own way', async () => {
  const game = await PlayedGame.as('veteran');
  for (const rankId of Object.values(RANK_ID)) mrankProto.toRankIdListReq(rankId);
  await game.run(1);
  // A name at place 3 shows that the list has come and that its entries were decoded with the
  // right message. Comparing with an empty array makes a failure name the boards concerned.
  expect(Object.values(RANK_ID).filter(rankId => !held(rankId).ranks[2]?.info?.name)).toEqual([]);

  // Board 101 has no text key and goes through `numFormat`. On 201, node 2 becomes section 1,
  // position 2, and node 0 becomes nothing. Board 220 has the key `STARS`, which gives an empty
  // text for any score.
  const cases: [rankId: number, score: number, text: string][] = [
    [101, 99999, '99999'],
    [201, 2, '走完 1-2'],
    [201, 0, ''],
    [209, 5, '第5层'],
    [215, 37, '第37阶'],
    [220, 12, ''],
    [302, 123456, '活跃 123456'],
    [303, 123456, '积分 123456'],
    [402, 8, '贡献 8'],
  ];
  expect(cases.map(([rankId, score]) => mrankUIUtil.getDescByRankId(rankId, score))).toEqual(
    cases.map(([, , text]) => text),
  );

  // Windows replace each other, except on the sword tournament's board.
  for (const rankId of [RANK_ID.WORLDBOSS_PERSONAL, RANK_ID.SWORD]) {
    mrankProto.toRankIdListReq(rankId, 1, 24);
    mrankProto.toRankIdListReq(rankId, 13, 36);
  }
  await game.run(1);
  // `find(Boolean)` skips the gaps. The world boss board holds just the last window, so its first
  // filled place is 13, while the sword board has kept place 1.
  expect([RANK_ID.WORLDBOSS_PERSONAL, RANK_ID.SWORD].map(id => held(id).ranks.find(Boolean)?.rank)).toEqual([13, 1]);
});

test('a record lights the dot again, names its maker, and pays once', async () => {
  const game = await PlayedGame.as('veteran');
  const rankId = RANK_ID.TOWER_MAIN;
  const last = RankCfg.getRankRewCfgById(rankId)!.at(-1)!;
  // Claiming everything first puts the dot out, so the dot seen later must come from the new
  // record.
  mrankProto.toGetRankProgressRewReq(rankId, []);
  await game.run(1);
  expect(RankLogic.instance.getRankHasRed(rankId)).toBe(false);

  reportScore(game.server, rankId, game.player.id, last.Rate);
  mrankProto.toRankIdListReq(rankId);
  mrankProto.toGetRankProgressInfoReq(rankId);
  await game.run(1);
  expect(held(rankId).myRank).toMatchObject({ rank: 1, score: last.Rate });
  // `setRankProgress` stores the record but sets no dot, so the dot has to arrive through
  // `setRankRed`, which this test never asks for.
  expect(RankLogic.instance.getRankHasRed(rankId)).toBe(true);
  expect(RankLogic.instance.getRankPro(rankId)!.map[last.RateID]!.info!.playerId).toBe(game.player.id);

  const extra = RewardCfg.getRewardItemCfg(last.ChampiontRewardID)!;
  // The ordinary reward may contain the same item as the champion's. Its amount is then part of
  // the expected gain, and 0 if it does not.
  const shared = RewardCfg.getRewardCfg(last.RewardID, true).find(({ itemId }) => itemId === extra.itemId)?.num ?? 0;
  const before = game.player.count(extra.itemId);
  // The same point is named twice in one request and again in a second one, yet the item count may
  // rise by a single payment.
  mrankProto.toGetRankProgressRewReq(rankId, [last.RateID, last.RateID]);
  mrankProto.toGetRankProgressRewReq(rankId, [last.RateID]);
  await game.run(1);
  expect(game.player.count(extra.itemId)).toBe(before + extra.num + shared);
  expect(game.toasts).toContain('没有可领的奖励');
});

test('each kind of board shows its score on the podium, and a guild’s row leads to the guild', async () => {
  const game = await PlayedGame.as('veteran');
  const cases: [rankId: number, text: RegExp][] = [
    [RANK_ID.TOT_FIGHT, /^[\d.]+万$/],
    [RANK_ID.TRAVEL, /^走完 \d+-\d+$/],
    [RANK_ID.TOWER_TIGER, /^第\d+层$/],
    [RANK_ID.ARENA, /^段$/],
    [RANK_ID.WUJI, /^\d+-\d+$/],
    [RANK_ID.JUNTO_ACTIVE, /^活跃 \d+$/],
  ];
  for (const [rankId, text] of cases) {
    await game.open(ModuleName.RankSingleListModule, { rankId, noPreNext: true });
    await game.run(0.5);
    const shown = game.texts(`${LIST}.m_rank0`);
    // Filtering all the cases by the texts on the podium must leave just the current one, so a
    // board that shows its score in another board's manner fails as well.
    expect(cases.filter(([, one]) => shown.some(line => one.test(line)))).toEqual([[rankId, text]]);
  }
  // The last board of the loop, `JUNTO_ACTIVE`, is still open. It is listed in `RANK_NO_ME`, so
  // the own row is hidden.
  expect(game.find(`${LIST}.m_myRankItem`).visible).toBe(false);
  await game.tap(`${LIST}.m_listRank.0`);
  await game.shown(ModuleName.JuntoDetailModule);
  await game.run(0.5);
  expect(game.texts('JuntoDetailModule').join()).toContain(held(RANK_ID.JUNTO_ACTIVE).ranks[3]!.info!.name);
});

test('the all-server page has no likes or rewards, and a step to a board without one leaves it', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.RankMainModule);
  await game.tap('RankMainModule.m_listCtx.0');
  const { m_btnRew, m_btnAllServer, m_listCtx } = game.find<RankSingleListUIGui>('RankSingleListModule');
  const likes = () => m_listCtx.m_rank0.m_ctrlLike.selectedPage;
  await game.tap('全服');
  expect(RankLogic.instance.getListByRankId(RANK_ID.TOT_FIGHT, 1).ranks[0]).toBeDefined();
  expect([likes(), m_btnRew.visible]).toEqual(['no', false]);
  await game.tap(`${LIST}.m_compFlag.m_btnHRight`);
  // A stored list has no `empty` field, so undefined proves that this server's list of the next
  // board was loaded after the step.
  expect([likes(), m_btnAllServer.visible, held(RANK_ID.HONEST_FIGHT).empty]).toEqual(['yes', false, undefined]);
});

test('ten likes a day, and only for others on the podium', async () => {
  const game = await PlayedGame.as('veteran');
  const fan = await game.join('fan');
  // `ask` returns the server's answer and throws when the like is refused, so the refusals below
  // are matched by their text.
  const like = (target: { rankId: number; targetId: string }) => fan.ask(PacketID.WS_MSG_RANK_LIKE_INFO, target);
  const places = [0, 1, 2, 3, 4].flatMap(i => {
    // Five boards from 101 to 105 give up to 15 podium places. Without the fan's own, at least 11
    // must remain, or the daily limit could not be passed.
    const rankId = RANK_ID.TOT_FIGHT + i;
    return scoresOf(game.server, rankId).map(({ id: targetId }, place) => ({ rankId, targetId, place: place + 1 }));
  });
  const isOwn = ({ targetId }: { targetId: string }) => targetId === fan.player.id;
  const podium = places.filter(({ place }) => place <= 3);
  const others = podium.filter(one => !isOwn(one));
  // Index 3 is place 4 of the first board, just below the podium.
  expect(() => like(places[3]!)).toThrow('不在前三');
  expect(() => like(podium.find(isOwn)!)).toThrow('自己夸自己不算数');
  // The two refusals above have used up nothing: ten likes still go through, and the eleventh is
  // turned down.
  for (const other of others.slice(0, 10)) like(other);
  expect(() => like(others[10]!)).toThrow('用完了');
  // Skipping 24 full hours crosses into the next day whatever the hour was at the start, and the
  // first target can be liked again.
  await game.skip(24 * 3600);
  expect(like(others[0]!).status).toBe(1);
});

test('progress points are listed as claimable, ahead and claimed, in the panel and in the embedded page', async () => {
  const game = await PlayedGame.as('veteran');
  const rankId = RANK_ID.TOWER_MAIN;
  await game.open(ModuleName.RankSingleListModule, { rankId, noPreNext: true });
  await game.tap('RankSingleListModule.m_btnRew');
  await game.tap('RankRewardModule.m_listItem.0.m_btnGet');
  expect(game.texts('RankRewardModule.m_listItem.0.m_lblTit')).toEqual(['登上第10层']);
  // Once the first point is claimed it no longer leads the list, and row 0 shows point 20202.
  const { RewardID } = RankCfg.getRankRewCfgByRateId(20202)!;
  const paid = RewardCfg.getRewardCfg(RewardID, true).map(({ num }) => String(num));
  // The point has to pay two items, otherwise the check of the row would say nothing about a
  // second one.
  expect(paid).toHaveLength(2);
  expect(game.texts('RankRewardModule.m_listItem.0')).toEqual(expect.arrayContaining(paid));

  const screen = mmodule.getManager().getModule(ModuleName.RankSingleListModule) as RankSingleListModule;
  // The embedded page is filled through its model with the record from `RankLogic`, without
  // opening it by a tap.
  screen.oProModel.setRankProListData(RankLogic.instance.getRankPro(rankId)!);
  const { m_listItem } = game.find<RankSingleListUIGui>('RankSingleListModule').m_rewCtx;
  const states = m_listItem.children.map(row => (row as RankProgressRewItemGui).m_ctrlRew.selectedPage);
  // A `Set` keeps the order of first appearance, so this checks the order of the three states as
  // well as their presence.
  expect([...new Set(states)]).toEqual(['canGet', 'notOver', 'geted']);
});

test('a newcomer without a score is unranked, and has climbed nothing', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 20));
  for (const rankId of [
    RANK_ID.TOWER_MAIN,
    RANK_ID.ARENA,
    RANK_ID.KNIGHT_TRIAL_BOSS1,
    RANK_ID.WUJI,
    RANK_ID.TWJH_DEVOTE,
  ]) {
    // This goes through the unlock check, so the newcomer must already have these boards open, or
    // no screen would appear.
    mrankUIUtil.showRankByRankId(rankId, true);
    await game.run(1);
    // The comparison is exact: a score of any kind in the own row would be a fourth text and fail.
    expect(game.texts(`${LIST}.m_myRankItem`)).toEqual(['未上榜', game.player.name, '我的名次']);
  }
  await game.open('KnightTrialMainModule');
  expect(game.texts('KnightTrialMainModule').join()).toContain('迟钟·尚未登阶');
});

test('a board says nothing of empty places before it knows them', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 1;
  await game.open('RankMainModule');
  const seen = [game.texts('RankMainModule').join()];
  // The answers come late and the tap waits only 0.2, so the texts are read while the list is
  // still unknown.
  await game.tap('RankMainModule.m_listCtx.0', 0.2);
  seen.push(game.texts('RankSingleListModule').join());
  expect(seen.join()).not.toMatch(/虚位以待|未上榜/);
  await game.run(2);
  expect(game.texts('RankSingleListModule')).toContain('个人榜'); // the strip to the group's other boards
  // On these two boards the player is unranked but does have a score, so the own row shows both,
  // unlike the newcomer's.
  for (const otherCamps of [103, 106]) {
    mrankUIUtil.showRankByRankId(otherCamps, true);
    await game.run(2);
    expect(game.texts(`${LIST}.m_myRankItem`)).toEqual(
      expect.arrayContaining(['未上榜', expect.stringMatching(/^\d+\.\d万$/)]),
    );
  }
});

test('a point that somebody reaches can be claimed at once, also in a panel that was seen before', async () => {
  const game = await PlayedGame.as('veteran');
  const rankId = RANK_ID.TOWER_MAIN;
  const last = RankCfg.getRankRewCfgById(rankId)!.at(-1)!;
  const states = () =>
    game
      .find<RankRewardUIGui>('RankRewardModule')
      .m_listItem.children.map(row => (row as RankProgressRewItemGui).m_ctrlRew.selectedPage);
  await game.open(ModuleName.RankSingleListModule, { rankId, noPreNext: true });
  await game.tap('RankSingleListModule.m_btnRew');
  // The claim is sent past the open panel, which has to follow the reply by itself until no row is
  // claimable.
  mrankProto.toGetRankProgressRewReq(rankId, []);
  await game.run(1);
  expect(states()).not.toContain('canGet');
  await game.dismiss('PropModule');
  await game.dismiss('RankRewardModule');

  // The score is a bot's: a point reached by anybody can be claimed by the player too. The client
  // asks for nothing here and waits for the dot to come.
  reportScore(game.server, rankId, game.server.bots[0]!.id, last.Rate);
  await game.until('the dot', () => RankLogic.instance.getRankHasRed(rankId));
  await game.tap('RankSingleListModule.m_btnRew');
  expect(states()[0]).toBe('canGet');
});

test.each([
  ['TowerMainModule', 'm_mainTower.m_red', RANK_ID.TOWER_MAIN],
  ['TowerUIModule', 'm_btnRank', RANK_ID.TOWER_MAIN],
  ['KnightTrialMainModule', 'm_listMap.0.m_item2.m_loaderRedPoint', RANK_ID.KNIGHT_TRIAL_BOSS2],
  ['KnightTrialChallengeModule', 'm_btnRank', RANK_ID.KNIGHT_TRIAL_BOSS2],
  ['WujiMainModule', 'm_btnRank', RANK_ID.WUJI],
  ['CombatMainModule', 'm_btnRank', RANK_ID.ARENA],
])('in the open %s the dot follows the rewards of its board', async (screen, path, rankId) => {
  const game = await PlayedGame.as('veteran', player => {
    Object.assign(climbOf(player, 100801), { sweepsToday: 2, claimed: [5, 10] });
    trialOf(player, 100902).sweepNum = 2;
  });
  await game.open(screen, { towerId: 100801, trialId: 100902 });
  const isLit = () => {
    const target = game.find<UiObject & { m_redState?: UiController }>(`${screen}.${path}`);
    // Some paths lead to a button, whose `m_redState` controller shows the page `yes` when lit;
    // others lead to the dot itself, where visibility counts.
    return target.m_redState ? target.m_redState.selectedPage === 'yes' : target.visible;
  };
  const ask = async (send: () => void) => {
    send();
    await game.run(0.5);
    return isLit();
  };
  // The progress must be loaded before the claim. Without a record `setRankProgressRew` returns
  // early and would leave the dot as it was.
  await ask(() => mrankProto.toGetRankProgressInfoReq(rankId));
  const afterClaim = await ask(() => mrankProto.toGetRankProgressRewReq(rankId, []));
  reportScore(game.server, rankId, game.player.id, 10_000);
  const afterRecord = await ask(() => mrankProto.toGetRankProgressInfoReq(rankId));
  expect([afterClaim, afterRecord]).toEqual([false, true]);
});
