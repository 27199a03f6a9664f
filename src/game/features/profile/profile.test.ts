/*
 * Plays the profile's screens from end to end. Each test starts a PlayedGame as a veteran or a
 * newcomer, taps and types as a player would, and compares what the screens show with what the
 * server's player holds. Server helpers such as changeMoral and grantLook cause events from the
 * other side, and game.server.trouble makes replies late or refused. Where a rule must hold
 * without the screens, a second client joins and asks the server directly.
 */
import { expect, test } from 'vitest';
import { cardOf } from '#server/base/cards';
import { character, levelOf, setLevel, topLevel } from '#server/base/character';
import { powerOf } from '#server/base/heroes';
import { grantLook } from '#server/base/looks';
import { changeMoral, setAmount } from '#server/base/wallet';
import { tables } from '#server/core/Tables';
import { setScore } from '#server/features/arena/ladder';
import { AudioManager, mmodule } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mrankUIUtil } from '#src/game/features/rank/RankUIUtil';
import { PacketID } from '#src/game/net/PacketID';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import type { CompCircleHeadGui } from '#src/gen/gui/Common';
import type { UiInput, UiLoader } from '#src/uikit';
import type {
  CompRoleTitleInfoGui,
  CompUserInfoGui,
  CompUserSetGui,
  SpecificSetUIGui,
  UserInfoPrestigeGui,
  UserInfoUIGui,
} from '#src/gen/gui/Lobby';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';
import { mnewNameConst } from '#src/game/features/profile/NewNameConst';
import { termOf } from '#src/game/features/profile/screens/looks/termOf';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';

const { INGOT, INGOT_NEW, MORAL, POPULARITY } = ITEM_ID;
/**
 * Paths start with the module's name and go on through its children; a number picks an entry of a
 * list, counted from 0.
 */
const INFO = 'UserInfoModule.m_content_info';
const SETTINGS = 'UserInfoModule.m_content_set';
const LOOKS = 'SpecificSetModule';

/**
 * Looked up at each call, because the main scene exists only once a game is running.
 */
const topBar = () =>
  (mmodule.getManager().getModule(ModuleName.MainSceneModule) as unknown as { compTop: CompTopExt }).compTop.m_role;

/**
 * The picture lies two loaders deep: the head's icon loads a component, and that component's own
 * icon has the source.
 */
const faceOf = (head: CompCircleHeadGui) =>
  ((head.getChild('icon') as UiLoader).component!.getChild('icon') as UiLoader).src;

/**
 * Goes through the top bar, so the main scene must be in reach of the tap.
 */
async function openOwn(game: PlayedGame): Promise<void> {
  tapAt(middleOf(topBar().m_head));
  await game.shown(ModuleName.UserInfoModule);
}

/**
 * Closes a popup by a touch near the upper edge, outside its content. The wait before lets it
 * finish opening, the one after lets it close.
 */
async function tapBeside(game: PlayedGame): Promise<void> {
  await game.run(1);
  tapAt({ x: 375, y: 20 });
  await game.run(1);
}

/**
 * Expects the dialog to be open already. A refused name leaves it open, so calls can follow one
 * another.
 */
async function rename(game: PlayedGame, name: string): Promise<void> {
  game.type('EditNicknameModule.m_imputName', name);
  await game.tap('EditNicknameModule.m_btnSure', 2);
}

