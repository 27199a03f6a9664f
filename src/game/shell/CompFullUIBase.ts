import { fClass, mfunc, mview } from '#src/framework';
import type { UiComponent, UiObject } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { CompUIBase, type ScreenOptions } from './CompUIBase';

export interface FullScreenOptions extends ScreenOptions {
  /** The strip with the newest chat lines. */
  showChatWin?: boolean;
  /** The button for the guild's red packets. */
  showRedBtn?: boolean;
}

/** Base of full screens: they cover and hide what lies below. */
@fClass('CompFullUIBase')
export class CompFullUIBase<Gui extends UiComponent = UiComponent, Data extends object = object> extends CompUIBase<
  Gui,
  Data
> {
  declare defData: FullScreenOptions;

  compChatWin: UiObject | null = null;
  compRedBtn: UiObject | null = null;

  override hideOther(): boolean {
    return true;
  }

  protected override initDefViews(): void {
    mfunc.pipe(false, () => super.initDefViews(), [next => this.initChatWin(next), next => this.initRedBtn(next)]);
  }

  protected initChatWin(next: () => void = () => {}): void {
    if (!this.defData.showChatWin || this.compChatWin) return next();
    this.addPart(BundleName.Chat, 'ChatWinItem', next, part => (this.compChatWin = part));
  }

  /** Takes the chat strip into the screen's own component, at the depth of that member. Tells whether it just has. */
  protected putChatAt(member: UiObject): boolean {
    const { compChatWin: chat, guiComp } = this;
    if (!chat || chat.parent === guiComp) return false;
    chat.clearRelations(); // a relation to the screen as well would resize it twice
    guiComp.addChild(chat);
    guiComp.swapChildren(chat, member);
    mview.setSizeByParent(chat);
    return true;
  }

  protected initRedBtn(next: () => void): void {
    if (!this.defData.showRedBtn) return next();
    this.addPart(BundleName.Common, 'CompBtnRedItem', next, part => (this.compRedBtn = part));
  }

  protected override beforeShow(): void {
    super.beforeShow();
    this.initChatWin();
  }
}
