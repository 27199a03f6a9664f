/*
 * Plays recruitment from the player's side: a PlayedGame joins the client screens to a server in
 * the same process, so a test taps buttons and then compares what the screens show with what the
 * server's player holds. A typical test stocks the player, opens a pool, draws, turns the cards
 * over with turnAll and walks back through the result screen to the list of gains. Delayed or
 * refused replies come from game.server.trouble, which stays set until a test changes it. Some
 * tests skip the draw and feed a made-up reply to the client through dealt, and the last ones ask
 * the server directly, without any screen.
 */
import { expect, test, vi } from 'vitest';
import { heroItem } from '#server/base/heroes';
import { passPrologue, setRoadNode } from '#server/base/character';
import { recharges } from '#server/base/recharges';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { guides } from '#server/features/guide';
import { chancesOf, drawHero } from '#server/features/recruit/pools';
import { recruitment } from '#server/features/recruit/recruit';
import { mload, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { mchatProto } from '#src/game/features/chat/ChatProto';
import { gmProto } from '#src/game/features/guide/GMProto';
import { mrecruitProto } from '#src/game/features/recruit/RecruitProto';
import { type DrawResult, mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { ChatMessageItemRGui } from '#src/gen/gui/Chat';
import type { CompBtnChatItemGui } from '#src/gen/gui/Common';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';
import { atPool, goBack, hold, toasted, watchReveals } from '#test/recruiting';

/**
 * TICKET stands for XIAKE_POST throughout; pool 2 takes it, while pool 4 is paid with
 * FAMOUSXIA_POST.
 */
const { XIAKE_POST: TICKET, INGOT, INGOT_NEW, JIANGHU_ORDER, FAMOUSXIA_POST } = ITEM_ID;
const SCORE = 3010110;
const [MAIN, RESULT, REVEAL] = ['RecruitMainModule', 'RecruitResultModule', 'RecruitRoleModule'];
const DRAW = PacketID.WS_MSG_RECRUIT_ROLE;
/**
 * Reads the result screen's data afresh on each call. A second draw replaces the object, so a test
 * that needs the earlier one has to keep its own reference.
 */
const result = (game: PlayedGame) => game.data[RESULT] as DrawResult;

/**
 * Turns every card and returns the ids of the heroes that were revealed, in order. Ten cards have
 * a button that turns them all, a single card has to be tapped itself. The ten-draw button coming
 * back on stage marks the end of the reveals.
 */
async function turnAll(game: PlayedGame): Promise<number[]> {
  await game.shown(RESULT);
  // The pause of 0 hands over to watchReveals at once, so that the first reveal is not missed.
  await game.tap(result(game).data.roleList.length > 1 ? '全部翻开' : `${RESULT}.m_once1`, 0);
  return watchReveals(game, () => game.find(`${RESULT}.m_tenBtn`).onStage);
}

// Eleven tickets pay for one draw and one ten. The second ten finds none left and costs 1000
// ingots: the 500 INGOT held, and 500 converted from the 800 INGOT_NEW, which leaves 300.
test('one draw, ten, and ten again: with tickets, then converted ingots; the materials show once', async () => {
  const game = await PlayedGame.as('veteran', player => hold(player, { [TICKET]: 11, [INGOT]: 500, [INGOT_NEW]: 800 }));
  const { player } = game;
  const counted = progressOf(player, PROGRESS.RECRUITS);
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnRecruit');
  await game.tap('招募一次');
  await turnAll(game);
  await goBack(game, RESULT);
  await game.arrive();

  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnRecruit');
  await game.tap('招募十次');
  const first = result(game);
  // Heroes with showMark are the ones that get a reveal, so turnAll must return exactly these ids
  // in card order. The check for an empty list keeps that comparison from passing on nothing.
  const marked = first.data.roleList.filter(hero => hero.showMark).map(hero => hero.roleId);
  expect(marked).not.toEqual([]);
  expect(await turnAll(game)).toEqual(marked);
  expect([player.count(TICKET), player.count(INGOT)]).toEqual([0, 500]);
  // With the tickets gone, the label under the ten-draw button already gives the price in ingots.
  expect(game.texts(`${RESULT}.m_tenMaxLabel`)).toEqual(['/1000']);
  await game.tap('分享');
  expect(game.sent).toContain(PacketID.WS_MSG_CHAT_PUBLISH);

  await game.tap(`${RESULT}.m_tenBtn`);
  await game.tap('ItemConvertModule.m_btnOk');
  // The result screen is open already, so waiting for it to be shown would prove nothing; only a
  // new data object tells that the second reply is in.
  await game.until('the second ten', () => result(game) !== first);
  expect([player.count(INGOT), player.count(INGOT_NEW)]).toEqual([0, 300]);
  // 1 + 10 + 10 draws have been counted.
  expect(progressOf(player, PROGRESS.RECRUITS)).toBe(counted + 21);

  // Both tens are settled in one list when the screen is left. The single draw is not part of it,
  // since its screen was closed earlier.
  const duplicates = [first, result(game)].flatMap(({ data }) => data.roleList.filter(hero => !hero.isNew));
  await turnAll(game);
  await goBack(game, RESULT);
  await game.shown('PropModule');
  const gains = (game.data.PropModule as { list: { itemId: number; num: number }[] }).list;
  const earned = [ITEM_ID.COIN_XM, tables.row('summon_scoreexchange', 'SummonType', 2).CostScore[0]];
  // Twenty draws since the last settlement give 20 of one item and 40 of the other, so one and two
  // for each draw. The tens are added up, not listed as 10 and 10.
  expect(gains.filter(({ itemId }) => earned.includes(itemId)).map(({ num }) => num)).toEqual([20, 40]);
  const list = gains.filter(({ itemId }) => !earned.includes(itemId));
  // What remains is one line per hero drawn again, and one piece per duplicate: a hero who came
  // three times as a duplicate has one line with the number 3.
  expect(list).toHaveLength(new Set(duplicates.map(hero => hero.roleId)).size);
  expect(list.reduce((sum, { num }) => sum + num, 0)).toBe(duplicates.length);
  // The collected gains must be emptied once shown, or the next list would repeat them.
  expect(RecruitLogic.instance.itemData.size).toBe(0);
});

// Of four taps only two become requests. The refused one costs nothing and must free the buttons;
// the next one is accepted, and the two after it fall into the wait for its reply. So 30 tickets
// become 20.
test('one draw goes out at a time, also on a slow line, and a refusal leaves the buttons alive', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 30 }));
  game.server.trouble.refused.set(DRAW, '今天打烊');
  await game.tap('招募十次');
  game.server.trouble.refused.clear();
  game.server.trouble.late = 4;
  // The reply is held back by 4. The second tap follows at once, and the third after a pause of
  // 3.3, still ahead of the reply.
  for (const [button, pause] of [
    ['招募十次', 0],
    ['招募十次', 3.3],
    ['招募一次', 0],
  ] as const)
    await game.tap(button, pause);
  await game.shown(RESULT);
  expect(game.timesSent(DRAW)).toBe(2);
  expect(game.player.count(TICKET)).toBe(20);
});

