/*
 * Plays the prayer and famous-knight pages through taps, with the server's state within reach of
 * the test. A callback prepares the player before the page opens, server.trouble.late delays the
 * answers, and the checks compare what the screens show with what the server holds. Two tests feed
 * prayer answers straight into mrecruitProto, which allows results that overlap or are cut short.
 */
import { expect, test } from 'vitest';
import { heroItem } from '#server/base/heroes';
import { passPrologue, setRoadNode } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import { tables } from '#server/core/Tables';
import { wishableHeroes } from '#server/features/recruit/pools';
import { recruitment } from '#server/features/recruit/recruit';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mrecruitProto } from '#src/game/features/recruit/RecruitProto';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { PlayedGame } from '#test/playedGame';
import { atPool, goBack, hold, toasted, watchReveals } from '#test/recruiting';

const { XIAKE_POST: TICKET, JIANGHU_ORDER, FAMOUSXIA_POST } = ITEM_ID;
/**
 * In seconds, the unit that game.skip takes.
 */
const DAY = 24 * 3600;
const [MAIN, RESULT, REVEAL, WISH] = [
  'RecruitMainModule',
  'RecruitResultModule',
  'RecruitRoleModule',
  'RecruitWishModule',
];
const DRAW = PacketID.WS_MSG_RECRUIT_ROLE;

test('a prayer needs a target of an allowed camp, and shows its goods even if the player leaves the page', async () => {
  const game = await atPool(3, player => {
    // This target belongs to the camp barred to the player, so it counts as no target: the first
    // tap asks for a choice instead of praying.
    recruitment.of(player).target = 1020501;
    // Eleven orders pay for one prayer of ten and one single prayer, which is why the count at the
    // end must be 0.
    hold(player, { [JIANGHU_ORDER]: 11 });
  });
  await game.tap('祈愿十次');
  expect(game.toasts).toContain('先选一位想见的侠客');
  await game.tap(`${MAIN}.m_propRecruitView.m_addBtn`);
  expect(game.texts('RecruitPropModule.m_addBtn')).toEqual(['选一位想见的人']);
  // An entry of the barred camp: the tap is met with a refusal, and the choice that is saved below
  // is another one.
  await game.tap('RecruitPropModule.m_headView.m_listHead.13');
  await toasted(game, '掌柜身在正道，名侠招募和祈愿请不动邪道侠客');
  await game.tap('RecruitPropModule.m_headView.m_listHead.1');
  await game.tap('保存');
  expect(recruitment.of(game.player).target).toBe(1020201);

  await game.tap('祈愿十次');
  // The goods must not appear ahead of the heroes; they are looked for only once the reveals have
  // been watched.
  expect(game.screens).not.toContain('PropModule');
  await watchReveals(game, () => game.screens.includes('PropModule'));
  await game.arrive();
  await game.open('RecruitMainModule', { type: 3 });
  // The short pause leaves the prayer page by the next tap while the draw is still under way. The
  // goods have to turn up regardless.
  await game.tap('祈愿一次', 0.2);
  await game.tap(`${MAIN}.m_xkBtn`);
  await watchReveals(game, () => game.screens.includes('PropModule'));
  expect(game.player.count(JIANGHU_ORDER)).toBe(0);
});

test.each([0, 2.5])('the top bar tells what prayers bring when they are shown, %f s late', async late => {
  const game = await atPool(3, player => {
    recruitment.of(player).target = 1020201;
    setAmount(player, ITEM_ID.SILVER, 1000);
    hold(player, { [JIANGHU_ORDER]: 10 });
  });
  const { m_gold, m_vit } = (mmodule.getManager().getModule(MAIN) as CompFullUIBase).compTop!.m_topBg;
  // Number needs a title of plain digits; an amount written in any other way would become NaN and
  // fail the comparison.
  const shown = () => [m_gold, m_vit].map(({ title }) => Number(title));
  const held = () => [ITEM_ID.SILVER, ITEM_ID.COIN_XM].map(id => game.player.count(id));
  const before = held();
  game.server.trouble.late = late;
  // Waiting one second beyond the delay lets the answer arrive while its result is not on screen
  // yet.
  await game.tap('祈愿十次', late + 1);
  // The server has already paid out, yet the bar still has the old amounts. Both checks are
  // needed: without the first, an unchanged bar could simply mean that nothing had been won.
  expect(held().every((amount, i) => amount > before[i]!)).toBe(true);
  expect(shown()).toEqual(before);
  await game.until('the result', () => [REVEAL, 'PropModule'].some(screen => game.screens.includes(screen)));
  expect(shown()).toEqual(held());
});