test('a new name, signature, head and title show in the profile, in the top bar and to others at once', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  // Taken before anything is paid or gained, so that the checks below compare differences and do
  // not depend on the veteran's exact wealth.
  const [ingots, power] = [player.count(INGOT), powerOf(player)];
  await openOwn(game);
  const page = game.find<CompUserInfoGui>(INFO);
  // The page's head comes first, the top bar's second; both are read afresh at each call.
  const faces = () => [page.m_head, topBar().m_head].map(head => faceOf(head));
  const oldFace = faces()[0];

  await game.tap(page.m_editorUsernameBtn);
  // Three refusals for three reasons: only blanks, a name that a bot has, and letters that are not
  // Chinese characters. The exact list of toasts shows that each attempt got its own answer.
  await rename(game, '  ');
  await rename(game, game.server.bots[0]!.name);
  await rename(game, '[b]0');
  expect(game.toasts).toEqual(['请先编辑您的新名字', '这个名字已经有人用了', '名号要 2 到 6 个汉字']);
  // Blanks are removed from a name even in the middle, whereas the signature below keeps its inner
  // blank and counts it: two characters, a blank and two characters make 5 of 24.
  await rename(game, ' 灯 下客');
  expect([page.m_username.text, topBar().m_lblName.text]).toEqual(['灯下客', '灯下客']);
  // Only the accepted name costs its 100 ingots; the three refused ones cost nothing.
  expect(player.count(INGOT)).toBe(ingots - 100);

  await game.tap(page.m_editorSignBtn);
  game.type('EditSignModule.m_imputSign', '   ');
  await game.tap('EditSignModule.m_btnSure');
  expect(game.toasts.at(-1)).toBe('请先编辑您的签名');
  game.type('EditSignModule.m_imputSign', '今日 不赊');
  expect(game.texts('EditSignModule.m_textCount')).toEqual(['5/24']);
  await game.tap('EditSignModule.m_btnSure');
  expect(page.m_signatureTxt.text).toBe('今日 不赊');

  await game.tap(page.m_head);
  await game.tap(`${LOOKS}.m_headList.1`);
  expect(game.texts(`${LOOKS}.m_proAdd`).join()).toMatch(/生命.*\+50/);
  await game.tap(`${LOOKS}.m_btnCom`);
  await game.tap('称号');
  await game.tap(`${LOOKS}.m_btnCom`);
  await tapBeside(game);
  // Both checks are needed: the heads would also agree with each other if neither had changed.
  expect(faces()[0]).not.toBe(oldFace);
  expect(faces()[1]).toBe(faces()[0]);
  expect(page.m_haveTitle.selectedIndex).toBe(1);

  await game.tap('头衔');
  await game.tap('晋升');
  await game.tap('RoleTitleChangeModule.m_rewardBox');
  await game.shown(ModuleName.PropModule);
  expect(topBar().m_roleTitle.m_icon1.src).toBe(
    game.find<CompRoleTitleInfoGui>('UserInfoModule.m_content_roleTitle').m_nowTitle.m_icon1.src,
  );
  // The left side is the client's figure, the right one starts from the server's, so this also
  // shows that the new power has reached the client.
  expect(muser.myData.attrInfo.fight).toBe(power + 1400);
  expect(UserInfoLogic.instance.ReceiveddGoodTitleReward).toContain(4);

  const other = await game.join('other');
  // The second client gets its answer from the server, not from the first client's screens. In
  // personal, the key is the type of look and the value the id that is worn.
  expect(other.ask(PacketID.WS_MSG_LOOK_PLAYER_INFO, { playerId: player.id, serverId: 1, fid: 102 })).toMatchObject({
    playerName: '灯下客',
    playerSign: '今日 不赊',
    personal: { 1: 3, 3: 1 },
    title: 4,
  });
});

test('on a slow line, a second name is not paid for while the first is on its way', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(INGOT);
  game.server.trouble.late = 2.5;
  await game.open(ModuleName.EditNicknameModule);
  await rename(game, '灯下客');
  // The first reply takes 2.5 and rename waits only 2, so this attempt falls while the first is
  // still open. The further wait below leaves time for a second payment to show, had one been
  // sent.
  await rename(game, '灯上客');
  await game.run(2);
  expect([game.player.name, ingots - game.player.count(INGOT)]).toEqual(['灯下客', 100]);
});

test('a row of a board leads to that player and their heroes; a late reply does not replace the own page', async () => {
  const game = await PlayedGame.as('veteran');
  mrankUIUtil.showRankByRankId(103, true);
  await game.run(1);
  await game.tap('RankSingleListModule.m_listCtx.m_listRank.0');
  await game.shown(ModuleName.UserInfoModule);
  // The id comes from the data the screen was opened with, so the test does not depend on which
  // bot leads the board.
  const { playerId } = game.data.UserInfoModule as { playerId: string };
  const bot = game.server.playerById(playerId)!;
  const { name, level } = cardOf(bot);
  expect(game.texts(INFO)).toEqual(expect.arrayContaining([name, `${level}`, `${bot.count(MORAL)}`, '江湖邪道']));
  await game.tap(`${INFO}.m_head`);
  // The same tap on the own page opens the choice of looks; on another player's page it must not.
  expect(game.screens).not.toContain(LOOKS);
  await game.tap(`${INFO}.m_headList2.0`);
  await game.shown(ModuleName.ShareKnightModule);
  expect(game.data.ShareKnightModule).toMatchObject({ info: { playerInfo: { playerName: name } } });

  await game.arrive();
  await openOwn(game);
  const guest = await game.join('other');
  // A real reply about the bot, fetched by the guest and then pushed to the player, stands for an
  // answer that arrives after the own page has opened.
  const late = guest.ask(PacketID.WS_MSG_LOOK_PLAYER_INFO, { playerId, serverId: 1, fid: 102 });
  game.player.push(PacketID.WS_MSG_LOOK_PLAYER_INFO, late);
  await game.run(1);
  expect(game.texts(`${INFO}.m_username`)).toEqual([game.player.name]);
});

