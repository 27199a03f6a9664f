/*
 * Lists gallery entries for the towers, either opened directly by tower id or reached by tapping
 * from the main screen. Floors, sweeps and claims are set on the server before the screen opens.
 */
import type { Player } from '#server/core/Player';
import { climbOf, reachFloor } from '#server/features/tower';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { knowSpeeds } from '#test/fights/battleScenes';
import { DAY, type EntryOptions, picture } from '../GalleryEntry';

const { MAIN, DRAGON, FINCH } = mtowerConst.TOWER_ID;
const FLOORS = ['TowerMainModule', 'TowerMainModule.m_mainTower'];
/**
 * Makes an arrange function, with the main tower and no sweeps as defaults.
 */
const at =
  (floor: number, sweepsToday = 0, towerId: number = MAIN) =>
  (player: Player) => {
    // Goes first, so that the sweeps and claims written next are the ones that stand.
    reachFloor(player, towerId, floor);
    // Reward 5 counts as claimed once floor 5 is reached: at(0) leaves the list empty, at(16)
    // gives [5].
    Object.assign(climbOf(player, towerId), { sweepsToday, claimed: floor < 5 ? [] : [5] });
  };
const fight: EntryOptions = {
  steps: [...FLOORS, '挑战'],
  play(game) {
    // Must come before the tap that starts the fight.
    knowSpeeds();
    return game.tap('开战');
  },
  wait: 3,
};

export const entries = [
  picture('TowerMainModule'),
  picture('TowerMainModule sunday', { later: 6 * DAY, tall: true }),
  picture('TowerUIModule', { data: { towerId: MAIN } }),
  picture('TowerUIModule first', { arrange: at(0), data: { towerId: MAIN } }),
  picture('TowerUIModule bought', { arrange: at(7, 2, DRAGON), data: { towerId: DRAGON }, tall: true }),
  picture('TowerUIModule top', { arrange: at(20, 5, FINCH), data: { towerId: FINCH } }),
  picture('TowerFightInfoModule', fight),
  picture('TowerFightInfoModule tall', { ...fight, tall: true }),
  picture('TowerPeriodRewModule', { arrange: at(16), steps: [...FLOORS, 'TowerUIModule.m_nextInfo'] }),
  picture('TowerTierModule', { steps: [...FLOORS, 'TowerUIModule.m_listTier.7.m_btnInfo'] }),
  picture('TowerTierModule empty', { data: { towerId: MAIN, tierNum: 40, recordList: [] } }),
  picture('TowerGiftModule'),
];
