import { fClass } from '#src/framework';
import { BaseSDK } from './BaseSDK';
import { FuncIsOpenConst, PlatformConst, type PlatformId } from './PlatformConst';

/** What all mini-games have in common: the mini-game host has asked for consent already. */
@fClass('MiniU8BaseSDK')
export class MiniU8BaseSDK extends BaseSDK {
  protected override initFuncIsOpen(): void {
    super.initFuncIsOpen();
    this._funcIsOpenDic[FuncIsOpenConst.PROTOCOL] = 0;
  }

  override getPlatformID(): PlatformId {
    return PlatformConst.PLATFORM_U8;
  }
}
