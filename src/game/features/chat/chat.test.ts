/*
 * Plays the chat from the screen down to the server: a PlayedGame taps and types as a player
 * would, while a second guest or a bot speaks on the same server. Results are read from the drawn
 * rows, from the toasts and from the queues in ChatLogic. Game time moves only where a test runs
 * or skips it, so the waits between steps decide whether a line has arrived or a pause between two
 * lines is over. The `trouble` settings of the server make answers late, refused or missing.
 */
import { expect, test } from 'vitest';
import { announce, speak } from '#server/base/chat';
import { guildOf, leaveGuild, membersOf } from '#server/base/guilds';
import { heroesOf } from '#server/base/heroes';
import { stacksOf } from '#server/base/stacks';
import { GameLayer, mmodule } from '#src/framework';
import { ChatChannel, ShareMsgType } from '#src/game/features/chat/ChatConst';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { ChatMessageItemLGui, ChatSysItemFullGui, ChatWinItemGui } from '#src/gen/gui/Chat';
import type { CompBtnChatItemGui } from '#src/gen/gui/Common';
import type { ChatShareInfo } from '#src/gen/messages';
import type { UiInput, UiList, UiRichText } from '#src/uikit';
import type { Guest } from '#test/Guest';
import { PlayedGame } from '#test/playedGame';
import { finger, tapAt, textsOf } from '#test/touch';

const { System, World, Gang, Local } = ChatChannel;
const CHAT = 'ChatFullUIModule';
const INPUT = `${CHAT}.m_input`;
const FIELD = `${INPUT}.m_inputMsg`;
const LIST = `${CHAT}.m_localListMsg`;
const LINES = PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO;

/**
 * Asking for the lines once also starts the pushes, which `lastHeard` reads later.
 */
async function joinVeteran(game: PlayedGame): Promise<Guest> {
  const other = await game.join('other', 'veteran');
  other.ask(LINES);
  return other;
}
const say = (guest: Guest, channelId: number, msg: string, ...shareInfoList: ChatShareInfo[]) =>
  guest.send(PacketID.WS_MSG_CHAT_PUBLISH, { channelId, msg, shareInfoList });
/**
 * The last line of the last packet. It needs a player's line, as a system line has no `chatInfo`.
 */
const lastHeard = (guest: Guest) => guest.got(LINES).at(-1)!.chatInfos.at(-1)!.chatInfo!;
/**
 * Reads the Local list only; the other tabs have lists of their own.
 */
const rows = (game: PlayedGame) => game.find<UiList>(LIST).children as ChatMessageItemLGui[];

/** Taps the first letters of a text, where these tests put their links. */
async function tapLink(game: PlayedGame, label: UiRichText): Promise<void> {
  const { x, y } = label.rectTo(null);
  tapAt({ x: x + 30, y: y + 20 });
  await game.run(1);
}

