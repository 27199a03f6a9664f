/*
 * Plays the guild features end to end: a client driven by taps and typed text runs against a game
 * server that the tests can also reach directly. The main player acts through the screens, while
 * the others, who enter with `game.join`, send packets of their own. Helpers such as `joinGuild`
 * and `setPost` change the server's state outright, so several tests reconnect before they trust
 * what the client shows. Checks then compare the screens, the client's `JuntoLogic.instance` and
 * the server's guild records. Since packets and animations need game time, a `run`, `until` or
 * `shown` usually stands between an act and its check.
 */
import { expect, test } from 'vitest';
import { allGuilds, guildOf, joinGuild, leaveGuild, membersOf, postOf, setPost } from '#server/base/guilds';
import { mailbox } from '#server/features/mail';
import { memberInfo } from '#server/features/junto/messages';
import { recordOf } from '#server/features/junto/records';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { PacketID as P } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { UiInput, UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

const TOWN_BUTTON = 'MainSceneModule.m_bottom.m_btnJunto';
const MAP = 'JuntoMainModule.m_bg';
const HALL_DOOR = `${MAP}.m_layer3.m_btnJuyi`;
const HOUR = 3600;
/**
 * A smaller number is a higher post; rights and the order of succession are checked against these
 * values.
 */
const [LEADER, DEPUTY, ELDER, STEWARD, MEMBER] = [1, 2, 3, 4, 5];

/**
 * Toasts are left out, so that a refusal still on the screen does not upset an exact comparison of
 * the open screens.
 */
const screensOf = (game: PlayedGame) => game.screens.filter(name => name !== 'ToastModule');
const dotOf = (game: PlayedGame, path: string) => game.find<CompBtnExt>(path).m_redState.selectedPage;
/**
 * Yields null once the player has no guild, so the checks read it with `?.` or compare it with
 * null.
 */
const own = () => JuntoLogic.instance.getMyJuntoInfo();
const count = (itemId: number) => BagLogic.instance.getItemNumById(itemId);

/**
 * Waits for the notice and hides it directly, without looking for a close button. The notice opens
 * once a day, so a second call on the same game day would wait for a screen that does not come.
 */
async function closeNotice(game: PlayedGame): Promise<void> {
  await game.shown('JuntoAnnounCementModule');
  mmodule.hideModule('JuntoAnnounCementModule');
  await game.run(0.5);
}
/**
 * Needs a player who stands in the town, has a guild and has not seen its notice today.
 */
async function toMap(game: PlayedGame): Promise<void> {
  await game.tap(TOWN_BUTTON);
  await closeNotice(game);
}

test('one founds; the other joins, is promoted, takes over, and expels the first out of the open hall', async () => {
  // `leaveGuild` is applied to the player as setup, so the client starts without a guild and the
  // town's button leads to the list rather than the map.
  const game = await PlayedGame.as('veteran', leaveGuild);
  const other = await game.join('other');
  leaveGuild(other.player);
  // Read before the refused attempts, so the later check for exactly 500 less also proves that a
  // refused name costs nothing.
  const ingots = count(ITEM_ID.INGOT);

  await game.tap(TOWN_BUTTON);
  await game.tap('创建帮派');
  // One name for each refusal: empty, six characters where five are the limit, and one that
  // another guild bears.
  for (const [name, refusal] of [
    ['', '请输入帮派名'],
    ['六个字的帮派', '最多五个字'],
    ['屋檐下', '有人用了'],
  ] as const) {
    game.type('JuntoCreateModule.m_inputName', name);
    await game.tap('挂匾开张');
    await game.until(refusal, () => game.toasts.some(toast => toast.includes(refusal)));
  }
  // Four characters, so the length is allowed. The markup in it must survive as plain text, which
  // the name in the other player's packet confirms below.
  game.type('JuntoCreateModule.m_inputName', '<b>灶');
  await game.tap('挂匾开张');
  await game.shown('JuntoMainModule');
  await game.run(4); // no notice comes, for there is none yet
  expect(screensOf(game)).toEqual(['JuntoMainModule']);
  expect(count(ITEM_ID.INGOT)).toBe(ingots - 500);
  const guild = guildOf(game.player)!;

  other.send(P.WS_MSG_JUNTO_JOIN, { gangIds: [guild.id] });
  await game.run(0.5);
  expect(game.find(`${HALL_DOOR}.m_imgRed`).visible).toBe(true);
  await game.tap(HALL_DOOR);
  await game.tap('帮务');
  await game.tap('入帮申请');
  await game.tap('JuntoReqListModule.m_listReq.3.m_btnPass'); // three bots came first
  expect(other.got(P.WS_MSG_JUNTO_GET_GANG_INFO).at(-1)?.gang.baseInfo.name).toBe('<b>灶');
  expect(game.texts('JuntoReqListModule')).toEqual(expect.arrayContaining(['申请 3/100', '成员 2/20']));
  // The accepted row stays in the list and only turns grey, so the fourth row is still there while
  // the count of applications has fallen to three.
  const rows = game.find<UiList>('JuntoReqListModule.m_listReq').children;
  expect(rows.map(row => row.grayed)).toEqual([false, false, false, true]);
  mmodule.hideModule('JuntoReqListModule');
  await game.tap('帮务');

  await game.tap('JuntoJuyiModule.m_listMember.1.m_btnManager');
  const appoint = game.find('JuntoMemberManagerModule.m_btnDeputyLeader');
  // Runs only 0.2 seconds, so that the next tap falls on the same spot while the button has just
  // changed its meaning. That hasty second tap must not undo the appointment: one deputy of two
  // remains.
  await game.tap(appoint, 0.2);
  tapAt(middleOf(appoint)); // it has turned into the dismissal
  await game.run(0.5);
  expect(game.texts('JuntoMemberManagerModule')).toEqual(expect.arrayContaining(['免去副帮主', '副帮主 1/2']));
  // A deputy cannot expel the leader. The same packet is sent again after the posts have changed
  // hands, and then it succeeds.
  expect(() => other.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id })).toThrow('职位比你低');
  await game.tap('转让帮主');
  await game.tap('AlertModule.m_btnYes');
  // The handover is an exchange: the old leader becomes deputy instead of falling to a plain
  // member. Server and client are each asked for one half of it.
  expect([postOf(guild, other.player.id), JuntoLogic.instance.selGangInfo?.occup]).toEqual([LEADER, DEPUTY]);
  expect(game.screens).not.toContain('JuntoMemberManagerModule'); // nobody manages the leader

  other.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id });
  await game.run(1);
  expect(game.screens.filter(name => name.startsWith('Junto'))).toEqual([]);
  // The guild data and the user data each answer whether the player has a guild, so both must be
  // cleared by the expulsion.
  expect([own(), muser.myData.checkIsInJunto()]).toEqual([null, false]);
  await game.tap(TOWN_BUTTON);
  expect(screensOf(game)).toContain('JuntoListModule');
});

