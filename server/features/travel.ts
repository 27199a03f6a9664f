import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { profile } from './profile';

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_AFFAIR_INFO]: player => ({ traveId: profile.of(player).travelId }),
    [PacketID.WS_MSG_GET_HANGUP_INFO]: player => {
      const now = player.server.clock.now();
      return {
        diffTime: 0,
        speedNumber: 0,
        traveId: profile.of(player).travelId,
        restTime: now,
        buyNumber: 0,
        freeNumber: 0,
        currTime: now,
        costNum: 0,
      };
    },
  },
};
