/*
 * Answers the road-progress and hang-up packets straight from the character's travelId and the
 * game clock, keeping no state of its own; the hang-up reply is zero in every field but the node
 * and the two times.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import { character } from '../base/character';

export const feature: Feature = {
  on: { roadNodeReached: (player, { travelId }) => player.push(PacketID.WS_MSG_AFFAIR_INFO, { traveId: travelId }) },
  answers: {
    [PacketID.WS_MSG_AFFAIR_INFO]: player => ({ traveId: character.of(player).travelId }),
    [PacketID.WS_MSG_GET_HANGUP_INFO]: player => {
      const now = player.game.clock.now();
      return {
        diffTime: 0,
        speedNumber: 0,
        traveId: character.of(player).travelId,
        restTime: now,
        buyNumber: 0,
        freeNumber: 0,
        currTime: now,
        costNum: 0,
      };
    },
  },
};
