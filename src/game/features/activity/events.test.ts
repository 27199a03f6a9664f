/*
 * Plays the timed events, the sprints, the guild contest, the road of tasks and the celebration
 * from sign-up or claim to their end. Long jumps of the clock bring a test to the minutes around
 * an opening or a closing, and reconnects check that the state comes back from the server. What
 * the game calls the player to is read from game.wanted, the screens asked for, and not only from
 * those that are open. A few tests at the end check pure rules with plain numbers instead.
 */
import { expect, test, vi } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { leaveGuild } from '#server/base/guilds';
import { looks } from '#server/base/looks';
import type { Player } from '#server/core/Player';
import { mailbox } from '#server/features/mail';
import { listOf, scoresOf } from '#server/features/rank';
import { engine } from '#src/engine';
import { mevent, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ActivityJuntoTopTenLogic } from '#src/game/features/activity/ActivityJuntoTopTenLogic';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ActSpurtLogic } from '#src/game/features/activity/ActSpurtLogic';
import { mactSpurtProto } from '#src/game/features/activity/ActSpurtProto';
import { barValue, cheackDay } from '#src/game/features/activity/screens/events/greatWayRules';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { MysteryCelebrationCfg } from '#src/game/features/celebration/MysteryCelebrationCfg';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { ActivitySpurtTop3ItemGui } from '#src/gen/gui/Activity';
import type { TeachingDayInfo } from '#src/gen/messages';
import { type UiList, UiPackage } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

/**
 * All in seconds, the unit of game.skip.
 */
const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];
/**
 * Activity ids of three timed events, by which ActivityLimitLogic is asked.
 */
const [QUIZ, BOSS, BANQUET] = [1, 101, 201];

/** Taps members of a screen, and closes what each tap opens over it. */
async function tapOn(game: PlayedGame, screen: string, ...members: string[]): Promise<void> {
  for (const member of members) {
    await game.tap(`${screen}.${member}`);
    // Everything above the screen is closed and the screen itself kept, so the next member can be
    // tapped.
    for (const top of game.screens.slice(game.screens.indexOf(screen) + 1)) mmodule.hideModule(top);
  }
}

async function mailTitles(game: PlayedGame): Promise<string[]> {
  await game.arrive();
  await game.open('MailModule');
  return MailLogic.instance.getMailListByMold(1).map(({ title }) => title);
}

test('an event takes a sign-up, previews, opens and closes on time, also across a reconnect', async () => {
  const game = await PlayedGame.as('veteran');
  const boss = () => ActivityLimitLogic.instance.getActivityLimitInfoById(BOSS);
  // Counts how often the call was asked for, even if its window has closed since.
  const alerts = () => game.wanted.filter(name => name === 'WorldBossActLimitTip').length;
  mactivityProto.onActivityLimitSignReq(BOSS);
  await game.run(1);
  await game.reconnect();
  expect(boss()).toMatchObject({ state: 'sign', isSign: true });

  // During the preview the sign-up is kept but no call goes out; that comes only with the opening
  // 25 minutes later.
  await game.skip(8 * HOUR + 10 * MINUTE);
  expect([boss(), alerts()]).toMatchObject([{ state: 'pre', isSign: true }, 0]);
  await game.reconnect();
  await game.arrive();
  expect(boss()?.state).toBe('pre');
  await game.skip(25 * MINUTE);
  expect([boss()?.state, game.screens.at(-1), alerts()]).toEqual(['open', 'WorldBossActLimitTip', 1]);

  await game.reconnect();
  await game.arrive();
  expect(boss()?.state).toBe('open');
  // Emptied so that the counts below begin at zero.
  game.wanted.length = 0;
  const { WORLD_BOSS, TOWER_MAIN } = mbattleConst.FIGHT_TYPE;
  const seen = [];
  // The counts add up over the three fights, so 1, 1, 1 means one call after the first exit and
  // none after the others.
  for (const type of [TOWER_MAIN, TOWER_MAIN, WORLD_BOSS]) {
    mevent.dispatchFEventWith(mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, type);
    await game.arrive();
    seen.push(alerts());
  }
  // Who has been there is not called again, whichever way he went.
  await game.open('WorldBossMainModule', { activityId: BOSS });
  await game.reconnect();
  await game.arrive();
  // The last count is 0 because the list starts afresh with the reconnect and no new call has
  // joined it.
  expect([...seen, alerts()]).toEqual([1, 1, 1, 0]);

  await game.skip(30 * MINUTE);
  mactivityProto.onActivityLimitSignReq(BOSS);
  await game.run(1);
  expect([boss()?.state, game.toasts.at(-1)]).toEqual(['finish', '现在不收报名，06:00到20:00再来']);

  await game.reconnect();
  expect(boss()?.isSign).toBe(true);
  // The sign-up outlives the end of the event and a reconnect, but not the change of day.
  await game.skip(12 * HOUR);
  expect(boss()?.isSign).toBeFalsy();
  // Together with the 30 minutes and 12 hours before, this makes 24 hours since the check that
  // found the event open, so it must be open again.
  await game.skip(11 * HOUR + 30 * MINUTE);
  expect(boss()?.state).toBe('open');
});

