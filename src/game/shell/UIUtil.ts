import { GameLayer, mlang, mmodule, type OpenData } from '../../framework';
import type { ItemListInfo } from '../../gen/messages';
import { mglobal } from '../boot/GlobalData';
import { ModuleName } from '../config/ModuleName';
import { Platform } from '../platform/Platform';
import { mpopupUtil } from './PopupUtil';

/** Opens what the whole game opens. */
export const muiUtil = {
  showLoading: (data: OpenData<'LoadingMainModule'>): void => mmodule.showGuiModule(ModuleName.LoadingMainModule, data, GameLayer.Loading),
  hideLoading: (): void => mmodule.hideModule(ModuleName.LoadingMainModule),
  toLobby: (showCallback?: () => void): void => mmodule.showGuiModule(ModuleName.MainSceneModule, { showCallback }),

  showReward: (list: ItemListInfo[], closeCallback?: () => void): void => mmodule.showGuiModule(ModuleName.PropModule, { list, closeCallback }),
  showReward3: (list: ItemListInfo[], closeCallback?: () => void): void => mmodule.showGuiModule(ModuleName.CompHangupRewardModule, { list, closeCallback }),

  openUserAgree: (): void => Platform.openUrl(Platform.getVestCfg().userAgreement),
  openPrivacy: (): void => Platform.openUrl(Platform.getVestCfg().privacyAgreement),
  openIndulge: (): void => Platform.openUrl(mglobal.fallInLove),
  open16: (): void => mpopupUtil.showText(mlang.text('AGE_TIPS')),

  isVideoPlaying: (): boolean => false,
  removeVideo: (): void => {},
};

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    LoadingMainModule: { title?: string; desc?: string; showProText?: boolean; minValue?: number; curValue?: number; maxValue?: number };
    /** With a window type where the server named one. */
    PropModule: { list: ItemListInfo[]; windType?: number };
    CompHangupRewardModule: { list: ItemListInfo[] };
  }
}
