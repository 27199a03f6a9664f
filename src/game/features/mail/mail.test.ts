/*
 * Plays the mailbox as a player does, by tapping labels and buttons, against the local server,
 * which delivers letters through `sendMail`. The checks read what is on the screen: rows, red
 * dots, toasts and the topmost screen. One test puts its own list into `MailLogic`, and one speaks
 * to the server as a guest without any screens.
 */
import { expect, test } from 'vitest';
import { sendMail } from '#server/base/mail';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CompLayer1Gui } from '#src/gen/gui/Lobby';
import type { MailItemGui } from '#src/gen/gui/Mail';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

const TOWN_BUTTON = 'MainSceneModule.m_bg.m_layer1.m_btnMail';
const COINS = ITEM_ID.SILVER;
/**
 * In seconds, the unit of `game.skip`; the validity times in the rows further down are in
 * milliseconds.
 */
const DAY = 86_400;
const gift = { title: '茶钱', content: '收好。', sender: '阿盏', goods: [{ itemId: COINS, num: 70 }] };

const coins = () => BagLogic.instance.getItemNumById(COINS);
/** One label of every row, from the top. */
const column = (game: PlayedGame, label: keyof MailItemGui) =>
  game
    .find<UiList>('MailModule.m_listItem')
    .children.flatMap((_, i) => game.texts(`MailModule.m_listItem.${i}.${label}`));
/**
 * The general tab first, then the important one.
 */
const tabDots = (game: PlayedGame) => [0, 1].map(i => game.find(`MailModule.m_listPage.${i}.m_imgRed`).visible);

test('a newcomer reads, claims and deletes, and the red dot in the town goes out', async () => {
  const game = await PlayedGame.as('newcomer');
  const townDot = () => game.find<CompLayer1Gui['m_btnMail']>(TOWN_BUTTON).m_redState.selectedPage;
  // Amounts are compared with this start value, because the newcomer may already own coins.
  const before = coins();
  expect(townDot()).toBe('yes');

  await game.tap(TOWN_BUTTON);
  await game.tap('客栈开门了');
  expect(game.texts('MailDetailModule')).toContain('发件人：阿盏');
  await game.tap('领取');
  expect(coins()).toBe(before + 2000);
  expect(game.data.PropModule).toMatchObject({ list: expect.arrayContaining([{ itemId: COINS, num: 2000 }]) });
  expect(game.find('MailDetailModule.m_btnGet').onStage).toBe(false);
  await game.arrive();

  await game.tap(TOWN_BUTTON);
  await game.tap('一键删除');
  await game.tap('确定');
  // The request names both letters, but the one that has not been opened yet stays.
  expect(column(game, 'm_lblTit')).toEqual(['柜台底下找到的']);
  await game.tap('柜台底下找到的');
  expect(game.find('MailDetailModule.m_compAttach').onStage).toBe(false);
  expect(townDot()).toBe('no');

  // After the reconnect the list comes from the server again, so what follows rests on the status
  // kept there and not on the client's copy.
  await game.reconnect();
  await game.tap(TOWN_BUTTON);
  await game.tap('一键领取');
  await game.tap('一键删除');
  await game.tap('确定');
  expect(game.texts('MailModule')).toContain('暂无邮件');
  // With an empty tab the client answers with a toast at once, so there is no question to confirm
  // this time.
  await game.tap('一键删除');
  await game.run(5);
  // Only the presence of the three toasts is checked, not their order.
  expect(game.toasts).toEqual(expect.arrayContaining(['删除成功', '无可领取附件', '一键删除列表为空']));
});

test('claim-all leaves important mail alone, and both tabs keep their red dots current', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('MailModule');
  sendMail(game.player, { ...gift, mold: 2 });
  await game.run(1);
  expect(tabDots(game)).toEqual([true, true]);

  const before = coins();
  // This letter has no attachment, so claim-all would leave it unread and the dot of the general
  // tab would stay lit. It is opened first.
  await game.tap('柜台底下找到的');
  await game.arrive();
  await game.open('MailModule');
  await game.tap('一键领取');
  // 2000 and not 2070: the 70 coins of the important letter stay where they are.
  expect(coins()).toBe(before + 2000);
  expect(tabDots(game)).toEqual([false, true]);
  await game.dismiss('PropModule');
  await game.tap('MailModule.m_listPage.1');
  expect(column(game, 'm_lblTit')).toEqual(['茶钱']);
  expect(game.find('MailModule.m_btnGet').onStage).toBe(false);
});

test('a tap beside a letter closes it, a tap on its paper does not', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('MailModule');
  await game.tap('MailModule.m_listItem.0');
  const onPaper = middleOf(game.find('MailDetailModule.m_mailTitle'));
  const tops = [];
  // The order matters: the tap on the paper must leave the letter open for the second tap, which
  // falls beside it and closes it.
  for (const point of [onPaper, { x: 375, y: 60 }]) {
    tapAt(point);
    await game.run(1);
    tops.push(game.screens.at(-1));
  }
  expect(tops).toEqual(['MailDetailModule', 'MailModule']);
});