test.each([
  ['declined', (game: PlayedGame) => game.tap('取消')],
  ['left with escape', () => engine.input.emit('keydown', 'Escape')],
])('an invitation that was %s comes no more that evening, on no device', async (_, decline) => {
  const game = await PlayedGame.as('veteran');
  const invitations = () => game.wanted.filter(name => name.endsWith('ActLimitTip'));
  await game.skip(8 * HOUR + 31 * MINUTE);
  await game.shown('WorldBossActLimitTip');
  await game.reconnect();
  expect(invitations()).toEqual(['WorldBossActLimitTip']); // nobody had answered it
  await game.skip(MINUTE);
  // Leaving a fight is an occasion on which an unanswered invitation comes again.
  mevent.dispatchFEventWith(mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, mbattleConst.FIGHT_TYPE.TOWER_MAIN);
  await game.shown('WorldBossActLimitTip');
  await decline(game);
  await game.run(1);
  // Wipes what this device remembers, so after the reconnect only the server can know of the
  // refusal.
  muser.myData.localStorage!.clear(true);
  await game.reconnect();
  mevent.dispatchFEventWith(mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, mbattleConst.FIGHT_TYPE.TOWER_MAIN);
  await game.run(1);
  expect(invitations()).toEqual([]);
  await game.skip(28 * MINUTE);
  await game.shown('AuctionActLimitTip');
  // 8:31 after the start, plus 1 and 28 minutes, is 9:00; with 23:30 more it is about 8:30 of the
  // next evening. The refusal held for one evening only.
  await game.skip(23 * HOUR + 30 * MINUTE);
  await game.shown('WorldBossActLimitTip');
});

test('no invitation comes to what was declined under another name, or to where the player was at the start', async () => {
  const game = await PlayedGame.as('veteran');
  const invited: string[][] = [];
  const look = () => invited.push(game.wanted.filter(name => name.endsWith('ActLimitTip')));
  // The quiz and the banquet share this invitation, which is how one refusal has to count for both
  // names.
  await game.skip(7 * HOUR + 31 * MINUTE);
  expect(game.texts('JuntoDinnerActLimitTip')).toContain('会饮答题开场了，去看看？');
  await game.tap('取消');
  await game.skip(10 * MINUTE); // the quiz is over, the banquet is not
  await game.reconnect();
  look();
  // 7:31 plus 10 minutes plus 78:30 comes to about 8:59:30 after the start, half a minute before
  // the auction opens.
  await game.skip(78 * MINUTE + 30);
  await game.arrive();
  // The player is already in the auction when it starts, and the minute that follows carries him
  // over its opening.
  await game.open('AuctionMainModule');
  await game.skip(MINUTE);
  await game.reconnect();
  look();
  expect(invited).toEqual([[], []]);
});

test('the banquet calls a member to its quiz, and keeps quiet for a player without a guild', async () => {
  const called = [];
  for (const start of ['veteran', 'newcomer'] as const) {
    const game = await PlayedGame.as(start);
    await game.skip(7 * HOUR + 31 * MINUTE);
    // Both players see the same two events listed; only the invitation tells the member from the
    // player without a guild.
    const listed = ActivityLimitLogic.instance.getLobbyActivityLimit().map(({ activityId }) => activityId);
    expect(listed).toEqual([QUIZ, BANQUET]);
    called.push(game.wanted.filter(name => name === 'JuntoDinnerActLimitTip').length);
    // The newcomer has no invitation to accept, so the loop ends before the tap.
    if (start === 'newcomer') break;
    await game.tap('JuntoDinnerActLimitTip.m_btnYes', 2);
    expect(game.screens).toContain('JuntoDinnerModule');
  }
  expect(called).toEqual([1, 0]);
});

