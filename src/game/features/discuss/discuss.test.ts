/*
 * Plays the comment screens through a simulated game, with a server and at times a second player.
 * The first test walks through one thread from paging to replying. The other two let an answer
 * arrive after the player has moved to another thread, and check that it doesn't disturb the
 * thread now open. Positions such as `${LIST}.0` address rows by index, so each step depends on
 * the order that the steps before it left.
 */
import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { PacketID } from '#src/game/net/PacketID';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { DisscussMainItemGui } from '#src/gen/gui/Disscuss';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const { KNIGHT, ITEM } = mdisscussConst.DISSCUSS_FUNCTION_ID;
const THREAD = 'DisscussMainModule';
const LIST = `${THREAD}.m_mlist`;
const hero = { configId: 1020101, title: '迟钟', functionId: KNIGHT };
const emptyThread = { configId: 3010000, title: '元宝', functionId: ITEM };

const row = (game: PlayedGame, index: number) => game.find<DisscussMainItemGui>(`${LIST}.${index}`);

/**
 * Works for a comment and for a reply, since both buttons open the same panel. `button` says which
 * one.
 */
async function post(game: PlayedGame, button: string, text: string): Promise<void> {
  await game.tap(button);
  game.type('DisscussPublishModule.m_inputName', text);
  await game.tap('贴上去');
}

test('a player pages, likes, unfolds, comments and replies; texts show after their audit', async () => {
  const game = await PlayedGame.as('veteran');
  const screen = await game.open<CompFullUIBase, typeof THREAD>(THREAD, hero);
  const list = game.find<UiList>(LIST);
  const likes = Number(row(game, 0).m_goodLabel.text);
  await game.tap(`${LIST}.0.m_goodBtn`);
  // The answer to the first tap has set goodType to 'yes', so this tap only shows the toast and
  // the count rises by one, not two.
  await game.tap(`${LIST}.0.m_goodBtn`);
  expect(row(game, 0).m_goodLabel.text).toBe(String(likes + 1));
  expect(game.toasts).toContain('已经赞过了');
  // The row is folded, so it shows 2 of its 5 replies until the reply box is tapped.
  expect(row(game, 0).m_mlist.numItems).toBe(2);
  await game.tap(`${LIST}.0.m_replayBg`);
  expect(row(game, 0).m_mlist.numItems).toBe(5);

  // A new comment pushes the last of the first page onto the second.
  await game.tap('看最新');
  (await game.join('other', 'veteran')).ask(PacketID.WS_MSG_DISSCUSS_SEND, { ...hero, content: '我也来一句' });
  await game.skip(60);
  list.scrollPane.scrollBottom();
  // An upward drag at the bottom pulls past the end, which asks for the next page.
  await game.drag({ x: 375, y: 1000 }, { x: 375, y: 600 });
  await game.run(1);
  // The second page repeats the comment that was pushed down. It counts once, because onList skips
  // a uid it already has.
  expect(list.numItems).toBe(14);

  // Holds unclosed tags in both markup forms. Shown as typed it stays one low line; were the size
  // tag obeyed, the text would be higher than the limit below.
  const sly = '<size=90>[color=#ff0000]大';
  list.scrollPane.scrollTop();
  await post(game, '写留言', sly);
  expect(game.texts(`${LIST}.0`)).toContain('审核中');
  expect(screen.compChatBtn!.visible).toBe(true);
  expect(row(game, 0).m_contentLabel.textHeight).toBeLessThan(50);
  // While a text waits for its audit, the button answers with a toast instead of the panel.
  await game.tap('写留言');
  expect(game.screens).not.toContain('DisscussPublishModule');

  await game.skip(60);
  await game.arrive();
  // Opening the thread again resets mayPost, without which the reply below could not be written.
  await game.open(THREAD, hero);
  await game.tap('看最新');
  await post(game, `${LIST}.0.m_replayBtn`, '自己回一句');
  await game.skip(60);
  // A downward drag at the top asks for the first page again, which now brings the audited texts.
  await game.drag({ x: 375, y: 600 }, { x: 375, y: 1000 });
  await game.run(1);
  // The server suffix shows that the row now comes from the list answer, since a waiting row has
  // the bare player name.
  expect(row(game, 0).m_nameLabel.text).toBe(`${game.player.name}【1】`);
  await game.tap(`${LIST}.0.m_goodBtn`);
  expect(game.toasts.at(-1)).toBe('自己夸自己不算数');
  expect(game.texts(`${LIST}.0.m_mlist`).join()).toContain('自己回一句');
});

test('a late page of the previous thread is not shown, and a newcomer is told when writing opens', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open(THREAD, hero);
  const other = await game.join('other', 'newcomer');
  // An answer for the hero's thread, kept back here and delivered below when the other thread is
  // open.
  const late = other.ask(PacketID.WS_MSG_DISSCUSS_LIST, { ...hero, page: 0, sortType: 2 });
  mmodule.hideModule(THREAD);
  await game.run(1);
  await game.open(THREAD, emptyThread);
  game.player.push(PacketID.WS_MSG_DISSCUSS_LIST, { ...late, auditInfo: undefined });
  await game.tap('写留言');
  expect(game.texts(THREAD)).toContain('墙还空着，来写头一句。');
  expect(game.toasts).toContain('声望等级达到12级后可以留言');
  // The server refuses too, so the level limit doesn't rest on the screen's own check.
  expect(() => other.ask(PacketID.WS_MSG_DISSCUSS_SEND, { ...hero, content: '抢先' })).toThrow('12级');
});

test('a text taken after the player went on to another thread leaves that one open for writing', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(THREAD, hero);
  // Holds the answer back until the empty thread is open.
  game.server.trouble.late = 2.5;
  await post(game, '写留言', '慢慢走的一句');
  mmodule.hideModule(THREAD);
  await game.open(THREAD, emptyThread);
  await game.run(6);
  expect(game.toasts).toContain('写好了，审核后大家就能看见');
  // The toast still appears, but opening the second thread cleared hasWritten, so no waiting row
  // is added and writing stays possible.
  expect(game.texts(THREAD)).not.toContain('审核中');
  await game.tap('写留言');
  expect(game.screens).toContain('DisscussPublishModule');
});
