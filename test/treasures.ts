/*
 * Derives a fragment's id from a treasure's, tells a red state by its controller's page, and taps
 * near the left edge with half a second's wait on either side.
 */
import type { UiController, UiObject } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';

export const fragmentOf = (treasureId: number) => 3090000 + treasureId;

export const isRed = (game: PlayedGame, path: string) =>
  game.find<UiObject & { m_redState: UiController }>(path).m_redState.selectedPage === 'yes';

export async function tapBeside(game: PlayedGame): Promise<void> {
  await game.run(0.5);
  tapAt({ x: 8, y: 140 });
  await game.run(0.5);
}
