/*
 * Builds the gallery entries for the guild dinner, whose content depends on the time of day. Each
 * entry picks its moment with at, and then either taps through steps or plays on by opening the
 * venue and waiting for the quiz.
 */
import { mmodule } from '#src/framework';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import type { ServedGame } from '#test/ServedGame';
import { HOUR, LONGEST_NAME, picture } from '../GalleryEntry';

const VENUE = 'JuntoDinnerModule';
const QUIZ = 'JuntoAnswerTipsModule';
/** From noon to so many minutes past seven. */
const at = (minutes: number) => 7 * HOUR + minutes * 60;

/** Long enough for the guests to have set off. */
async function mingle(game: ServedGame): Promise<void> {
  await game.open(VENUE);
  await game.run(8);
}

/**
 * Answers the quiz off by miss places, wrapping round at the end. With four answers and the right
 * one at 3, a miss of 1 taps (3 + 1) % 4 = 0, and a miss of 0 taps the right one.
 */
const answer = (miss: number) => async (game: ServedGame) => {
  await game.open(VENUE);
  await game.shown(QUIZ);
  // Index 2 is the question taken to be showing at minute 32, so it must change together with the
  // time in the entries.
  const { rightAnswer, answerList } = JuntoLogic.instance.banquet.GangPartyProg!.qaaList[2]!;
  await game.tap(`${QUIZ}.m_AnswerBg${(rightAnswer + miss) % answerList.length}`);
};

export const entries = [
  picture(`${VENUE} early`, { later: at(20), arrange: player => void (player.data.name = LONGEST_NAME) }),
  picture(VENUE, { later: at(48.4), play: mingle, tall: true }),
  picture('JuntoAlertModule wine', { later: at(46), steps: [VENUE, `${VENUE}.m_bg.m_mapCtx.m_jinjiu`] }),
  picture(`${QUIZ} wrong`, { later: at(32), play: answer(1) }),
  picture(`${QUIZ} first`, {
    later: at(32),
    // Waits for the reward to appear before hiding it; hiding it too early would leave it on top
    // of the quiz.
    async play(game) {
      await answer(0)(game);
      await game.shown('PropModule');
      mmodule.hideModule('PropModule');
    },
  }),
];
