/*
 * Helpers for tests that recruit: they set item amounts, open a pool, leave a screen, wait for a
 * toast and tap through reveals. What atPool is given as arrange goes to the start of the game, so
 * amounts set there hold before the screen opens.
 */
import { expect } from 'vitest';
import type { Player } from '#server/core/Player';
import { mmodule } from '#src/framework';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';

const REVEAL = 'RecruitRoleModule';

export function hold(player: Player, amounts: Record<number, number>): void {
  for (const [id, num] of Object.entries(amounts)) {
    const itemId = Number(id);
    // Taking all first makes the amount exact: with 7 held and 2 wanted, 7 go and 2 come.
    player.spend([{ itemId, num: player.count(itemId) }]);
    player.give([{ itemId, num }]);
  }
}

export async function atPool(type: number, arrange?: (player: Player) => void): Promise<PlayedGame> {
  const game = await PlayedGame.as('veteran', arrange);
  await game.open('RecruitMainModule', { type });
  return game;
}

export const goBack = (game: PlayedGame, screen: string) =>
  game.tap((mmodule.getManager().getModule(screen) as CompUIBase).btnBack!);
export const toasted = (game: PlayedGame, text: string) => game.until(text, () => game.toasts.includes(text), 5);

/** Closes each reveal until `isDone`; returns the heroes revealed. */
export async function watchReveals(game: PlayedGame, isDone: () => boolean): Promise<number[]> {
  const revealed: number[] = [];
  // Forty rounds at most; the check behind the loop fails if isDone still does not hold.
  for (let i = 0; i < 40 && !isDone(); i++) {
    await game.run(0.6);
    if (!game.screens.includes(REVEAL)) continue;
    revealed.push((game.data[REVEAL] as { roleId: number }).roleId);
    await game.run(0.4);
    tapAt({ x: 375, y: 60 });
    await game.run(0.2);
  }
  expect(isDone()).toBe(true);
  return revealed;
}
