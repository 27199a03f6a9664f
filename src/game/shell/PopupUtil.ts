import { type GameLayer, mlang, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { type AlertData, AlertLogic } from './alerts/AlertLogic';
import { POPUP_ZINDEX, type PopupEntry, PopupLogic } from './alerts/PopupLogic';
import { type PropToastRequest, PropToastLogic } from './toasts/PropToastLogic';
import { type ToastData, ToastLogic } from './toasts/ToastLogic';

/** Short notices, questions and popups, from everywhere. */
export const mpopupUtil = {
  /** A line that floats over the screens for a moment. */
  toast: (msg: string | ToastData): void => ToastLogic.instance.addData(typeof msg === 'string' ? { msg } : msg),
  /** The same for gains. */
  propToast: (data: PropToastRequest): void => PropToastLogic.instance.addData(data),
  toastNotOpen: (): void => mpopupUtil.toast(mlang.text('TOAST').NOT_OPEN),

  /** A question, at once. */
  alert: (data: AlertData, layer: GameLayer | null = null): void => AlertLogic.instance.alert(data, layer),
  /** A text that a tap beside it closes, at once. */
  showText: (msg: string, layer: GameLayer | null = null): void =>
    mmodule.showGuiModule(ModuleName.TipEmptyCloseModule, { msg }, layer),

  /** A screen that must not lie over another one, or come in the middle of a guide, a story or a fight: it waits for its turn. */
  showPop: <Name extends string>(
    moduleName: Name,
    data: OpenData<Name> | null = null,
    layer: GameLayer | null = null,
    zindex: number = POPUP_ZINDEX.ORDINARY,
    showCheckFunc: PopupEntry['showCheckFunc'] = null,
  ): void => PopupLogic.instance.showPop(moduleName, data, layer, zindex, showCheckFunc),
};
