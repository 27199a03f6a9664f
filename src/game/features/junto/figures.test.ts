// What the guild's screens say is what happened.
import { expect, test } from 'vitest';
import { allGuilds, guildOf, joinGuild, leaveGuild, postOf, setPost } from '#server/base/guilds';
import { heroesOf } from '#server/base/heroes';
import { admit } from '#server/features/junto/joining';
import { addTask, bounties } from '#server/features/junto/bounties';
import { borrow, freeHelper } from '#server/features/junto/lending';
import { recordOf } from '#server/features/junto/records';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { PacketID } from '#src/game/net/PacketID';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import type {
  JuntoBuildUpSuccessUIGui,
  JuntoBuildUpSuccessItemGui,
  JuntoBuildUpUIGui,
  JuntoInviteItemGui,
  JuntoMemberInfoItemGui,
} from '#src/gen/gui/Junto';
import type { UiInput, UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const SITE = 'JuntoBuildUpModule';
const PANEL = 'JuntoAnnounCementModule';
/**
 * The server's own record, not the client's copy. The guild is looked up at each call, so the
 * player must be in one.
 */
const record = (game: PlayedGame) => recordOf(game.server, guildOf(game.player)!);

test('a guild is handed over only after a question', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoJuyiModule');
  await game.tap('JuntoJuyiModule.m_listMember.1.m_btnManager');
  const guild = guildOf(game.player)!;
  await game.tap('转让帮主');
  await game.tap('AlertModule.m_btnNo');
  // Post 1 is the head's. A refusal in the question must leave it with the player, and only the
  // second round, answered with yes, may take it away.
  expect(postOf(guild, game.player.id)).toBe(1);
  await game.tap('转让帮主');
  await game.tap('AlertModule.m_btnYes');
  expect(postOf(guild, game.player.id)).not.toBe(1);
});

// Neither post is offered an appointment or the handing over of the guild. The deputy can demote
// an elder and expel him; the elder can only expel.
test.each([
  { post: '副帮主', occup: 2, below: '长老', offers: ['免去长老', '请出帮派'] },
  { post: '长老', occup: 3, below: '执事', offers: ['请出帮派'] },
])('the post $post manages those below it, as far as it may, and renames nothing', async ({ occup, below, offers }) => {
  const game = await PlayedGame.as('veteran', player => {
    const guild = guildOf(player)!;
    setPost(guild, guild.memberIds[0]!, 1);
    // Set last, so that the player has the tested post even if he is the first member himself.
    setPost(guild, player.id, occup);
  });
  await game.open('JuntoJuyiModule');
  const rows = game.find<UiList<JuntoMemberInfoItemGui>>('JuntoJuyiModule.m_listMember').children;
  // The first row with a manage button must belong to the post right below the own one; a button
  // on an equal or higher row above it would fail the next check.
  const first = (rows as JuntoMemberInfoItemGui[]).find(({ m_btnManager }) => m_btnManager.visible)!;
  expect(first.m_lblState.text.split('\n')[0]).toBe(below);
  await game.tap(first.m_btnManager);
  // Other texts on the screen are filtered out, and the rest is compared as a whole, so an offer
  // too many fails as well as a missing one.
  expect(game.texts('JuntoMemberManagerModule').filter(text => /任命|免去|转让|请出/.test(text))).toEqual(offers);
  await game.open('JuntoSetModule');
  await game.tap('JuntoSetModule.m_inputName');
  expect([game.find<UiInput>('JuntoSetModule.m_inputName').focused, game.toasts.at(-1)]).toEqual([
    false,
    expect.stringContaining('管不了这事'),
  ]);
});

test('a guild that was founded with one letter keeps its name when its settings change', async () => {
  const game = await PlayedGame.as('veteran', player => void (guildOf(player)!.name = '灶'));
  await game.open('JuntoSetModule');
  await game.tap('JuntoSetModule.m_btnCheckLeft');
  await game.tap('就这样');
  // The changed examine value shows that the settings were really saved; without it, a refused
  // request would also leave the name as it was.
  expect([guildOf(game.player)!.name, JuntoLogic.instance.getMyJuntoInfo()?.baseInfo.examine]).toEqual(['灶', 0]);
});

