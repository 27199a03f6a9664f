/*
 * Lists gallery pictures of the trial screens. An entry names a screen and may pass the trial to
 * open in data; where a picture needs special progress, arrange changes the player on the server
 * before login.
 */
import { setLevel } from '#server/base/character';
import { reachTier, trialOf } from '#server/features/trial';
import { mknightTrialConst } from '#src/game/features/trial/KnightTrialConst';
import { picture } from '../GalleryEntry';

const { BOSS_1, BOSS_2, BOSS_3, BOSS_4, BOSS_5 } = mknightTrialConst.TRIAL_ID;

export const entries = [
  picture('KnightTrialMainModule'),
  picture('KnightTrialMainModule locked', { arrange: player => setLevel(player, 25), tall: true }),
  picture('KnightTrialChallengeModule', { data: { trialId: BOSS_1 } }),
  picture('KnightTrialChallengeModule bought', {
    arrange: player => void (trialOf(player, BOSS_3).sweepNum = 2),
    data: { trialId: BOSS_3 },
    tall: true,
  }),
  picture('KnightTrialChallengeModule first', { data: { trialId: BOSS_5 } }),
  picture('KnightTrialChallengeModule top', {
    // Both calls change the same trial that data opens below, so the picture shows the progress
    // set here.
    arrange(player) {
      reachTier(player, BOSS_4, 20);
      trialOf(player, BOSS_4).sweepNum = 5;
    },
    data: { trialId: BOSS_4 },
  }),
  picture('KnightTrialPeriodRewModule', { data: { trialId: BOSS_1 } }),
  picture('KnightTrialRecordModule', { data: { trialId: BOSS_2, tierNum: 8 } }),
];
