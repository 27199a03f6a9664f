import { expect, test } from 'vitest';
import { reportScore, standings } from '#server/base/boards';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { RankCfg } from '#src/game/features/rank/RankCfg';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { PacketID } from '#src/game/net/PacketID';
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

  await game.tap(`${LIST}.m_rank1.m_compLike`);
  expect(game.toasts).toEqual(['点赞成功']);
  await game.run(2);
  await game.tap(`${LIST}.m_rank1.m_compLike`);
  expect(game.toasts).toContain('今天已经赞过这位了');
  expect(game.texts(`${LIST}.m_rank1.m_compLike`)).toEqual(['1']);
  game.player.push(PacketID.WS_MSG_RANK_LIKE_INFO, { rankId: 101, targetId: first.id, status: 2, likeCount: 0 });
  await game.until('the failure to be told', () => game.toasts.includes('这个赞没送到'));

  for (let step = 0; step < 3; step++) await game.tap(`${LIST}.m_compFlag.m_btnHRight`);
  expect(game.texts('RankSingleListModule.m_txtTit')).toEqual(['侠客榜']);
  await game.tap(`${LIST}.m_listRank.0`);
  await game.shown(ModuleName.ShareKnightModule);
  expect(game.data.ShareKnightModule).toMatchObject({
    info: { roleInfo: { roleId: held(RANK_ID.KNIGHT).ranks[3]!.extendData!.roleId } },
  });
  await game.arrive();

  const { itemId, num } = RewardCfg.getRewardItemCfg(RankCfg.getRankRewCfgByRateId(20201)!.RewardID)!;
  const before = BagLogic.instance.getItemNumById(itemId);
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
  expect(Object.values(RANK_ID).filter(rankId => !held(rankId).ranks[2]?.info?.name)).toEqual([]);

  const cases: [rankId: number, score: number, text: string][] = [
    [101, 99999, '99999'],
    [201, 2, '第1章 第2站'],
    [201, 0, ''],
    [209, 5, '第5层'],
    [215, 37, '第37层'],
    [220, 12, ''],
    [302, 123456, '积分 123456'],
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
  expect([RANK_ID.WORLDBOSS_PERSONAL, RANK_ID.SWORD].map(id => held(id).ranks.find(Boolean)?.rank)).toEqual([13, 1]);
});

test('a record lights the dot again, names its maker, and pays once', async () => {
  const game = await PlayedGame.as('veteran');
  const rankId = RANK_ID.TOWER_MAIN;
  const last = RankCfg.getRankRewCfgById(rankId)!.at(-1)!;
  mrankProto.toGetRankProgressRewReq(rankId, []);
  await game.run(1);
  expect(RankLogic.instance.getRankHasRed(rankId)).toBe(false);

  reportScore(game.server, rankId, game.player.id, last.Rate);
  mrankProto.toRankIdListReq(rankId);
  mrankProto.toGetRankProgressInfoReq(rankId);
  await game.run(1);
  expect(held(rankId).myRank).toMatchObject({ rank: 1, score: last.Rate });
  expect(RankLogic.instance.getRankHasRed(rankId)).toBe(true);
  expect(RankLogic.instance.getRankPro(rankId)!.map[last.RateID]!.info!.playerId).toBe(game.player.id);

  const extra = RewardCfg.getRewardItemCfg(last.ChampiontRewardID)!;
  const shared = RewardCfg.getRewardCfg(last.RewardID, true).find(({ itemId }) => itemId === extra.itemId)?.num ?? 0;
  const before = game.player.count(extra.itemId);
  mrankProto.toGetRankProgressRewReq(rankId, [last.RateID, last.RateID]);
  mrankProto.toGetRankProgressRewReq(rankId, [last.RateID]);
  await game.run(1);
  expect(game.player.count(extra.itemId)).toBe(before + extra.num + shared);
  expect(game.toasts).toContain('没有可领的奖励');
});
