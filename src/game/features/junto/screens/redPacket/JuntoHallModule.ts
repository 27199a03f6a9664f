/*
 * Shows red packets on two tabs, the guild's and the player's own. showTab() is the one way to
 * fill the list: opening, becoming visible again, switching tabs and PLAY_REDPACKET all lead to
 * it. For each packet faceOf() picks a Face from the tab and the state, and that Face decides both
 * the look of the row and what a tap does. Taps open a panel or send a request, and the answers to
 * requests arrive as events of JuntoLogic.
 */
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData, secondsUntil } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { showAnswer } from '#src/game/shell/showAnswer';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoHallItemGui, JuntoHallUIGui } from '#src/gen/gui/Junto';
import { mjuntoConst, PACKET_UNSENT, type RedPacket } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoMemberScreen } from '../juntoScreens';
import { autoSendTime, packetSetting } from './packetViews';

const { ONE: OPEN, TWO: EMPTY, THREE: EXPIRED, FOUR: TAKEN } = mjuntoConst.REDPACKETSTATE;
const { REDPOINTSTATE } = mjuntoConst;
const { FIT_REDPACKET, GET_PACKETINFO, PLAY_REDPACKET } = mjuntoEvent.RED_PACKET_EVENT;
const NAME_COLOR = { MINE: '#fed490', OTHER: '#ffffff' };

/** How a row looks, and what a tap on it does. */
interface Face {
  isOpen?: boolean;
  stamp?: '1' | '2' | '3';
  action: 'qiang' | 'cha' | 'fa' | 'hide';
  tap(packet: RedPacket): void;
}

const askWhatIsLeft = ({ redId }: RedPacket) => mjuntoProto.toGetPacketNumReq(redId);
const TO_SEND: Face = {
  action: 'fa',
  tap: myRedPackets => mmodule.showGuiModule(ModuleName.JuntoHandPacketModule, { myRedPackets }),
};
const TO_LOOK: Face = {
  action: 'cha',
  tap: ({ redId }) => mmodule.showGuiModule(ModuleName.JuntoRedPacketModule, { redId }),
};
/**
 * For the guild's tab only. An expired packet shows no action, but a tap on it still asks the
 * server for its draws.
 */
const GUILD_FACES: Readonly<Record<number, Face>> = {
  [OPEN]: { action: 'qiang', tap: askWhatIsLeft },
  [EMPTY]: { isOpen: true, stamp: '2', action: 'cha', tap: askWhatIsLeft },
  [EXPIRED]: { stamp: '3', action: 'hide', tap: ({ redId }) => mjuntoProto.toDrawPacketReq(redId) },
  [TAKEN]: { ...TO_LOOK, isOpen: true, stamp: '1' },
};

/**
 * A packet already marked as expired doesn't count, so the mark is set once.
 */
const isOverdue = ({ state, overdueTime }: RedPacket): boolean => state !== EXPIRED && !secondsUntil(overdueTime);

/** The guild's red packets, and the player's own. */
@fClass('JuntoHallModule')
export class JuntoHallModule extends JuntoMemberScreen<JuntoHallUIGui, OpenData<'JuntoHallModule'>> {
  override guiCls = JuntoHallUIGui;
  override binderCls = JuntoHallBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('JuntoHallBinder')
class JuntoHallBinder extends FViewBinder<JuntoHallModule> {
  private isMine = false;
  private packets: RedPacket[] = [];

  override initViews(): void {
    const { m_list, m_CompBtn } = this.guiComp;
    m_CompBtn.visible = false;
    m_list.itemRenderer = (i, row) => this.drawPacket(row, this.packets[i]!);
    m_list.setVirtual();
  }

