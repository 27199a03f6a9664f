/*
 * Plays the bounty board, from sending heroes out to claiming, refreshing, lending and leaving the
 * guild. A test first lays out the server's state, often with `withTasks`, then taps through the
 * screens and compares the client's `picture()` and `tasks()` with the server's records. List 1
 * holds the personal bounties, list 2 those of the guild. Several tests set `server.trouble.late`,
 * so that taps fall while an answer is still on its way; it is set after the board has loaded, as
 * the rows must be there to be tapped.
 */
import { expect, test } from 'vitest';
import { allGuilds, guildOf, joinGuild, leaveGuild, setPost } from '#server/base/guilds';
import { heroesOf, setStage } from '#server/base/heroes';
import { dayStart } from '#server/core/calendar';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { addTask, bounties } from '#server/features/junto/bounties';
import { borrow, freeHelper } from '#server/features/junto/lending';
import { coffersRow, recordOf } from '#server/features/junto/records';
import { mailbox } from '#server/features/mail';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { JuntoOfferLogic } from '#src/game/features/junto/JuntoOfferLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { PacketID as P } from '#src/game/net/PacketID';
import type { OfferRewardHeadItemGui, OfferRewardMainUIGui } from '#src/gen/gui/Junto';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

const HOUR = 3600;
const BOARD = 'JuntoOfferRewardModule';
const DISPATCH = 'OfferRewardAssistModule';
const LENDING = 'OfferRewardAssistDetailModule';
/**
 * Both helpers read the client's present state at each call. They need a board that has already
 * arrived; before that the `!` hides an undefined value.
 */
const picture = () => JuntoLogic.instance.bounties.getAllOfferRewardInfo()!;
const tasks = (type: number) => JuntoLogic.instance.bounties.getOfferRewardInfo(type)!.taskInfos;

/** Today's boards hold these and nothing else. */
const withTasks =
  (...taskIds: number[]) =>
  (player: Player) => {
    // The board is marked as today's and as having its guild tasks, so the server has no cause to
    // fill it up itself. The list is emptied before the wanted tasks go in.
    Object.assign(bounties.of(player), { day: dayStart(player.game.clock.now()), hasGuildTasks: true, tasks: [] });
    for (const id of taskIds) addTask(player, id);
  };

async function takeReward(game: PlayedGame, list: string): Promise<void> {
  // Claims by the first row, so a finished bounty has to stand there. The window is closed again
  // because it would cover the following taps.
  await game.tap(`${BOARD}.${list}.0.m_completeBtn`);
  await game.shown('PropModule');
  mmodule.hideModule('PropModule');
  await game.run(0.5);
}

test('bounties are sent off, claimed together, and raise the board', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1101, 1301, 1304));
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btOfferReward');
  await game.tap(`${BOARD}.m_mlistPersonal.0.m_btnOneKeyHelp`);
  // Again row 0, but another bounty: the one just sent off has moved down. This time the party is
  // chosen by hand, and setting out with empty places must be refused.
  await game.tap(`${BOARD}.m_mlistPersonal.0.m_assistBtn`);
  await game.tap('出发');
  await game.until('the refusal', () => game.toasts.includes('人还没凑齐'));
  await game.tap('一键挑人');
  await game.tap('出发');
  expect(game.screens).not.toContain(DISPATCH);
  expect(
    tasks(1)
      .map(({ taskId, status }) => [taskId, status])
      .join(' '),
  ).toBe('1101,0 1304,1 1301,1');
  // The set counts distinct heroes, so one sent with both parties would make it smaller than five.
  expect(new Set(picture().roleDispatchs.map(({ roleUId }) => roleUId)).size).toBe(5);

  await game.reconnect();
  await game.open(BOARD);
  await game.skip(5 * HOUR);
  await game.tap('个人悬赏');
  await takeReward(game, 'm_mlistPersonal');
  // One tap claimed both finished bounties, which leaves the untouched one and brings all heroes
  // home.
  expect([tasks(1).length, picture().roleDispatchs]).toEqual([1, []]);

  expect(JuntoLogic.instance.checkOfferSelfLevelUp()).toBe(true);
  await game.tap(`${BOARD}.m_btnLevel`);
  // This tap raises the board. The window then shows what the next level asks for, with none of 14
  // done yet, and so the second tap has to be refused.
  await game.tap('升级');
  expect(game.texts('OfferRewardTipModule')).toContain('办妥3星及以上的悬赏 0/14');
  await game.tap('升级');
  await game.until('the refusal', () => game.toasts.includes('办妥的悬赏还不够'));
});

