/*
 * Queues short texts and hands them to ToastModule one at a time. addData starts the chain when no
 * timer is pending; showFirstToast then re-arms itself after each text until the queue is empty,
 * and hides the module.
 */
import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, mmodule } from '../../framework';
import { ModuleName } from '../config/ModuleName';

/** A line that floats over the screens for a moment; times in seconds. */
export interface ToastData {
  /** May hold markup. */
  msg: string;
  showTime?: number;
  fadeIn?: number;
  fadeOut?: number;
  overCb?: () => void;
}

const SHOW = 1;
const FADE = 0.25;
const GAP = 0.1;

/** Toasts one after the other. */
@fSingle
@fClass('ToastLogic')
export class ToastLogic extends FSingleBase {
  private _dataList: ToastData[] = [];
  private _timer: JTimer | null = null;

  static override get instance(): ToastLogic {
    return this.single();
  }

  addData(data: ToastData): void {
    // Compares with the last waiting text alone; the one on screen has already left the queue.
    if (!data?.msg || this._dataList.at(-1)?.msg === data.msg) return;
    this._dataList.push(data);
    if (!this._timer) this.showFirstToast();
  }

  private showFirstToast(): void {
    const data = this._dataList.shift();
    // Cleared before the empty case returns, so that the next addData starts the chain again.
    this._timer = null;
    if (!data) return mmodule.hideModule(ModuleName.ToastModule);
    mmodule.showGuiModule(ModuleName.ToastModule, data, GameLayer.Popup);
    // Without times of its own a toast holds its turn for 1 + 0.25 + 0.25 + 0.1 = 1.6 seconds; a
    // time of 0 also takes the default.
    const seconds = (data.showTime || SHOW) + (data.fadeIn || FADE) + (data.fadeOut || FADE) + GAP;
    this._timer = this.timer.timeOut(this, seconds, () => this.showFirstToast());
  }
}

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    ToastModule: ToastData;
  }
}
