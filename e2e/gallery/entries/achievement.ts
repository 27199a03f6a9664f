/*
 * Lists the gallery pictures of AchievementModule: opened with the travel type, opened with that
 * type and m_payBtn tapped, and opened with type 0.
 */
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { picture } from '../GalleryEntry';

const data = { achievementType: AHIEVEMENT_TYPE.TRAVEL };

export const entries = [
  picture('AchievementModule', { data }),
  picture('AchievementModule gifts', {
    tall: true,
    async play(game) {
      await game.open('AchievementModule', data);
      await game.tap('AchievementModule.m_payBtn');
    },
  }),
  picture('AchievementModule none', { data: { achievementType: 0 } }),
];
