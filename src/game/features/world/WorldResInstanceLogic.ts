import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { ResourceMissionInfo } from '#src/gen/messages';
import { mworldEvent } from './WorldEvent';

/** Errands that bring in supplies, by kind. */
@fSingle
@fClass('WorldResInstanceLogic')
export class WorldResInstanceLogic extends FSingleBase {
  private infos: ResourceMissionInfo[] = [];

  static override get instance(): WorldResInstanceLogic {
    return this.single();
  }

  onEventList(infos: ResourceMissionInfo[]): void {
    this.infos = infos;
    this.dispatchEventWith(mworldEvent.RES_EVENT_LIST);
    this.dispatchEventWith(mworldEvent.UPDATE_RES_INSTANCE_RED_DOT);
  }

  onEventAdd(added: readonly ResourceMissionInfo[]): void {
    for (const info of added) {
      const known = this.infos.find(one => one.missionType === info.missionType);
      if (known) known.infos = [...known.infos, ...info.infos];
      else this.infos = [...this.infos, info];
    }
    this.dispatchEventWith(mworldEvent.UPDATE_RES_INSTANCE_RED_DOT);
  }

  getEventCount(): number {
    return this.infos.reduce((sum, { infos }) => sum + infos.length, 0);
  }
}
