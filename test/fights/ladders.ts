// Helpers for plays of the towers and trials.
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { PlayedGame } from '../playedGame';
import { topScreen } from '../story';
import { tapAt } from '../touch';

/** Waits for a fight to start and skips it; returns whether it was won. */
export async function skipToResult(game: PlayedGame): Promise<boolean> {
  await game.until('a fight starts', () => BattleLogic.instance.isFightIng);
  BattleLogic.instance.setSkip(true);
  await game.until('its result shows', () => /Win|Fail|Lose/.test(topScreen(game)));
  await game.run(2);
  return BattleLogic.instance.isBattleWin();
}

/** Taps beside the topmost screen until it has closed. */
export async function closeTop(game: PlayedGame): Promise<void> {
  await game.run(0.5);
  const top = topScreen(game);
  for (let taps = 0; taps < 5 && topScreen(game) === top; taps++) {
    tapAt({ x: 375, y: 20 });
    await game.run(1.2);
  }
}