test('on a slow line the first answer does not undo a second choice of whom to pray for', async () => {
  const game = await atPool(3);
  const choose = async (index: number) => {
    await game.tap(`${MAIN}.m_propRecruitView.m_bigItem`);
    await game.tap(`RecruitPropModule.m_headView.m_listHead.${index}`, 0.1);
    await game.tap('保存', 0.1);
    // Read well before the answer is due, so this is the choice as the client holds it on its own,
    // ahead of the server's word.
    return RecruitLogic.instance.jhlRoleId;
  };
  // Longer than both choices take, so the second is saved while the first is still unanswered.
  game.server.trouble.late = 2.5;
  const first = await choose(1);
  const second = await choose(2);
  expect(second).not.toBe(first);
  // Five seconds in steps of half a second span both answers. A single check at the end would miss
  // a target that jumped back to the first choice and was then put right by the second answer.
  for (let i = 0; i < 10; i++) {
    await game.run(0.5);
    expect(RecruitLogic.instance.jhlRoleId).toBe(second);
  }
});

test('the VIP level that promises prayers also opens them', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    const { JHL } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
    // Looks up the privilege and then the first VIP row that includes it, so the recharge follows
    // the tables instead of a fixed sum. It is VIP level, not player level, that has to open the
    // page here.
    const { PrivilegeID } = tables.rows('vip_privilege').find(row => row.FunctionID === JHL)!;
    const { LevelMoney: yuan } = tables.rows('vip_upgrade').find(row => row.PrivilegeID.includes(PrivilegeID))!;
    passPrologue(player);
    setRoadNode(player, 3);
    player.did('recharged', { yuan });
  });
  await game.open(MAIN);
  expect(game.texts('GuideMainModule')).toContain('许愿树开了，想见谁就写谁。');
  await game.tap(`${MAIN}.m_jhlBtn`);
  expect(game.find(`${MAIN}.m_propRecruitView`).visible).toBe(true);
});

test('prayers ask before they go over from tickets to ingots', async () => {
  const game = await atPool(3, player => {
    recruitment.of(player).target = 1020201;
    // One order pays for the first prayer only. For the second, 0 orders are fewer than the 1
    // needed, so the price moves on to ingots.
    hold(player, { [JIANGHU_ORDER]: 1, [ITEM_ID.INGOT]: 1000 });
  });
  await game.tap('祈愿一次');
  await watchReveals(game, () => game.screens.includes('PropModule'));
  await game.dismiss('PropModule');
  await game.tap('祈愿一次');
  await game.shown('AlertPropCostModule');
  // Still the full 1000: the question is on screen and nothing has been spent before it is
  // answered.
  expect(game.player.count(ITEM_ID.INGOT)).toBe(1000);
});

test('a prayer that is answered during the reveals of another takes nothing from it', async () => {
  const game = await atPool(3);
  // Calls the reply handler directly, past the buttons that ignore taps while a draw is pending;
  // this is how two results come to overlap.
  const answer = (roleIds: number[], itemId: number) => {
    const roleList = roleIds.map(roleId => ({ roleId, isNew: 1, showMark: 1, disItems: [] }));
    mrecruitProto.onsendRecruitJHLResp({ roleList, items: [{ itemId, num: 1 }] });
  };
  answer([1020101, 1020102], TICKET);
  await game.shown(REVEAL);
  answer([1020103], JIANGHU_ORDER);
  await game.run(4); // the second answer has had its animation
  // The second answer lines up behind the first: three reveals in order of arrival, then a single
  // list with the goods of both.
  expect(await watchReveals(game, () => game.screens.includes('PropModule'))).toEqual([1020101, 1020102, 1020103]);
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: TICKET }, { itemId: JIANGHU_ORDER }] });
});

test('what a prayer has still to reveal when the line is lost is told in one list', async () => {
  const game = await atPool(3);
  const roleList = [1020101, 1020102].map(roleId => ({ roleId, isNew: 1, showMark: 1, disItems: [] }));
  mrecruitProto.onsendRecruitJHLResp({ roleList, items: [{ itemId: TICKET, num: 1 }] });
  await game.shown(REVEAL);
  await game.reconnect();
  // The first hero is already on screen and is not told again. The second, not yet revealed,
  // appears as an item ahead of the ticket, in the same order that showIfLeft uses.
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: heroItem(1020102).itemId }, { itemId: TICKET }] });
});

test('an evil player is sent to the empty wish list, fills a slot, and is reminded of the rest once', async () => {
  const game = await atPool(4, player => {
    // A negative moral makes the player evil, so the player's own wish list is the one at index 2.
    setAmount(player, ITEM_ID.MORAL, -1);
    hold(player, { [FAMOUSXIA_POST]: 2 });
  });
  const own = recruitment.of(game.player);
  // A copy, so that a change made in place to the server's list would show up in the comparison
  // below.
  const justice = [...own.wishes[1]!];
  await game.tap('招募一次');
  await game.tap('去写心愿');
  expect(game.texts(`${WISH}.m_richLeftDay`).join()).toMatch(/^0[67]天\d\d小时后重写/);
  await game.tap(`${WISH}.m_filterHead.m_listHead.1`);
  // The wish goes into the first empty slot of list 2, while list 1 stays as it was.
  expect(own.wishes).toMatchObject({ 1: justice, 2: [wishableHeroes(2)[1], 0, 0, 0] });
  expect(game.toasts.at(-1)).toMatch(/已写入心愿单/);
  await goBack(game, WISH);

  await game.tap('招募一次');
  await game.tap('直接招募');
  await game.shown(RESULT);
  await goBack(game, RESULT);
  await game.arrive();
  await game.open('RecruitMainModule', { type: 4 });
  // Three slots are still empty, but the reminder has been given, so this tap draws at once. Two
  // posts less two draws leave 0.
  await game.tap('招募一次');
  expect(game.player.count(FAMOUSXIA_POST)).toBe(0);
});

