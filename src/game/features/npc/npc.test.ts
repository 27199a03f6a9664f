/*
 * Plays the character features from end to end: a test starts a game as a prepared player, taps
 * through the screens and compares texts, toasts and the server's own record of the relation. Most
 * of them reach a character through meet, which goes by way of the region screen. A few tests look
 * only at the tables and check that the data leaves no character without a story, draws or
 * obtainable goods. The last one bypasses the screens and sends requests that the server has to
 * refuse.
 */
import { expect, test, vi } from 'vitest';
import { buyGoods } from '#server/base/shops';
import { hasWheel, npcOf, placeOf, relationOf, trackOf } from '#server/features/npc/relations';
import { rewardGoods } from '#server/core/goods';
import { tables } from '#server/core/Tables';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mworldType } from '#src/game/features/world/WorldType';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { PacketID } from '#src/game/net/PacketID';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { WorldNpcChatUIGui, WorldTurntableUIGui } from '#src/gen/gui/World';
import { PlayedGame } from '#test/playedGame';
import { tapPlace, tapThrough } from '#test/story';

const CHAT = 'WorldNpcChatModule';
const GIFTS = 'WorldGiftModule.m_view';
const WHEEL = 'WorldTurntableModule';
const [DEBTOR, SUGAR, MONK, SWORDSMAN] = [1021301, 1029012, 1020101, 1021303];
const BACK = { x: 60, y: 1270 };
const NAME_TAG = 902003;

/** By the character's head in the region. */
async function meet(game: PlayedGame, npcId: number): Promise<void> {
  // The tapped child is found by the character's position in getMapNpcList, so the children of
  // m_npcLayer have to stand in the same order as that list. The region is opened only if it is
  // not there yet, which lets a test call this again after leaving a character.
  const { mapId } = placeOf(npcOf(npcId));
  if (!game.screens.includes('WorldBuildModule')) await game.open('WorldBuildModule', { mapId });
  await game.run(0.5);
  await game.tap(`WorldBuildModule.m_npcLayer.${WorldLogic.instance.getMapNpcList(mapId)!.indexOf(npcId)}`, 1);
}

test('a gift raises the favour a level, which pays and opens a request for help', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(ITEM_ID.INGOT);
  const { mapId, buildId } = placeOf(npcOf(SUGAR));
  const isRed = () => WorldLogic.instance.isRedDot(mapId, buildId);
  await meet(game, SUGAR);
  await game.tap('有什么要帮忙');
  // Below the needed level the option answers with a toast and the building carries no red dot.
  expect([game.toasts.at(-1), isRed()]).toEqual(['当糖人姑姑好感度达到点头解锁', false]);

  await game.tap(`${CHAT}.m_npcOptionList.1`);
  for (const member of ['m_item', 'm_item', 'm_item', 'm_reduceBtn']) await game.tap(`${GIFTS}.m_mlist.0.${member}`);
  // Three picks and one taken back leave two gifts. The bar already predicts the level 点头 with 45
  // of 120, although nothing has been sent.
  expect(game.texts(GIFTS)).toEqual(expect.arrayContaining(['点头', '45', '/120']));
  await game.tap('送出', 1);
  expect(game.toasts.at(-1)).toBe('好感度+30，道德加成+30');
  // The box is tapped twice in quick succession, and the ingots must still rise by no more than
  // 30.
  await game.tap('WorldNpcFavorUpModule.m_imgBoxIcon', 0.1);
  await game.tap('WorldNpcFavorUpModule.m_imgBoxIcon', 0.1);
  await game.shown('PropModule');
  await tapThrough(game);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots + 30);
  // The server's result has to agree with the prediction, and the count of gifts given today now
  // reads 2.
  expect(game.texts(GIFTS)).toEqual(expect.arrayContaining(['点头', '45', '/120', '2']));
  // With two of the ten daily gifts given, eight more picks fit and the ninth tap brings the
  // toast.
  for (let i = 0; i < 9; i++) await game.tap(`${GIFTS}.m_mlist.2.m_item`, 0.1);
  expect(game.toasts.at(-1)).toBe('今日送礼次数已达上限，无法再继续送礼');
  await game.tap('回头再说');

  // The new level has opened the request for help, which is what lights the red dot. Helping puts
  // it out until the next day.
  expect([game.find<WorldNpcChatUIGui>(CHAT).m_lblFavorLevel.text, isRed()]).toEqual(['点头', true]);
  await game.tap('有什么要帮忙');
  await tapThrough(game);
  await meet(game, SUGAR);
  await game.tap('有什么要帮忙');
  expect([game.toasts.at(-1), isRed()]).toEqual(['今天的忙已经帮过了，请明天再来', false]);
  await game.skip(24 * 3600);
  await game.run(1);
  expect(isRed()).toBe(true);
});