test('who leaves the guild is gone from the open hall; who is expelled is led out, whatever is open', async () => {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const [friend, leader] = [await game.join('friend'), await game.join('leader')];
  // Both join before the hall is opened, so its first count of nine already includes them and the
  // friend's leaving brings it to eight.
  for (const { player } of [friend, leader]) joinGuild(player, guild);
  await game.open('JuntoJuyiModule');
  const people = () => game.texts('JuntoJuyiModule.m_richPeopleNum')[0];
  const before = people();
  friend.send(P.WS_MSG_JUNTO_QUIT);
  await game.run(1);
  expect([before, people()]).toEqual(['成员 9/28', '成员 8/28']);

  // The expulsions below need a sender of higher rank than the player. The post is set once and
  // holds for both rounds.
  setPost(guild, leader.player.id, LEADER);
  // The first round has a single guild screen open, the second has one on top of another; after
  // the expulsion no guild screen may be left in either.
  for (const screens of [['JuntoHallModule'], ['JuntoMainModule', 'JuntoDonateModule']]) {
    for (const screen of screens) await game.open(screen);
    leader.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id });
    await game.run(1);
    expect(game.screens.filter(name => name.startsWith('Junto'))).toEqual([]);
    // Puts the player back into the guild and lets the client learn of it, or the next round would
    // have nobody to expel.
    joinGuild(game.player, guild);
    await game.reconnect();
  }
});