test.each([
  [
    'a member',
    () => 0,
    [
      ['会饮答题开场了，去看看？'],
      ['天降宝箱开场了，去看看？'],
      ['踢馆大会开场了，去看看？'],
      ['拍卖会开场了，去看看？'],
      [],
    ],
  ],
  // The auction of that hour sells only what the own guild has won.
  ['a player without a guild', leaveGuild, [[], [], ['踢馆大会开场了，去看看？'], [], []]],
])('the evening invites %s to each event in turn, until it ends', async (_, arrange, invitations) => {
  const game = await PlayedGame.as('veteran', player => void arrange(player));
  const seen = [];
  // The steps add up to 7:31, 7:47, 8:31, 9:01 and 9:31 after the start, shortly after each
  // opening and at last after the end of the auction.
  for (const minutes of [7 * 60 + 31, 16, 44, 30, 30]) {
    await game.skip(minutes * MINUTE);
    await game.run(1);
    // The invitation's sentence is the second text of its window. An evening moment without a
    // window leaves an empty list.
    seen.push(game.screens.filter(name => name.endsWith('Tip')).map(name => game.texts(name)[1]));
  }
  expect(seen).toEqual(invitations);
});

test('the town leads a newcomer to each timed event, which shows what the server has', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 16));
  const COLUMN = 'MainSceneModule.m_right.m_optionListRight';
  // Keyed by the screen that each button opened, so the order of the buttons does not matter.
  const shown: Record<string, string> = {};
  for (const i of game.find<UiList>(COLUMN).children.keys()) {
    await game.arrive();
    await game.tap(`${COLUMN}.${i}`, 1.5);
    const screen = game.screens.at(-1)!;
    shown[screen] = game.texts(screen).join();
  }
  expect(shown).toMatchObject({
    ActivitySpurtModule: expect.stringContaining('已走完3-4'),
    ActivityGreatWayModule: expect.stringContaining('(5/5)'),
    ActivityJuntoTopTenModule: expect.stringContaining('屋檐下'),
  });
});

test("a sprint's targets are claimed; at its end the board is kept, the prize mailed and the winners shown", async () => {
  // Sets the player's start one second back, so what is counted from that moment has only just
  // begun.
  const cameNow = (player: Player) => void (player.data.since = player.game.clock.now() - 1000);
  const game = await PlayedGame.as('veteran', cameNow);
  const [SPURT, TARGETS] = ['ActivitySpurtModule', 'ActivitySpurtTargetModule'];
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.open(SPURT);
  await game.tap(`${SPURT}.m_listToggle.1`);
  await game.tap('全部目标');
  await tapOn(game, TARGETS, 'm_listItem.0.m_btnGet');
  // Holds back the replies, so the single claim below is tapped while the claim of all is still
  // unanswered. That overlap must not pay twice: 420 is the sum of all claims in this test.
  game.server.trouble.late = 1;
  await game.tap(`${TARGETS}.m_btnGetAll`);
  await game.tap(`${TARGETS}.m_listItem.1.m_btnGet`, 2.5);
  game.server.trouble.late = 0;
  mmodule.hideModule('PropModule');
  expect([game.player.count(ITEM_ID.INGOT) - ingots, ActSpurtLogic.instance.hasRewardCanRecive(1)]).toEqual([
    420,
    false,
  ]);
  expect(game.toasts).toEqual(['还没到时候，晚点再来']);

  await game.skip(2 * DAY);
  expect(await mailTitles(game)).toContain('冲榜结束');
  await game.reconnect();
  await game.arrive();
  expect(game.wanted.filter(name => name === 'ActivitySpurtTop3Module')).toHaveLength(1);
  // Emptied so that the rank request found below must come from this opening.
  game.sent.length = 0;
  await game.open(SPURT);
  expect(game.sent).toContain(PacketID.WS_MSG_ACTIVITY_SPRINT_RANK);
});

