/*
 * Shows a red packet and who has drawn how much from it. The panel opens either with the packet in
 * its open data or with only an id, in which case it stays blank until the server answers. Each
 * GET_PACKETINFO for this packet draws it anew. While shares are left, a timer keeps asking for
 * news, and those answers are expected by the same event.
 */
import { fClass, FViewBinder, type JTimer, type OpenData } from '#src/framework';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoRedItemGui, JuntoRedPacketUIGui } from '#src/gen/gui/Junto';
import type { RedPacketInfo } from '#src/gen/messages';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';
import { drawOwner } from './packetViews';

const { TWO: EMPTY, THREE: EXPIRED } = mjuntoConst.REDPACKETSTATE;
const FOLLOW_SECONDS = 3;

/** A red packet with its draws. */
@fClass('JuntoRedPacketModule')
export class JuntoRedPacketModule extends JuntoPanel<JuntoRedPacketUIGui, OpenData<'JuntoRedPacketModule'>> {
  override guiCls = JuntoRedPacketUIGui;
  override binderCls = JuntoRedPacketBinder;
}

@fClass('JuntoRedPacketBinder')
class JuntoRedPacketBinder extends FViewBinder<JuntoRedPacketModule> {
  /** None while it is being fetched. */
  private packet?: RedPacketInfo;
  private following?: JTimer;

  override initViews(): void {
    const { m_list } = this.guiComp;
    // The list has rows only while a packet is set, which is why `packet!` holds here.
    m_list.itemRenderer = (i, row) => this.drawShare(row, this.packet!, i);
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.listen(JuntoLogic.instance, mjuntoEvent.RED_PACKET_EVENT.GET_PACKETINFO, ({ info }) => {
      // Another screen that heard the event first may have replaced the open data.
      const { RedInfo, redId } = this.moduleData;
      // The event is heard for other packets too. The id inside RedInfo goes first, and the plain
      // redId serves where there is no RedInfo.
      if (info.redId === (RedInfo?.redId ?? redId)) this.draw(info);
    });
  }

  override beforeShow(): void {
    const { staues, RedInfo, redId } = this.moduleData;
    this.guiComp.m_list.reset();
    // Only with `staues` 0 is the packet that came along drawn at once. Otherwise the panel is
    // cleared, so that the packet shown before doesn't linger.
    this.draw(staues === 0 ? RedInfo : undefined);
    if (staues !== 0 && redId) mjuntoProto.toDrawPacketReq(redId);
  }

  override onShow(): void {
    const { RedInfo, drawNum } = this.moduleData;
    // Only when the panel is opened with an amount just drawn, not when the player merely looks.
    if (RedInfo && drawNum) muiUtil.showReward([{ itemId: RedInfo.reward, num: drawNum }]);
    // Without this, showing the panel again would leave the former timer running beside the new
    // one.
    this.following?.stop();
    this.following = this.module.timer.schedule(this, FOLLOW_SECONDS, () => this.follow());
  }

  /** The server doesn't tell when others draw. */
  private follow(): void {
    const { packet } = this;
    // No request is sent once nothing can change: the packet has expired, or all shares are drawn,
    // as with 5 draws out of 5. Nor is one sent while the panel is inactive.
    if (packet && packet.state !== EXPIRED && packet.drawInfos.length < packet.num && this.module.isActive())
      mjuntoProto.followPacketReq(packet.redId);
  }

  private draw(packet?: RedPacketInfo): void {
    const gui = this.guiComp;
    // Before numItems is set, since the rows are drawn from this field.
    this.packet = packet;
    gui.m_isKnown.selectedPage = yesNo(packet);
    gui.m_head.visible = gui.m_name.visible = !!packet;
    // Without a packet the count is 0, which clears the rows.
    gui.m_list.numItems = packet?.drawInfos.length ?? 0;
    gui.m_Belate.visible = packet?.state === EMPTY;
    // Goes by the count of draws, whereas the widget above goes by the state the server gave.
    gui.m_T_yqg.visible = !!packet && packet.drawInfos.length === packet.num;
    if (!packet) return;
    drawOwner(gui, packet);
    mitemUtil.setItemInfo(gui.m_CompBtn, packet.reward, packet.rewardNum);
    gui.m_redNum.text = `红包数量:${packet.drawInfos.length}/${packet.num}`;
  }

  private drawShare(row: JuntoRedItemGui, packet: RedPacketInfo, index: number): void {
    const { name, personal, mine, best, drawNum } = packet.drawInfos[index]!;
    mplayerUtil.setCircleHeadbyPersonal(row.m_head, personal);
    mitemUtil.setItemInfo(row.m_CompBtn, packet.reward, drawNum, false, true);
    row.m_lblAmount.text = String(drawNum);
    row.m_name.text = name;
    row.m_isMine.selectedPage = yesNo(mine);
    row.m_num.visible = !!best;
  }
}