test('a gift adds a task at once, and a refresh asks before it throws a good one away', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1101));
  await game.open(BOARD);
  await game.tap(`${BOARD}.m_privilegeItem2.m_payBtn`);
  await game.shown('PropModule');
  mmodule.hideModule('PropModule');
  // `taskUId` names the single bounty on the board, `taskId` only its kind. The ids here can thus
  // show whether a bounty was really replaced, even by one of the same kind.
  const ids = () => tasks(1).map(({ taskUId }) => taskUId);
  // Read after the gift was bought, so that only the refresh counts in the comparison of ingots.
  const [before, ingots] = [ids(), game.player.count(ITEM_ID.INGOT)];
  await game.tap('换一批');
  await game.tap('留着');
  expect(ids()).toEqual(before);
  await game.tap('换一批');
  await game.tap('OfferRewardRefreshTipModule.m_compBtn');
  expect(ids().filter(id => before.includes(id))).toEqual([]);
  expect([tasks(1).map(({ refreshType }) => refreshType), ingots - game.player.count(ITEM_ID.INGOT)]).toEqual([
    [1, 0],
    20,
  ]);

  // The day set by `withTasks` is over by then, and the server fills both boards itself.
  await game.skip(24 * HOUR);
  await game.reconnect();
  expect([tasks(1).length, tasks(2).length]).toEqual([6, 4]);
});

test('a paid refresh brings none of the bounties that it replaces', async () => {
  const replaced = [1101, 1102, 1103, 1104, 1201];
  const game = await PlayedGame.as('veteran', withTasks(...replaced));
  await game.open(BOARD);
  await game.tap('换一批');
  const taskIds = tasks(1).map(({ taskId }) => taskId);
  // Five different kinds have come for the five that went, so no kind appears twice among the new
  // ones either.
  expect(new Set(taskIds).size).toBe(replaced.length);
  expect(taskIds.filter(id => replaced.includes(id))).toEqual([]);
});

test('a second tap on the refresh pays nothing when only the question of the opening board has its answer', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1101, 1102));
  await game.open(BOARD);
  await game.run(1);
  mmodule.hideModule(BOARD);
  await game.run(1);
  const ingots = game.player.count(ITEM_ID.INGOT);
  // The line turns slow only after the board was opened once. The client thus has rows to show at
  // the second opening, and its question for the board is still unanswered when the refresh is
  // tapped.
  game.server.trouble.late = 1;
  await game.open(BOARD);
  await game.tap('换一批', 0.7);
  // The answer to the opening may arrive around now, but must not be taken for that to the
  // refresh: as long as the latter is due, another tap costs nothing.
  await game.tap('换一批');
  expect(ingots - game.player.count(ITEM_ID.INGOT)).toBe(20);
  await game.run(1);
  // With the refresh answered the button works again, and a second 20 ingots are paid.
  await game.tap('换一批');
  expect(ingots - game.player.count(ITEM_ID.INGOT)).toBe(40);
});

test('on a slow line nobody is sent on two bounties, and a late answer leaves the next party alone', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1101, 1301, 1304));
  await game.open(BOARD);
  await game.run(1);
  game.server.trouble.late = 2.5;
  // Neither answer is back during these taps, so the rows keep their places. The second party must
  // already leave out the heroes of the first, though the server has confirmed nothing.
  for (const i of [0, 1]) await game.tap(`${BOARD}.m_mlistPersonal.${i}.m_btnOneKeyHelp`);
  await game.tap(`${BOARD}.m_mlistPersonal.2.m_assistBtn`);
  await game.run(3);
  expect(tasks(1).filter(({ status }) => status)).toHaveLength(2);
  // The window belongs to the third bounty. Answers for the other two must not close it.
  expect(game.screens).toContain(DISPATCH);
});

test('taps that go on send nobody on the bounty that moves up under the finger', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1101, 1301, 1304));
  await game.open(BOARD);
  await game.run(1);
  // A fixed point on the screen, taken once. Looking the button up for each tap would follow the
  // row instead of staying where the finger is.
  const spot = middleOf(game.find(`${BOARD}.m_mlistPersonal.0.m_btnOneKeyHelp`));
  game.server.trouble.late = 0.3;
  // Eight taps in two seconds, with answers 0.3 s late: the list changes between them, and the
  // next bounty slides under the same point.
  for (let taps = 0; taps < 8; taps++) {
    tapAt(spot);
    await game.run(0.25);
  }
  expect(tasks(1).filter(({ status }) => status)).toHaveLength(1);
});