test('open screens follow what others do to the guild and to the own post', async () => {
  const game = await PlayedGame.as('veteran');
  const [guild, other] = [guildOf(game.player)!, await game.join('other')];
  joinGuild(other.player, guild);
  setPost(guild, game.player.id, 2);
  // The other player needs the head's post to rename the guild, raise the hall and lower the
  // player's post further down.
  setPost(guild, other.player.id, 1);
  await game.open('JuntoJuyiModule');
  const head = () => ['m_lblName', 'm_richGoldNum'].flatMap(name => game.texts(`JuntoJuyiModule.${name}`));
  const power = () => game.texts('JuntoJuyiModule.m_lblPower')[0];
  // The power before a bot without a guild is admitted; the open screen must show another figure
  // afterwards.
  const alone = power();
  admit(
    game.server.bots.find(bot => !guildOf(bot))!,
    guild,
  );
  await game.run(0.5);
  expect(power()).not.toBe(alone);
  const before = head();
  const settings = { badge: 1, examine: 1, fightNeed: 0, newPlayerNotice: 1 };
  other.ask(PacketID.WS_MSG_JUNTO_DONATE);
  other.send(PacketID.WS_MSG_JUNTO_SET, { name: '大碗', ...settings });
  await game.run(0.5);
  // One donation of the other player brings 120 into the fund: 18600 + 120 = 18720. The name and
  // the fund change on the same open screen.
  expect([...before, ...head()]).toEqual(['添双筷子', '资金 18600/20000', '大碗', '资金 18720/20000']);

  await game.open(SITE);
  const site = () => [game.texts(`${SITE}.m_lblBuildeLevel`)[0], game.find(`${SITE}.m_btnUpLevel`).visible];
  const seen = [site()];
  other.ask(PacketID.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId: 0 });
  other.send(PacketID.WS_MSG_JUNTO_OCCUP_CHANGE, { playerId: game.player.id, occup: 5 });
  await game.run(0.5);
  // Two changes reach the open building screen: the hall rises from level 3 to 4, and the upgrade
  // button goes, since the player now has post 5.
  expect([...seen, site()]).toEqual([
    ['3级', true],
    ['4级', false],
  ]);
});

test('what the full coffers can not take is not announced', async () => {
  // Leaves room for 50 below the limit of 20,000. The first donation fills it, 19,950 + 50 =
  // 20,000, and the second finds none.
  const game = await PlayedGame.as('veteran', player => void (recordOf(player.game, guildOf(player)!).fund = 19_950));
  const offered = () => game.texts('JuntoDonateModule.m_listReward');
  await game.open('JuntoDonateModule');
  expect(offered()).toEqual(['35', '50']);
  await game.tap('捐献');
  // With the coffers full, the fund's part is no longer offered, and only the donor's own reward
  // is left.
  expect(offered()).toEqual(['35']);
  await game.tap('捐献', 3);
  // The part after the comma tells what the fund gained: the 50 that fitted in, then that the
  // coffers are full.
  expect(game.toasts.map(text => text.split('，')[1])).toEqual(['帮派资金+50', '库房已经装满']);
  expect(record(game).fund).toBe(20_000);
});

test('the coffers’ book follows what others give while it is open', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  await game.open('JuntoDonateModule');
  for (let i = 0; i < 4; i++) other.send(PacketID.WS_MSG_JUNTO_DONATE);
  await game.run(1);
  // The book was opened before the four donations, so their rows must have been added while it was
  // on show.
  expect(game.texts('JuntoDonateModule.m_listLog').filter(text => text === '刚刚')).toHaveLength(4);
});

test('a bot at the head of a guild builds with what the coffers can spare', async () => {
  const game = await PlayedGame.as('veteran', player => {
    leaveGuild(player);
    joinGuild(player, allGuilds(player.game)[5]!);
  });
  await game.skip(86_400);
  // A day later the bot has put up the buildings on its own. Only the listed values are compared;
  // the record may hold more.
  expect(record(game)).toMatchObject({ fund: 600, buildings: { 0: 1, 1: 1, 2: 1 } });
  await game.open('JuntoMainModule');
  expect(game.find('JuntoMainModule.m_bg.m_layer1.m_btnStore.m_imgLock').visible).toBe(false);
});

test('a bounty’s fund that the full coffers can not take is not lost in silence', async () => {
  const game = await PlayedGame.as('veteran', player => {
    recordOf(player.game, guildOf(player)!).fund = 20_000;
    // The trip began three hours ago and has no heroes, which is enough for the reward to be
    // claimed at once.
    addTask(player, 2102).trip = { start: player.game.clock.now() - 3 * 3_600_000, roleUIds: [] };
  });
  await game.open('JuntoOfferRewardModule', { offerType: 2 });
  await game.tap('领赏');
  await game.tap('照领', 1);
  // The player takes the reward although the fund is full. He is told so, and no reward screen may
  // claim a gain that was not booked.
  expect([game.toasts, game.wanted]).toEqual([['库房已经装满'], expect.not.arrayContaining(['PropModule'])]);
});

test('the applicants’ panel counts the seats that the hall has', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoReqListModule');
  const { length } = JuntoLogic.instance.getMyJuntoInfo()!.playerList;
  expect(game.texts('JuntoReqListModule')).toContain(`成员 ${length}/28`);
});