test('volumes and switches are kept over a restart', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.UserInfoModule, { pageIndex: 0 });
  const knob = middleOf(game.find(`${SETTINGS}.m_musicProgress.m_audioSliderBtn`));
  await game.drag(knob, { x: knob.x - 195, y: knob.y });
  await game.tap(`${SETTINGS}.m_effectSwitchBg`);
  // Kept to prove below that the restart built a new audio manager, so the settings must have come
  // from storage and not from memory.
  const before = AudioManager.instance;

  Platform.restartGame();
  await game.world.booted();
  await game.run(1);
  await game.enter('veteran');
  await game.arrive();
  await game.open(ModuleName.UserInfoModule, { pageIndex: 0 });
  const { m_musicProgress, m_effectProgress, m_effectSwitch } = game.find<CompUserSetGui>(SETTINGS);
  expect(AudioManager.instance).not.toBe(before);
  // The music knob has kept its dragged place. The effects are off but still at 400: the switch
  // does not overwrite the volume.
  expect([m_musicProgress.m_audioSliderBtn.x, m_effectProgress.value, m_effectSwitch.selectedPage]).toEqual([
    200,
    400,
    'off',
  ]);
});

test('a new level is celebrated, and its box can be claimed once', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  // Exactly the points that level 50 needs according to the tables, so the test follows a change
  // of the configuration.
  player.give([{ itemId: POPULARITY, num: tables.row('faction_upgrade', 'Level', 50).ExpNum }]);
  await game.shown(ModuleName.UserLvUpgradeModule);
  await game.run(1);
  expect(game.texts('UserLvUpgradeModule')).toEqual(expect.arrayContaining(['50级', '51级', '20']));
  // Full opacity shows that the gift and the hint have finished fading in.
  expect(['m_giftItem', 'm_tips'].map(name => game.find(`UserLvUpgradeModule.${name}`).alpha)).toEqual([1, 1]);
  expect(game.data).not.toHaveProperty('PropToasttModule'); // the gift is not told twice
  await game.arrive();

  await openOwn(game);
  await game.tap(`${INFO}.m_btnPrestige`);
  const page = game.find<UserInfoPrestigeGui>('UserInfoModule.m_content_prestige');
  const marks = () => [page.m_RedDotState, page.m_isReceived, page.m_otherRed].map(one => one.selectedIndex);
  // The page opens at the new level 51; one step left is level 50, whose box is still unclaimed.
  await game.tap(page.m_btnLeft);
  expect(marks()).toEqual([1, 0, 3]);
  const ingots = player.count(INGOT);
  await game.tap(page.m_rewardBox);
  // Claiming turns the first mark off and the second on. The third stays, as it does not depend on
  // this box alone.
  expect([marks(), player.count(INGOT)]).toEqual([[0, 1, 3], ingots + 100]);
  // Points beyond the need of the last level are capped: ten million is shown as the needed
  // 440,000 on both sides of the slash.
  expect(UserInfoLogic.instance.getPrestigeTxt(1e7, topLevel())).toBe('44.0万/44.0万');

  const other = await game.join('other');
  const claim = (...rewardList: number[]) => other.ask(PacketID.WS_MSG_GET_EXP_REWARDS, { rewardList });
  expect(() => claim(1)).toThrow('已经领过了');
  // One level that has not been reached is enough to refuse the whole list.
  expect(() => claim(50, levelOf(other.player) + 1)).toThrow('声望还没到');
});

