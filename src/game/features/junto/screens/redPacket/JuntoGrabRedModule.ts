/*
 * Shows a red packet with its sender and its reward before the player draws from it. The packet
 * and its id come with the open data. A tap on the background sends the draw and closes the panel
 * at once, without waiting for the answer, so nothing here handles the result.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { JuntoGrabRedUIGui } from '#src/gen/gui/Junto';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';
import { drawOwner } from './packetViews';

/** A closed red packet. The result of the draw is shown by the screen that hears of it. */
@fClass('JuntoGrabRedModule')
export class JuntoGrabRedModule extends JuntoPanel<JuntoGrabRedUIGui, OpenData<'JuntoGrabRedModule'>> {
  override guiCls = JuntoGrabRedUIGui;
  override binderCls = JuntoGrabRedBinder;
}

@fClass('JuntoGrabRedBinder')
class JuntoGrabRedBinder extends FViewBinder<JuntoGrabRedModule> {
  override addEvents(): void {
    this.guiComp.m_bg.onClick(() => {
      mjuntoProto.DrawPacketRep(this.moduleData.redId);
      this.module.hide();
    });
  }

  override beforeShow(): void {
    const { RedInfo: packet } = this.moduleData;
    drawOwner(this.guiComp, packet);
    mitemUtil.setItemInfo(this.guiComp.m_CompBtn, packet.reward, packet.rewardNum);
  }
}
