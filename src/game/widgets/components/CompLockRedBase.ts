import type { UiButton, UiController } from '#src/uikit';
import { yesNo } from '../yesNo';

type YesNo = UiController<'yes' | 'no'>;
// oxlint-disable-next-line typescript/no-explicit-any -- a mixin base must take any[]
type Gui = new (...args: any[]) => UiButton & { m_isDefUnlock: YesNo; m_redState: YesNo };

/** Adds to a button the lock and the red dot, which shows only where the button is open. */
export function CompLockRedBase<T extends Gui>(gui: T) {
  return class extends gui {
    /** Open whatever the unlock rules say. */
    _bDefUnlock = false;
    /** Whether the red dot is requested; it stays hidden while the button is locked. */
    _bRed = false;

    getUnlockCtrl(): YesNo {
      return this.m_isDefUnlock;
    }
    getRedCtrl(): YesNo {
      return this.m_redState;
    }

    setDefUnlock(flag: boolean): void {
      this._bDefUnlock = flag;
    }
    setRed(isRed: unknown): void {
      this._bRed = !!isRed;
      this._updateRed();
    }
    setUnlock(flag: boolean): void {
      this.getUnlockCtrl().selectedPage = yesNo(flag);
      this._updateRed();
    }

    _updateRed(): void {
      this.getRedCtrl().selectedPage = yesNo(this._bRed && this.getUnlockCtrl().selectedPage === 'yes');
    }
  };
}
