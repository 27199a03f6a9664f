/*
 * Plays the notice window through a test game, checking that switching notices resets the scroll
 * position and that reopening selects the first notice again.
 */
import { expect, test } from 'vitest';
import { NoticeLogic } from '#src/game/features/notice/NoticeLogic';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const NOTICE = 'NoticeMainModule';

test('each notice starts at its top, and each opening at the first notice', async () => {
  const game = await PlayedGame.as('newcomer');
  // Forty lines make the text long enough to scroll, and since they start with the title, the
  // first character shown tells which notice it is.
  NoticeLogic.instance.setNotice(['甲', '乙'].map(title => ({ title, content: `${title}\n`.repeat(40) })));
  await game.open(NOTICE);
  const { scrollPane } = game.find<UiList>(`${NOTICE}.m_listCtx`);
  const shown = () => game.texts(`${NOTICE}.m_listCtx`).join()[0];
  // Dragging up by 400 moves the text off its top, without which the later check for 0 would prove
  // nothing.
  await game.drag({ x: 375, y: 900 }, { x: 375, y: 500 });
  expect(scrollPane.posY).toBeGreaterThan(0);
  await game.tap(`${NOTICE}.m_listPage.1`);
  expect([shown(), scrollPane.posY]).toEqual(['乙', 0]);
  await game.arrive();
  await game.open(NOTICE);
  expect(shown()).toBe('甲');
});