  override addEvents(): void {
    const { m_bzhu, m_my, m_bp, m_CompBtn, m_list } = this.guiComp;
    const junto = JuntoLogic.instance;
    m_bzhu.onClick(() =>
      mmodule.showGuiModule(ModuleName.CompHelperModule, {
        title: '提示',
        contentArr: packetSetting('PacketDec').split('|'),
      }),
    );
    m_my.onClick(() => this.showTab(true));
    m_bp.onClick(() => this.showTab(false));
    m_CompBtn.onClick(() => mjuntoProto.toFitRedPacketReq());
    // The face is worked out anew at the tap, so the tap follows the state of that moment and not
    // the one the row was drawn with.
    m_list.onClickItem(i => this.faceOf(this.packets[i]!).tap(this.packets[i]!));
    // Stays on the current tab and only fills it again.
    this.listen(junto, PLAY_REDPACKET, () => this.showTab(this.isMine));
    this.listen(junto, FIT_REDPACKET, () => showAnswer(ModuleName.JuntoHandPacketModule, { isMyPacket: true }));
    this.listen(junto, GET_PACKETINFO, mjuntoUIUtil.showRedPacket);
  }

  override beforeShow(): void {
    this.showTab(!!this.moduleData.isMy);
  }

  override onBeVisible(): void {
    // The packets may have changed while another screen lay on top.
    this.showTab(this.isMine);
  }

  private showTab(isMine: boolean): void {
    const { m_btnupdata, m_istips, m_list, m_bp, m_my } = this.guiComp;
    const junto = JuntoLogic.instance;
    this.isMine = isMine;
    m_list.reset();
    // Before numItems is set, because the renderer reads the packets by index.
    this.packets = junto.redPackets.sortRedPacketdata(isMine);
    m_btnupdata.selectedPage = yesNo(!isMine);
    m_istips.selectedPage = yesNo(!this.packets.length);
    m_list.numItems = this.packets.length;
    setRed(m_bp, junto.redPackets.checkRedPacketPoint(REDPOINTSTATE.TWO));
    setRed(m_my, junto.redPackets.checkRedPacketPoint(REDPOINTSTATE.ONE));
  }

  private faceOf({ state }: RedPacket): Face {
    // On the player's own tab only unsent packets can be sent; all others open with their draws.
    if (this.isMine) return state === PACKET_UNSENT ? TO_SEND : TO_LOOK;
    // An open packet turns into one to look at when the player may not draw: it shows 'cha'
    // instead of 'qiang', and the tap opens the details without asking what is left.
    if (state === OPEN && !JuntoLogic.instance.redPackets.mayDraw) return TO_LOOK;
    // A state without an entry in the table, such as an unsent packet, gets the face for sending.
    return GUILD_FACES[state] ?? TO_SEND;
  }

  private drawPacket(row: JuntoHallItemGui, packet: RedPacket): void {
    // Writes to the packet itself, not to a copy, so that faceOf() gives the same answer here and
    // at a later tap. When the countdown below runs out, it draws the row again and this line
    // marks the packet: an open one goes from 'qiang' to stamp '3' and a hidden action.
    if (!this.isMine && isOverdue(packet)) packet.state = EXPIRED;
    const { isOpen, stamp = 'hide', action } = this.faceOf(packet);
    const isIngot = packet.reward === ITEM_ID.INGOT;
    row.m_isOpen.selectedPage = yesNo(isOpen);
    row.m_isxn.selectedPage = stamp;
    row.m_title.selectedPage = action;
    row.m_isgold.selectedPage = yesNo(isIngot);
    // Ingots show as a bare amount; any other reward is drawn as an item.
    if (isIngot) row.m_text2.text = String(packet.rewardNum);
    else mitemUtil.setItemInfo(row.m_CompBtn, packet.reward, packet.rewardNum);
    const name = packet.mine ? '我的' : packet.name;
    // The text has three uses: the time left until an unsent packet of the player's own is sent,
    // the plain name on the rest of that tab, and on the guild's tab a name with a countdown
    // behind it.
    if (this.isMine && packet.state === PACKET_UNSENT) countDown(row.m_text, autoSendTime(packet), mtime.EHMS);
    else if (this.isMine) row.m_text.text = name;
    // The name stands until the packet expires.
    else
      countDown(
        row.m_text,
        packet.overdueTime,
        () => name,
        () => this.drawPacket(row, packet),
      );
    row.m_text.color = mstring.hexToColor(packet.mine ? NAME_COLOR.MINE : NAME_COLOR.OTHER);
  }
}
