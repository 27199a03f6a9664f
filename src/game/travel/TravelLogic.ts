import { fClass, fSingle, FSingleBase } from '../../framework';

/** How far the player is in the story. */
@fSingle
@fClass('TravelLogic')
export class TravelLogic extends FSingleBase {
  /** As it last arrived. */
  oldTravelId = 0;

  static override get instance(): TravelLogic {
    return this.single();
  }
}