// The 10 INGOT never cover a price, so each draw must offer to convert the missing part. The first
// costs 100: it uses up the 10 and converts 90 of the 990, leaving 900. The others cost 100, 150
// and 200, all converted.
test('every pool takes spare ingots, and counts them', async () => {
  const game = await PlayedGame.as('veteran', player => {
    hold(player, { [TICKET]: 0, [JIANGHU_ORDER]: 0, [FAMOUSXIA_POST]: 0, [INGOT]: 10, [INGOT_NEW]: 990 });
    // Pool 1 closes after a number of draws, so the count is set back to keep it open for this
    // player.
    recruitment.of(player).common.total = 0;
  });
  for (const [type, left] of [
    [1, 900],
    [2, 800],
    [3, 650],
    [4, 450],
  ] as const) {
    await game.open(MAIN, { type });
    await game.tap(`${MAIN}.m_onceBtn`);
    // Pool 4 puts one more question before the draw, and the conversion is offered only after it
    // is answered.
    if (type === 4) await game.tap('直接招募');
    await game.tap('ItemConvertModule.m_btnOk', 2);
    expect([game.player.count(INGOT), game.player.count(INGOT_NEW)]).toEqual([0, left]);
    await game.arrive();
  }
});

// The player switches pools while the reply is under way. The result has to carry the pool that
// was asked for, because drawing again and the prices on the result screen depend on it.
test('a draw keeps its pool when another one is on show as the reply comes', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 30 }));
  game.server.trouble.late = 2;
  await game.tap('招募十次');
  await game.tap(`${MAIN}.m_mxBtn`);
  await game.shown(RESULT);
  expect(result(game).type).toBe(2);
});

