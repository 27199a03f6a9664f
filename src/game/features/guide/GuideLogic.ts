import { fClass, fSingle, FSingleBase } from '#src/framework';
import { mguideConst } from './GuideConst';

export const GUIDE_STATUES = { NOT: 0, GUIDE_ING: 1 } as const;

const { GUIDE_ID, GUIDE_POS_UI } = mguideConst;
/** The place from which the line-up's guide wants a hero moved. */
const MOVED_FROM = 1;

/** Leads the player step by step; one guide at a time. */
@fSingle
@fClass('GuideLogic')
export class GuideLogic extends FSingleBase {
  private _guideId = 0;
  private _posIdArr: number[] = [];
  private _posIndex = 0;
  /** Of the current step: running once the overlay shows it. */
  private _posStatus: number = GUIDE_STATUES.NOT;

  static override get instance(): GuideLogic {
    return this.single();
  }

  /** A step is being shown. */
  isGuideIng(): boolean {
    return this._guideId > 0 && this._posIdArr.length > 0 && this._posStatus === GUIDE_STATUES.GUIDE_ING;
  }

  /** 0 without a guide. */
  getCurPosId(): number {
    return this._posIdArr[this._posIndex] ?? 0;
  }

  /** Starts the guide that waits, if one does; nothing queues guides yet. */
  checkGuide(): void {}

  /** The current step is done. */
  nextGuide(): void {
    this._posStatus = GUIDE_STATUES.NOT;
    if (++this._posIndex >= this._posIdArr.length) this.initGuideData();
  }

  /** No guide runs any more. */
  initGuideData(): void {
    this._guideId = this._posIndex = 0;
    this._posIdArr = [];
    this._posStatus = GUIDE_STATUES.NOT;
  }

  // ---- line-ups ----

  /** Whether heroes may be taken off their places. */
  isRoleCanLeave(): boolean {
    return this.getCurPosId() !== GUIDE_POS_UI.GUIDE_POS_703;
  }

  /** A hero was dropped on a place; both count from 0. */
  checkBattlePos(from: number, to: number): void {
    if (this._guideId === GUIDE_ID.GUIDE_ID_4 && from === MOVED_FROM && to !== from) this.nextGuide();
  }
}