test('a title holds the moral value up until it is reset, and its reward is not paid again', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  changeMoral(player, -500);
  await game.shown(ModuleName.AlertModule);
  expect(game.texts('AlertModule').join()).toContain('重新来过');
  await game.tap('确认');
  // The first time the limit is met an alert explains it; a further loss gives only a toast, and
  // the value stays at 60.
  changeMoral(player, -1);
  await game.until('the toast', () => game.toasts.includes('道德值无法下降到头衔要求以下'));
  expect(player.count(MORAL)).toBe(60);

  const ingots = player.count(INGOT);
  await game.open(ModuleName.RoleTitleResetModule);
  await game.tap('重置头衔');
  await game.tap('确认');
  expect(game.screens).not.toContain(ModuleName.RoleTitleResetModule);
  // The reset costs 300 ingots and 150 come back, so the player ends 150 below the start.
  expect([character.of(player).title, player.count(INGOT)]).toEqual([0, ingots - 300 + 150]);
  await tapBeside(game);

  await game.open(ModuleName.UserInfoModule, { pageIndex: 2 });
  await game.tap('晋升');
  // An empty list: the first title is reached again, but its reward was already paid before the
  // reset.
  expect(game.data.RoleTitleChangeModule).toMatchObject({ oldLevel: 0, itemList: [] });
  await tapBeside(game);
  // After the promotion above, 10 is too little for the title that follows.
  setAmount(player, MORAL, 10);
  await game.run(2);
  await game.tap('晋升');
  expect(game.toasts).toContain('道德值还不够');
});

// Each title is tried on both sides, since the sign of the moral value decides which text comes
// next. A value of 0 counts as the good side.
test.each([
  { title: 0, moral: 0, next: '哪里缺人，哪里有你。' },
  { title: 0, moral: -20, next: '闻着味就来了。' },
  { title: 3, moral: 100, next: '家长里短，都归你管。' },
  { title: 3, moral: -100, next: '道理在桌子下面。' },
])('the list of titles opens where the next one can be read (title $title, moral value $moral)', async row => {
  const game = await PlayedGame.as('newcomer', player => {
    character.of(player).title = row.title;
    setAmount(player, MORAL, row.moral);
  });
  await game.open(ModuleName.RoleTitlePreviewModule);
  await game.run(2);
  expect(game.texts('RoleTitlePreviewModule.m_titleList')).toContain(row.next);
});

test('gift codes are answered one after the other, and each works once', async () => {
  const game = await PlayedGame.as('newcomer');
  const ingots = game.player.count(INGOT);
  await game.open(ModuleName.UserInfoModule, { pageIndex: 0 });
  await game.tap('礼包码');
  // The second line repeats the first in capitals. It is refused as used up, so case does not tell
  // codes apart, yet the toast quotes it as it was typed.
  game.type('UserRedeemModule.m_inputRedeem', 'jianghu\nJIANGHU\nbanshan');
  await game.tap('兑换');
  await game.shown(ModuleName.PropModule);
  // The refusal of the second code is already known but must wait: the logic goes on only when the
  // first reward is closed.
  expect(game.toasts).toEqual([]);
  await game.run(2);
  await tapBeside(game);
  await game.shown(ModuleName.PropModule);
  expect(game.toasts).toEqual(['"JIANGHU"兑换码无效或已过期！']);
  // Closing the first reward brings the toast and, without another tap, the reward of the third
  // code.
  expect(game.data.PropModule).toMatchObject({ list: [{ num: 20_000 }, { num: 2 }] });
  expect(game.player.count(INGOT)).toBe(ingots + 188);
});

test('a look that was gained while the player was away is shown at the next login', async () => {
  const game = await PlayedGame.as('newcomer');
  setScore(game.player, 5000);
  game.server.cut(game.player);
  // A whole day, in seconds, passes while the player is cut off, so the look is gained with no
  // client there to receive it.
  game.server.clock.forward(24 * 3600);
  await game.opens(ModuleName.MainSceneModule);
  await game.arrive();
  expect(game.data.PersonalPopModule).toMatchObject({ personalItem: { type: 2, id: 3 } });
  expect(topBar().m_head.m_isShowRedPoint.selectedIndex).toBe(1);
});