test('the famous pool lists only who can come, with the chances of the chosen side', async () => {
  const game = await atPool(4);
  await game.tap(`${MAIN}.m_helpBtn`);
  // The list on the client is the reference: the help screen must have as many rows, and the
  // server's draws must produce the same heroes with the same frequencies.
  const listed = RecruitLogic.instance.getChances(4);
  expect(game.find<UiList>('RecruitHelpModule.m_mlist').numItems).toBe(listed.length);
  const drawn: Record<number, number> = {};
  const draws = 20_000;
  for (let i = 0; i < draws; i++) {
    const { itemId } = heroItem(drawHero(game.player.random, 4, { camp: 1 }).RoleID);
    drawn[itemId] = (drawn[itemId] ?? 0) + 1;
  }
  // Both sides go through the default sort, which compares numbers as text. That is enough here,
  // since both end up in the same order.
  expect(Object.keys(drawn).map(Number).sort()).toEqual(listed.map(({ itemId }) => itemId).sort());
  // Probabilities are in parts of 10,000, so 250 means 0.025. With 20,000 draws the standard
  // deviation of a share is at most about 0.0035, which puts the tolerance of 0.015 more than four
  // deviations away.
  for (const { itemId, probability } of listed)
    expect(Math.abs(drawn[itemId]! / draws - probability / 10_000)).toBeLessThan(0.015);
});

// The reply comes 2.5 late, when the pool screen is closed already. The gains must then appear by
// themselves, as there are no cards to turn.
test('a draw that is answered after the player has left shows what came of it', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 10 }));
  game.server.trouble.late = 2.5;
  await game.tap('招募十次', 0);
  await goBack(game, MAIN);
  await game.shown('PropModule');
  const list = (game.data.PropModule as { list: { num: number }[] }).list;
  expect(list.length).toBeGreaterThan(2);
});

/**
 * The Quality in the role table that these tests use for cards with a golden appearance.
 */
const GOLDEN = 5;
/** Lays out cards of these qualities. Returns the heroes, each of them new. */
async function dealt(game: PlayedGame, qualities: readonly number[]): Promise<number[]> {
  const rows = tables.rows('role');
  const heroes = qualities.map((quality, i) => {
    const peers = rows.filter(row => row.Quality === quality);
    // The card's place picks the hero among those of equal quality, so two golden cards in places
    // 0 and 1 get different heroes. The remainder wraps round when a quality has fewer heroes than
    // there are cards.
    return peers[i % peers.length]!.RoleID;
  });
  const roleList = heroes.map(roleId => ({ roleId, isNew: 1, showMark: 0, disItems: [] }));
  // No request goes out here, so the pool is set by hand before the reply is handed to the client.
  // The server knows nothing of this draw, and the player's holdings on it stay as they were.
  RecruitLogic.instance.drawnPool = 2;
  mrecruitProto.onSendRecruitRoleResp({ roleList, disItems: [], oValue: 0 });
  await game.shown(RESULT);
  // Cards fade in one after the other; a test may tap them only once they lie.
  await game.run(1);
  return heroes;
}

