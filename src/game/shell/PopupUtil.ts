import type { GameLayer } from '../../framework';
import { type AlertData, AlertLogic } from './AlertLogic';
import { type ToastData, ToastLogic } from './ToastLogic';

/** Short notices and questions, from everywhere. */
export const mpopupUtil = {
  toast: (msg: string | ToastData): void => ToastLogic.instance.addData(typeof msg === 'string' ? { msg } : msg),
  alert: (data: AlertData, layer: GameLayer | null = null): void => AlertLogic.instance.alert(data, layer),
};
