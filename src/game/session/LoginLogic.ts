import { fClass, fSingle, FSingleBase, mfGlobal } from '../../framework';

const PERMISSION = 'vrel_p';

/** What the screens of the login share. */
@fSingle
@fClass('LoginLogic')
export class LoginLogic extends FSingleBase {
  static override get instance(): LoginLogic {
    return this.single();
  }

  /** Of the notice that phones show before the first start. */
  isAgreePermission(): boolean {
    return mfGlobal.localStorage?.getItem(PERMISSION) === '1';
  }
  setAgreePermission(agreed: boolean): void {
    mfGlobal.localStorage?.setItem(PERMISSION, agreed ? '1' : '0');
  }
}