test('who becomes the leader while he is asked whether to leave is asked anew, by the server too', async () => {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const leader = await game.join('leader');
  setPost(guild, leader.player.id, LEADER);
  // The post was set on the server alone; the reconnect brings the client the new leader before
  // the question is opened.
  await game.reconnect();
  await game.open('JuntoQuitModule');
  const question = () => game.texts('JuntoQuitModule.m_richCtx')[0];
  expect(question()).toContain('真要离开');
  // Holds packets back for 2.5 seconds, so the player taps to leave while the screen still asks a
  // plain member's question. By then the server already counts him as leader and must refuse.
  game.server.trouble.late = 2.5;
  leader.send(P.WS_MSG_JUNTO_OCCUP_CHANGE, { playerId: game.player.id, occup: LEADER });
  await game.tap('退出');
  await game.run(5);
  expect([question(), game.toasts.at(-1)]).toEqual([
    `你是“${guild.name}”的帮主。\n你一走，位子就归${JuntoLogic.instance.heir!.name}了。`,
    '帮主的位子刚传给你，想清楚了再走',
  ]);
  await game.skip(10);
  // The heir is read before leaving, since afterwards the client has no guild to name one from.
  // The last check expects the server to have chosen the same person.
  const { playerId } = JuntoLogic.instance.heir!;
  await game.tap('退出');
  await game.run(5);
  expect([guildOf(game.player), guild.leaderId]).toEqual([undefined, playerId]);
});

test('who is left alone while he is asked whether to leave reads all of the new question', async () => {
  const game = await PlayedGame.as('veteran');
  // Listed before anyone leaves, because the same list is then used for the leaving and for the
  // packet that reports it.
  const others = membersOf(game.server, guildOf(game.player)!).filter(member => member !== game.player);
  await game.open('JuntoQuitModule');
  for (const member of others) leaveGuild(member);
  // The members were taken out directly on the server, so the test itself pushes the one packet
  // that names them all.
  game.player.push(P.WS_MSG_JUNTO_MEMBER_LEAVE, { playerList: others.map(({ id }) => id) });
  await game.run(1);
  const [question, tip] = [game.find('JuntoQuitModule.m_richCtx'), game.find('JuntoQuitModule.m_lblTip')];
  expect(game.texts('JuntoQuitModule.m_richCtx')[0]).toContain('只剩你了');
  // The new question is longer than the one it replaces. Its lower edge must stay above the tip,
  // or the two texts would overlap.
  expect(question.y + question.height).toBeLessThan(tip.y);
});

test('a guild of bots takes an applicant after a moment; who quits must wait a day', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  await game.tap(TOWN_BUTTON);
  // A part of the name is enough: the search for two characters finds the guild whose name has
  // three.
  game.type('JuntoListModule.m_inputName', '屋檐');
  await game.tap('查找');
  await game.tap('JuntoListModule.m_listJunTo.0');
  await game.tap('申请加入');
  // The mark of a pending application is checked first; the notice that `closeNotice` waits for
  // comes only when the guild has accepted.
  expect(game.find('JuntoListModule.m_listJunTo.0.m_loaderApplyed').onStage).toBe(true);
  await closeNotice(game);
  expect([screensOf(game), own()?.baseInfo.name]).toEqual([['JuntoMainModule'], '屋檐下']);
  expect(game.toasts).toContain('“屋檐下”收下你了');

  await game.tap(HALL_DOOR);
  // A newcomer has no right to manage anybody, so the button is hidden even though the row itself
  // is shown.
  expect(game.find('JuntoJuyiModule.m_listMember.0.m_btnManager').visible).toBe(false);
  await game.tap('帮务');
  await game.tap('退出帮派');
  // On a slow line the player may go back to the guild's map meanwhile.
  game.server.trouble.late = 2.5;
  // The request to leave is on its way when the player closes the question and goes back. The map
  // therefore stays alone until the late answer arrives within the next three seconds and takes
  // him to the town.
  await game.tap('退出');
  await game.tap('再想想');
  await game.tap((mmodule.getManager().getTopModule() as CompUIBase).btnBack!);
  expect(screensOf(game)).toEqual(['JuntoMainModule']);
  await game.run(3);
  expect(screensOf(game)).toEqual(['MainSceneModule']);
  game.server.trouble.late = 0;

  await game.tap(TOWN_BUTTON);
  await game.tap('一键申请');
  await game.until('the refusal', () => game.toasts.includes('退帮还不满一天，先歇歇'));
  // Passes the day of waiting that the refusal spoke of. A new day also means that the notice
  // opens again, on which `closeNotice` relies.
  await game.skip(24 * HOUR);
  await game.tap('一键申请');
  await closeNotice(game);
  expect(screensOf(game)).toEqual(['JuntoMainModule']);
  // The player has joined this way twice by now, and neither time may have put a letter of this
  // title in his mailbox.
  expect(mailbox.of(game.player).letters.filter(({ title }) => title === '欢迎入帮')).toEqual([]);
});