// Leaves while the golden card is still turning. Going back must open the reveal over the cards
// instead of closing them, and the ten-draw button stays away until that reveal is over. Only the
// second attempt closes the screen.
test('a golden hero is seen before the cards can be left, or new ones drawn', async () => {
  const game = await atPool(2);
  const again = () => game.find(`${RESULT}.m_tenBtn`).onStage;
  const [golden] = await dealt(game, [GOLDEN, 3, 3, 3, 3, 3, 3, 3, 3, 3]);
  await game.tap(`${RESULT}.m_ten0`, 0.2);
  for (let taps = 0; taps < 2; taps++) {
    tapAt({ x: 375, y: 60 });
    await game.run(0.1);
  }
  expect([game.screens.includes(REVEAL), again()]).toEqual([false, false]);
  await goBack(game, RESULT);
  expect(game.data[REVEAL]).toMatchObject({ roleId: golden });
  expect([...game.screens.slice(-2), again()]).toEqual([RESULT, REVEAL, false]);
  await watchReveals(game, again);
  await goBack(game, RESULT);
  expect(game.screens).not.toContain(RESULT);
});

// The line drops 0.2 into the turn, before the reveal. The match on the list is exact in length,
// so the hero must be there once and nothing else with him.
test('a golden hero whose card was turning when the line was lost is among the gains', async () => {
  const game = await atPool(2);
  const [golden] = await dealt(game, [GOLDEN]);
  await game.tap(`${RESULT}.m_once1`, 0.2);
  await game.reconnect();
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: heroItem(golden!).itemId }] });
});

test('a golden card that is tapped twice reveals its hero once', async () => {
  const game = await atPool(2);
  const golden = await dealt(game, [GOLDEN]);
  await game.tap(`${RESULT}.m_once1`, 0.2);
  await game.tap(`${RESULT}.m_once1`, 0.2);
  expect(await watchReveals(game, () => game.find(`${RESULT}.m_tenBtn`).onStage)).toEqual(golden);
  // Time for a second reveal to open, if the second tap had queued one; the cards must still be on
  // top afterwards.
  await game.run(3);
  expect(game.screens.at(-1)).toBe(RESULT);
});

// Here the effect's callback never comes. DrawnCard gives up waiting after one second and ends the
// appearance itself; without that limit the reveals would never start and watchReveals would wait
// in vain.
test('golden heroes come even if the effect of their cards never loads', async () => {
  const game = await atPool(2);
  const golden = await dealt(game, [GOLDEN, GOLDEN]);
  // Taken before the spy is installed, so that other animations still load. Calling
  // mload.loadSpine from inside the replacement would call the replacement again.
  const { loadSpine } = mload;
  vi.spyOn(mload, 'loadSpine').mockImplementation(
    (bundle, path, ...answers) => void (path === 'jinsekapai_chuxian' || loadSpine(bundle, path, ...answers)),
  );
  await game.tap('全部翻开', 0);
  expect(await watchReveals(game, () => game.find(`${RESULT}.m_tenBtn`).onStage)).toEqual(golden);
});

// Two taps without a pause: the second reveal has to queue behind the first, and the order of the
// taps is kept.
test('two golden cards that are turned at once are presented one after the other', async () => {
  const game = await atPool(2);
  const golden = await dealt(game, [GOLDEN, GOLDEN]);
  await game.tap(`${RESULT}.m_ten0`, 0);
  await game.tap(`${RESULT}.m_ten1`, 0);
  expect(await watchReveals(game, () => game.find(`${RESULT}.m_tenBtn`).onStage)).toEqual(golden);
});

