/*
 * Checks how TowerLogic derives the lowest claimable stage reward, the distance to the next one
 * and the red dot from a sub-tower's state. Cases go in through the setters that server replies
 * use and are read back through the getters. The logic is one shared instance, so each case
 * overwrites the tower and claims of the one before.
 */
import { expect, test } from 'vitest';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { PlayedGame } from '#test/playedGame';

const { MAIN, DRAGON } = mtowerConst.TOWER_ID;

// A sub-tower has stage rewards at floors 5, 10, 15 and 20, its top.
test('stage rewards and the red dot follow from floor, claims and free sweeps', async () => {
  await PlayedGame.as('newcomer');
  const logic = TowerLogic.instance;
  const cases = [
    { currLayer: 0, claimed: [], freeTimes: 2, expected: { due: undefined, need: 5, red: false } },
    { currLayer: 1, claimed: [], freeTimes: 2, expected: { due: undefined, need: 4, red: true } },
    { currLayer: 5, claimed: [5], freeTimes: 0, expected: { due: undefined, need: 5, red: false } },
    { currLayer: 13, claimed: [5], freeTimes: 0, expected: { due: 10, need: 2, red: true } },
    { currLayer: 13, claimed: [5], freeTimes: 2, unlockStatus: 1, expected: { due: 10, need: 2, red: false } },
    { currLayer: 20, claimed: [10, 15, 20], freeTimes: 0, expected: { due: 5, need: undefined, red: true } },
  ];
  for (const { claimed, expected, ...tower } of cases) {
    // Only DRAGON is listed, so the other towers count as closed and can't turn the dot red. The
    // spread comes last to let a case override unlockStatus.
    logic.setTowerInfo([
      { towerId: DRAGON, buyTimes: 3, challengeTimes: 0, refreshTime: 0, unlockStatus: 0, ...tower },
    ]);
    logic.setTowerPeriodRewGeted({ towerId: DRAGON, stageRewardList: claimed });
    const [due, need] = [logic.hasPeriodRew(DRAGON)?.TierNumber, logic.getCurPeriodRew(DRAGON)?.need];
    expect({ due, need, red: logic.hasOneTowerRed() }, JSON.stringify(tower)).toEqual(expected);
  }
  // Reads what the last case left: DRAGON has 0 challenges, while MAIN needs no count.
  expect([MAIN, DRAGON].map(id => logic.hasChallengeNum(id))).toEqual([true, false]);
});
