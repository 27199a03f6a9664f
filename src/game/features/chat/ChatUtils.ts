/*
 * Turns chat and system lines into rich-text markup together with a list of the links in it. A
 * player's line is escaped first, then gets one span per readable share, and emoji codes become
 * images last; a system line fills a template from the message table. Each link's `funcName`
 * stands both in the markup and in its entry, so `registRichClick` needs the entries of the same
 * result that the label shows. For sending, `buildShareInfo` packs a link's payload as JSON bytes,
 * which `readShare` unpacks for shares other than heroes.
 */
import { HtmlTextParser } from '#src/engine';
import { marray, mstring, mtrace } from '#src/framework';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import type { BaseChatInfo, ChatInfo, ChatShareInfo, MarqueeSC, PublishChatCS } from '#src/gen/messages';
import type { UiObject, UiRichText } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { PACKET_PACKAGE } from '#src/game/net/PacketID';
import { ChatCfg } from './ChatCfg';
import { ChatChannel, ChatLineType, mchatConst, ShareMsgType } from './ChatConst';

/** A span that reacts to taps. `type` is a share type, or for a system line the function that its link opens. */
export interface ClickEntry {
  /**
   * Must equal the `click` attribute in the markup. Undefined means that the line has no link, and
   * `registRichClick` then skips the entry.
   */
  funcName: string | undefined;
  data: unknown;
  type: number;
}

/**
 * `shareFuncs` is missing where nothing could be formatted. A configured system line has one entry
 * even without a link, and a player's line has one per share that could be read.
 */
export interface FormattedText {
  content: string;
  shareFuncs?: ClickEntry[];
}

/** Name and colour of each channel. */
const PREFIX: Readonly<Record<number, readonly [string, string]>> = {
  [ChatChannel.World]: ['【跨服】 ', '#EB807F'],
  [ChatChannel.Gang]: ['【帮派】 ', '#D5A068'],
  [ChatChannel.System]: ['【系统】 ', '#A4E2F2'],
  [ChatChannel.Local]: ['【世界】 ', '#E4D18F'],
};
const LINK_COLOR = '#b06413';
/** Shares that carry their own link text. Their `len` does not count the brackets. */
const NAMED_SHARES: readonly number[] = [ShareMsgType.JoinJunto, ShareMsgType.Recruit, ShareMsgType.BigRedPack];

/** Makes what a player wrote plain text without line breaks. */
const plain = (text: string): string => HtmlTextParser.escape(text.replace(/[\r\n]/g, ' '));

/**
 * Takes exactly two digits, so `$123` is read as `$12` followed by a 3. A number that is not below
 * EMOJI_NUM stays as typed. Must run after escaping, which would turn the image tags into text.
 */
const withEmojis = (text: string): string =>
  text.replace(/\$(\d\d)/g, (code, digits: string) =>
    Number(digits) < mchatConst.EMOJI_NUM ? `<img src='${ChatUtils.emojiUrl(digits)}'/>` : code,
  );

/**
 * Gives an empty string for an unknown channel. A system line never names a speaker, even if one
 * is passed.
 */
function prefixOf(channel: number, speaker?: string): string {
  if (!PREFIX[channel]) return '';
  const [label, color] = PREFIX[channel];
  const hasName = speaker !== undefined && channel !== ChatChannel.System;
  return `<color=${color}>${label}</color>${hasName ? `<color=${color}>${plain(speaker)}:</color>` : ''}`;
}

/** Throws where the payload is unreadable or names no row. */
function readShare({ type, data: bytes }: ChatShareInfo): { name: string; color: string | undefined; data: unknown } {
  // Undefined for a quality without a colour; the link is then drawn without a colour tag.
  const colorOf = (quality: number) => (mcommonConst.QUALITY_COLOR_HEX as Readonly<Record<number, string>>)[quality];
  if (type === ShareMsgType.Knight) {
    // A hero arrives as an encoded LookPlayerRoleSC message, unlike the JSON of the other shares.
    // The name comes from the role, the colour from the stage that `breakLv` selects.
    const data = ProtoManager.decodeBytes2MsgByPackage(PACKET_PACKAGE.LOGIN, 'LookPlayerRoleSC', bytes);
    const hero = 'roleInfo' in data ? data.roleInfo : null;
    const role = hero && RoleCfg.getRoleCfg(hero.roleId);
    const stage = hero && KnightStageCfg.getKnightStageCfg(hero.breakLv);
    if (!role || !stage) throw new Error('no such hero');
    return { name: role.RoleName, color: colorOf(stage.Quality), data };
  }
  // Missing bytes give an empty object and pass this check; only unreadable ones, or a JSON null,
  // give null.
  const data = ChatUtils.parseExtraData2Json(bytes) as { cfgId?: unknown; str?: unknown } | null;
  if (data === null) throw new Error('no JSON payload');
  if (type === ShareMsgType.Item) {
    const item = typeof data.cfgId === 'number' && ItemCfg.getItemCfgById(data.cfgId);
    if (!item) throw new Error('no such item');
    return { name: item.ItemName, color: colorOf(item.ItemQuality), data };
  }
  // Other types are not refused: their empty name makes a link that reads `[]`.
  if (!NAMED_SHARES.includes(type)) return { name: '', color: undefined, data };
  if (typeof data.str !== 'string') throw new Error('no link text');
  return { name: data.str, color: LINK_COLOR, data };
}

