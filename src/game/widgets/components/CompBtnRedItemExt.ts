/*
 * Shows how many red packets are open and, on a tap, sends a request for the first of them. The
 * list is read afresh on enable and on two guild events; a tap uses the list of the latest
 * refresh. A third event hands its data to `showRedPacket`.
 */
import { fClass } from '#src/framework';
import { CompBtnRedItemGui } from '#src/gen/gui/Common';
import { mjuntoEvent } from '#src/game/features/junto/JuntoEvent';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { muser } from '#src/game/player/UserData';
import { ListenerBase } from './ListenerBase';

const { PACKET_VIEW, GET_PACKETINFO } = mjuntoEvent.RED_PACKET_EVENT;
const MOST = 999;

/** The guild's open red packets, as long as the player may still draw from one. */
@fClass('CompBtnRedItemExt')
export class CompBtnRedItemExt extends ListenerBase(CompBtnRedItemGui) {
  private redPacketData: readonly { redId: string }[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_btn.onClick(this.onTap, this);
    const junto = JuntoLogic.instance;
    this.listen(junto, [PACKET_VIEW, mjuntoEvent.JUYI_EVENT.DRIVE_OUT_PLAYER], this.refresh);
    this.listen(junto, GET_PACKETINFO, mjuntoUIUtil.showRedPacket);
  }

  protected override onEnable(): void {
    super.onEnable();
    this.refresh();
  }

  private refresh(): void {
    const { m_btn } = this;
    // Hidden first, so that the early return outside a guild also leaves the button hidden.
    m_btn.visible = false;
    if (!muser.myData.checkIsInJunto()) return;
    const { getScreenRedPack, mayDraw } = JuntoLogic.instance.redPackets;
    this.redPacketData = getScreenRedPack;
    // 1000 packets show as 999. An empty list writes 0, but on a button that stays hidden.
    m_btn.m_lblCount.text = String(Math.min(getScreenRedPack.length, MOST));
    m_btn.visible = getScreenRedPack.length > 0 && mayDraw;
  }

  private onTap(): void {
    // An empty list gives no first packet, and nothing is sent.
    const [first] = this.redPacketData;
    if (first) mjuntoProto.toGetPacketNumReq(first.redId);
  }
}