// Covers the whole way of a shared link: picked in the input, sent, heard by the other player, and
// tapped by the receiver.
test('two players talk, and each gets the hero and the item that the other shares', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await joinVeteran(game);
  const town = mmodule.getManager().getTopModule(GameLayer.UI) as CompFullUIBase;
  await game.tap((town.compChatWin as ChatWinItemGui).m_compWin.m_btnMsg);
  await game.shown(CHAT);

  await game.tap(`${CHAT}.m_btnWorld`);
  game.type(FIELD, '看看');
  await game.tap(`${INPUT}.m_btnOpen`);
  // The cell at index 5 puts the code `$05` into the text.
  await game.tap(`${INPUT}.m_listEmoji.5`);
  await game.tap(`${INPUT}.m_btnItems`);
  await game.tap(`${INPUT}.m_itemList.m_list_ItemInfo.0`);
  await game.tap(`${INPUT}.m_btnKnight`);
  await game.tap(`${INPUT}.m_listHead.0`); // replaces the item
  expect(game.toasts.at(-1)).toMatch(/^一句话只能带一样，换成.+了$/);
  await game.tap(`${CHAT}.m_btnLocal`);
  await game.tap(`${CHAT}.m_btnWorld`); // the draft comes back with its link
  await game.tap('发送');
  // The hero's link starts at 5: two characters of text and three of the emoji code stand before
  // it. The link's name is not part of `msg`.
  expect(lastHeard(other)).toMatchObject({
    msg: '看看$05',
    shareInfoList: [{ startIdx: 5, type: ShareMsgType.Knight }],
  });

  // Speaking again at once is refused on another channel too. The text and the focus must stay, so
  // that the player can send it later.
  await game.tap(`${CHAT}.m_btnLocal`);
  game.type(FIELD, '再说一句');
  game.find<UiInput>(FIELD).submit();
  expect(game.toasts.at(-1)).toMatch(/喝口茶，\d+秒后再说/);
  expect(game.find<UiInput>(FIELD)).toMatchObject({ text: '再说一句', focused: true });

  const { roleId } = heroesOf(other.player)[2]!;
  // The sender names only a `cfgId`, while a received hero is decoded as a LookPlayerRoleSC. That
  // `roleInfo` is there after the tap shows that the server filled in the hero itself.
  say(other, Local, '厉害吧', ChatUtils.buildShareInfo(0, 4, ShareMsgType.Knight, { cfgId: roleId }));
  await game.run(1);
  await tapLink(game, rows(game).at(-1)!.m_lblContent.m_content);
  expect(game.data.ShareKnightModule).toMatchObject({ info: { roleInfo: { roleId } } });
  mmodule.hideModule('ShareKnightModule');

  // Lets the pause between two lines of the same player pass, or the next one would be refused.
  await game.skip(10);
  const piece = stacksOf(other.player).find(stack => stack.extData?.star)!;
  // The level and star are made up. The opened screen must show the `slv` of the piece that the
  // other player really owns.
  const forged = { cfgId: piece.itemId, lv: 999, star: 9 };
  say(other, Local, '', ChatUtils.buildShareInfo(0, 4, ShareMsgType.Item, forged));
  await game.run(1);
  await tapLink(game, rows(game).at(-1)!.m_lblContent.m_content);
  expect(game.data.BagEquipModule).toMatchObject({ itemId: piece.itemId, extData: { slv: piece.extData!.slv } });

  // Lines that come again after a reconnect must count as read and must not double.
  const heard = ChatLogic.instance.getTotalMsg().length;
  await game.reconnect();
  expect(ChatLogic.instance.getTotalReadedMsg()).toHaveLength(heard);
});

// Checks both sides of a flood: the rows in view must not move or change, and afterwards the
// queues must not keep every line.
test('1,000 lines leave a reader who scrolled up in place, and the queues shrink again', async () => {
  const game = await PlayedGame.as('veteran');
  const bot = game.server.bots[0]!;
  const logic = ChatLogic.instance;
  await game.open(CHAT);
  // Enough lines to make the list scroll. They are read at once, because the list stands at its
  // end.
  for (let i = 0; i < 20; i++) speak(bot, Local, '先聊几句');
  await game.run(1);
  expect(logic.unreadTalk).toBe(0);
  // Dragging down by 400 scrolls up, away from the end, so that new lines no longer pull the view
  // along.
  await game.drag({ x: 680, y: 400 }, { x: 680, y: 800 });
  await game.run(1);
  // Position and text together reveal both a shifted row and a row that was reused for another
  // line.
  const view = () => rows(game).map(row => [row.rectTo(null).y, row.m_lblContent.m_content.text]);
  const before = view();

  for (let i = 0; i < 1000; i++) {
    speak(bot, Local, `第${i}句`);
    // Every hundredth pass also speaks in World, at 0, 100 and so on up to 900, which gives the 10
    // on that tab's button. The short run lets the lines arrive in batches.
    if (i % 100 === 0) speak(bot, World, '那边好吵');
    if (i % 100 === 0) await game.run(0.1);
  }
  await game.run(1);
  expect(view()).toEqual(before);
  // The town's strip is still on the stage below, and has not read them.
  expect(game.texts(`${CHAT}.m_tipBg`)).toEqual(['1000条新消息']);
  expect(game.texts(`${CHAT}.m_btnWorld`)).toContain('10');

  // Jumping to the end reads the last lines first; they stay the last.
  game.find<UiList>(LIST).scrollPane.scrollBottom();
  await game.tap(`${CHAT}.m_tipBg`);
  // Comes right after the jump, while the skipped lines may still be on their way into the list,
  // and must end up below them.
  speak(bot, Local, '完了');
  await game.run(1);
  expect(
    rows(game)
      .slice(-2)
      .map(row => row.m_lblContent.m_content.text),
  ).toEqual(['第999句', '完了']);
  expect(game.find(`${CHAT}.m_tipBg`).visible).toBe(false);

  // Leaving the Local tab and coming back to it is what cuts its queue down to 50.
  await game.tap(`${CHAT}.m_btnWorld`);
  await game.drag({ x: 680, y: 400 }, { x: 680, y: 1000 });
  await game.tap(`${CHAT}.m_btnLocal`);
  expect(logic.getTotalMsg(Local)).toHaveLength(50);
  // The queue of the strip is checked after arriving in the game again; it holds 200 lines over
  // the channels together.
  await game.arrive();
  expect(logic.getWindowsTotalMsg()).toHaveLength(200);
});

