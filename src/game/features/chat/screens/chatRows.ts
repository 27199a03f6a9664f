// Draws chat lines, for the strip and the full screen.
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { mcommonConst } from '#src/game/config/CommonConst';
import { JuntoCfg } from '#src/game/features/junto/JuntoCfg';
import { PACKET_PACKAGE } from '#src/game/net/PacketID';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { ChatMessageItemLGui, ChatMessageItemRGui, ChatSysItemFull2Gui, ChatSysItemFullGui } from '#src/gen/gui/Chat';
import type { BaseChatInfo } from '#src/gen/messages';
import type { UiObject, UiRichText } from '#src/uikit';
import { ChatChannel, ChatLineType } from '../ChatConst';
import { ChatLogic } from '../ChatLogic';
import { ChatUtils } from '../ChatUtils';

type PlayerRow = ChatMessageItemLGui | ChatMessageItemRGui;
type SystemRow = ChatSysItemFullGui | ChatSysItemFull2Gui;

/** The text's margins inside a bubble, both sides together, and its widest line. */
const BUBBLE = { PAD_X: 60, PAD_Y: 28, TEXT_WIDTH: 440, MIN_WIDTH: 100 };
/** From the row's edge on the side of the head. */
const INDENT = { BUBBLE: 118, TAGS: 132 };
const ROW_FOOT = 10;
const SYSTEM_PAD = 28;
const TAG_GAP = 6;

/** Sets the text and binds its links. */
export function showText(label: UiRichText, line: BaseChatInfo, withPrefix = false): void {
  const { content, shareFuncs } = ChatUtils.formatText(line, withPrefix);
  label.text = content;
  ChatUtils.registRichClick(label, shareFuncs, (_index, _name, data, type) => {
    if (line.type === ChatLineType.System) ChatLogic.instance.jumpModule(data as string[], type);
    else ChatLogic.instance.showDetail(data, type);
  });
}

/** The address of the full screen's row for a line. */
export function rowKindOf(line: BaseChatInfo): string {
  if (line.channelId === ChatChannel.System) return ChatSysItemFullGui.URL;
  if (line.type !== ChatLineType.Player || !line.chatInfo) return ChatSysItemFull2Gui.URL;
  return ChatLogic.instance.isMySelf(line) ? ChatMessageItemRGui.URL : ChatMessageItemLGui.URL;
}

export function drawRow(row: UiObject, line: BaseChatInfo): void {
  if (row instanceof ChatMessageItemLGui || row instanceof ChatMessageItemRGui) drawPlayerRow(row, line);
  else drawSystemRow(row as SystemRow, line);
}

function drawSystemRow(row: SystemRow, line: BaseChatInfo): void {
  showText(row.m_lblContent, line);
  row.height = row.m_lblContent.textHeight + SYSTEM_PAD;
}

function drawPlayerRow(row: PlayerRow, line: BaseChatInfo): void {
  const { playerId, serverId, personal, title, camp, serverName, playerName } = line.chatInfo!;
  const { m_lblContent: bubble, m_lblName, m_lblTitle, m_extTitle, m_roleTitle, m_honoraryTitle } = row;
  mplayerUtil.setCircleHead({ playerId, serverId, personal }, row.m_head);
  mplayerUtil.setTitle(title ?? 0, m_roleTitle, camp === mcommonConst.ROLE_CAMPID.HONEST);
  mplayerUtil.setPlayerChatBubble(bubble, personal);
  mplayerUtil.setPlayerHonoTitle(m_honoraryTitle, personal);
  m_lblTitle.fit = m_lblName.fit = m_extTitle.fit = 'both';
  m_lblTitle.text = `【${serverName}】`;
  m_lblName.text = playerName;
  m_extTitle.text = positionOf(line);

  showText(bubble.m_content, line);
  const { textWidth, textHeight } = bubble.m_content;
  const width = Math.max(BUBBLE.MIN_WIDTH, Math.min(textWidth, BUBBLE.TEXT_WIDTH) + BUBBLE.PAD_X);
  bubble.setSize(width, Math.max(textHeight, bubble.m_content.label.lineHeight) + BUBBLE.PAD_Y);
  row.height = bubble.y + bubble.height + ROW_FOOT;

  const isOwn = row instanceof ChatMessageItemRGui;
  const place = (part: UiObject, from: number) => (part.x = isOwn ? row.width - from - part.width : from);
  place(bubble, INDENT.BUBBLE);
  let from = INDENT.TAGS;
  for (const tag of [m_lblName, m_extTitle, m_lblTitle, m_honoraryTitle]) {
    place(tag, from);
    from += tag.width + TAG_GAP;
  }
  // A long name with a position leaves no room for the honorary title.
  if (from - TAG_GAP > row.width) m_honoraryTitle.visible = false;
}

function positionOf({ channelId, extraInfo }: BaseChatInfo): string {
  if (channelId !== ChatChannel.Gang || !extraInfo?.value) return '';
  const info = ProtoManager.decodeBytes2MsgByPackage(PACKET_PACKAGE.LOGIN, 'GangChannelExtraInfo', extraInfo.value);
  const display = 'occupation' in info && JuntoCfg.getPosCfgById(info.occupation)?.Display;
  return display ? ` ${display}  ` : '';
}