test('rows are ordered by status and say when they expire', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('MailModule');
  const hour = 3_600_000;
  // Exactly 24 hours still count in hours, 25 already as one day. `isForever` wins over a
  // `validTime`, and a `validTime` of 0 reads as forever too.
  const rows = [
    { status: 3, isForever: 0, validTime: 25 * hour, text: '1天后过期' },
    { status: 0, isForever: 0, validTime: 24 * hour, text: '24小时后过期' },
    { status: 2, isForever: 0, validTime: hour / 2, text: '不到1小时就过期' },
    { status: 1, isForever: 1, validTime: hour, text: '永久' },
    { status: 0, isForever: 0, validTime: 0, text: '永久' },
  ];
  // An existing mail lends the fields that the rows do not set.
  const sample = MailLogic.instance.getMailInfo(1)!;
  MailLogic.instance.setMailListInfo(rows.map((row, i) => ({ ...sample, ...row, mailId: i + 1, createTime: i })));
  // These are indices into `rows`. Rows 4 and 1 are both unread, the newer one first; then come 3,
  // 2 and 0 with the statuses 1, 2 and 3.
  expect(column(game, 'm_lblExpire')).toEqual([4, 1, 3, 2, 0].map(i => rows[i]!.text));
});

test('a mail can be opened while a push restarts the list animation', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('MailModule');
  await game.tap('客栈开门了', 0);
  sendMail(game.player, gift);
  await game.shown('MailDetailModule');
  await game.run(1);
  const list = game.find<UiList>('MailModule.m_listItem');
  // The list takes touches again and its three rows are fully opaque, so the restarted animation
  // has run to its end behind the letter.
  expect([list.touchable, ...list.children.map(row => row.alpha)]).toEqual([true, 1, 1, 1]);
});

test('a letter that comes under the finger is not opened by the tap that was meant for another', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('MailModule');
  await game.run(1);
  // The point is taken before the push. The new letter then slides into this place, under a finger
  // that was aiming at the old one.
  const top = middleOf(game.find('MailModule.m_listItem.0'));
  sendMail(game.player, gift);
  await game.until('the letter', () => column(game, 'm_lblTit')[0] === gift.title);
  const seen = [];
  for (let taps = 0; taps < 2; taps++) {
    tapAt(top);
    await game.run(1);
    seen.push(game.screens.at(-1));
  }
  // The first tap comes too soon after the change and opens nothing; the second, a second later,
  // opens the letter.
  expect(seen).toEqual(['MailModule', 'MailDetailModule']);
});

test('the first mail of an empty tab can be opened as soon as it comes', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open('MailModule');
  await game.tap('MailModule.m_listPage.1');
  sendMail(game.player, { ...gift, mold: 2 });
  await game.run(1);
  await game.tap('茶钱');
  await game.shown('MailDetailModule');
});

test('a mail that expires leaves the open mailbox', async () => {
  const game = await PlayedGame.as('newcomer', player => sendMail(player, { ...gift, validDays: 1 }));
  await game.open('MailModule');
  expect(column(game, 'm_lblTit')).toContain(gift.title);
  // Replies now come late, so the new list does not arrive at the very moment of expiry.
  game.server.trouble.late = 2.5;
  // Stops an hour before the end of the day: even with the six seconds run after it, the letter is
  // still valid.
  await game.skip(DAY - 3600);
  await game.run(6);
  expect(column(game, 'm_lblTit')).toContain(gift.title);
  await game.skip(3600);
  // Six seconds leave room for the request that follows the expiry and for its delayed reply.
  await game.run(6);
  expect(column(game, 'm_lblTit')).not.toContain(gift.title);
});

test('the server pays an attachment once, and none that has expired', async () => {
  const game = await PlayedGame.start();
  const guest = await game.join('guest');
  const send = (validDays: number) => {
    sendMail(guest.player, { ...gift, validDays });
    // The newest push is the letter just sent, and it brings the id that the server gave it.
    return guest.got(PacketID.WS_MSG_MAIL_PUSH).at(-1)!.mailIdInfo.mailId;
  };
  const claim = (...mailIdList: number[]) => guest.ask(PacketID.WS_MSG_GET_MAIL_REWARD, { mailIdList });
  const [expired, valid] = [send(1), send(2)];
  // One day later the letter with `validDays` 1 has just expired, while the other has a day left.
  await game.skip(DAY);

  expect(() => guest.ask(PacketID.WS_MSG_DELETE_MAIL, { mailType: 0, mailIdList: [valid] })).toThrow('没领');
  expect(() => guest.ask(PacketID.WS_MSG_GET_MAIL_DETAIL, { mailId: expired })).toThrow('不在了');
  // Of the four ids only one pays, and once: the first has expired, the third repeats the second,
  // and 999 does not exist.
  expect(claim(expired, valid, valid, 999)).toMatchObject({ mailIdList: [valid], rewardList: gift.goods });
  expect(() => claim(valid)).toThrow('领过');
});

test('the chosen tab stays while letters are claimed and arrive', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    for (const title of ['茶钱', '饭钱']) sendMail(player, { ...gift, title, mold: 2 });
  });
  await game.open('MailModule');
  await game.tap('MailModule.m_listPage.1');
  await game.tap('茶钱');
  await game.tap('领取');
  await game.dismiss('PropModule', 'MailDetailModule');
  // The claimed letter now stands below the one that is still pending.
  expect(column(game, 'm_lblTit')).toEqual(['饭钱', '茶钱']);
  // `gift` names no mold, so this letter goes to the general tab and the rows of the chosen tab
  // must not change. That tab keeps its dot for the letter still unclaimed.
  sendMail(game.player, gift);
  await game.run(1);
  expect([column(game, 'm_lblTit'), tabDots(game)]).toEqual([
    ['饭钱', '茶钱'],
    [true, true],
  ]);
});
