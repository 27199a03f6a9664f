import { fClass } from '#src/framework';
import { BaseSDK } from './BaseSDK';
import { FuncIsOpenConst } from './PlatformConst';

/** What all publishers' SDKs on iOS have in common: the accounts are theirs. */
@fClass('IosBaseSDK')
export class IosBaseSDK extends BaseSDK {
  protected override initFuncIsOpen(): void {
    super.initFuncIsOpen();
    this._funcIsOpenDic[FuncIsOpenConst.H5_LOGIN] = 0;
  }
}