test('a guild bounty takes a hero that another player has lent', async () => {
  const game = await PlayedGame.as('veteran', withTasks(2201, 2202));
  const other = await game.join('other');
  const { roleUId } = heroesOf(other.player)[0]!;
  // In this packet type 0 lends heroes and type 1 calls them back.
  other.ask(P.WS_MSG_OFFER_REWARD_ASSIST, { type: 0, roleUIds: [roleUId] });
  await game.open(BOARD, { offerType: 2 });
  await game.tap(`${BOARD}.m_mlistJunto.0.m_assistBtn`);
  await game.tap('一键挑人');
  await game.tap(`${DISPATCH}.m_headList.1`);
  // The window lists heroes in the order of this method, so the index found here is the row to
  // tap.
  const place = JuntoOfferLogic.instance
    .getRoleListByTaskId(2201, true, true)
    .findIndex(one => one.roleUId === roleUId);
  await game.tap(`${DISPATCH}.m_headView.m_listHead.${place}`);
  await game.tap('出发');
  expect(other.ask(P.WS_MSG_OFFER_REWARD_INFO).myRoleInfos).toMatchObject([{ helpPlayerName: game.player.name }]);
  // The bounty sent off has moved to the second row, and the lent hero is bound until it is
  // completed.
  expect(picture().gangRoleInfos.find(one => one.roleUId === roleUId)?.helpTime).toBe(tasks(2)[1]!.completionTime);

  const free = JuntoOfferLogic.instance.getOfferOneKeyRole(2202)[0]!.roleUId;
  // Each case goes to the server directly, past the choice on screen: a lent hero already taken,
  // no lent hero at all, an own hero passed off as lent, and an own hero who is still out. The
  // last case also names the taken hero, yet the refusal must be about the own one.
  for (const [own, help, refusal] of [
    [[free], [roleUId], '这位侠客刚被别人请走'],
    [[free], [], '得借一位同帮的侠客'],
    [[free], [free], '这位侠客不外借'],
    [[picture().roleDispatchs[0]!.roleUId], [roleUId], '有人还在外头办事'],
  ] as [string[], string[], string][]) {
    mjuntoProto.toReceiveOfferTaskReq(2, tasks(2)[0]!.taskUId, own, help);
    await game.run(2);
    expect(game.toasts.at(-1)).toBe(refusal);
  }

  const record = recordOf(game.server, guildOf(game.player)!);
  const [fund, points] = [record.fund, game.player.count(ITEM_ID.JUNTO_DONATE)];
  const recall = () => other.ask(P.WS_MSG_OFFER_REWARD_ASSIST, { type: 1, roleUIds: [roleUId] });
  await game.skip(HOUR);
  expect(recall).toThrow('正在给人搭手');
  // The coffers have grown after one hour, while the bounty is still running and nothing was
  // claimed.
  expect(record.fund).toBeGreaterThan(fund);
  await game.skip(3 * HOUR);
  await game.tap('帮派悬赏');
  await takeReward(game, 'm_mlistJunto');
  expect(game.player.count(ITEM_ID.JUNTO_DONATE) - points).toBe(80);
  // Now the call must go through; a refusal would throw and end the test.
  recall();
  await game.run(0.5);
  expect(picture().gangRoleInfos.map(one => one.roleUId)).not.toContain(roleUId);
});

test("the guild's board stands as soon as another member has built it", async () => {
  const game = await PlayedGame.as('veteran', player => {
    const record = recordOf(player.game, guildOf(player)!);
    delete record.buildings[BUILD_ID.OFFER];
    // Plenty of funds, so that building does not fail for want of them.
    record.fund = 1e6;
  });
  const leader = await game.join('leader');
  setPost(guildOf(game.player)!, leader.player.id, 1);
  await game.open(BOARD, { offerType: 2 });
  const state = () => game.find<OfferRewardMainUIGui>(BOARD).m_boardState.selectedPage;
  const before = state();
  leader.send(P.WS_MSG_JUNTO_UNLOCK_BUILDING, { buildingId: BUILD_ID.OFFER });
  // The board stays open throughout, so the change of page has to come from the server's news and
  // not from opening it again.
  await game.run(0.5);
  expect([before, state()]).toEqual(['unbuilt', 'posted']);
});