// Nine golden heroes the player has, and a new one in the last place. The known ones must pass by
// on their own, while the new one stays until it is tapped.
test('after a skip, golden heroes whom the player has show themselves without a tap, and a new one waits', async () => {
  const game = await atPool(2);
  const [fresh, ...known] = tables.rows('role').filter(row => row.Quality === 5);
  const roleList = Array.from({ length: 10 }, (_, i) => {
    const { RoleID: roleId } = i === 9 ? fresh! : known[i % known.length]!;
    return { roleId, isNew: Number(i === 9), showMark: 0, disItems: [] };
  });
  RecruitLogic.instance.drawnPool = 2;
  mrecruitProto.onSendRecruitRoleResp({ roleList, disItems: [], oValue: 0 });
  await game.shown(RESULT);
  await game.run(1);
  for (let taps = 0; taps < 2; taps++) {
    tapAt({ x: 375, y: 60 });
    await game.run(0.4);
  }
  // The screen's data is read only while the screen is open; 0 stands for no reveal and matches no
  // hero.
  const revealed = () => (game.screens.includes(REVEAL) ? (game.data[REVEAL] as { roleId: number }).roleId : 0);
  await game.until('a known hero', () => revealed() === roleList[0]!.roleId, 10);
  // The skill preview is left open for 5 to show that the automatic run halts beneath it: the
  // reveal is still the screen below. After the preview is dismissed the run goes on by itself.
  await game.tap(`${REVEAL}.m_skill`, 5);
  expect(game.screens.slice(-2)).toEqual([REVEAL, 'PropSkillPreviewModule']);
  await game.dismiss('PropSkillPreviewModule', REVEAL);
  await game.until('the new hero', () => revealed() === roleList[9]!.roleId, 40);
  // Long enough for a known hero to have moved on, which shows that this one really waits.
  await game.run(5);
  expect(revealed()).toBe(roleList[9]!.roleId);
  tapAt({ x: 375, y: 60 });
  await game.run(1);
  // A card that is face up can be tapped again to see its hero once more.
  await game.tap(`${RESULT}.m_ten0`, 3);
  expect(revealed()).toBe(roleList[0]!.roleId);
});

// One card is tapped and the flip of all cards starts in the same moment, so it cuts into a turn
// that has just begun. The card must end at its resting width of 0.93 with its face showing; a
// turn stopped halfway would leave it narrower or without a face.
test('cards that are turning when the quick flip starts still show their faces', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 10 }));
  await game.tap('招募十次', 2);
  // A hero without a mark, because a marked one would open a reveal and get in the way of the
  // quick flip.
  const common = result(game).data.roleList.findIndex(hero => !hero.showMark);
  await game.tap(`${RESULT}.m_ten${common}`, 0);
  await turnAll(game);
  const card = game.find(`${RESULT}.m_ten${common}`);
  expect([card.scaleX, game.find(`${RESULT}.m_ten${common}.m_img`).onStage]).toEqual([0.93, true]);
});

// Leaving without turning a card still runs the reveals and then shows the gains. The list may
// hold more than the new heroes, so it is only required to contain them.
test('whoever leaves the cards face down is still told who has come', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 10);
    hold(player, { [TICKET]: 10 });
  });
  await game.open('RecruitMainModule');
  await game.tap('招募十次');
  const { roleList } = result(game).data;
  const fresh = roleList.filter(hero => hero.isNew).map(hero => heroItem(hero.roleId).itemId);
  expect(fresh).not.toEqual([]);
  await goBack(game, RESULT);
  await watchReveals(game, () => game.screens.includes('PropModule'));
  const { list } = game.data.PropModule as { list: { itemId: number }[] };
  expect(list.map(({ itemId }) => itemId)).toEqual(expect.arrayContaining(fresh));
});

// With 30 draws counted, the ten-draw button is dead but a single draw still goes through. After
// it the pool's own button disappears when the player comes back.
test('the novice pool ends after its last draw', async () => {
  const game = await atPool(1, player => void (recruitment.of(player).common.total = 30));
  expect(game.find(`${MAIN}.m_tenBtn`).touchable).toBe(false);
  await game.tap('招募一次');
  await goBack(game, RESULT);
  expect(game.find(`${MAIN}.m_xsBtn`).visible).toBe(false);
  expect(game.find(`${MAIN}.m_xkBtn`).touchable).toBe(false);
});

