import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { SingledOutAllSC, SingledOutNextFloorSC } from '#src/gen/messages';
import { mcloudSpaceEvent } from './CloudSpaceEvent';

/** The dungeon above the clouds. */
@fSingle
@fClass('CloudSpaceLogic')
export class CloudSpaceLogic extends FSingleBase {
  /** As the server last told all of it. */
  cloudSpaceAllData: SingledOutAllSC | null = null;

  static override get instance(): CloudSpaceLogic {
    return this.single();
  }

  onCloudSpaceAllDataUpdate(message: SingledOutAllSC): void {
    this.cloudSpaceAllData = message;
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA);
  }

  onNextFloor({ curFloor, monsterList, quickFight }: SingledOutNextFloorSC): void {
    const all = this.cloudSpaceAllData;
    if (!all) return;
    Object.assign(all, { curFloor, monsterList, quickFight, topFloor: Math.max(all.topFloor, curFloor) });
    this.dispatchEventWith(mcloudSpaceEvent.CLOUD_SPACE_ALL_DATA);
  }
}