// A list can still move by itself or under a finger when its data is dropped. Each case keeps it
// moving through that moment in a different way.
test.each(['flung', 'held', 'springing back'])(
  'a list that is %s while the line breaks draws nothing of the data that is gone',
  async how => {
    const game = await PlayedGame.as('veteran');
    await game.open(CHAT);
    for (let i = 0; i < 50; i++) speak(game.server.bots[0]!, Local, `第${i}句`);
    await game.run(1);
    const at = (y: number) => ({ x: 680, y });
    const isBack = how === 'springing back';
    // For the spring the finger goes up from 1000 to 200, which pulls the list past its end. The
    // other cases go down from 300 and scroll towards older lines.
    finger.down(at(isBack ? 1000 : 300));
    for (const y of isBack ? [800, 500, 200] : [400, 500, 600]) {
      finger.move(at(y));
      await game.run(0.02);
    }
    // Letting go here starts the fling or the spring, so the line has to break right after it.
    if (how !== 'held') finger.up();
    game.server.drop(game.player);
    // Late answers keep the game from recovering during the next 0.6 seconds, in which the list
    // goes on moving.
    game.server.trouble.late = 2;
    for (const y of [800, 1000, 1200]) {
      if (how === 'held') finger.move(at(y));
      await game.run(0.2);
    }
    if (how === 'held') finger.up();
    game.server.trouble.late = 0;
    // The game must also get back to its main scene once answers are quick again.
    await game.opens('MainSceneModule');
  },
);

// A single tap must neither open the chat nor hide the lines for good, and two quick ones must
// open it.
test('one tap on the strip shows how to open the chat in the place of its lines, and doing so opens it', async () => {
  const game = await PlayedGame.as('veteran');
  const town = mmodule.getManager().getTopModule(GameLayer.UI) as CompFullUIBase;
  const { m_listChat: lines, m_chatClickTip: hint } = (town.compChatWin as ChatWinItemGui).m_compWin;
  await game.tap(lines, 1.2);
  expect([textsOf(hint), hint.alpha > 0.5, lines.alpha < 0.1]).toEqual([['连点两下，打开闲谈'], true, true]);
  // A line that arrives while the hint shows must not leave the two on top of each other: three
  // seconds later only the lines are visible.
  speak(game.server.bots[0]!, Local, '有人吗？');
  await game.run(3);
  expect([hint.visible, lines.alpha]).toEqual([false, 1]);
  // Only 0.2 seconds pass between these taps, so they count as a double tap, unlike the lone one
  // above.
  await game.tap(lines, 0.2);
  await game.tap(lines, 1);
  expect(game.screens.at(-1)).toBe(CHAT);
});

// The player has left the guild before the game starts, which the second half needs.
test('the input keeps to its limit, and is closed on the guild tab without a guild', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  await game.open(CHAT);
  const field = game.find<UiInput>(FIELD);
  // Of the 60 characters 50 stay. The emoji code no longer fits and is refused, but the name of a
  // link does not count towards the limit.
  game.type(FIELD, '长'.repeat(60));
  await game.tap(`${INPUT}.m_btnOpen`);
  await game.tap(`${INPUT}.m_listEmoji.0`);
  expect(game.toasts).toContain('超过字数限制');
  await game.tap(`${INPUT}.m_btnKnight`);
  await game.tap(`${INPUT}.m_listHead.0`);
  expect(field.text).toMatch(/^长{50}\[.+\]$/);
  // Cutting the closing bracket breaks the link. The draft that comes back below has lost the
  // whole name, not just the bracket.
  game.type(FIELD, field.text.slice(0, -1));

  await game.tap(`${CHAT}.m_btnGang`);
  // The closed field is empty although Local has a draft, and that draft must survive the visit to
  // this tab.
  expect(field).toMatchObject({ text: '', enabled: false, prompt: '加入帮派后可以在这里说话' });
  expect(game.texts(CHAT)).toContain('加入帮派');
  await game.tap(`${CHAT}.m_btnLocal`);
  expect(field.text).toBe('长'.repeat(50));
});

