/*
 * Keeps an index between two inclusive bounds and tells a callback about each accepted change.
 * Starting, resetting and tapping an arrow all end in `setSelIdx`, the one place that checks the
 * bounds, updates the arrows and reports. The callback therefore also runs during the initial
 * call, which is why it and the arrows are set before the range.
 */
import { fClass, mtrace } from '#src/framework';
import type { UiObject } from '#src/uikit';

type OnChange<T> = (index: number, item?: T) => void;

/** Steps through a range or a list by two arrows. At an end, only the arrow that leads back shows. */
@fClass('PreNextModel')
export class PreNextModel<T = unknown> {
  private _onChange: OnChange<T> | null = null;
  private _preArrow: UiObject | null = null;
  private _nextArrow: UiObject | null = null;
  private _nMinIdx = 0;
  private _nMaxIdx = 0;
  private _nIdx = 0;
  private _aData: readonly T[] | null = null;

  initWithIdx(
    index: number,
    max: number,
    preArrow: UiObject,
    nextArrow: UiObject,
    onChange: OnChange<T>,
    min = 0,
  ): void {
    this.setOnChange(onChange);
    this.setPreNextUI(preArrow, nextArrow);
    this.resetByIdx(index, max, min);
  }

  initWithArray(
    index: number,
    list: readonly T[],
    preArrow: UiObject,
    nextArrow: UiObject,
    onChange: OnChange<T>,
    min = 0,
  ): void {
    // Returns before anything is stored, so an earlier callback, pair of arrows and range stay in
    // force.
    if (!list?.length) return mtrace.error('should not with empty array');
    this._aData = list;
    this.initWithIdx(index, list.length - 1, preArrow, nextArrow, onChange, min);
  }

  setOnChange(onChange: OnChange<T>): void {
    this._onChange = onChange;
  }

  setPreNextUI(preArrow: UiObject, nextArrow: UiObject): void {
    // Without this, an arrow that is handed in again could step twice per tap, and a replaced one
    // would still step.
    this._preArrow?.offClick(this.onClickPre, this);
    this._nextArrow?.offClick(this.onClickNext, this);
    this._preArrow = preArrow;
    this._nextArrow = nextArrow;
    preArrow.onClick(this.onClickPre, this);
    nextArrow.onClick(this.onClickNext, this);
  }

  resetByIdx(index: number, max: number, min = 0): void {
    this._nMinIdx = min;
    this._nMaxIdx = max;
    this.setSelIdx(index);
  }

  resetByArray(index: number, list: readonly T[], min = 0): void {
    this._aData = list;
    this.resetByIdx(index, list.length - 1, min);
  }

  setSelIdx(index: number): void {
    const { _nMinIdx: min, _nMaxIdx: max } = this;
    // A refused index changes neither arrows nor selection and reports no change. With bounds 0
    // and 2, index 2 is still accepted and hides the next arrow.
    if (index < min || index > max) return mtrace.error(`should not occur this!!! idx:${index} max:${max} min:${min}`);
    if (this._preArrow) this._preArrow.visible = index !== min;
    if (this._nextArrow) this._nextArrow.visible = index !== max;
    // Stored before the callback, so that `selIdx` read inside it gives the new index.
    this._nIdx = index;
    this._onChange?.(index, this._aData?.[index]);
  }
  get selIdx(): number {
    return this._nIdx;
  }

  onClickPre(): void {
    this.updateByDelta(-1);
  }
  onClickNext(): void {
    this.updateByDelta(1);
  }
  updateByDelta(step: number): void {
    this.setSelIdx(this._nIdx + step);
  }
}