test('invitations work both ways, and a shout can be answered from the chat', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  const host = await game.join('host');
  setPost(guildOf(host.player)!, host.player.id, LEADER);
  const { id } = guildOf(host.player)!;

  host.send(P.WS_MSG_JUNTO_SHOUTING);
  // The first shout goes through and the second, sent at once, is refused.
  expect(() => host.send(P.WS_MSG_JUNTO_SHOUTING)).toThrow('刚喊过');
  // Answers the shout as a tap on its link in the chat would; the guild's id travels as text. The
  // effect is an application, not a membership.
  ChatLogic.instance.jumpModule([String(id)], 2006);
  await game.run(0.5);
  expect(JuntoLogic.instance.hasApplyIng(id)).toBe(true);
  // The id '0' stands for all applicants: the player is not named here, yet his application is
  // gone in the check after the reconnect.
  host.send(P.WS_MSG_JUNTO_REJECT_REQ, { playerIds: ['0'] });
  const bot = host.ask(P.WS_MSG_JUNTO_INVITE_LIST).inviteList[1]!;
  for (const { playerId } of [bot, { playerId: game.player.id }]) host.ask(P.WS_MSG_JUNTO_INVITE_PLAYER, { playerId });

  const dots = () => [TOWN_BUTTON, 'JuntoListModule.m_btnBeInvite'].map(path => dotOf(game, path));
  await game.run(0.5);
  // Invitations must outlive a new connection, so the dots are looked at only after it.
  await game.reconnect();
  await game.tap(TOWN_BUTTON);
  expect(JuntoLogic.instance.hasApplyIng(id)).toBe(false);
  expect(dots()).toEqual(['yes', 'yes']);
  await game.tap('收到的请帖');
  // An invitation lets the player in directly, with no officer having to pass him. The bot that
  // was invited along with him is expected among the members too.
  await game.tap('JuntoBeInviteModule.m_listJunto.0.m_btnJoin');
  await game.dismiss('JuntoAnnounCementModule');
  await game.run(4);
  mmodule.hideModule('JuntoMainModule');
  expect(game.screens).toEqual(['MainSceneModule']);
  expect(own()?.playerList.map(({ playerId }) => playerId)).toEqual(
    expect.arrayContaining([bot.playerId, host.player.id]),
  );
});

