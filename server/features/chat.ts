import { PacketID } from '#src/game/net/PacketID';
import { cardOf } from '../base/cards';
import type { Feature } from '../core/Feature';
import { refuse } from '../core/Refusal';

const LOCAL = 3;
const MAX_LETTERS = 200;
/** What is said in the town on any evening. */
const TALK = [
  ['常欠', '谁有三文钱，下个月还，这次是真的。'],
  ['谷小信', '有人少了一封信吗？我多了一封。'],
  ['唐小满', '演武场三缺一，速来！'],
] as const;

export const feature: Feature = {
  answers: {
    /** The line goes to whoever is online, and is not kept. */
    [PacketID.WS_MSG_CHAT_PUBLISH]: (player, { channelId, msg, shareInfoList }) => {
      if (channelId !== LOCAL) refuse('这个频道不能发言');
      if (msg.length > MAX_LETTERS) refuse('话太长了');
      const chatInfo = { ...cardOf(player), msg, shareInfoList, time: player.game.clock.now() };
      for (const listener of player.game.online)
        listener.push(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO, { chatInfos: [{ type: 1, channelId, chatInfo }] });
    },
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
