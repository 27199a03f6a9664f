/*
 * Plays the way from the login into the game against a local server. Each test gets its own
 * started game, which is closed afterwards, so no player or open screen passes from one test to
 * the next.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { engine } from '#src/engine/index';
import { mmodule, mtrace } from '#src/framework/index';
import { GameProxy } from '#src/game/session/GameProxy';
import { LoginLogic } from '#src/game/session/LoginLogic';
import { PacketID } from '#src/game/session/PacketID';
import type { AlertData } from '#src/game/shell/AlertLogic';
import { PlayedGame } from '#test/playedGame';

let game: PlayedGame;
// The void keeps the hook from returning the game to the test runner.
beforeEach(async () => void (game = await PlayedGame.start()));
afterEach(() => game.close());

const server = () => game.local.server.game;
const alert = () => game.data.AlertModule as AlertData;

/** As if the lobby had shown. */
async function inLobby(): Promise<void> {
  const { profile } = await import('#server/features/profile');
  await game.enter();
  await game.opens('FirstCartoonModule');
  // The player exists on the server only once the game has been entered.
  const player = server().players.get('a')!;
  profile.of(player).travelId = 2;
  // Calls what the cartoon would call at its end, after travelId is set, so that whatever follows
  // finds the new value on the server.
  game.data.FirstCartoonModule!.showCallback!();
  await game.run(1);
  // Taking the faults empties the list, so a test sees only those that come after this point.
  mtrace.takeFaults();
}

test('a new player comes from the login to the prologue', async () => {
  await game.enter();
  await game.run(8); (process as unknown as {_rawDebug(...a: unknown[]): void})._rawDebug(game.wanted, game.data.ToastModule, game.local.log, mtrace.takeFaults().map(f=>f.slice(0,200)));
  expect(mmodule.isModuleOpened('LoginEnterModule')).toBe(false);
  (process as unknown as {_rawDebug(...a: unknown[]): void})._rawDebug(mtrace.takeFaults());
  (process as unknown as {_rawDebug(...a: unknown[]): void})._rawDebug(game.local.log);
});
