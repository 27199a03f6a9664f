import { fClass, fSingle, FSingleBase, mstring } from '#src/framework';
import type { PublishChatCS } from '#src/gen/messages';
import { ShareMsgType } from '#src/game/features/chat/ChatConst';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { ShareCfg } from './ShareCfg';

/** Turns what a player wants to show into a chat message with a link. */
@fSingle
@fClass('ShareLogic')
export class ShareLogic extends FSingleBase {
  static override get instance(): ShareLogic {
    return this.single();
  }

  /** The link's text is not part of the message: the chat draws it from `str`. */
  shareRecruit(
    shareId: number,
    { oValue, roleList }: { oValue: number; roleList: readonly { roleId: number }[] },
    channelId: number,
  ): PublishChatCS {
    const { MessageCon = '', HyperlinkCon: str = '' } = ShareCfg.getMessage(shareId) ?? {};
    const msg = mstring.replaceString(MessageCon, oValue);
    const data = ChatUtils.parseJson2Data({ str, oValue, cfgId: roleList.map(({ roleId }) => roleId) });
    const links = data ? [{ startIdx: msg.length, len: str.length, type: ShareMsgType.Recruit, data }] : [];
    return ChatUtils.genInputBase(channelId, msg, links);
  }
}
