/*
 * Steps that take a played game through a sword season: skip to one of its moments, find an
 * opponent, leave the fight's result, and read screens and line-ups in between. Those that change
 * screens also let time pass, so await each before the next.
 */
import { teamsOf } from '#server/base/lineups';
import { seasonAt } from '#server/features/sword/season';
import { PlayedGame } from '#test/playedGame';
import { mmodule } from '#src/framework';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { SwordTabGui } from '#src/gen/gui/Sword';

const [MAIN, VS, RESULT] = ['SwordMainModule', 'SwordPreVSModule', 'BattleMTResultModule'];

/** The main screen's pages, in the order in which they were first shown. */
export const page = (index = 0) => `${MAIN}.m_compChildPanel.${index}`;

/**
 * Milliseconds become seconds, and one more lands past the moment: 60000 ms ahead skips 61 s.
 */
export const skipTo = (game: PlayedGame, moment: keyof ReturnType<typeof seasonAt>) =>
  game.skip((seasonAt(game.server.clock.now())[moment] - game.server.clock.now()) / 1000 + 1);
export const hasDot = (game: PlayedGame, path: string) =>
  game.find<SwordTabGui>(path).m_redState.selectedPage === 'yes';

export const top = (game: PlayedGame) => game.screens.findLast(name => !name.includes('Toast'));

export const lineup = (game: PlayedGame, fid: number) =>
  teamsOf(game.player, fid, 3, 3).map(team => team.map(({ hero }) => hero.roleId));

export async function close(game: PlayedGame, name: string): Promise<void> {
  mmodule.hideModule(name);
  await game.run(1);
}

export async function findOpponent(game: PlayedGame, scorePage = page()): Promise<void> {
  await game.tap(`${scorePage}.m_btnStartMatch`);
  await game.shown(VS);
  await game.run(1);
}

export async function leaveResult(game: PlayedGame): Promise<void> {
  // A fight still running is skipped to bring the result sooner; `exitBattle` has to wait until
  // that is shown.
  if (BattleLogic.instance.isFightIng) BattleLogic.instance.setSkip(true);
  await game.shown(RESULT);
  await game.run(2);
  BattleLogic.instance.exitBattle();
  await game.run(1);
}