test('on a slow line a gift that is on its way does not go again with the next one', async () => {
  const game = await PlayedGame.as('veteran');
  await meet(game, SUGAR);
  await game.tap('送点东西');
  game.server.trouble.late = 2.5;
  for (const gift of [0, 1]) {
    // Both rounds of picking and sending fall within the delay, so the second send happens while
    // the first gift has not been answered.
    await game.tap(`${GIFTS}.m_mlist.${gift}.m_item`);
    await game.tap('送出');
  }
  // Runs longer than the delay of 2.5, so that the count is read after the first gift has arrived.
  // Sending that gift again would push the count above 1.
  await game.run(5);
  expect(relationOf(game.player, SUGAR).givingNum).toBe(1);
});

test('a first meeting is played before anything is offered, and on a slow line the character is there at once', async () => {
  const game = await PlayedGame.as('veteran');
  await meet(game, SWORDSMAN);
  expect(game.screens).toContain('CommonEventModule');
  await tapThrough(game);
  game.server.trouble.late = 2.5;
  await meet(game, SWORDSMAN);
  // Before the answer the chat shows the name and no options. They appear once the delayed reply
  // is in.
  expect(game.texts(CHAT)).toEqual(['言九']);
  await game.run(3);
  expect(game.texts(CHAT)).toContain('陪着过几招');
});

test('every skill that a character shows has a preview', async () => {
  const game = await PlayedGame.as('veteran');
  await meet(game, MONK);
  await game.tap('打量一番');
  await game.tap('WorldSeeModule.m_skill1');
  for (const skillId of new Set(tables.rows('world_npc').flatMap(npc => npc.Skill))) {
    await game.open('PropSkillPreviewModule', { skillId });
    expect(game.texts('PropSkillPreviewModule')).toContain(tables.row('skill_main', 'SkillID', skillId).SkillName);
    // Faults are collected after each preview, so that a failure points to the skill that caused
    // it.
    expect(game.takeFaults()).toEqual([]);
  }
});

test('every character has a story to read', async () => {
  await PlayedGame.as('newcomer');
  const silent = tables.rows('world_npc').filter(({ RoleId }) => !tables.find('rolestory', 'ID', RoleId)?.Story);
  // Comparing the ids with an empty list makes a failure name the characters concerned.
  expect(silent.map(({ NpcID }) => NpcID)).toEqual([]);
});

test('won challenges raise the degree, then the layer, and bring draws', async () => {
  const game = await PlayedGame.as('veteran');
  const finished = vi.spyOn(mthinkUtil, 'battleFinish');
  await meet(game, MONK);
  await game.tap('请教几招');
  // Each row holds the degree that is fought, the draws it brings and what the screen shows next.
  // Beating 75 leads to 100 in the same layer; beating 100 leads to layer 2, which begins at 25.
  for (const [beaten, draws, shown] of [
    [75, 1, ['1级', '实力解锁:100%']],
    [100, 2, ['2级', '实力解锁:25%']],
  ] as const) {
    await game.tap('WorldChallengeModule.m_battleBtn', 1);
    await tapThrough(game);
    expect(game.texts('WorldDrawNumGetUIModule').join()).toMatch(new RegExp(`${beaten}%.*获得.*${draws}.*次`));
    await game.run(0.5);
    await tapPlace(game, { x: 375, y: 20 }, 4);
    expect(game.texts('WorldChallengeModule')).toEqual(expect.arrayContaining([...shown]));
  }
  // The stage id is the layer followed directly by the degree, so layer 1 and degree 100 make
  // 1100.
  expect(finished).toHaveBeenLastCalledWith(expect.objectContaining({ stage_id: '1100', result: 'win' }));
  // The player starts with 4 draws, and the two wins add 1 and 2.
  expect(relationOf(game.player, MONK).drawNum).toBe(7);

  // The next fight cuts the display of a result short, which must not go on under the popup of its own result.
  for (const beaten of ['25%', '50%']) {
    await game.tap('WorldChallengeModule.m_battleBtn', 1);
    await tapThrough(game);
    await game.run(2);
    // While the popup is up the label still shows the degree just beaten, because counting up
    // starts when the popup closes. The tap below closes it, and the next round's fight then
    // interrupts the count.
    expect(game.texts('WorldChallengeModule')).toContain(`实力解锁:${beaten}`);
    await tapPlace(game, { x: 375, y: 20 });
  }
});