test('the reminder comes before the draw, also while the game tells of finished tasks', async () => {
  const game = await atPool(4);
  const tips = ['一', '二', '三'].map(taskDesc => ({ taskType: 1, taskDesc }));
  game.player.push(PacketID.WS_MSG_TASK_TIPS, { tips });
  await game.until('the first strip', () => game.wanted.includes('TaskTipsModule'));
  await game.tap('招募一次');
  // The reminder is the topmost screen and no draw request has gone out, although task tips were
  // being shown when the button was tapped.
  expect([game.screens.at(-1), game.sent.includes(DRAW)]).toEqual(['AlertModule', false]);
});

test('on a slow line a wish waits for the one before, and is not told that its place is taken', async () => {
  const game = await atPool(4, player => {
    Object.assign(recruitment.of(player), { wishes: { 1: [0, 0, 0, 0], 3: [0, 0, 0, 0] }, realized: [] });
  });
  game.server.trouble.late = 2.5;
  await game.tap('心愿单');
  // Row 2 is tapped right after row 1, with the first wish unanswered, and once more 4 seconds
  // later. Three taps must end in two wishes and two notices of success, with no refusal among
  // them.
  for (const [row, pause] of [
    [1, 0],
    [2, 4],
    [2, 4],
  ] as const)
    await game.tap(`${WISH}.m_filterHead.m_listHead.${row}`, pause);
  expect(game.toasts).toEqual([expect.stringContaining('已写入'), expect.stringContaining('已写入')]);
  expect(recruitment.of(game.player).wishes[1]!.filter(Boolean)).toHaveLength(2);
});

test('on a slow line each wish that is crossed out stays out', async () => {
  const game = await atPool(4, player => {
    Object.assign(recruitment.of(player), { wishes: { 1: wishableHeroes(1).slice(0, 4) }, realized: [] });
  });
  game.server.trouble.late = 1.2;
  await game.tap('心愿单');
  await game.run(3);
  // Each removal sends whole lists, so one built on a stale copy, or an old answer applied late,
  // would bring back a hero already crossed out.
  for (const slot of [0, 1, 2, 3]) await game.tap(`${WISH}.m_listWish1.m_list.${slot}.m_headCell.m_removeFlag`);
  await game.run(3);
  expect(recruitment.of(game.player).wishes[1]).toEqual([0, 0, 0, 0]);
});

test('with both lists full, a tap on a listed hero takes out that hero and no neutral one', async () => {
  const full = (camp: number) => wishableHeroes(camp).slice(0, 4);
  const game = await atPool(4, player =>
    Object.assign(recruitment.of(player), { wishes: { 1: full(1), 3: full(3) }, realized: [] }),
  );
  await game.tap('心愿单');
  await game.tap(`${WISH}.m_filterHead.m_listHead.5`);
  expect(game.toasts.at(-1)).toBe('心愿单写满了，先划掉一位');
  await game.tap(`${WISH}.m_filterHead.m_listHead.2`);
  // Row 2 is the hero in slot 2 of the first list. Its slot turns to 0 and the others do not move
  // up; the neutral list must stay untouched.
  expect(recruitment.of(game.player).wishes).toMatchObject({ 1: full(1).with(2, 0), 3: full(3) });
  // The second list on the screen shows the neutral wishes, which the server keeps at index 3.
  await game.tap(`${WISH}.m_listWish2.m_list.0.m_headCell.m_removeFlag`);
  expect(recruitment.of(game.player).wishes[3]).toEqual(full(3).with(0, 0));
});

test('a new week empties the wish lists also on the screens that are open', async () => {
  const game = await atPool(4);
  const filled = () => game.texts(`${MAIN}.m_xinyuanNum`);
  // Two wishes out of 8 places, four in the player's own list and four in the neutral one.
  expect(filled()).toEqual(['2/8']);
  await game.skip(7 * DAY);
  expect(filled()).toEqual(['0/8']);
  await game.tap('心愿单');
  await game.skip(7 * DAY);
  // With the wish screen open across the reset, the countdown has to start again at six or seven
  // days.
  expect(game.texts(`${WISH}.m_richLeftDay`).join()).toMatch(/^0[67]天\d\d小时后重写/);
});
