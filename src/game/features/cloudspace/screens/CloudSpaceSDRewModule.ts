import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpaceSDRewUIGui } from '#src/gen/gui/CloudSpace';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { CloudSpacePanel } from './CloudSpacePanel';

/** What the floors gave that were swept when the roster was chosen. */
@fClass('CloudSpaceSDRewModule')
export class CloudSpaceSDRewModule extends CloudSpacePanel<CloudSpaceSDRewUIGui, OpenData<'CloudSpaceSDRewModule'>> {
  override guiCls = CloudSpaceSDRewUIGui;
  override binderCls = CloudSpaceSDRewBinder;
  override isMoment = true;
}

@fClass('CloudSpaceSDRewBinder')
class CloudSpaceSDRewBinder extends FViewBinder<CloudSpaceSDRewModule> {
  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, cell) => {
      const { itemId, num } = this.moduleData.itemList[i]!;
      mitemUtil.setItemNameInfo(cell, itemId, num);
    };
    m_list.setVirtual();
  }

  /** The record with the new floor may arrive after the popup has opened. */
  override addEvents(): void {
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA, this.drawFloors);
  }

  override beforeShow(): void {
    this.drawFloors();
    fillCentred(this.guiComp.m_list, this.moduleData.itemList.length);
  }

  /** The old record has no roster yet, and tells of the first floor. */
  private drawFloors(): void {
    const { roster, cloudSpaceAllData } = CloudSpaceLogic.instance;
    this.guiComp.m_ms.text = roster.length ? `扫荡层数:${cloudSpaceAllData!.curFloor - 1}层` : '';
  }
}
