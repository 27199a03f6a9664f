import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { isReached } from './guide';

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_WORLD_INFO]: player => {
      const maps = player.server.tables
        .rows('world_map')
        .filter(row => isReached(player, row.UnlockType!, row.UnlockProgress!));
      const nothing = { practiceRoomNum: 0, useNum: 0, exploreProgress: 0, rndEventNum: 0, earnInfos: [] };
      return { unLockMapList: maps.map(row => ({ mapId: Number(row.MapID), ...nothing })), firstUnlockMapList: [] };
    },
  },
};