test('donations run through both kinds and fill the coffers; the hall rises and keeps its reserve', async () => {
  const game = await PlayedGame.as('veteran');
  await toMap(game);
  // `map` hands `count` the index as well, which does no harm because `count` takes only its first
  // parameter.
  const [coins, ingots, merit] = [ITEM_ID.SILVER, ITEM_ID.INGOT, ITEM_ID.JUNTO_DONATE].map(count);
  await game.tap(`${MAP}.m_layer2.m_btnGold`);
  // The fourth would be the first to cost ingots, so it asks.
  for (const caption of ['捐献', '捐献', '捐献', '捐献', '确定', '捐献', '捐献']) await game.tap(caption);
  // Three donations in silver cost 15,000 together and two in ingots 120. The captions hold six
  // taps to donate and one to confirm: the fourth tap only asks, and the last finds no donation
  // left, so five packets are sent.
  expect([ITEM_ID.SILVER, ITEM_ID.INGOT, ITEM_ID.JUNTO_DONATE].map(count)).toEqual([
    coins! - 15_000,
    ingots! - 120,
    merit! + 345,
  ]);
  expect(game.timesSent(P.WS_MSG_JUNTO_DONATE)).toBe(5);
  await game.until('the packet', () => game.toasts.some(toast => toast.startsWith('得了个红包')));
  expect(game.texts('JuntoDonateModule')).toEqual(expect.arrayContaining(['今天还能捐 0/5 次', '19960']));
  // With no donation left for today, the door has nothing more to call the player for.
  expect(game.find(`${MAP}.m_layer2.m_btnGold.m_imgRed`).visible).toBe(false);
  mmodule.hideModule('JuntoDonateModule');

  await game.tap(HALL_DOOR);
  await game.tap('建筑');
  await game.tap('升级');
  expect(game.texts('JuntoBuildUpSuccessModule')).toEqual(expect.arrayContaining(['长桌大堂 3级', '长桌大堂 4级']));
  // The coffers stood at 19960 after the donations, so raising the hall from level 3 to 4 took
  // 12000.
  expect(own()?.growInfo).toMatchObject({ fund: 7960, mainExp: 465 });
  mmodule.hideModule('JuntoBuildUpSuccessModule');
  // Sets the coffers to 6099 on the server. The raise must then be refused, because three days'
  // spending has to stay behind.
  recordOf(game.server, guildOf(game.player)!).fund = 4000 + 2099;
  await game.tap('库房');
  await game.tap('升级');
  await game.until('the refusal', () => game.toasts.includes('库房里得留够三天的开销'));

  // A day later both counters, the one for silver and the one for ingots, must be back at zero.
  await game.skip(24 * HOUR);
  expect(JuntoLogic.instance.getDonateDic()).toEqual({ donateNum1: 0, donateNum2: 0 });
});

test('notice and settings reach the guild and last over a reconnect; the notice opens once a day', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  await game.tap(TOWN_BUTTON);
  await game.tap('JuntoAnnounCementModule.m_GamguiText');
  const input = game.find<UiInput>('JuntoAnnounCementModule.m_GamguiText');
  // An empty notice is allowed and is sent. The second text has 51 characters, each of them two
  // UTF-16 units long, and is refused for its length. So the other member receives only the first
  // and the third.
  for (const text of ['', '𠮷'.repeat(51), '今晚吃面']) {
    input.focus();
    input.edit(text);
    input.blur();
    await game.run(0.6);
  }
  await closeNotice(game);
  expect(game.toasts).toContain('不符合长度');
  expect(other.got(P.WS_MSG_JUNTO_UPDATE_NOTICE).map(({ notice }) => notice)).toEqual(['', '今晚吃面']);

  await game.tap(HALL_DOOR);
  await game.tap('帮务');
  await game.tap('帮派设置');
  game.type('JuntoSetModule.m_inputName', '<b>面');
  // Not a number, so the requirement is saved as 0, as the check after the reconnect shows.
  game.type('JuntoSetModule.m_inputFight', '很多');
  await game.tap('JuntoSetModule.m_btnCheckLeft');
  await game.tap('就这样');
  expect(screensOf(game)).toEqual(['JuntoJuyiModule']);
  await game.reconnect();
  await game.arrive();
  await game.tap(TOWN_BUTTON);
  // Still the same day, so the map opens without the notice; here `closeNotice` would wait in
  // vain.
  expect(screensOf(game)).toEqual(['JuntoMainModule']);
  expect(own()?.baseInfo).toMatchObject({ name: '<b>面', notice: '今晚吃面', examine: 0, fightNeed: 0 });
  await game.tap('日志');
  // The log holds text with markup, so the name is escaped there, while the guild's own data keeps
  // it as typed.
  expect(game.texts('JuntoLogModule.m_listLog').at(-1)).toContain('1月7日 帮派改名叫“&lt;b&gt;面”');
});

