import type { ChatChannelInfosSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { ChatLogic } from './ChatLogic';

export const mchatProto = {
  /** What was said lately; from then on new lines come by themselves. */
  chatChannelReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO),

  chatChannelRes: ({ chatInfos }: ChatChannelInfosSC): void => ChatLogic.instance.onReceiveMessage(chatInfos),
};

mprotoUtil.bind(mchatProto, { [PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO]: mchatProto.chatChannelRes });
