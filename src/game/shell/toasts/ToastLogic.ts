import { HtmlTextParser } from '#src/engine';
import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

/** A line that floats over the screens for a moment; times in seconds. */
export interface ToastData {
  /** May hold markup. */
  msg: string;
  showTime?: number;
  fadeIn?: number;
  fadeOut?: number;
  /** Once the line has gone. */
  overCb?: () => void;
}

/** Letters a second. */
const READING_SPEED = 9;

const parser = new HtmlTextParser();
const lettersIn = (msg: string): number =>
  typeof msg === 'string' ? parser.parse(msg).reduce((sum, { text }) => sum + text.length, 0) : 0;

/** Toasts one after the other. */
@fSingle
@fClass('ToastLogic')
export class ToastLogic extends FSingleBase {
  private readonly _fShowTime = 1;
  private readonly _fFadeIn = 0.25;
  private readonly _fFadeOut = 0.25;
  private readonly _fInterval = 0.1;
  private _dataList: ToastData[] = [];
  private _isIng = false;
  private _timer: JTimer | null = null;

  static override get instance(): ToastLogic {
    return this.single();
  }

  /** A text that repeats the previous one is dropped. */
  addData(data: ToastData): void {
    if (!data?.msg || this._dataList.at(-1)?.msg === data.msg) return;
    this._dataList.push(data);
    if (!this._isIng) this.showFirstToast();
    this._timer?.start(); // a reconnect takes all timers off the schedule
  }

  private showFirstToast(): void {
    const data = this._dataList.shift();
    this._isIng = !!data;
    if (!data) return mmodule.hideModule(ModuleName.ToastModule);
    const { fadeIn = this._fFadeIn, fadeOut = this._fFadeOut } = data;
    const showTime = data.showTime || Math.max(this._fShowTime, lettersIn(data.msg) / READING_SPEED);
    const period = showTime + fadeIn + fadeOut + this._fInterval;
    // The period counts from when the line is seen; the first time, the screen has to load.
    const showCallback = () => this._timer?.setElapsed(0);
    mmodule.showGuiModule(ModuleName.ToastModule, { ...data, fadeIn, showTime, showCallback }, GameLayer.Popup);
    this._timer ??= this.timer.schedule(this, period, () => {
      if (mmodule.getManager().getModule(ModuleName.ToastModule)?.isOpening) return;
      this._timer!.setPause(true);
      this.showFirstToast();
    });
    this._timer.setInterval(period);
    this._timer.setElapsed(0);
    this._timer.setPause(false);
  }
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    ToastModule: ToastData;
  }
}