test('the shout carries the declaration that was typed just before', async () => {
  const game = await PlayedGame.as('veteran');
  await game.tap(TOWN_BUTTON);
  // The declaration is edited and left, and the shout follows with no time run in between by the
  // test.
  const input = game.find<UiInput>('JuntoAnnounCementModule.m_XuanyanText');
  input.focus();
  input.edit('来吃面的');
  input.blur();
  await game.tap('JuntoAnnounCementModule.m_shoutBtn');
  await game.run(1);
  // Heartbeats go out by the clock and could fall between the two packets, so they are dropped
  // before the order is compared. Were the shout sent first, it would carry the old declaration.
  const deeds = game.sent.filter(id => id !== P.WS_MSG_HEART_BEAT);
  expect(deeds.slice(-2)).toEqual([P.WS_MSG_JUNTO_UPDATE_DECLARE, P.WS_MSG_JUNTO_SHOUTING]);
});

test("the map's doors: locks, the store, and the banquet's hours on two days", async () => {
  // Takes building 1 away before the client starts, so that its door on the map is locked. `void`
  // discards the result of `delete`.
  const game = await PlayedGame.as(
    'veteran',
    player => void delete recordOf(player.game, guildOf(player)!).buildings[1],
  );
  await toMap(game);
  await game.tap(`${MAP}.m_layer2.m_btnGold`);
  expect([screensOf(game), game.toasts.at(-1)]).toEqual([['JuntoMainModule'], '这间屋还没盖好，去长桌大堂看看']);
  await game.tap(`${MAP}.m_layer1.m_btnStore`);
  await game.tap('StoreMainModule.m_helperBtn');
  expect(game.texts('GangStoreHelpModule')).toContain('1级上架');
  for (const name of ['GangStoreHelpModule', 'StoreMainModule']) mmodule.hideModule(name);

  const BANQUET = `${MAP}.m_layer3Btn.m_btnHyt`;
  expect(game.texts(BANQUET).at(-1)).toBe('每天19:30-20:00');
  // The game starts at about noon: seven hours later it is just past 19:00, and a little under
  // half an hour is left until 19:30.
  await game.skip(7 * HOUR);
  await game.run(1);
  expect(game.texts(BANQUET).at(-1)).toMatch(/^00:29:\d\d后开启$/);
  // Seventeen more hours lead to about noon of the next day, when the banquet is closed again and
  // a tap must be refused without even asking for its screen.
  await game.skip(17 * HOUR);
  await game.run(1);
  await game.tap(BANQUET);
  await game.until('the refusal', () => game.toasts.includes('活动未开启'));
  expect(game.wanted).not.toContain('JuntoDinnerModule');
});

test('a detail fetched by id shows nothing of the guild before it', async () => {
  const game = await PlayedGame.as('veteran');
  mjuntoUIUtil.showGangDetailByGangId(1002);
  await game.run(1);
  expect(game.texts('JuntoDetailModule')).toContain('屋檐下');
  // With the answer two seconds away, the panel is looked at after one second. It must not show
  // the first guild's name, nor its button, which would act on the wrong guild; after two more
  // seconds the second guild is there.
  game.server.trouble.late = 2;
  mjuntoUIUtil.showGangDetailByGangId(1003);
  await game.run(1);
  expect(game.texts('JuntoDetailModule').join()).not.toMatch(/屋檐下|申请加入/);
  await game.run(2);
  expect(game.texts('JuntoDetailModule')).toContain('慢慢走镖局');
});

test('who has applied, or has a guild, is not offered to apply', async () => {
  const game = await PlayedGame.as('veteran', player => leaveGuild(player));
  const caption = () => game.texts('JuntoDetailModule.m_btnJoin')[0];
  await game.open('JuntoListModule');
  await game.run(1);
  await game.tap('JuntoListModule.m_listJunTo.2');
  const seen = [caption()];
  await game.tap('申请加入');
  seen.push(caption());
  // A second game with a player who kept his guild. `caption` is bound to the first game, so the
  // text is read through `other` here.
  const other = await PlayedGame.as('veteran');
  mjuntoUIUtil.showGangDetailByGangId(1002);
  await other.run(1);
  seen.push(other.texts('JuntoDetailModule.m_btnJoin')[0]);
  expect(seen).toEqual(['申请加入', '已申请', '已有帮派']);
});

