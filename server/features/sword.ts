import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';

const HOUR = 3_600_000;
const WEEK = 7 * 24 * HOUR;

export const feature: Feature = {
  answers: {
    /** A season a week: two days to join a group, then matches, and a last day for the honours. */
    [PacketID.WS_MSG_SWORD_SCENCE_INFO]: player => {
      const start = player.game.clock.now() - (player.game.clock.now() % WEEK);
      const times = {
        actOpenTime: start,
        scoreMatchOpenTime: start + 48 * HOUR,
        scoreMatchCloseTime: start + 144 * HOUR,
        scoreMatchEndTime: start + WEEK,
      };
      return { ...times, groupId: 0, lastGroupId: 0, lastRank: 0, curRank: 0, revengeCount: 0, battleCount: 0 };
    },
  },
};
