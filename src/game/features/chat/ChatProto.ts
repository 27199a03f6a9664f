import type { ChatChannelInfosSC, ChatShareInfo, MarqueeSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { ChatLogic } from './ChatLogic';

export const mchatProto = {
  /** What was said lately; from then on new lines come by themselves. */
  chatChannelReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO),

  chatChannelRes: ({ chatInfos }: ChatChannelInfosSC): void => ChatLogic.instance.onReceiveMessage(chatInfos),

  /** No reply: the line comes back as a push, like everyone else's. */
  publishChatReq: (channelId: number, msg: string, shareInfoList: ChatShareInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CHAT_PUBLISH, { channelId, msg, shareInfoList }),

  marqueeRes: (push: MarqueeSC): void => ChatLogic.instance.onMarqueeMessage(push),
};

mprotoUtil.bind(mchatProto, {
  [PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO]: mchatProto.chatChannelRes,
  [PacketID.WS_MSG_CHAT_MARQUEE]: mchatProto.marqueeRes,
});
