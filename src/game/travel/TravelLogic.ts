import { fClass, fSingle, FSingleBase } from '../../framework';
import { TravelCfg } from '../config/TravelCfg';

/** How far the player is in the story. */
@fSingle
@fClass('TravelLogic')
export class TravelLogic extends FSingleBase {
  /** As it last arrived. */
  oldTravelId = 0;

  static override get instance(): TravelLogic {
    return this.single();
  }

  /** The node's chapter, and its place there, from 1 on; 0 where there is none. The current node where none is named. */
  getTravelProgress(travelId = this.oldTravelId): { section: number; travelIndex: number; travelId: number; overTravelId: number } {
    const section = TravelCfg.getTravelCfg(travelId)?.Section ?? 0;
    const nodes = Object.values(TravelCfg.getTravelCfgSections(section) ?? {});
    const travelIndex = nodes.findIndex(node => node.TravelID === travelId) + 1;
    return { section, travelIndex, travelId, overTravelId: travelId - 1 };
  }
}