test.each([0, 2.5])(
  'what the coffers cannot take stays on the board until the player gives it up, %f s late',
  async late => {
    const game = await PlayedGame.as('veteran', player => {
      withTasks(2202, 2201, 2102)(player);
      // A trip that began at time 0 has long ended, so the bounties can be claimed at once, and
      // with no heroes named nobody has to come home.
      for (const task of bounties.of(player).tasks) task.trip = { start: 0, roleUIds: [] };
    });
    const guild = guildOf(game.player)!;
    const record = recordOf(game.server, guild);
    const most = coffersRow(game.server, guild).CapitalHoldMax;
    // Room for 120. Two of the bounties bring 100 together and are claimed, which leaves 20. The
    // third, 2202, would bring 250, so 230 of it would not fit and it stays on the board.
    record.fund = most - 120;
    await game.reconnect();
    await game.open(BOARD, { offerType: 2 });
    await game.run(1);
    game.server.trouble.late = late;
    const left = () => [tasks(2).map(({ taskId }) => taskId), most - record.fund];
    await takeReward(game, 'm_mlistJunto');
    expect([left(), game.toasts.at(-1)]).toEqual([[[2202], 20], '库房装不下的，先留在榜上']);

    const claim = `${BOARD}.m_mlistJunto.0.m_completeBtn`;
    await game.tap(claim);
    expect(game.texts('AlertModule').join()).toContain('这笔250帮派资金，库房装不下230');
    await game.tap('先留着');
    expect(left()).toEqual([[2202], 20]);
    // The second time the player accepts the loss: 20 go into the coffers, the rest lapses, and
    // the bounty is gone. The five seconds that follow are enough for the late answer too.
    await game.tap(claim);
    await game.tap('照领');
    await game.run(5);
    expect(left()).toEqual([[], 0]);
  },
);

test('of two bounties for which the coffers have no room together, the tapped one is claimed', async () => {
  const game = await PlayedGame.as('veteran', player => {
    withTasks(2202, 2202)(player);
    for (const task of bounties.of(player).tasks) task.trip = { start: 0, roleUIds: [] };
    // Room for 300, while each of the two brings 250: either fits alone, but not both.
    recordOf(player.game, guildOf(player)!).fund = coffersRow(player.game, guildOf(player)!).CapitalHoldMax - 300;
  });
  await game.open(BOARD, { offerType: 2 });
  await game.run(1);
  const [upper] = tasks(2);
  await game.tap(`${BOARD}.m_mlistJunto.1.m_completeBtn`);
  // Both are of the same kind, so only the comparison of the whole entry shows that the upper one
  // was left and the tapped one taken.
  expect(tasks(2)).toEqual([upper]);
});

test('the choice of lent heroes follows who lends and who borrows meanwhile', async () => {
  const game = await PlayedGame.as('veteran', withTasks(2201));
  const [other, third] = [await game.join('other'), await game.join('third')];
  await game.open(BOARD, { offerType: 2 });
  await game.tap(`${BOARD}.m_mlistJunto.0.m_assistBtn`);
  await game.tap(`${DISPATCH}.m_headList.1`);
  const offered = () => game.find<UiList>(`${DISPATCH}.m_headView.m_listHead`).numItems;
  const before = offered();
  const { roleUId } = heroesOf(other.player)[0]!;
  // The window is already open, and its list has to grow by itself when a hero is lent.
  other.ask(P.WS_MSG_OFFER_REWARD_ASSIST, { type: 0, roleUIds: [roleUId] });
  await game.run(0.5);
  expect(offered()).toBe(before + 1);
  const place = JuntoOfferLogic.instance
    .getRoleListByTaskId(2201, true, true)
    .findIndex(one => one.roleUId === roleUId);
  await game.tap(`${DISPATCH}.m_headView.m_listHead.${place}`);
  const chosen = () => game.find<OfferRewardHeadItemGui>(`${DISPATCH}.m_headList.1`).m_status.selectedPage;
  expect(game.texts(`${DISPATCH}.m_headList.1.m_lblHelp`)).toEqual([other.player.name]);
  // The state is read before the hero is borrowed, since `chosen()` tells only the present one.
  const seen = [chosen()];
  // Another borrower takes the hero directly on the server, for one hour; `HOUR` is in seconds,
  // the clock in milliseconds. The place in the party must then be empty again.
  borrow(third.player, freeHelper(third.player, roleUId), game.server.clock.now() + HOUR * 1000);
  await game.run(0.5);
  expect([...seen, chosen()]).toEqual(['yes', 'no']);
});