test('the winners of a sprint show the honours that they wear, or none', async () => {
  const game = await PlayedGame.as('veteran');
  const [WINNERS, HONOUR] = ['ActivitySpurtTop3Module', UserInfoConst.PersonalSetType.HONORARY_TITILE];
  const cfg = ActSpurtLogic.instance.getSpurtCfgById(1)!;
  const top = scoresOf(game.server, cfg.RankID).slice(0, 3);
  const worn = top.map(({ id }) => looks.of(game.server.playerById(id)!).worn[HONOUR]);
  // Exactly one of the three wears nothing, so the shown and the hidden case are both covered.
  expect(worn.filter(honour => !honour)).toHaveLength(1);
  // Builds the ranks with the server's own function, in the form in which the winners' screen
  // takes them.
  const { ranks: rank3Info } = listOf(game.player, top, { rankId: cfg.RankID, startIndex: 1, endIndex: 3, cross: 0 });
  await game.open(WINNERS, { rankId: cfg.RankID, rank3Info, cfg });
  const honours = [0, 1, 2].map(i => game.find<ActivitySpurtTop3ItemGui>(`${WINNERS}.m_role${i}`).m_honoraryTitle);
  // A hidden title gives false, a shown one its icon, and the expected list is built by the same
  // rule. The address is normalized first, to match what the icon holds.
  expect(honours.map(honour => honour.visible && honour.m_titleIcon.icon)).toEqual(
    worn.map(honour => !!honour && UiPackage.normalizeUrl(`ui://Icon/Honor_${honour}`)),
  );
});

test('a sprint ends with its last day, at any hour; only then has it a winner', async () => {
  const game = await PlayedGame.as('veteran', player => void (player.data.since = player.game.clock.now() - 1000));
  const [SPURT, WINNERS] = ['ActivitySpurtModule', 'ActivitySpurtTop3Module'];
  const cfg = ActSpurtLogic.instance.getSpurtCfgById(1)!;
  // Opens the winners without any ranks, as only the sentence about the first place matters here.
  const leader = async () => {
    await game.open(WINNERS, { rankId: cfg.RankID, rank3Info: [], cfg });
    return game.texts(WINNERS).find(text => text.includes('第一名'));
  };
  const times = () => [0, 1].map(i => game.texts(`${SPURT}.m_listToggle.${i}.m_txtTime`)[0]);
  await game.open(SPURT);
  expect(times()).toEqual(['2天后结束', '2天后开始']);
  // One hour before the end the first sprint still counts down, and its leader is named as first
  // for the time being ('暂列') and not as the winner ('获得').
  await game.skip(2 * DAY - HOUR);
  expect(times()).toEqual([expect.stringMatching(/0天0时59分/), expect.stringContaining('1天后开始')]);
  expect(await leader()).toBe('游历冲榜中暂列第一名');
  await game.tap('去看看');
  expect(mmodule.isModuleOpened(WINNERS)).toBe(false);
  await game.skip(HOUR);
  expect(times()).toEqual(['已结束', '2天后结束']);
  expect(await leader()).toBe('游历冲榜中获得第一名');
  await game.tap('去看看');
  await game.tap('全部目标');
  await game.skip(10 * DAY);
  await game.run(2);
  // Cutting 'Module' off leaves the common beginning of the sprint's screens, so the targets and
  // the winners must be gone as well.
  expect(game.screens.filter(name => name.startsWith(SPURT.slice(0, -'Module'.length)))).toEqual([]);
});

