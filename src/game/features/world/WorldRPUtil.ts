/*
 * Works out from the world, maze and achievement logics whether the world map needs a red dot; it
 * keeps no state, so the answer is as fresh as theirs.
 */
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { WorldCfg } from './WorldCfg';
import { WorldLogic } from './WorldLogic';

/** The world map's red dots. */
export const WorldRPUtil = {
  hasMapCanUnlock: (): boolean => WorldLogic.instance.getFirstUnlockMap().list.length > 0,

  // Must be called on the object, since it uses `this`. The first condition that holds ends the
  // search, and a missing map table counts as no maps.
  isMainEntryRed(): boolean {
    const world = WorldLogic.instance;
    const maze = WorldMazeLogic.instance;
    return (
      this.hasMapCanUnlock() ||
      Object.values(WorldCfg.getWorldMapCfg() ?? {}).some(
        ({ MapID }) => world.getTreasureEarnByMapId(MapID).hasOneFull,
      ) ||
      AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.WORLD) ||
      maze.isHighRed() ||
      maze.isLowRed() ||
      world.allMapRedDot() ||
      world.factionRedDot()
    );
  },
};
