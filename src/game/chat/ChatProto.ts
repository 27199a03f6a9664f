/*
 * Asks for the channel info and takes the reply, both under one packet id. The bind at the end
 * runs as the module loads, so importing it is enough to tie that id to its handler.
 */
import type { ChatChannelInfosSC } from '../../gen/messages';
import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { ChatLogic } from './ChatLogic';

export const mchatProto = {
  /** What was said lately; from then on new lines come by themselves. */
  chatChannelReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO),

  chatChannelRes: ({ chatInfos }: ChatChannelInfosSC): void => ChatLogic.instance.onReceiveMessage(chatInfos),
};

mprotoUtil.bind(mchatProto, { [PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO]: mchatProto.chatChannelRes });