test('what a full table or a weak hand rules out is grey, and a tap tells why', async () => {
  const isGrey = (path: string) => game.find<CompBtnExt>(path).m_isAsh.selectedPage === 'yes';
  const seen: unknown[] = [];
  const tryIt = async (path: string) => {
    // The grey state is read before the tap, so that it shows what the player saw when he decided
    // to press.
    const grey = isGrey(path);
    await game.tap(path, 2);
    seen.push([grey, game.toasts.at(-1)]);
  };
  let game = await PlayedGame.as('veteran', player => {
    const guild = guildOf(player)!;
    // The number of members is read again for each bot, so the filling stops at 28, the number of
    // seats.
    for (const bot of player.game.bots) if (guild.memberIds.length < 28 && guildOf(bot)) joinGuild(bot, guild);
  });
  await game.open('JuntoReqListModule');
  await tryIt('JuntoReqListModule.m_btnAllPass');
  // The helpers above read this variable when they are called, so from here on they work on the
  // second game.
  game = await PlayedGame.as('veteran', player => {
    // Looked up before the player leaves, as he leads to no guild afterwards.
    const guild = guildOf(player)!;
    leaveGuild(player);
    recordOf(player.game, guild).fightNeed = 1e9;
  });
  mjuntoUIUtil.showGangDetailByGangId(1001);
  await game.run(1);
  await tryIt('JuntoDetailModule.m_btnJoin');
  expect(seen).toEqual([
    [true, '这张长桌坐满了'],
    [true, '战力还不够'],
  ]);
});

test('a building that is not there has no effects yet; a new level marks only what it gains', async () => {
  const game = await PlayedGame.as('veteran', player => {
    const own = recordOf(player.game, guildOf(player)!);
    delete own.buildings[2];
    // Enough for all that follows: building the store, raising it once, and raising the hall.
    Object.assign(own, { fund: 20_000, mainExp: 9000 });
  });
  await game.open(SITE, { buildId: 2 });
  const site = game.find<JuntoBuildUpUIGui>(SITE);
  const lines = (list: UiList<JuntoBuildUpSuccessItemGui>) =>
    list.children.map(row => (row as JuntoBuildUpSuccessItemGui).m_text.text);
  // Without the building, the left list has one line saying that work has not begun, and the right
  // one shows what level 1 will bring.
  expect([lines(site.m_curBuildList), lines(site.m_nextBuildList)]).toEqual([
    ['还没动工'],
    ['每天能补1次货', '架上有2样东西'],
  ]);
  const gains = async (buildingId: number) => {
    mjuntoProto.toGangLvUpBuildingReq(buildingId);
    await game.run(1);
    const { m_curBuildList: list } = game.find<JuntoBuildUpSuccessUIGui>('JuntoBuildUpSuccessModule');
    // Collected before the dismissal, while the rows are still on the screen.
    const marks = list.children.map(row => (row as JuntoBuildUpSuccessItemGui).m_isChange.selectedPage);
    await game.dismiss('JuntoBuildUpSuccessModule');
    return marks;
  };
  mjuntoProto.toGangUnlockBuildingReq(2);
  await game.dismiss('JuntoBuildUpSuccessModule');
  // The calls run one after the other, the store first. Its restocking stays the same and its
  // number of goods grows, so only the second line is marked.
  expect([await gains(2), await gains(0)]).toEqual([
    ['no', 'yes'],
    ['yes', 'no'],
  ]);
});

test('an invitation marks its row and leaves the list where it is', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoInviteModule');
  await game.run(1);
  const list = game.find<UiList<JuntoInviteItemGui>>('JuntoInviteModule.m_listPlayer');
  const last = list.numItems - 1;
  list.scrollToView(last);
  await game.run(0.5);
  const { posY } = list.scrollPane;
  await game.tap(`JuntoInviteModule.m_listPlayer.${last}.m_btnInvite`);
  // The position must be above 0 as well as unchanged; at the top of the list, a jump back to the
  // start would go unnoticed.
  expect([list.scrollPane.posY, posY > 0, game.texts(`JuntoInviteModule.m_listPlayer.${last}`).at(-1)]).toEqual([
    posY,
    true,
    '已邀',
  ]);
  const sentToday = () => game.texts('JuntoInviteModule.m_richInviteNum')[0]!.split('/')[0];
  expect(sentToday()).toBe('今日已邀 1');
  await game.skip(20 * 3600);
  // Twenty hours on, the count has started afresh, and the open screen shows it without being
  // opened again.
  expect(sentToday()).toBe('今日已邀 0');
});

