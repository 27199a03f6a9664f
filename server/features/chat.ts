import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';

const LOCAL = 3;
/** What is said in the town on any evening. */
const TALK = [
  ['常欠', '谁有三文钱，下个月还，这次是真的。'],
  ['谷小信', '有人少了一封信吗？我多了一封。'],
  ['唐小满', '演武场三缺一，速来！'],
] as const;

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO]: player => ({
      chatInfos: TALK.map(([playerName, msg], i) => ({
        type: 1,
        channelId: LOCAL,
        chatInfo: {
          serverId: 1,
          serverName: '半山客栈',
          playerName,
          playerId: `t${i}`,
          msg,
          time: player.game.clock.now(),
          camp: 1,
          personal: {},
          shareInfoList: [],
        },
      })),
    }),
  },
};
