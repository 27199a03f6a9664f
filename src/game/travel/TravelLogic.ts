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

  /** A node's chapter, and the node's place in it, from 1 on; 0 where it has none. The current node where none is named. */
  getTravelProgress(travelId = this.oldTravelId): { section: number | undefined; travelIndex: number; travelId: number; overTravelId: number } {
    const section = TravelCfg.getTravelCfg(travelId)?.Section;
    const nodes = section === undefined ? null : TravelCfg.getTravelCfgSections(section);
    const travelIndex = (nodes?.findIndex(node => node.TravelID === travelId) ?? -1) + 1;
    return { section, travelIndex, travelId, overTravelId: travelId - 1 };
  }
}
