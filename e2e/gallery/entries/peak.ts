/*
 * Lists the gallery pictures of the peak contest, from the time before it starts to its settled
 * end. Which stage a picture shows depends on how far the server's clock is moved, so most entries
 * combine a time from at with a path of taps. Taps lead through the main screen to the bracket,
 * then to a stage, a match and a cheer. Some pictures move the clock once more after the taps to
 * see a stage paid out.
 */
import { clearScores } from '#server/base/boards';
import type { Player } from '#server/core/Player';
import { LADDER } from '#server/features/arena/ladder';
import { contestOf } from '#server/features/peak/contest';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

/** So many minutes after the contest's start at 21:30. A stage has 8 minutes of cheering and 4 of fights. */
const at = (minutes: number) => ({ later: (9.5 * 60 + minutes) * 60 });
/** Settled before the login, so that no prize pops up over the screens. */
const ended = {
  arrange({ game }: Player) {
    // Five stages of 12 minutes end 60 minutes after the start, so 70 lies past the last one. The
    // clock moves by (570 + 70) * 60 = 38,400 seconds.
    game.clock.forward(at(70).later);
    // Called for its effect alone, and only after the clock has moved: the contest is then brought
    // up to that time.
    contestOf(game);
  },
};
const bracket = ['PeakMainModule', 'PeakMainModule.m_toGameBtn'];
const finished = ['PeakMainModule', 'PeakMainModule.m_historyBtn'];
/**
 * The list runs from the last stage to the first: stage 1 is item 4 and stage 5, the finals, is
 * item 0.
 */
const stage = (id: number) => `PeakGroupModule.m_groupList.${5 - id}`;
const match = (index: number, member: string) => `PeakDetailModule.m_list.${index}.${member}`;
/**
 * Three taps in a fixed order: the side's button, the stake, the confirmation. Cutting the list
 * after two leaves the stake window open, as the picture of that window needs.
 */
const cheer = (index: number, side: string, stake: number) => [
  match(index, `m_${side}_bets`),
  `PeakBetsModule.m_item_${stake}`,
  'PeakBetsModule.m_btnConfirm',
];
/** Who is sure to win takes only the free one. */
const twoCheers = [...bracket, stage(1), ...cheer(0, 'atk', 1), ...cheer(1, 'atk', 3)];

async function endStage(game: ServedGame): Promise<void> {
  // A whole stage passes, 8 minutes of cheering and 4 of fights. From minute 1 this leads to
  // minute 13, one minute into the second stage.
  game.player.game.clock.forward(12 * 60);
  await game.run(3);
}

/**
 * The minutes pick the phase within a stage: 9 falls in the fights of the first stage, 14 in the
 * cheering of the second, and 45 = 3 * 12 + 9 in the fights of the fourth.
 */
export const entries = [
  picture('PeakMainModule'),
  picture('PeakMainModule preparing', { ...at(-10), arrange: ({ game, id }) => clearScores(game, LADDER, id) }),
  picture('PeakMainModule running', { ...at(2), tall: true }),
  picture('PeakMainModule ended', ended),
  picture('PeakHistoryRankModule', { steps: ['PeakMainModule', 'PeakMainModule.m_historyRankBtn'] }),
  picture('PeakCurrentNoticeModule', { ...at(1), greeted: true }),
  picture('PeakPreviousNoticeModule', { ...ended, greeted: true }),
  picture('PeakGroupModule first stage', { ...at(1), steps: bracket }),
  picture('PeakGroupModule', { ...at(14), steps: bracket }),
  picture('PeakGroupModule fighting', { ...at(45), steps: [...bracket, 'PeakGroupModule.m_btnList.1'], tall: true }),
  picture('PeakGroupModule ended', { ...ended, steps: finished }),
  picture('PeakDetailModule', { ...at(1), steps: [...bracket, stage(1), ...cheer(0, 'def', 4)] }),
  picture('PeakDetailModule fighting', { ...at(9), steps: [...bracket, 'PeakGroupModule.m_btnList.1', stage(1)] }),
  picture('PeakDetailModule paid', { ...at(1), steps: twoCheers, play: endStage }),
  picture('PeakDetailModule finals', { ...ended, steps: [...finished, stage(5)] }),
  picture('PeakBetsModule', { ...at(1), steps: [...bracket, stage(1), ...cheer(2, 'def', 4).slice(0, 2)] }),
  picture('PeakCheerStatisticsModule', {
    ...at(1),
    steps: twoCheers,
    async play(game) {
      await endStage(game);
      // The taps for the cheers leave the match window open over the bracket. It has to go before
      // the bracket's own button is tapped.
      mmodule.hideModule(ModuleName.PeakDetailModule);
      await game.tap('PeakGroupModule.m_cheerInfoBtn');
    },
  }),
  picture('BattleResultModule peak', {
    ...ended,
    steps: [...finished, stage(5), match(0, 'm_item.m_vs_touch')],
    async play(game) {
      // The battle gets time to come up before it is skipped, and the result screen gets time
      // after that.
      await game.run(2);
      BattleLogic.instance.setSkip(true);
      await game.run(4);
    },
  }),
];