test('what the sprints, the login gifts and the road owe at their end comes once by mail', async () => {
  const cameNow = (player: Player) => void (player.data.since = player.game.clock.now() - 1000);
  const game = await PlayedGame.as('veteran', cameNow);
  const activityId = (business: number) => ActivityLogic.instance.getActivityInfoByBusinessId(business)!.id;
  // Claims a reward of the first sprint, which therefore must be missing from the letters later.
  mactSpurtProto.toGetSprintRewardReq(activityId(1801), 1, []);
  mactivityProto.rechargeLoginRewardReq(activityId(501), 1);
  await game.run(1);
  await game.skip(9 * DAY); // the second day's gift is the last that the player comes for
  await game.reconnect();
  await game.skip(5 * DAY);
  // One more day after the others, so a letter sent a second time would show up in the count.
  await game.skip(DAY);
  const others = ['云间客', '论剑大会', '阿盏'];
  const letters = mailbox
    .of(game.player)
    .letters.filter(({ title, sender }) => title === '没领的奖励' && !others.includes(sender));
  // Turns each letter into a map from item id to amount.
  const amounts = letters.map(({ goods }) => Object.fromEntries(goods.map(one => [one.itemId, one.num])));
  const [FIRST_SPRINT, THIRD_SPRINT, HEROES_SIGN, TASKS, FULL_DAYS, BOXES] = [
    3080002, 3070001, 3101003, 3061002, 3061003, 3080012,
  ];
  expect(amounts).toEqual([
    expect.objectContaining({ [THIRD_SPRINT]: 3 }),
    expect.objectContaining({ [HEROES_SIGN]: 1, [TASKS]: 20, [FULL_DAYS]: 3, [BOXES]: 2 }),
  ]);
  // What was already claimed from the first sprint is not mailed again, and the points of the road
  // are not mailed as goods.
  expect([amounts[0]![FIRST_SPRINT], amounts[1]![ITEM_ID.GREAT_WAY]]).toEqual([undefined, undefined]);
});

test('the best guilds are liked, up to the limit, once their contest is over', async () => {
  const game = await PlayedGame.as('veteran');
  const SCREEN = 'ActivityJuntoTopTenModule';
  const board = () => ActivityJuntoTopTenLogic.instance.getJuntoTopTenData()!;
  await game.open(SCREEN);
  await game.tap(`${SCREEN}.m_imgHelper`);
  // Takes the rules from the help text itself: its first three numbers are the days, the likes a
  // day and the pay for a like.
  const [days, likesADay, pay] = game.texts('CommonHelperModule').join().match(/\d+/g)!.map(Number);
  const { endTime } = ActivityLogic.instance.getActivityInfoByBusinessId(1101)!;
  // The milliseconds left become seconds; minus the days for likes and one minute, this lands a
  // minute before the contest ends. The two minutes below then step just past that point.
  await game.skip((endTime - game.server.clock.now()) / 1000 - days! * DAY - MINUTE);
  expect(board().stage).toBe(1);
  await game.skip(2 * MINUTE);
  expect(board().stage).toBe(2);
  expect(await mailTitles(game)).toContain('十大帮派');
  await game.arrive();
  await game.open(SCREEN);
  expect(game.texts(SCREEN)).toContain('虚位以待');
  expect(game.texts(SCREEN)).not.toContain('战力 0');
  const copper = game.player.count(ITEM_ID.SILVER);
  // Four taps, of which three count: card 0 gets two likes and card 2 one, while the fourth tap,
  // on card 1, is beyond the limit and leaves it at 0.
  await tapOn(game, SCREEN, ...[0, 0, 2, 1].map(card => `m_rank${card}.m_iconLike`));
  expect([board().likesMax, game.player.count(ITEM_ID.SILVER) - copper]).toEqual([likesADay, likesADay! * pay!]);
  const likes = () => board().rankList.map(({ gotLikes }) => gotLikes);
  expect([likes().slice(0, 3), game.toasts]).toEqual([[2, 0, 1], []]);
  await game.reconnect();
  await game.arrive();
  expect(likes().slice(0, 3)).toEqual([2, 0, 1]);
  // Goes on day by day until the stage changes, without fixing how long the likes last.
  while (board().stage === 2) await game.skip(DAY);
  expect(likes()).toEqual(likes().map(() => 0));
});