export const ChatUtils = {
  /** `withPrefix` puts channel and speaker before a player's line; a system line always has its channel. */
  formatText({ type, channelId, chatInfo, systemInfo }: BaseChatInfo, withPrefix = false): FormattedText {
    // The type and its payload must both fit. A line that has one without the other becomes empty
    // content.
    if (type === ChatLineType.System && systemInfo) return ChatUtils.formatSysText(systemInfo, withPrefix, channelId);
    if (type === ChatLineType.Player && chatInfo) return ChatUtils.formatChatText(chatInfo, withPrefix, channelId);
    return { content: '' };
  },

  formatMarqueText: (info: MarqueeSC, withPrefix = false): FormattedText =>
    ChatUtils.formatSysText(info, withPrefix, ChatChannel.System),

  formatSysText(info: MarqueeSC, _withPrefix: boolean, channel: number): FormattedText {
    const row = ChatCfg.getMessage(info.messageId);
    if (!row) return { content: '此系统消息未配置' };
    const { MessageCon, HyperlinkCon, FunctionID } = row;
    const template = `${prefixOf(channel)}<color=#FFFFFF >${MessageCon}</color>`;
    const funcName = HyperlinkCon ? `func_${FunctionID}` : undefined;
    const link = funcName ? `<color=${LINK_COLOR} click="${funcName}">${HyperlinkCon}</color>` : '';
    // The parameters are escaped before they enter the template, since its own tags must keep
    // working. The link is added after the replacement, so placeholders in its text are not
    // filled.
    return {
      content: withEmojis(mstring.replaceString(template, ...info.msgParams.map(plain)) + link),
      shareFuncs: [{ funcName, data: info.functionParams, type: FunctionID }],
    };
  },

  /** A link ends after its name, whatever `len` the sender gave. */
  formatChatText({ playerName, msg, shareInfoList }: ChatInfo, withPrefix: boolean, channel: number): FormattedText {
    const prefix = withPrefix ? prefixOf(channel, playerName) : '';
    const shareFuncs: ClickEntry[] = [];
    let text = prefix + plain(msg);
    /** Markup inserted so far. */
    let offset = prefix.length;
    /** Bracketed names so far: a later `startIdx` counts them, `msg` does not hold them. */
    let named = 0;
    // Place in the raw `msg` of the latest link. It never moves back, so links appear in the order
    // of the list.
    let at = 0;
    for (const share of shareInfoList.filter(Boolean)) {
      // One unreadable share costs only its own link. `readShare` throws before `offset` and
      // `named` change, so the links after it keep their places.
      try {
        const { name, color, data } = readShare(share);
        const { startIdx, len, type } = share;
        const funcName = `${startIdx}__${startIdx + len + (NAMED_SHARES.includes(type) ? 2 : 0)}`;
        // Without a colour, an `on` tag carries the click instead.
        const [open, close] = color ? [`color=${color}`, 'color'] : ['on', 'on'];
        const span = `<${open} click="${funcName}"><outline color=#2E2104 width=2>${plain(`[${name}]`)}</outline></${close}>`;
        // With `msg` 'ab' and a first link `[X]` at 0, a second link with `startIdx` 4 belongs at
        // 4 - 3 = 1, between the two letters.
        at = Math.max(at, startIdx - named);
        // Escaping can lengthen the text, so the part before the link is measured in its escaped
        // form. A place beyond the end of `msg` puts the link at the end.
        text = ChatUtils.insertStr(text, offset + plain(msg.slice(0, at)).length, span);
        offset += span.length;
        // Counts the name as the reader sees it, plus two brackets, while `offset` counts the
        // whole markup.
        named += name.length + 2;
        shareFuncs.push({ funcName, data, type });
      } catch (error) {
        mtrace.error('chat decode error:', error);
      }
    }
    // Emojis come last, because replacing a code earlier would shift every place computed above.
    // Codes inside link names are replaced too.
    return { content: withEmojis(text), shareFuncs };
  },

  registRichClick(
    label: UiRichText,
    entries: readonly ClickEntry[] | undefined,
    callback: (index: number, funcName: string, data: unknown, type: number) => void,
  ): void {
    // The index handed to the callback is the place in `entries`, counting those without a link.
    entries?.forEach(({ funcName, data, type }, i) => {
      if (funcName) label.setLink(funcName, () => callback(i, funcName, data, type));
    });
  },

  // A negative index inserts at the start, and one past the end appends.
  insertStr(text: string, index: number, piece: string): string {
    const at = Math.max(0, index);
    return text.slice(0, at) + piece + text.slice(at);
  },

  emojiUrl: (digits: string): string => `ui://${PkgBundleName.Chat}/${digits}`,

  // Absent bytes give an empty object, broken ones null; `readShare` relies on the difference.
  parseExtraData2Json(bytes?: Uint8Array | null): unknown {
    if (!bytes) return {};
    try {
      return JSON.parse(marray.uint8ToStr(bytes));
    } catch (error) {
      mtrace.warn('parseExtraData error : ', error);
      return null;
    }
  },

  buildShareInfo: (startIdx: number, len: number, type: number, value: unknown): ChatShareInfo => ({
    startIdx,
    len,
    type,
    data: ChatUtils.parseJson2Data(value) ?? new Uint8Array(),
  }),

  /** The payload of a link. */
  parseJson2Data(value: unknown): Uint8Array | null {
    // JSON.stringify throws on values such as circular objects. `buildShareInfo` then sends an
    // empty payload instead.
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
    // At zero both parts are hidden and the old number stays in the label unseen. The limit itself
    // is still shown as a number: with a limit of 99, 99 reads `99` and 100 reads `99+`.
    button.m_red.visible = button.m_lblCount.visible = count > 0;
    if (count <= 0) return;
    const most = CommonCfg.getGlobalNumber(GLOBAL_ID.CHAT_UNREAD_MAX_NUM);
    button.m_lblCount.text = count > most ? `${most}+` : String(count);
  },
};
