import { masset } from '../load/masset';
import { LocalStorage } from '../storage/LocalStorage';
import { mscreen } from '../utils/mscreen';
import { murl, type ParsedUrl } from '../utils/murl';
import { type ErrorHook, errorHook } from './errorHook';

/** The framework's switches, and its start. */
export const mfGlobal = {
  isTraceLog: false,
  /** Whether screens measure the steps of their opening. */
  isFMStepTime: false,
  /** Storage for the installation rather than for one player; available after `initFramework`. */
  localStorage: null as LocalStorage | null,
  hrefParams: { url: '', host: '', params: {} } as ParsedUrl,

  isDebug: (): boolean => false,

  /** The hook receives both caught and uncaught exceptions. */
  setOnError: (hook: ErrorHook | null): void => errorHook.set(hook),

  /** At every start of the application. */
  initFramework(): void {
    this.localStorage = new LocalStorage('g');
    this.hrefParams = murl.parseUrl();
    this.isTraceLog = false;
    this.isFMStepTime = this.isTraceLog;
    errorHook.install();
    mscreen.onWinSizeChange();
    masset.init();
  },
};