test('the server checks every right and rank', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const guild = guildOf(other.player)!;
  // Finds the first member with the given post and expects that there is one. The three holders
  // are looked up before the loop starts to change posts.
  const holder = (post: number) => guild.memberIds.find(id => postOf(guild, id) === post)!;
  const [leader, elder, plain] = [holder(LEADER), holder(ELDER), holder(MEMBER)];
  // Settings that are valid as they stand. `set` replaces single fields, so a refusal can only
  // concern the sender's right or the field that was changed.
  const settings = { name: guild.name, badge: 1, examine: 1, fightNeed: 0, newPlayerNotice: 1 };
  const NO_RIGHT = '管不了这事';
  // Returns a function instead of sending at once, because `toThrow` has to make the call itself,
  // and only after the loop has set the sender's post.
  const appoint = (playerId: string, occup: number) => () =>
    other.send(P.WS_MSG_JUNTO_OCCUP_CHANGE, { playerId, occup });
  const set = (change: object) => () => other.send(P.WS_MSG_JUNTO_SET, { ...settings, ...change });
  // Each row gives the sender's post, the request and a part of the refusal. An elder may not
  // expel another elder: equal rank is not enough. A deputy may change settings but not the name,
  // and may not give away the leader's post. The leader's row must come last, since the test goes
  // on with `other` as leader.
  const cases: [post: number, request: () => unknown, refusal: string][] = [
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_PASS_REQ, { playerIds: ['0'] }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_REJECT_REQ, { playerIds: ['0'] }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_INVITE_PLAYER, { playerId: plain }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: plain }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_UPDATE_NOTICE, { notice: '嗯' }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_UPDATE_DECLARE, { declare: '嗯' }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_SHOUTING), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId: 0 }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_UNLOCK_BUILDING, { buildingId: 1 }), NO_RIGHT],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_AGREE_BEINVITE, { gangId: [1002] }), '作废'],
    [MEMBER, () => other.send(P.WS_MSG_JUNTO_INVITE_LIST), NO_RIGHT],
    [STEWARD, () => other.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: plain }), NO_RIGHT],
    [ELDER, () => other.send(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: elder }), '职位比你低'],
    [ELDER, appoint(plain, STEWARD), NO_RIGHT],
    [ELDER, set({}), NO_RIGHT],
    [ELDER, () => other.send(P.WS_MSG_JUNTO_PASS_REQ, { playerIds: [plain] }), '不在门口了'],
    [DEPUTY, set({ name: '改个名' }), NO_RIGHT],
    [DEPUTY, set({ badge: 12 }), '还没解锁'],
    [DEPUTY, set({ fightNeed: -1 }), '战力要求'],
    [DEPUTY, set({ newPlayerNotice: 99 }), '没有这句'],
    [DEPUTY, appoint(plain, LEADER), '比你低的职位'],
    [DEPUTY, appoint(leader, MEMBER), '职位比你低'],
    [DEPUTY, appoint(allGuilds(game.server)[1]!.leaderId, MEMBER), '没有这个人'],
    [LEADER, appoint(plain, DEPUTY), '位子满了'],
  ];
  expect(other.ask(P.WS_MSG_JUNTO_ALL_R_LIST).applyList).toEqual([]);
  for (const [post, request, refusal] of cases) {
    setPost(guild, other.player.id, post);
    expect(request).toThrow(refusal);
  }

  // A leader who leaves is followed by the highest post.
  other.ask(P.WS_MSG_JUNTO_QUIT);
  await game.run(0.5);
  expect(own()?.playerList.find(({ occup }) => occup === LEADER)?.playerId).toBe(game.server.bots[0]!.id);
  // From another guild, the player can still ask for the first one's members, but its notice comes
  // back empty.
  joinGuild(other.player, allGuilds(game.server)[1]!);
  expect(other.ask(P.WS_MSG_JUNTO_MEMBER_LIST, { gangId: guild.id }).gang.baseInfo.notice).toBe('');
});

