/*
 * Answers the world info request with the regions whose unlock condition the player has reached,
 * each with its figures at zero, and keeps no state of its own.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { isReached } from '../core/progress';
import { tables } from '../core/Tables';

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_WORLD_INFO]: player => {
      const maps = tables.rows('world_map').filter(row => isReached(player, row.UnlockType, row.UnlockProgress));
      const nothing = { practiceRoomNum: 0, useNum: 0, exploreProgress: 0, rndEventNum: 0, earnInfos: [] };
      return { unLockMapList: maps.map(row => ({ mapId: row.MapID, ...nothing })), firstUnlockMapList: [] };
    },
  },
};
