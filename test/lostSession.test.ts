/*
 * Throws a player out of a running tower fight, logs him in again and starts the fight anew, to
 * see that the second stage isn't built from assets that went with the first session.
 */
import { expect, test } from 'vitest';
import { reachFloor } from '#server/features/tower';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { PlayedGame } from './playedGame';
import { stageFaults } from './stageFaults';

const { MAIN } = mtowerConst.TOWER_ID;

/**
 * Returns while the fight is still running, so that the kick hits it midway.
 */
async function fight(game: PlayedGame): Promise<void> {
  await game.open('TowerUIModule', { towerId: MAIN });
  await game.tap('挑战');
  await game.tap('开战');
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
}

test('who loses the session in a fight finds the next fight whole', async () => {
  const game = await PlayedGame.as('veteran', player => void reachFloor(player, MAIN, 18));
  await fight(game);
  game.server.kick('你的账号在别处登录了', game.player);
  await game.tap('AlertModule.m_btnYes');
  await game.shown('LoginMainModule');
  await game.enter();
  await game.arrive();
  await fight(game);
  // Other faults of the stage are ignored here.
  expect(stageFaults().filter(fault => fault.includes('unloaded'))).toEqual([]);
});