// Follows one announcement through three places: the marquee, the unread count and the system tab.
test('a system line runs as a marquee, and its link opens the function', async () => {
  const game = await PlayedGame.as('veteran');
  announce(game.server, 1002, { values: ['甲', 10], marquee: true });
  await game.run(1);
  expect(game.texts('MarqueeModule').join()).toContain('甲一口气请来10位侠客');
  // System lines are not talk and must not raise this count.
  expect(ChatLogic.instance.unreadTalk).toBe(0);
  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnSys`);
  const row = game.find<UiList>(`${CHAT}.m_listSys`).children.at(-1) as ChatSysItemFullGui;
  // Calls the link's handler directly instead of tapping its text. The key is `func_` with the
  // row's FunctionID, as `formatSysText` builds it.
  row.m_lblContent.label.handlers.get('func_2004')!('');
  await game.shown('RecruitMainModule');
});

// Being open is not enough for a line to be read: the chat must also be uncovered.
test('lines stay unread while another screen covers the chat, and show when it is back', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = ChatLogic.instance;
  await game.open(CHAT);
  await game.open('RecruitMainModule', { type: 2 });
  speak(game.server.bots[0]!, Local, '人呢');
  speak(game.server.bots[0]!, World, '那边呢');
  await game.run(1);
  // One line in Local and one in World. After the cover is gone only the World line is left,
  // because the Local tab is the one in view.
  expect(logic.unreadTalk).toBe(2);
  mmodule.hideModule('RecruitMainModule');
  await game.run(1);
  expect(rows(game).at(-1)!.m_lblContent.m_content.text).toBe('人呢');
  // The town's strip came back too, below the chat.
  expect(logic.getTotalUnReadMsg().map(line => line.channelId)).toEqual([World]);
});

test('the item picker is whole also when another screen has covered the chat while it was filled', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('RecruitMainModule', { type: 2 }); // loaded, it opens at once
  mmodule.hideModule('RecruitMainModule');
  await game.open(CHAT);
  mmodule.hideModule(CHAT);
  // Opening the chat anew starts filling the picker, and the cover comes 0.1 seconds later, before
  // that is done.
  mmodule.showGuiModule(CHAT);
  await game.run(0.1);
  await game.open('RecruitMainModule', { type: 2 });
  await game.run(1);
  mmodule.hideModule('RecruitMainModule');
  await game.run(1);
  await game.tap(`${INPUT}.m_btnOpen`);
  await game.tap(`${INPUT}.m_btnItems`);
  const cells = game.find<UiList>(`${INPUT}.m_itemList.m_list_ItemInfo`).children;
  // The whole list is compared and not just its length, so a failure shows the cells that stayed
  // hidden.
  expect(cells.filter(cell => !cell.visible)).toEqual([]);
});

// Leaves the guild three times, each time with another part of the screen in view: a covered chat,
// the strip and the badge on a button.
test('what was said in a guild is gone with it, also from a covered chat, the strip and the badge', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = ChatLogic.instance;
  const town = mmodule.getManager().getTopModule(GameLayer.UI) as CompFullUIBase;
  // Someone else has to speak, as the player's own lines would not count as unread.
  const mate = membersOf(game.server, guildOf(game.player)!).find(member => member !== game.player)!;
  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnGang`);
  const old = logic.getTotalMsg(Gang);
  expect(old.length).toBeGreaterThan(0);
  await game.open('RecruitMainModule', { type: 2 });
  const junto = JuntoLogic.instance;
  const gang = junto.getMyJuntoInfo()!;
  // The guild is left while the chat is covered. The queues must be empty at once, before the
  // screen can draw again.
  junto.setMyJuntoInfo(null);
  expect([logic.getTotalMsg(Gang), logic.getWindowsTotalMsg().filter(line => line.channelId === Gang)]).toEqual([
    [],
    [],
  ]);

  // Joining again and hearing exactly as many lines as before gives the covered list its old
  // length with new content.
  junto.onPushMyJuntoInfo({ gang, donateNum1: 0, donateNum2: 0 });
  for (const _ of old) speak(mate, Gang, '新来的，坐');
  await game.run(1);
  expect(logic.getTotalMsg(Gang)).toHaveLength(old.length); // a list of equal length is not drawn again by itself
  mmodule.hideModule('RecruitMainModule');
  await game.run(1);
  const shown = game.find<UiList>(`${CHAT}.m_juntoListMsg`).children as ChatMessageItemLGui[];
  // A set of one text proves that no row kept an old line, whatever number of rows is drawn.
  expect(new Set(shown.map(row => row.m_lblContent.m_content.text))).toEqual(new Set(['新来的，坐']));
  junto.setMyJuntoInfo(null);
  mmodule.hideModule(CHAT);
  await game.run(1);
  const strip = (town.compChatWin as ChatWinItemGui).m_compWin.m_listChat;
  // The strip must have dropped its guild rows as well, so its row count has to match the queue.
  expect(strip.numItems).toBe(logic.getWindowsTotalMsg().length);

  junto.onPushMyJuntoInfo({ gang, donateNum1: 0, donateNum2: 0 });
  // The bag has a chat button of its own, whose badge first counts the new guild line.
  const bag = await game.open<CompFullUIBase, 'BagMainModule'>('BagMainModule');
  speak(mate, Gang, '还在吗');
  await game.run(1);
  const { m_lblCount } = (bag.compChatBtn as CompBtnChatItemGui).m_btn;
  expect([m_lblCount.visible, m_lblCount.text]).toEqual([true, '1']);
  junto.setMyJuntoInfo(null);
  // No time is run in between: the badge must go in the same moment as the guild.
  expect(m_lblCount.visible).toBe(false);
});