test('a new look is marked until it is looked at, also after a reconnect; a locked one cannot be worn', async () => {
  const game = await PlayedGame.as('newcomer');
  grantLook(game.player, 2, 2);
  await game.shown(ModuleName.PersonalPopModule);
  await game.arrive();
  // The mark has to survive this; unseen looks are kept in the player's local storage, not only in
  // memory.
  await game.reconnect();
  expect(topBar().m_head.m_isShowRedPoint.selectedIndex).toBe(1);

  await game.open(ModuleName.SpecificSetModule, { personalType: 2 });
  const { m_btnHeadBox } = game.find<SpecificSetUIGui>(LOOKS);
  expect(m_btnHeadBox.m_isShowRedPoint.selectedIndex).toBe(1);
  // Selecting the look is enough to clear both marks; it need not be worn.
  await game.tap(`${LOOKS}.m_headBoxList.1`);
  expect([m_btnHeadBox, topBar().m_head].map(one => one.m_isShowRedPoint.selectedIndex)).toEqual([0, 0]);
  await game.tap(`${LOOKS}.m_headBoxList.5`);
  await game.tap(`${LOOKS}.m_btnCom`);
  expect(game.toasts).toContain('还没有得到它');

  // The late reply to a save does not turn back to what was saved.
  game.server.trouble.late = 1;
  // Saves the look with id 2 and moves on to another entry after 0.1, while the reply takes 1. The
  // name on show must stay that of the later choice when the save arrives.
  await game.tap(`${LOOKS}.m_headBoxList.1`);
  await game.tap(`${LOOKS}.m_btnCom`, 0.1);
  await game.tap(`${LOOKS}.m_headBoxList.0`);
  const shown = game.texts(`${LOOKS}.m_itemName`);
  await game.until('the save', () => muser.myData.attrInfo.personal[2] === 2);
  expect(game.texts(`${LOOKS}.m_itemName`)).toEqual(shown);
  game.server.trouble.late = 0;
  const other = await game.join('other', 'newcomer');
  // Sent without any screen, so it is the server itself that refuses a look the player does not
  // own.
  expect(() => other.ask(PacketID.WS_MSG_PERSONAL_CHANGE_SETTING, { type: 2, id: 3 })).toThrow();

  const HOUR = 3_600_000;
  // Now is hour 10. An end of 0 never comes, and hour 9 is past. Hour 11.5 leaves 1.5 hours, shown
  // as 1; hour 87 leaves 77 hours, shown as 3 days. Both round down. A negative end is unknown.
  const terms = [0, 9 * HOUR, 11.5 * HOUR, 87 * HOUR, -1].map(endTime => termOf({ id: 1, endTime }, 10 * HOUR).text);
  expect(terms).toEqual(['永久', '已失效', '1小时后失效', '3天后失效', '未知']);
});

test('the top bar follows the camp, and lights up when power or ingots make a title possible', async () => {
  const game = await PlayedGame.as('newcomer');
  const { player } = game;
  // The half second gives the pushed change time to reach the top bar before it is read.
  const marks = async () => {
    await game.run(0.5);
    return [topBar().m_badOrGood.selectedPage, topBar().m_head.m_isShowRedPoint.selectedIndex];
  };
  changeMoral(player, -40);
  expect(await marks()).toEqual(['bad', 0]);
  // Set on the client only. The mark needs three things at once: enough moral value, enough power
  // and the price. The push below supplies the power, and taking the ingots away afterwards breaks
  // the third.
  muser.myData.deSetRoleTitle(1);
  player.push(PacketID.WS_MSG_PUSH_PLAY_ATTR, { attrType: GLOBAL_ID.USER_FIGHT, value: '4000' });
  expect(await marks()).toEqual(['bad', 1]);
  setAmount(player, INGOT, 0);
  expect(await marks()).toEqual(['bad', 0]);

  // Bought ingots pay for it, too. The player may have gone for them from the title's page.
  await game.open('UserInfoModule', { pageIndex: 2 });
  const tab = game.find<UserInfoUIGui>('UserInfoModule').m_btnTitle;
  expect(tab.m_isShowRedPoint.selectedIndex).toBe(0);
  // INGOT is still 0 here, so the mark can return only if the other kind of ingot counts towards
  // the price.
  setAmount(player, INGOT_NEW, 50);
  expect(await marks()).toEqual(['bad', 1]);
  expect(tab.m_isShowRedPoint.selectedIndex).toBe(1);
});