test('a new guild can still build its coffers after a week; its end is told to those who wait', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  const founder = await game.join('founder');
  leaveGuild(founder.player);
  founder.send(P.WS_MSG_JUNTO_CREATE_GANG, { name: '小灶', badge: 1, declare: '', newPlayerNotice: 1 });
  const { id } = guildOf(founder.player)!;
  await game.skip(7 * 24 * HOUR);
  // A refusal would throw here, so an answer proves that a week without any donation has not left
  // the guild unable to unlock the building.
  expect(founder.ask(P.WS_MSG_JUNTO_UNLOCK_BUILDING, { buildingId: 1 })).toMatchObject({ buildingId: 1 });

  const junto = JuntoLogic.instance;
  // The two ties a player can have to a guild he is not in: his application to it and its
  // invitation to him.
  const ties = () => [junto.hasApplyIng(id), junto.beInviteList.some(({ gangId }) => gangId === id)];
  founder.ask(P.WS_MSG_JUNTO_INVITE_PLAYER, { playerId: game.player.id });
  ChatLogic.instance.jumpModule([String(id)], 2006);
  await game.run(0.5);
  expect(ties()).toEqual([true, true]);
  // The founder is the only member, so his leaving ends the guild. Both ties must vanish from the
  // client without a reconnect.
  founder.ask(P.WS_MSG_JUNTO_QUIT);
  await game.run(0.5);
  expect(ties()).toEqual([false, false]);
});

test('a member counts as away since leaving, not since the login', async () => {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const other = await game.join('other');
  joinGuild(other.player, guild);
  const awaySince = () => memberInfo(guild, other.player).offlineTime;
  // Zero means that the member is online.
  expect(awaySince()).toBe(0);
  await game.skip(3 * HOUR);
  const left = game.server.clock.now();
  other.leave();
  // One more hour separates the moment of leaving from the moment of asking. The three hours
  // before separate it from the login, so neither can pass for the right value.
  await game.skip(HOUR);
  expect(awaySince()).toBe(left);
});

test('the open hall follows members who come, go, and change their names', async () => {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const friend = await game.join('friend');
  joinGuild(friend.player, guild);
  setPost(guild, friend.player.id, DEPUTY);
  await game.reconnect();
  await game.open('JuntoJuyiModule');
  const row = () => game.texts('JuntoJuyiModule.m_listMember.1').join(' ');
  // Kept for the last check: neither the friend's absence nor his return may change who would
  // follow the leader.
  const { heir } = JuntoLogic.instance;
  expect(row()).toContain('在线');
  await game.tap('JuntoJuyiModule.m_listMember.1.m_btnManager');
  friend.send(P.WS_MSG_PLAYER_NAME, { name: '屋檐上的', type: 2 });
  await game.run(0.5);
  // The list and the panel opened on top of it both show the name, so both have to follow the
  // change.
  expect([row(), game.texts('JuntoMemberManagerModule').join()]).toEqual([
    expect.stringContaining('屋檐上的'),
    expect.stringContaining('屋檐上的'),
  ]);
  friend.leave();
  await game.run(0.5);
  expect(row()).not.toContain('在线');
  await game.join('friend');
  await game.run(0.5);
  expect([row(), JuntoLogic.instance.heir]).toEqual([expect.stringContaining('在线'), heir]);
});

test('settings that another officer changes show in the open panel, beside what the player has changed', async () => {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const deputy = await game.join('deputy');
  joinGuild(deputy.player, guild);
  setPost(guild, deputy.player.id, DEPUTY);
  const record = recordOf(game.server, guild);
  const change = async (fightNeed: number, examine: number) => {
    // Name and badge are sent back unchanged, since a deputy has no right to rename the guild.
    const { name, badge } = guild;
    deputy.send(P.WS_MSG_JUNTO_SET, { name, badge, examine, fightNeed, newPlayerNotice: record.newPlayerNotice });
    await game.run(0.5);
  };
  await game.reconnect();
  await game.open('JuntoSetModule');
  await change(5000, 0);
  mmodule.hideModule('JuntoSetModule');
  await game.run(0.5);
  // The other officer's change must count as the new saved state. If the panel compared its fields
  // with the old one, closing it would speak of unsaved changes.
  expect(game.toasts).toEqual(['重连成功']); // and nothing about unsaved changes

  await game.open('JuntoSetModule');
  game.type('JuntoSetModule.m_inputFight', '7000');
  await change(6000, 1);
  await game.tap('就这样');
  // The typed 7000 wins over the deputy's 6000, while the untouched setting follows him to 1. Had
  // the panel sent the values it opened with, it would have put `examine` back to 0.
  expect([record.fightNeed, record.examine]).toEqual([7000, 1]);
});
