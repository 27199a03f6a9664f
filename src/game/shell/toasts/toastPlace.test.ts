/*
 * Plays a whole game as a returning player, says something and checks after 0.6 seconds where the
 * toast stands and what it leaves touchable. Both positions are measured with rectTo(null), so
 * they share one space and can be compared.
 */
import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import type { ChatWinItemExt } from '#src/game/features/chat/screens/ChatWinItemExt';
import type { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';
import { touchPoint } from '#test/touch';

test('in the town a toast stands above the newest chat lines', async () => {
  const game = await PlayedGame.as('veteran');
  mpopupUtil.toast('这一下做成了，再来一次');
  await game.run(0.6);
  const toast = game.find('ToastModule.m_ctx.0').rectTo(null);
  const { compChatWin } = mmodule.getManager().getModule('MainSceneModule') as CompFullUIBase;
  const chatLines = (compChatWin as ChatWinItemExt).m_compWin.rectTo(null);
  // Y grows downwards: the toast's lower edge may touch the top of the chat lines but not reach
  // below it.
  expect(toast.y + toast.height).toBeLessThanOrEqual(chatLines.y);
});

test.each([
  ['ToastModule', () => mpopupUtil.toast('捐好了')],
  ['PropToasttModule', () => mpopupUtil.propToast({ msg: '捐好了' })],
])('a line of %s takes no touch from the buttons below it', async (name, say) => {
  const game = await PlayedGame.as('veteran');
  say();
  await game.run(0.6);
  // Shows first that the line is really there; without it, finding no touch point would prove
  // nothing.
  expect(game.texts(name)).toEqual(['捐好了']);
  expect(touchPoint(game.find(`${name}.m_ctx`))).toBeNull();
});