// Two separate things on pool 4: a reward that is claimed by tapping the exchange button, whose
// red dot then goes out, and a draw paid with score. The draw costs 200, so 399 becomes 199, one
// short of another.
test('the exchange reward is claimed once, and score buys a rare hero', async () => {
  const game = await atPool(4, player => {
    recharges.of(player).total = 328;
    hold(player, { [SCORE]: 399 });
  });
  expect(game.find(`${MAIN}.m_exchangeRedDot`).onStage).toBe(true);
  await game.tap(`${MAIN}.m_exchangeBtn`);
  await game.shown('PropModule');
  expect(RecruitLogic.instance.recruitScore[4]).toBe(14);
  await game.arrive();

  await game.open('RecruitMainModule', { type: 4 });
  expect(game.find(`${MAIN}.m_exchangeRedDot`).onStage).toBe(false);
  await game.tap('缘分招募');
  await game.tap('RecruitIntegrateModule.m_recruitBtn');
  expect(await turnAll(game)).toHaveLength(1);
  expect(game.texts(RESULT)).toEqual(expect.arrayContaining(['199', '/200']));
});

// The cards are left face down, yet the other player must hear of each marquee hero. Asking for
// the same heroes again must add neither a marquee nor a chat line.
test('a marquee hero left unturned is announced to others, once', async () => {
  const game = await atPool(4, player => hold(player, { [FAMOUSXIA_POST]: 50 }));
  const other = await game.join('other');
  const systemLines = () =>
    other.ask(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO, {}).chatInfos.filter(line => line.systemInfo).length;
  // The channel may hold lines already, so only the difference counts.
  const linesBefore = systemLines();
  const announced = () => other.got(PacketID.WS_MSG_CHAT_MARQUEE);
  const isMarquee = (roleId: number) => mrecruitConst.MARQUEE_POSITION[tables.row('role', 'RoleID', roleId).Position];
  await game.tap('招募十次');
  await game.tap('直接招募');
  await game.shown(RESULT);
  const roleCfgId = result(game)
    .data.roleList.map(hero => hero.roleId)
    .filter(isMarquee);
  await goBack(game, RESULT);
  // Without a marquee hero in the draw, the comparisons below would hold with 0 on both sides.
  expect(roleCfgId).not.toEqual([]);
  expect(announced()).toHaveLength(roleCfgId.length);
  mrecruitProto.sendRecruitMarqueeReq({ roleCfgId });
  await game.run(0.5);
  expect(announced()).toHaveLength(roleCfgId.length);
  expect(systemLines()).toBe(linesBefore + roleCfgId.length);
});

// The player starts with enough score but too little recharged, so the red dot is off. The paid
// orders lift the total over the threshold and bring the privilege, and the price of ten falls
// from 1000 to 900. Having no tickets makes the draw cost ingots.
test('paid orders open score draws, and the privilege takes a tenth off ten draws', async () => {
  const game = await atPool(2, player => {
    recharges.of(player).total = 97;
    hold(player, { [SCORE]: 100, [TICKET]: 0, [INGOT]: 5000 });
  });
  const shown = () => [game.find(`${MAIN}.m_integrateRedDot`).onStage, ...game.texts(`${MAIN}.m_tenMaxLabel`)];
  expect(shown()).toEqual([false, '/1000']);
  gmProto.GMReq('goldPay', '6031', '4');
  await game.run(1);
  expect(shown()).toEqual([true, '/900']);
  await game.arrive();
  await game.open('RecruitMainModule', { type: 2 });
  // The order also raised the VIP level, which points out the prayer pool once.
  await game.shown('GuideMainModule');
  // Follows the guide to the pool it points at, then returns to pool 2, whose price is under test.
  await game.tap(`${MAIN}.m_jhlBtn`);
  await game.tap(`${MAIN}.m_xkBtn`);
  // Read only now, since the orders may have changed the ingots too.
  const ingots = game.player.count(INGOT);
  await game.tap('招募十次');
  expect(game.player.count(INGOT)).toBe(ingots - 900);
});

// The line is cut 0.3 into the turning of the cards. The ten tickets stay spent, the client's bag
// agrees with that after the reconnect, and nothing left over from the old draw may block the next
// one, which uses the last ten.
test('a line cut in the middle of a draw loses nothing, and the next draw works', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 20 }));
  await game.tap('招募十次');
  await game.tap('全部翻开', 0.3);
  await game.reconnect();
  await game.arrive();
  expect(BagLogic.instance.getItemNumById(TICKET)).toBe(10);
  await game.open('RecruitMainModule', { type: 2 });
  await game.tap('招募十次');
  await turnAll(game);
  expect(game.player.count(TICKET)).toBe(0);
});

