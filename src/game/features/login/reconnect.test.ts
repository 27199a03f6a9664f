/*
 * Cuts the line of a veteran's game while the chat screen is being hidden, and expects the
 * reconnect tip to appear without any fault being recorded.
 */
import { expect, test } from 'vitest';
import { mmodule } from '#src/framework';
import { PlayedGame } from '#test/playedGame';

test("a screen that is closing when the line breaks does not uncover a town without the player's data", async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('ChatFullUIModule');
  game.server.trouble.deaf = true;
  game.server.cut();
  mmodule.getManager().getModule('ChatFullUIModule')!.hide();
  await game.run(1);
  expect(game.screens).toContain('ReconnectTipModule');
  expect(game.takeFaults()).toEqual([]);
});
