// Shared by the red-packet screens.
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type { CompCircleHeadGui } from '#src/gen/gui/Common';
import type { UiText } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import type { RedPacket } from '../../JuntoConst';

export const packetSetting = (key: string): string => String(JuntoCfg.getRedPacketBaseCfg()?.[key]?.Value ?? '');

/** When a packet sends itself. Its detail has no such time, but has been sent. */
export const autoSendTime = (packet: RedPacket): number => ('autoSendTime' in packet ? packet.autoSendTime : 0);

interface PacketFace {
  m_head: CompCircleHeadGui;
  m_name: UiText;
  m_title: UiText;
}

/** The owner and the blessing. */
export function drawOwner(gui: PacketFace, packet: RedPacket): void {
  mplayerUtil.setCircleHeadbyPersonal(gui.m_head, packet.personal);
  gui.m_name.text = packet.name;
  gui.m_title.text = packet.desc;
}