test("the road's tasks, full day, box and pack are each had once", async () => {
  const game = await PlayedGame.as('veteran');
  const ROAD = 'ActivityGreatWayModule';
  const logic = () => ActivityLogic.instance;
  // Set before the road is opened, since the report is made on opening.
  const reported = vi.spyOn(logic(), 'uploadEvent');
  const activityInfo = logic().getActivityInfoByBusinessId(701)!;
  await game.open(ROAD, { activityInfo, fromModule: 'MainSceneModule' });
  expect(reported.mock.calls).toEqual([[{ uniqueId: 1, activityId: activityInfo.id, fromModule: 'MainSceneModule' }]]);
  await tapOn(game, ROAD, 'm_Btn_8', 'm_Btn_1', 'm_list2.1.m_btnGet', 'm_Btn_0', 'm_list2.1.m_btnGet', 'm_btn_lq');
  await tapOn(game, ROAD, 'm_icon0');
  await game.tap(`${ROAD}.m_list2.0.m_btnGet`);
  await game.tap('用卡');
  const had = () => [logic().teaching.getTeachingDayInfo(1, 1), logic().teaching.getTeachingInfo(1)];
  // The points that the client has added up claim by claim must equal the amount that the server
  // gave the player.
  const all = [
    { isFull: 1, fullStatus: 1, rechargeStatus: 1 },
    { activeValue: game.player.count(ITEM_ID.GREAT_WAY), activePickValues: [1] },
  ];
  expect(had()).toMatchObject(all);
  await game.reconnect();
  await game.arrive();
  // After the reconnect the same values have to hold without the patches made during the claims.
  expect(had()).toMatchObject(all);

  await game.open(ROAD);
  await tapOn(game, ROAD, 'm_Btn_4', 'm_list2.1.m_btnGet');
  await game.run(3);
  expect(game.toasts).toEqual(['活动未开启', '重连成功', '2天后解锁']);
  await game.skip(5 * DAY);
  // Five days later the last unlocked day is the eighth, so the road stood at its third day before
  // the jump.
  expect(logic().teaching.getTeachingInfoDate()).toMatchObject({ pointDay: 8, pointType: 2 });
});

// The four thresholds divide a bar of 150 into equal parts of 37.5. 10 points are half of the
// first part, 18.75; 75 points fill two parts and half of the third, 75 + 18.75 = 93.75. Beyond
// the last threshold the points come back unchanged.
test.each([
  [10, 18.75],
  [75, 93.75],
  [160, 160],
])("the road's bar with %i points", (points, value) => expect(barValue([20, 50, 100, 150], points)).toBe(value));

// The digit is the status of the day's single task. A done task (2) goes first. Today's pack beats
// a full day, yet a pack of an earlier day does not: '3 pack', '3 full', '3' opens on day 2.
test.each<[string, string[], number]>([
  ['a done task', ['1', '2', '1'], 2],
  ['today, where tasks are under way', ['1', '3', '1'], 3],
  ['the first day with tasks under way', ['3', '1', '3'], 2],
  ["today's pack", ['3 full', '3', '3 pack'], 3],
  ['a full day before a pack', ['3 pack', '3 full', '3'], 2],
  ['the first day where nothing is left', ['3', '3', '3', '2'], 1],
])('a period opens on %s', (_, days, wanted) => {
  // parseInt reads the leading digit and ignores the words after it. A pack still to be had is
  // written as rechargeStatus 0, hence the negation.
  const dayOf = (text: string, i: number) => ({
    dayId: i + 1,
    taskList: [{ status: parseInt(text) }],
    isFull: Number(text.includes('full')),
    rechargeStatus: Number(!text.includes('pack')),
  });
  // Today is day 3. In the last case the done task lies on day 4, which is still ahead, so it is
  // passed over and day 1 opens.
  expect(cheackDay(days.map(dayOf) as TeachingDayInfo[], 3)).toBe(wanted);
});

test('the celebration shows its top bar with the gifts only, and has grand prizes on every tenth layer', async () => {
  const game = await PlayedGame.as('veteran');
  const { compTop } = await game.open<CompUIBase>('MysteryCelebrationModule');
  // The bar is looked at before any tab is tapped, then once after each tap, which gives three
  // values.
  const seen = [compTop!.visible];
  for (const tab of ['礼包', '兑换']) {
    await game.tap(tab);
    seen.push(compTop!.visible);
  }
  expect(seen).toEqual([false, true, false]);
  // Layer 10 has another type than layer 9. For layer 5000 the type is undefined, so an object
  // still comes back and reading from it does not throw.
  expect([9, 10, 5000].map(layer => MysteryCelebrationCfg.getJackpotByLayer(layer).JackpotType)).toEqual([
    1,
    2,
    undefined,
  ]);
});
