/*
 * Plays a new player's opening: the comic, the choices, the box, the reward and the maze, and the
 * way back after a lost connection. Each test starts its own game, and `afterEach` closes it.
 */
import { afterEach, expect, test } from 'vitest';
import { character } from '#server/base/character';
import { mmodule } from '#src/framework';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';

let game: PlayedGame;
afterEach(() => game.close());

test('who loses the line over the choices comes back to them, not to the comic', async () => {
  game = await PlayedGame.start();
  await game.enter();
  await game.shown('FirstCartoonModule');
  // One tap a second leads through the comic; the limit of 60 keeps the loop from running forever
  // if the choices never open.
  for (let taps = 0; taps < 60 && !mmodule.isModuleOpened('AccompanyGiftModule'); taps++) {
    tapAt({ x: 375, y: 600 });
    await game.run(1);
  }
  await game.run(3);
  game.server.cut(game.player);
  await game.opens('FirstCartoonModule');
  await game.until('the choices', () => mmodule.isModuleOpened('AccompanyGiftModule'), 6);
});

test('a new player chooses, opens the box and goes on to the maze', async () => {
  game = await PlayedGame.start();
  await game.enter();
  await game.shown('FirstCartoonModule');
  await game.world.open('AccompanyGiftModule');
  // Each number is the index of the item tapped in one round of choices. The three rounds yield
  // the three goods expected below.
  for (const answer of [2, 0, 1]) {
    await game.run(5);
    game.world.tap(`AccompanyGiftModule.m_selectItemsLsit.${answer}`);
  }
  await game.shown('AccpGifRedModule');
  expect(game.data.AccpGifRedModule).toMatchObject({ itemIds: [3060001, 3140005, 3062001], accompanyBoxId: 3080017 });
  const player = game.local.server.game.players.get('a')!;
  expect(character.of(player).gotOpeningReward).toBe(1);
  // The box must be in the server's own record too, not only on the screen.
  expect(player.count(3080017)).toBe(1);

  await game.run(1);
  game.world.tap('AccpGifRedModule.m_boxBtn');
  await game.shown('AccpRewardModule');
  await game.run(0.5);
  game.world.tap('AccpRewardModule.m_getRewardBtn');
  await game.shown('TravelMazeModule');
  expect(game.data.TravelMazeModule).toMatchObject({ isPrologue: true });
  await game.run(0.5);
  expect(mmodule.isShowByModule('AccpRewardModule')).toBe(false);
  expect(mmodule.isShowByModule('AccompanyGiftModule')).toBe(false);
});