test('a profile shows nobody until its answer has come, and a hero there opens once', async () => {
  const game = await PlayedGame.as('veteran');
  // Opening and closing the own profile first gives the screen something old that it could wrongly
  // show while the next answer is on its way.
  await game.open('UserInfoModule');
  await game.dismiss('UserInfoModule');
  mrankUIUtil.showRankByRankId(103, true);
  await game.run(1);
  game.server.trouble.late = 1;
  await game.tap('RankSingleListModule.m_listCtx.m_listRank.0');
  expect(game.texts('UserInfoModule').join()).not.toMatch(new RegExp(`ID|${game.player.name}`));
  await game.run(1);
  expect(game.texts('UserInfoModule').join()).toContain('ID');
  // Emptied so that only the screens asked for by the next tap are recorded. The waiting screen is
  // left out of the comparison, as it comes with the delay.
  game.wanted.length = 0;
  await game.tap(`${INFO}.m_headList2.0`, 2);
  expect(game.wanted.filter(name => name !== 'UnderWayModule')).toEqual(['ShareKnightModule']);
  await game.dismiss('ShareKnightModule', 'UserInfoModule');
  game.server.trouble.late = 0;
  // With a refusal no answer ever fills the page, so it must stay empty and not show the player
  // seen before.
  game.server.trouble.refused.set(PacketID.WS_MSG_LOOK_PLAYER_INFO, '查无此人');
  await game.tap('RankSingleListModule.m_listCtx.m_listRank.1');
  expect(game.texts('UserInfoModule').join()).not.toContain('ID');
});

test('a prestige level that has been passed is full, and one ahead is empty', async () => {
  const game = await PlayedGame.as('veteran', player => setLevel(player, 50));
  await openOwn(game);
  await game.tap('宝箱');
  const page = game.find<UserInfoPrestigeGui>('UserInfoModule.m_content_prestige');
  const seen = [];
  // Starting at level 50: right leads to 51, which is empty, left back to 50, partly filled, and
  // left again to 49, which is full.
  for (const button of [page.m_btnRight, page.m_btnLeft, page.m_btnLeft]) {
    await game.tap(button);
    seen.push(page.m_progressBar.value);
  }
  expect([seen[0], seen[1]! > 0 && seen[1]! < 100, seen[2]]).toEqual([0, true, 100]);
  // The back reference demands the same number on both sides of the slash, as in 20/20.
  expect(page.m_progressTex.text).toMatch(/^(.+)\/\1$/);
});

test('the prestige page follows points that come while it is open', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open(ModuleName.UserInfoModule, { pageIndex: 1 });
  game.player.give([{ itemId: ITEM_ID.POPULARITY, num: 7 }]);
  await game.run(0.5);
  expect(game.texts('UserInfoModule.m_content_prestige.m_progressTex')).toEqual(['7/20']);
});

test('a late suggestion does not replace the name that the player is writing', async () => {
  const game = await PlayedGame.as('newcomer');
  const field = 'NewNameModule.m_inputName';
  game.server.trouble.late = 2.5;
  await game.open(ModuleName.NewNameModule, {});
  // Typed before the suggestion requested on opening can arrive; the wait of 3 then outlasts its
  // delay of 2.5.
  game.type(field, '半盏灯');
  await game.run(3);
  expect(game.find<UiInput>(field).text).toBe('半盏灯');
  // Asking for a suggestion by the button is different: this one may replace what was written.
  await game.tap('NewNameModule.m_btnRandom');
  await game.run(3);
  expect(game.find<UiInput>(field).text).not.toBe('半盏灯');
});

test('a late suggestion does not replace the name that the player has confirmed', async () => {
  const game = await PlayedGame.as('newcomer');
  const sent: string[] = [];
  await game.open(ModuleName.NewNameModule, {
    newNameModuleType: mnewNameConst.NEW_NAME_TYPE.TRAVEL_EVENT,
    // Collects the confirmed names, so the test can see what would be sent on.
    sendData: name => sent.push(name),
  });
  // Lets the first suggestion arrive without delay, so there is a name to confirm when the second
  // one is late.
  await game.run(1);
  game.server.trouble.late = 2.5;
  await game.tap('NewNameModule.m_btnRandom');
  await game.tap('NewNameModule.m_btnConfirm');
  await game.run(3);
  await game.tap('NewNameModule.m_btnConfirm');
  // Exactly two names, both the first: the suggestion that came between the two confirmations
  // changed nothing.
  expect(sent).toEqual([sent[0], sent[0]]);
});
