/*
 * Queues gains and hands them to the toast screen one every 0.2 seconds, so that several lines are
 * visible at once. _timer is set while entries are being handed out, hideTimeer while the last
 * lines are given time to fade; with both null the queue is idle. addData uses the two to decide
 * whether to start, to resume or just to append.
 */
import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

export interface PropToastItem {
  itemId: number;
  itemNum: number;
}

/** Texts, or items that were gained; where both are given, a list goes before a single one. */
export interface PropToastRequest {
  msg?: string | string[];
  itemData?: PropToastItem | PropToastItem[];
}

/** One line. */
export interface PropToastEntry {
  msg?: string;
  itemData?: PropToastItem;
}

/** Gains shown in quick succession. */
@fSingle
@fClass('PropToastLogic')
export class PropToastLogic extends FSingleBase {
  private readonly _fInterval = 0.2;
  private readonly _fShowTime = 1;
  private readonly _fFadeIn = 0.25;
  private readonly _fFadeOut = 0.25;
  private _dataList: PropToastEntry[] = [];
  private _timer: JTimer | null = null;
  private hideTimeer: JTimer | null = null;

  static override get instance(): PropToastLogic {
    return this.single();
  }

  addData(data: PropToastRequest): void {
    this._dataList.push(...split(data ?? {}));
    if (!this._dataList.length) return;
    // The screen is still up and waiting to be hidden. Its hiding is called off, or it would cut
    // short the new lines.
    if (this.hideTimeer) {
      this.hideTimeer.stop();
      this.hideTimeer = null;
      this.next();
    } else if (!this._timer) this.showFirstToast();
  }

  private next(): void {
    this._timer = this.timer.timeOut(this, this._fInterval, () => this.showFirstToast());
  }

  private showFirstToast(): void {
    // While the screen loads it holds one entry, which another would replace.
    if (mmodule.getManager().getModule(ModuleName.PropToasttModule)?.isOpening) return this.next();
    // Cleared before the queue is looked at: if it is empty, addData must not take the spent timer
    // for a running one.
    this._timer = null;
    const entry = this._dataList.shift();
    if (entry) {
      mmodule.showGuiModule(ModuleName.PropToasttModule, entry, GameLayer.Popup);
      // Also after the last entry, so it is the next visit, 0.2 seconds later, that finds the
      // queue empty and prepares the hiding.
      return this.next();
    }
    const { _fInterval, _fFadeIn, _fShowTime, _fFadeOut } = this;
    // 0.2 + 0.25 + 1 + 0.25 = 1.7 seconds from the moment the queue is found empty.
    this.hideTimeer = this.timer.timeOut(this, _fInterval + _fFadeIn + _fShowTime + _fFadeOut, () => {
      this.hideTimeer = null;
      mmodule.hideModule(ModuleName.PropToasttModule);
    });
  }
}

/**
 * Only one kind is used per request: a text together with two items gives two item lines and no
 * text. An empty list of texts gives no line, even beside items.
 */
function split({ msg, itemData }: PropToastRequest): PropToastEntry[] {
  if (Array.isArray(msg)) return msg.map(text => ({ msg: text }));
  if (Array.isArray(itemData)) return itemData.map(item => ({ itemData: item }));
  if (msg) return [{ msg }];
  return itemData ? [{ itemData }] : [];
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    PropToasttModule: PropToastEntry;
  }
}