test('whoever helps a character with a wheel is told of the draw that it brings', async () => {
  const game = await PlayedGame.as('veteran');
  await meet(game, MONK);
  await game.tap('有什么要帮忙');
  await tapThrough(game);
  await game.run(1);
  expect([relationOf(game.player, MONK).drawNum, game.toasts.at(-1)]).toEqual([5, '忙帮完了，多得1次抽奖次数']);
});

test('the wheel stops on what the server drew, and fills the box', async () => {
  const game = await PlayedGame.as('veteran');
  const shown = vi.spyOn(muiUtil, 'showReward');
  const given = vi.spyOn(game.player, 'give');
  await meet(game, MONK);
  await game.tap(`${CHAT}.m_turntableBtn`);
  await game.tap(`${WHEEL}.m_rewardBtn`);
  expect(game.toasts.at(-1)).toBe('抽奖次数不足，无法领取奖励');
  const wheel = game.find<WorldTurntableUIGui>(WHEEL);
  for (const [chance, slot] of [
    [0.9, 6],
    [0.2, 1],
  ] as const) {
    const counter = wheel.m_numLabel.text;
    // Fixes the server's next random number, so that the slot is known: 0.9 leads to slot 6 and
    // 0.2 to slot 1.
    vi.spyOn(game.player.random, 'next').mockReturnValueOnce(chance);
    await game.tap(`${WHEEL}.m_roratyBtn`);
    await tapPlace(game, BACK, 2);
    // Leaving is refused while the wheel turns, and the counter must not give the result away
    // before it stops.
    expect([game.toasts.at(-1), wheel.m_numLabel.text]).toEqual(['正在抽奖中...请稍等', counter]);
    await game.shown('PropModule');
    // A slot is 30 degrees wide, so slot 6 ends at 180 and slot 1 at 30. The remainder drops the
    // full turns made on the way.
    expect(wheel.m_arrowSp.rotation % 360).toBe(30 * slot);
    // The prizes on display are compared with what the server last gave the player.
    expect(shown.mock.lastCall![0]).toEqual(given.mock.lastCall![0].map(prize => expect.objectContaining(prize)));
    await tapThrough(game);
  }
  await game.tap(`${WHEEL}.m_rewardBtn`);
  expect([wheel.m_currentLabel.text, game.screens.includes('PropModule')]).toEqual(['0', true]);
});

test('whoever has a wheel can bring it draws', async () => {
  await PlayedGame.as('newcomer');
  const brings = [mworldType.WORLD_OPTION_TYPE.BATTLE, mworldType.WORLD_OPTION_TYPE.BATTLE2];
  // Finds characters with a wheel but neither a request for help nor a challenge option, the two
  // ways of earning draws checked here.
  const still = tables.rows('world_npc').filter(npc => {
    const types = npc.OptionId.map(id => tables.row('world_npcoption', 'OptionId', Number(id)).OptionType);
    return hasWheel(npc) && !Number(npc.TaskAffair) && !types.some(type => brings.includes(type as never));
  });
  expect(still.map(({ NpcID }) => NpcID)).toEqual([]);
});

test('whoever has no wheel carries what can be had in the exchange', async () => {
  await PlayedGame.as('newcomer');
  for (const npc of tables.rows('world_npc').filter(one => !hasWheel(one))) {
    const carried = trackOf(npc).flatMap(({ RewardID }) => rewardGoods(RewardID));
    // The exchange may hold more than the favour track pays out, but each reward of the track has
    // to be among its goods. The id is passed as the message, to name the character that fails.
    expect(npc.ExchangeGift.flatMap(rewardGoods), String(npc.NpcID)).toEqual(expect.arrayContaining(carried));
  }
});

