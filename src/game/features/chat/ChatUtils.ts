import { HtmlTextParser } from '#src/engine';
import { mstring, mtrace } from '#src/framework';
import type { BaseChatInfo, ChatShareInfo, PublishChatCS } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { ChatCfg } from './ChatCfg';
import { ChatChannel } from './ChatConst';

/** Name and colour of each channel. */
const PREFIX: Readonly<Record<number, readonly [string, string]>> = {
  [ChatChannel.World]: ['【跨服】 ', '#EB807F'],
  [ChatChannel.Gang]: ['【帮派】 ', '#D5A068'],
  [ChatChannel.System]: ['【系统】 ', '#A4E2F2'],
  [ChatChannel.Local]: ['【世界】 ', '#E4D18F'],
};
const span = (color: string, text: string): string => `<color=${color}>${text}</color>`;
const { escape } = HtmlTextParser;

export const ChatUtils = {
  /** What a line says, with its channel and speaker; only players' lines can do without those. What players wrote holds no markup. */
  formatText({ channelId, chatInfo, systemInfo }: BaseChatInfo, withPrefix = false): string {
    const [label, color] = PREFIX[channelId] ?? ['', ''];
    const prefix = label && span(color, label);
    if (systemInfo) {
      const said = ChatCfg.getMessage(systemInfo.messageId)?.MessageCon;
      return said
        ? mstring.replaceString(prefix + span('#FFFFFF', said), ...systemInfo.msgParams.map(escape))
        : '此系统消息未配置';
    }
    if (!chatInfo) return '';
    const speaker = channelId === ChatChannel.System ? '' : span(color, `${escape(chatInfo.playerName)}:`);
    const said = escape(chatInfo.msg);
    return withPrefix ? prefix + speaker + said : said;
  },

  /** The payload of a link. */
  parseJson2Data(value: unknown): Uint8Array | null {
    try {
      return Uint8Array.from(mstring.toUtf8Array(JSON.stringify(value)));
    } catch (error) {
      mtrace.warn('parseJson2Data error! ', error);
      return null;
    }
  },

  genInputBase: (channelId: number, msg = '', shareInfoList: ChatShareInfo[] = []): PublishChatCS => ({
    channelId,
    msg,
    shareInfoList,
  }),

  /** A comment button shows only for what has a comment thread. */
  updateItemDiscuss: (itemId: number, button: UiObject): void =>
    void (button.visible = ItemCfg.checkHasDiscuss(itemId)),
  updateSkillDiscuss: (skillId: number, button: UiObject): void =>
    void (button.visible = KnightSkillCfg.checkHasDiscuss(skillId)),

  /** What a button says of unread lines: nothing, how many, or that there are too many to count. */
  setChannelBtnNum(button: { m_red: UiObject; m_lblCount: UiObject }, count: number): void {
    button.m_red.visible = button.m_lblCount.visible = count > 0;
    if (count <= 0) return;
    const most = Number(CommonCfg.getGlobalId(GLOBAL_ID.CHAT_UNREAD_MAX_NUM)?.Value[0]);
    button.m_lblCount.text = count > most ? `${most}+` : String(count);
  },
};