// The lines are sent straight to the server, because the input would not let a player write them.
test('the server refuses what no honest client sends, and guild lines stay in the guild', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  const other = await joinVeteran(game);
  const share = (type: number, value: unknown) => ChatUtils.buildShareInfo(0, 4, type, value);
  // In turn: a player on the system channel, 51 characters where 50 are allowed, and shares whose
  // type or payload the server does not accept from a player.
  const refused: [Parameters<typeof say>[1], string, ...ChatShareInfo[]][] = [
    [System, '领奖了'],
    [Local, '长'.repeat(51)],
    [Local, '', share(ShareMsgType.BigRedPack, { str: '红包', data: 1 })],
    [Local, '', share(ShareMsgType.Recruit, { str: '点我领元宝', oValue: 1, cfgId: [] })],
    [Local, '', share(ShareMsgType.Item, { cfgId: 1 })],
    [Local, '', share(ShareMsgType.Knight, null)],
  ];
  // Refused lines must not start the pause between two lines, since the guild line below is sent
  // directly after them.
  for (const line of refused) expect(() => say(other, ...line)).toThrow();
  const newcomer = await game.join('new', 'newcomer');
  // The error must name the level that is needed for talking, here 8.
  expect(() => say(newcomer, Local, '你好')).toThrow('8级');

  say(other, Gang, '自己人\n才看得见');
  // The server stores the line break as a space, so one line stays one row for its readers.
  expect(lastHeard(other).msg).toBe('自己人 才看得见');
  expect(() => say(other, Gang, '再来')).toThrow('太快');
  await game.run(1);
  // The first player has no guild, and the line must not reach that client at all.
  expect(ChatLogic.instance.getTotalMsg(Gang)).toEqual([]);
});

test('a call to an event is not read after the event by who logs in then', async () => {
  const game = await PlayedGame.as('newcomer');
  const now = game.server.clock.now();
  announce(game.server, 3004, { values: ['甲'] });
  // `until` is in milliseconds and lies one minute ahead; the first announcement has no end.
  announce(game.server, 3002, { values: ['乙'], until: now + 60_000 });
  const seenBy = async (name: string) => {
    const { chatInfos } = (await game.join(name)).ask(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO, {});
    return chatInfos!.map(({ systemInfo }) => systemInfo?.messageId).slice(-2);
  };
  // Both are there before the end, in the order in which they were announced. After 60 seconds the
  // one with an end is gone and the older one is last again.
  expect(await seenBy('early')).toEqual([3004, 3002]);
  await game.skip(60);
  expect((await seenBy('late')).at(-1)).toBe(3004);
});

