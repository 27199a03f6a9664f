import { fClass, mfunc } from '../../framework';
import type { UiComponent, UiObject } from '../../uikit';
import { BundleName } from '../config/BundleName';
import { CompUIBase, type ScreenOptions } from './CompUIBase';

export interface FullScreenOptions extends ScreenOptions {
  /** The strip with the newest chat lines. */
  showChatWin?: boolean;
  /** The button for the guild's red packets. */
  showRedBtn?: boolean;
}

/** Base of full screens: they cover and hide what lies below. */
@fClass('CompFullUIBase')
export class CompFullUIBase<Gui extends UiComponent = UiComponent, Data extends object = object> extends CompUIBase<Gui, Data> {
  declare defData: FullScreenOptions;

  compChatWin: UiObject | null = null;
  compRedBtn: UiObject | null = null;
  private chatWinOnItsWay = false;

  override hideOther(): boolean {
    return true;
  }

  protected override initDefViews(): void {
    mfunc.pipe(false, () => super.initDefViews(), [next => this.initChatWin(next), next => this.initRedBtn(next)]);
  }

  protected initChatWin(next: () => void = () => {}): void {
    if (!this.defData.showChatWin || this.compChatWin || this.chatWinOnItsWay) return next();
    this.chatWinOnItsWay = true;
    this.addPart(BundleName.Chat, 'ChatWinItem', part => {
      this.chatWinOnItsWay = false;
      this.compChatWin = part;
      next();
    });
  }

  protected initRedBtn(next: () => void): void {
    if (!this.defData.showRedBtn) return next();
    this.addPart(BundleName.Common, 'CompBtnRedItem', part => {
      this.compRedBtn = part;
      next();
    });
  }

  protected override beforeShow(): void {
    super.beforeShow();
    this.initChatWin();
  }
}