// Every guide but one is marked as done, so that no other can step in. The test hands out no
// tickets, so the draw has to be paid from what the newcomer comes by in the game.
test('the guide leads a newcomer to a first draw that they can pay', async () => {
  const RECRUIT_GUIDE = 10;
  const game = await PlayedGame.guided(player => {
    passPrologue(player);
    setRoadNode(player, 3);
    guides.of(player).done = tables
      .rows('functionguide')
      .flatMap(({ GuideID }) => (GuideID === RECRUIT_GUIDE ? [] : GuideID));
  });
  await game.shown('GuideMainModule');
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnRecruit');
  await game.tap('招募一次');
  await turnAll(game);
  expect(guides.of(game.player).done).toContain(RECRUIT_GUIDE);
});

// Follows one draw through the marquee, the share button and the chat. The shared message must
// open the same heroes in the same order, together with the draw's oValue.
test('rare heroes run as a marquee, and each ten-draw can be shared once and opened from the chat', async () => {
  const game = await atPool(4, player => hold(player, { [FAMOUSXIA_POST]: 50 }));
  const talk = () => ChatLogic.instance.getTotalMsg(ChatChannel.Local);
  const before = talk().length;
  await game.tap('招募十次');
  await game.tap('直接招募');
  await turnAll(game);
  await game.until('the marquee', () => game.texts('MarqueeModule').join().includes(`敲开了${game.player.name}的门`));
  expect(ChatLogic.instance.getTotalMsg(ChatChannel.System).at(-1)!.systemInfo!.msgParams).toContain(game.player.name);
  await game.tap(`${RESULT}.m_sendChatBtn`);
  const { roleList, oValue } = result(game).data;
  // Looking at a hero again and returning rebuilds the buttons' state; the share button must not
  // come back with it.
  await game.tap(`${RESULT}.m_ten0`);
  await watchReveals(game, () => !game.screens.includes(REVEAL));
  expect(game.find(`${RESULT}.m_sendChatBtn`).onStage).toBe(false);
  const { msg, shareInfoList } = talk().at(-1)!.chatInfo!;
  // Sends the same share past the missing button. The server has to turn it down, and the channel
  // grows by one message in all.
  mchatProto.publishChatReq(ChatChannel.Local, msg, shareInfoList);
  await toasted(game, '这次招募没法分享');
  expect(talk()).toHaveLength(before + 1);

  await game.tap(((mmodule.getManager().getModule(RESULT) as CompUIBase).compChatBtn as CompBtnChatItemGui).m_btn);
  await game.shown('ChatFullUIModule');
  const row = game.find<UiList>('ChatFullUIModule.m_localListMsg').children.at(-1) as ChatMessageItemRGui;
  const link = row.m_lblContent.m_content.rectTo(null);
  // The link is at the end of the message, so the tap lands 16 above the lower edge of the text, a
  // little in from the left.
  tapAt({ x: link.x + 30, y: link.y + row.m_lblContent.m_content.textHeight - 16 });
  await game.shown('ShareRecruitResultModule');
  expect(game.data.ShareRecruitResultModule).toMatchObject({ roleList: roleList.map(hero => hero.roleId), oValue });
});

// The share button is tapped while the second ten is still under way. Nothing may be sent then,
// neither for the old draw nor for the coming one; once the new cards are turned, one tap shares
// once.
test('on a slow line a draw cannot be shared before it is on show', async () => {
  const game = await atPool(2, player => hold(player, { [TICKET]: 20 }));
  const shares = () =>
    ChatLogic.instance.getTotalMsg(ChatChannel.Local).filter(({ chatInfo }) => chatInfo?.msg.includes('请来十位'));
  await game.tap('招募十次');
  await turnAll(game);
  const first = result(game);
  game.server.trouble.late = 2.5;
  await game.tap(`${RESULT}.m_tenBtn`, 0);
  await game.tap(`${RESULT}.m_sendChatBtn`, 0);
  await game.until('the second ten', () => result(game) !== first);
  await turnAll(game);
  expect(shares()).toHaveLength(0);
  await game.tap(`${RESULT}.m_sendChatBtn`, 3);
  expect(shares()).toHaveLength(1);
});