test('who has declined an invitation can be invited again', async () => {
  const game = await PlayedGame.as('veteran');
  const guest = await game.join('guest');
  // Only a player without a guild can be invited, so the guest has to leave his first.
  leaveGuild(guest.player);
  const button = 'JuntoInviteModule.m_listPlayer.0.m_btnInvite';
  await game.open('JuntoInviteModule');
  await game.tap(button);
  expect(game.texts(button)).toEqual(['已邀']);
  guest.send(PacketID.WS_MSG_JUNTO_REJECT_BEINVITE, { gangId: [guildOf(game.player)!.id] });
  await game.tap('换一批');
  // After the refusal and a new batch, the row has the guest's name and the plain invite label
  // again.
  expect(game.texts('JuntoInviteModule.m_listPlayer.0')).toEqual(expect.arrayContaining([guest.player.name, '邀请']));
});

test('the own packets stay on show behind a full screen, and none for who is expelled', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('JuntoHallModule');
  await game.tap('我的红包');
  const shown = game.texts('JuntoHallModule.m_list')[0];
  await game.open('RankMainModule');
  await game.dismiss('RankMainModule');
  // The chosen tab must survive being covered: the first entry is the same as before the
  // leaderboard was opened.
  expect(game.texts('JuntoHallModule.m_list')[0]).toBe(shown);
  const other = await game.join('other');
  const guild = guildOf(game.player)!;
  setPost(guild, other.player.id, 1);
  // The player steps down before the other one, now the head, expels him; the hall's screen must
  // then close by itself.
  setPost(guild, game.player.id, 5);
  other.ask(PacketID.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id });
  await game.run(1);
  expect(game.screens).not.toContain('JuntoHallModule');
});

test('an emptied notice stays empty', async () => {
  const game = await PlayedGame.as('veteran');
  // The order matters: the empty text comes second, when there is a notice to erase. An empty
  // string must be stored, not taken for no change.
  for (const text of ['今晚吃面', '']) {
    await game.open(PANEL);
    await game.tap(`${PANEL}.m_GamguiText`);
    const input = game.find<UiInput>(`${PANEL}.m_GamguiText`);
    input.focus();
    input.edit(text);
    // Leaving the field is what sends the text; typing alone does not.
    input.blur();
    await game.run(1);
    expect(record(game).notice).toBe(text);
    await game.dismiss(PANEL);
  }
});

test('on a slow line an answer leaves alone what is typed meanwhile', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(PANEL);
  game.server.trouble.late = 2.5;
  const input = game.find<UiInput>(`${PANEL}.m_GamguiText`);
  input.focus();
  input.edit('今晚吃面');
  input.blur();
  // Shorter than the delay of 2.5, so the answer to the first text is still on its way when the
  // typing goes on. The later wait of 3 lets it arrive.
  await game.run(1);
  input.focus();
  input.edit('今晚吃面，管');
  await game.run(3);
  // The server has the first text only, since the field was not left again, and the late answer
  // has not overwritten the longer one.
  expect([record(game).notice, input.text]).toEqual(['今晚吃面', '今晚吃面，管']);
});

test('a lent hero rests once the help is over', async () => {
  const game = await PlayedGame.as('veteran');
  const SCREEN = 'OfferRewardAssistDetailModule';
  const [hero] = heroesOf(game.player);
  mjuntoProto.toSetAssistOfferRoleReq([hero!.roleUId], 0);
  await game.run(0.5);
  const other = await game.join('other');
  // The help ends 3000 ms after this moment. The first reading falls within that time, and the
  // wait of 4 goes past it.
  borrow(other.player, freeHelper(other.player, hero!.roleUId), game.server.clock.now() + 3000);
  // The lending was done on the server directly, so the client has to ask for the state before the
  // screen is opened.
  mjuntoProto.toJuntoOfferRewardInfo();
  await game.open(SCREEN);
  const seen = [game.texts(`${SCREEN}.m_mlist.0.m_contentLb`)];
  await game.run(4);
  // No request is made between the two readings; the open screen must notice the end of the help
  // by itself.
  expect([...seen, game.texts(`${SCREEN}.m_mlist.0.m_contentLb`)]).toEqual([
    [`正在给${other.player.name}搭手`],
    ['在廊下喝茶，等人来请'],
  ]);
});

test('bounties beyond the need count on towards the next level', async () => {
  const game = await PlayedGame.as(
    'veteran',
    player => void Object.assign(bounties.of(player), { level: 3, qualityNum: 13 }),
  );
  mjuntoProto.toJuntoOfferRewardInfo();
  await game.open('OfferRewardTipModule', { offerType: 1 });
  await game.tap('升级');
  await game.run(1);
  // The step from level 3 takes 11 of the 13 finished bounties, and the other 2 are kept: the
  // count goes on at 2/14 and not at 0.
  expect(JuntoLogic.instance.bounties.getOfferRewardInfo(1)).toMatchObject({ level: 4, qualityNum: 2 });
  expect(game.texts('OfferRewardTipModule')).toContain('办妥3星及以上的悬赏 2/14');
});