// Collects what the field holds at six moments and compares them together at the end, so a failure
// shows the whole course.
test('each channel keeps its draft, and a line that was refused, lost or not sent comes back', async () => {
  const game = await PlayedGame.as('veteran');
  const field = () => game.find<UiInput>(FIELD).text;
  await game.open(CHAT);
  game.type(FIELD, '说给这边');
  await game.tap(`${CHAT}.m_btnWorld`);
  // World has no draft yet and must not show the one typed in Local.
  const seen = [field()];
  game.type(FIELD, '说给那边');
  game.server.trouble.refused.set(PacketID.WS_MSG_CHAT_PUBLISH, '慢点说');
  // The refusal takes 0.3 seconds. The field is read after 0.1, when it is already empty, and
  // again after the refusal has brought the text back.
  game.server.trouble.late = 0.3;
  await game.tap('发送', 0.1);
  seen.push(field());
  await game.run(1);
  seen.push(field());
  game.server.trouble.refused.clear();
  // Now no answer comes at all. The reconnect has to settle the line that is still waiting, and
  // its text returns to the World draft.
  game.server.trouble.silent.add(PacketID.WS_MSG_CHAT_PUBLISH);
  await game.tap('发送');
  game.server.trouble.silent.clear();
  game.server.trouble.late = 0;
  await game.reconnect();
  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnWorld`);
  seen.push(field());
  await game.tap('发送');
  seen.push(field());
  // The Local draft was never sent and must have outlived both the other channel's trouble and the
  // reconnect.
  await game.tap(`${CHAT}.m_btnLocal`);
  expect([...seen, field()]).toEqual(['', '', '说给那边', '说给那边', '', '说给这边']);
});

// A late answer belongs to the channel that its line was sent on, not to the tab that is open when
// it arrives.
test('lines that are on their way to two channels leave both fields empty, or the refused one full', async () => {
  const game = await PlayedGame.as('veteran');
  const field = () => game.find<UiInput>(FIELD).text;
  await game.open(CHAT);
  // Longer than it takes to switch tabs and send again, so two lines are waiting at once.
  game.server.trouble.late = 2.5;
  // Hides the helper of the same name above: this one goes through the tabs and the input field.
  const say = async (tab: string, text: string) => {
    await game.tap(`${CHAT}.${tab}`);
    game.type(FIELD, text);
    await game.tap('发送');
  };
  // Waits until both answers are in, then reads the guild tab, which was opened last, and World
  // after it.
  const fields = async () => {
    await game.run(5);
    const seen = [field()];
    await game.tap(`${CHAT}.m_btnWorld`);
    return [...seen, field()];
  };
  await say('m_btnWorld', '大家好');
  await say('m_btnGang', '帮里好');
  expect(await fields()).toEqual(['', '']);

  // Lets the pause between lines pass before the second round.
  await game.run(10);
  game.server.trouble.refused.set(PacketID.WS_MSG_CHAT_PUBLISH, '慢点说');
  await say('m_btnWorld', '有人吗');
  // Cleared before the guild line goes out, so only the World line is refused and only its text
  // returns.
  game.server.trouble.refused.clear();
  await say('m_btnGang', '开饭了');
  expect(await fields()).toEqual(['', '有人吗']);
});

// The tip about new lines may appear only for lines of others that arrive below a reader who has
// scrolled up.
test("neither the player's own lines nor those above the end count as new", async () => {
  const game = await PlayedGame.as('veteran');
  const bot = game.server.bots[0]!;
  const tip = () => game.find(`${CHAT}.m_tipBg`).visible;
  await game.open(CHAT);
  await game.tap(`${CHAT}.m_btnLocal`);
  // These arrive while another tab is open. Opening World shows its end, so none of them counts as
  // new there.
  for (let i = 0; i < 20; i++) speak(bot, World, `第${i}句`);
  await game.run(1);
  await game.tap(`${CHAT}.m_btnWorld`);
  const seen = [tip()];
  await game.drag({ x: 680, y: 500 }, { x: 680, y: 800 });
  speak(bot, World, '还有一句');
  await game.run(1);
  seen.push(tip());
  game.type(FIELD, '我说');
  // Sending takes the reader to the end, which removes the tip and brings the player's own line
  // into view.
  await game.tap('发送');
  expect([...seen, tip(), game.texts(`${CHAT}.m_worldListMsg`)]).toEqual([
    false,
    true,
    false,
    expect.arrayContaining(['我说']),
  ]);
});