test('who may not chat yet is told so, and not that the draw was shared', async () => {
  const game = await PlayedGame.as('newcomer');
  // Ten known heroes without a mark, so no reveal gets in the way. The screen is opened with this
  // data directly, and no draw takes place.
  const roleList = Array.from({ length: 10 }, () => ({ roleId: 1020101, isNew: 0, showMark: 0, disItems: [] }));
  await game.open('RecruitResultModule', { type: 2, data: { roleList, oValue: 10 }, itemArray: [] });
  await turnAll(game);
  await game.tap(`${RESULT}.m_sendChatBtn`);
  await toasted(game, '声望等级达到8级可以在世界说话');
  expect(game.sent).not.toContain(PacketID.WS_MSG_CHAT_PUBLISH);
});

test('the server refuses what no screen would send, and charges nothing', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const empty = [0, 0, 0, 0];
  const wishes = (justRoles: number[]) => ({ justRoles, villainRoles: empty, neutralRoles: empty });
  // Kept as functions so that each request runs inside expect, where its refusal can be caught.
  // The first wish list, for example, names the same hero twice.
  const asks = [
    () => other.ask(DRAW, { type: 2, num: 5, camp: 0 }),
    () => other.ask(DRAW, { type: 3, num: 1, camp: 0 }),
    () => other.ask(DRAW, { type: 1, num: 1, camp: 0 }),
    () => other.ask(DRAW, { type: 4, num: 1, camp: 2 }),
    () => other.ask(PacketID.WS_MSG_RECRUIT_JHL, { roleId: 1020103, num: 1, moneyType: 2 }),
    () => other.ask(PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE, wishes([1020101, 1020101, 0, 0])),
    () => other.ask(PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE, wishes([1020501, 0, 0, 0])),
    () => other.ask(PacketID.WS_MSG_RECRUIT_REQ_EXCHANGE_REWARD, { type: 2 }),
    () => other.ask(PacketID.WS_MSG_RECRUIT_REQ_SCORE_RECRUIT, { type: 3 }),
  ];
  const holdings = () => [INGOT, TICKET, FAMOUSXIA_POST, SCORE].map(id => other.player.count(id));
  const before = holdings();
  for (const ask of asks) expect(ask).toThrow();
  // One comparison after all the refusals is enough: any charge along the way would still show
  // here.
  expect(holdings()).toEqual(before);
});

// 300 tickets pay for 30 tens, asked of the server directly to save the time of the screens. Each
// ten by itself must hold a marked hero.
test('no ten draws in a row go without a rare hero', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  hold(other.player, { [TICKET]: 300 });
  for (let i = 0; i < 30; i++) {
    const { roleList } = other.ask(DRAW, { type: 2, num: 10, camp: 0 });
    expect(roleList.some(hero => hero.showMark)).toBe(true);
  }
});

test.each([1, 2, 4])('the help of pool %i shows the chances that the server draws by', async type => {
  await PlayedGame.as('veteran');
  const shown = tables.where('summon_show', 'SummonType', type);
  // Equal lengths rule out heroes who are shown but cannot be drawn; the loop then finds a row for
  // each one who can.
  expect(shown).toHaveLength(chancesOf(type).length);
  for (const { entry, chance } of chancesOf(type)) {
    const row = shown.find(({ Reward }) => Reward[0] === heroItem(entry.RoleID).itemId)!;
    // The table counts in parts of 10,000: a chance of 0.0125 must be shown as 125, give or take
    // less than one for rounding.
    expect(Math.abs(row.probability - chance * 10_000)).toBeLessThan(1);
  }
});