test('an old friend takes no gifts, but exchanges and sells', async () => {
  // Two of the three daily exchanges are already used, so the first one here succeeds and the
  // second is refused.
  const game = await PlayedGame.as('veteran', player => void (relationOf(player, DEBTOR).exchangeNum = 2));
  const buns = game.player.count(3140001);
  await meet(game, DEBTOR);
  expect(game.texts(CHAT)).not.toContain('送点东西');
  await game.tap(`${CHAT}.m_btnFavor`);
  await game.tap('一键选择');
  await game.tap('WorldNpcDailyGiftUIModule.m_list2.5');
  await game.tap('兑换(5/5)');
  await tapThrough(game);
  await game.tap('兑换(0/5)');
  expect([game.player.count(3140001), game.toasts.at(-1)]).toEqual([buns - 5, '今日兑换次数已达上限']);
  await tapPlace(game, BACK);
  expect(game.texts(CHAT)).toContain('0/3');

  await game.tap('看看有什么卖');
  await game.tap('StoreMainModule.m_itemList.0');
  await game.tap('BagDetailModule.m_playBtn');
  expect(game.sent).toContain(PacketID.WS_MSG_WORLD_NPC_PAY);
  expect(game.screens).toContain('PropModule');
});

test.each([true, false])('one tap fills the exchange with the plainest goods (blue too: %s)', async isBlueToo => {
  const game = await PlayedGame.as('veteran');
  // Only white goods count as plain. Whether blue ones are allowed or not, all five picks have to
  // come from these, so their total drops by exactly 5.
  const plain = npcOf(DEBTOR).Exchange.filter(
    id => tables.row('item', 'ItemID', id).ItemQuality === mcommonConst.QUALITY.WHITE,
  );
  const held = () => plain.reduce((sum, id) => sum + game.player.count(id), 0);
  const before = held();
  await meet(game, DEBTOR);
  await game.tap(`${CHAT}.m_btnFavor`);
  if (!isBlueToo) await game.tap('WorldNpcDailyGiftUIModule.m_btnCheck');
  await game.tap('一键选择');
  await game.tap('兑换(5/5)');
  expect(held()).toBe(before - 5);
});

test.each([
  [SUGAR, '送点东西', 'WorldGiftModule.m_view', '今日已送10/10', '今日已送0/10'],
  [DEBTOR, `${CHAT}.m_btnFavor`, 'WorldNpcDailyGiftUIModule.m_richTip', '0/3', '3/3'],
  [DEBTOR, '看看有什么卖', 'StoreMainModule.m_itemList.2', '限购0/1', '限购1/1'],
])(
  "of %i, '%s' counts anew when the day begins, also on the open screen",
  async (npcId, way, member, before, after) => {
    const game = await PlayedGame.as('veteran', player => {
      // All three daily counters are used up for each row, and the row decides which one is looked
      // at. Gifts count upwards, from 10 back to 0, while the exchange and the shop show what is
      // left.
      Object.assign(relationOf(player, npcId), { givingNum: 10, exchangeNum: 3 });
      buyGoods(player, [{ ShopID: NAME_TAG, num: 1 }], () => true, 0);
    });
    await meet(game, npcId);
    await game.tap(way, 1);
    expect(game.texts(member).join('')).toContain(before);
    // The day changes while the screen stays open, so the new text has to come from a refresh and
    // not from opening it again.
    await game.skip(24 * 3600);
    await game.run(1);
    expect(game.texts(member).join('')).toContain(after);
  },
);

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.createPlayer('other', 'veteran');
  const other = await game.join('other');
  const at = (npcId: number) => ({ npcId, optId: placeOf(npcOf(npcId)).optId });
  const give = (itemId: number, num: number) =>
    other.ask(PacketID.WS_MSG_WORLD_NPC_GIFT, { ...at(SUGAR), gifts: [{ itemId, num }] });
  // toThrow looks for the given text in the message, so each request must be refused for its own
  // reason. Eleven gifts, for example, exceed the daily ten.
  expect(() => give(3140006, 1)).toThrow('不收');
  expect(() => give(3140001, 11)).toThrow('够多了');
  expect(() => give(3140001, -1)).toThrow('数目');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_NPC_INFO, { ...at(SUGAR), npcId: MONK })).toThrow('不在这儿');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_NPC_BATTLE, at(1020401))).toThrow('交情');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_NPC_TURNTA, at(1020401))).toThrow('次数不够');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_NPC_BOX, at(MONK))).toThrow('没攒满');
});
