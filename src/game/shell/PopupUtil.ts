import { GameLayer, mmodule } from '../../framework';
import { ModuleName } from '../config/ModuleName';
import { type AlertData, AlertLogic } from './AlertLogic';
import { type ToastData, ToastLogic } from './ToastLogic';

/** Short notices and questions, from everywhere. */
export const mpopupUtil = {
  /** A text that a tap beside it closes. */
  showText: (msg: string): void => mmodule.showGuiModule(ModuleName.TipEmptyCloseModule, { msg }),
  propToast: (data: { itemData: { itemId: number; itemNum: number }[] }): void => mmodule.showGuiModule(ModuleName.PropToasttModule, data, GameLayer.Popup),
  toast: (msg: string | ToastData): void => ToastLogic.instance.addData(typeof msg === 'string' ? { msg } : msg),
  alert: (data: AlertData, layer: GameLayer | null = null): void => AlertLogic.instance.alert(data, layer),
};

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    TipEmptyCloseModule: { msg: string };
    PropToasttModule: { itemData: { itemId: number; itemNum: number }[] };
  }
}