test('a hero who grows in his detail meets more of the needs', async () => {
  const game = await PlayedGame.as('veteran', withTasks(1401)); // asks for one of stage 40
  // Heroes with a promotion row at stage 30, so that the one picked can be put at that stage.
  const rising = tables.where('role_promote', 'LayerID', 30).map(({ RoleID }) => RoleID);
  const hero = heroesOf(game.player).find(({ roleId }) => rising.includes(roleId))!;
  const tellStage = async (stage: number) => {
    setStage(hero, stage);
    // The stage was changed on the server only. Asking for the detail is what tells the client.
    mknightProto.kinghtDetailReq(hero.roleUId);
    await game.run(0.5);
  };
  await tellStage(30);
  await game.open(BOARD);
  await game.tap(`${BOARD}.m_mlistPersonal.0.m_assistBtn`);
  // Looked up only after stage 30 has reached the client, so that the index fits the list on
  // screen.
  const place = JuntoOfferLogic.instance
    .getRoleListByTaskId(1401, false, true)
    .findIndex(({ roleUId }) => roleUId === hero.roleUId);
  await game.tap(`${DISPATCH}.m_headView.m_listHead.${place}`);
  const met = () => game.texts(`${DISPATCH}.m_mList`).at(-1);
  expect(met()).toBe('0/1');
  await game.hold(`${DISPATCH}.m_headView.m_listHead.${place}`);
  await game.shown('KnightDetailModule');
  await tellStage(40);
  mmodule.hideModule('KnightDetailModule');
  await game.run(0.5);
  // The hero was not chosen anew: the count has to follow his growth while he stays in the party.
  expect(met()).toBe('1/1');
});

test('heroes are lent up to the limit, and leaving the guild brings everybody home', async () => {
  const game = await PlayedGame.as('veteran', withTasks(2101));
  addTask(game.player, 2102).trip = { start: 0, roleUIds: [] };
  await game.open(BOARD, { offerType: 2 });
  await game.tap('个人悬赏', 0); // the next tab comes while these rows fade in
  await game.tap('帮派悬赏');
  await game.tap('一键派人');
  await game.tap('借出侠客');
  await game.tap(`${LENDING}.m_mlist.0.m_addItem`);
  // Three taps for two places; the third must lend nobody.
  for (const i of [0, 1, 2]) await game.tap(`${LENDING}.m_headView.m_listHead.${i}`);
  expect([picture().myRoleInfos.length, JuntoLogic.instance.checkJuntoOfferHelpRedPoint()]).toEqual([2, false]);
  await game.tap(`${LENDING}.m_mlist.0.m_cancelBtn`);
  await game.until('the refusal', () => game.toasts.includes('刚坐下，30分钟后才能叫回'));
  await game.skip(2 * HOUR);
  // As with the bounties, the taps go to one fixed point. The row changes after the first recall,
  // and the taps that follow must not call the second hero back as well.
  const recall = middleOf(game.find(`${LENDING}.m_mlist.0.m_cancelBtn`));
  for (let i = 0; i < 4; i++) {
    tapAt(recall);
    await game.run(0.2);
  }
  expect(game.texts(LENDING)).toContain('已借出 1/2');

  const record = recordOf(game.server, guildOf(game.player)!);
  const { fund } = record;
  leaveGuild(game.player);
  await game.run(0.5);
  // The finished bounty 2102 was never claimed. When the player leaves, the coffers still receive
  // 100, and his own share comes by mail.
  expect(record.fund - fund).toBe(100);
  expect(picture()).toMatchObject({ roleDispatchs: [], myRoleInfos: [], gangRoleInfos: [] });
  expect(JSON.stringify(mailbox.of(game.player))).toContain('没领的赏钱');
});

test('the work that a guild had left for a player today waits for him in the next guild, but no more than that', async () => {
  const game = await PlayedGame.as('veteran', withTasks(2101, 2201));
  addTask(game.player, 2102).trip = { start: 0, roleUIds: [] };
  const next = allGuilds(game.server).find(guild => guild !== guildOf(game.player))!;
  // The next guild needs its board built, or there would be no place to show the bounties.
  recordOf(game.server, next).buildings[BUILD_ID.OFFER] = 1;
  leaveGuild(game.player);
  joinGuild(game.player, next);
  await game.reconnect();
  await game.open(BOARD, { offerType: 2 });
  await game.run(1);
  // Of three guild bounties one was already carried out, so two go along. Neither that one nor a
  // fresh set for the day may be added.
  expect(tasks(2)).toHaveLength(2);
});
