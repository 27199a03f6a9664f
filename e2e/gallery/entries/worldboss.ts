/*
 * Lists pictures of the world boss before, during and after its window. The later option moves the
 * server's clock before login: minute(14) is 8.5 hours and 14 minutes past noon, or 20:44.
 * Pictures of a battle go through fight, which opens the main screen, challenges and starts.
 */
import { addScore, turns } from '#server/features/worldboss/session';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { ServedGame } from '#test/ServedGame';
import { HOUR, picture } from '../GalleryEntry';

const MAIN = 'WorldBossMainModule';
const data = { activityId: 101 };
/** Seconds from noon to so many minutes into the window. */
const minute = (minutes: number) => 8.5 * HOUR + minutes * 60;

async function fight(game: ServedGame): Promise<void> {
  await game.open(MAIN, data);
  await game.tap(`${MAIN}.m_btnChallenge`);
  await game.tap('开战');
  await game.run(3);
}

export const entries = [
  picture('WorldBossMainModule before', { data, wait: 4 }),
  picture('WorldBossMainModule', {
    later: minute(14),
    // The battle is fought for a moment and then disposed of, so the main screen is pictured after
    // a challenge.
    async play(game) {
      await fight(game);
      BattleLogic.instance.disposeBattle();
    },
  }),
  picture('WorldBossMainModule guilds', {
    later: minute(24),
    // Turns and score are set before the screen opens, so that it can load them.
    async play(game) {
      turns.of(game.player).battleCount = 3;
      addScore(game.player, 4200);
      await game.open(MAIN, data);
      await game.tap('帮派榜');
    },
    tall: true,
  }),
  picture('WorldBossMainModule after', { later: minute(70), data, wait: 4 }),
  picture('BattleModule world boss', { later: minute(5), steps: [MAIN, `${MAIN}.m_btnChallenge`] }),
  picture('BattleWinModule world boss', {
    later: minute(5),
    async play(game) {
      await fight(game);
      BattleLogic.instance.setSkip(true);
    },
    wait: 4,
  }),
  picture('WorldBossSignUpModule', { data }),
  picture('WorldBossSignUpModule closed', { later: minute(5), data, tall: true }),
  picture('WorldBossSnatchModule', { later: minute(22), steps: [MAIN, `${MAIN}.m_btnSnatch`] }),
];
