import { fClass, fSingle, FSingleBase } from '../../framework';

export const GUIDE_STATUES = { NOT: 0, GUIDE_ING: 1 } as const;

/** Leads the player step by step; one guide at a time. */
@fSingle
@fClass('GuideLogic')
export class GuideLogic extends FSingleBase {
  private _guideId = 0;
  private _posIdArr: number[] = [];
  /** Of the current step: running once the overlay shows it. */
  private _posStatus: number = GUIDE_STATUES.NOT;

  static override get instance(): GuideLogic {
    return this.single();
  }

  /** A step is being shown. */
  isGuideIng(): boolean {
    return this._guideId > 0 && this._posIdArr.length > 0 && this._posStatus === GUIDE_STATUES.GUIDE_ING;
  }

  /** Starts the guide that waits, if one does. */
  checkGuide(): void {}
}
