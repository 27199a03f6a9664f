import { masset } from '../load/masset';
import { LocalStorage } from '../storage/LocalStorage';
import { mscreen } from '../utils/mscreen';
import { murl, type ParsedUrl } from '../utils/murl';

type ErrorHook = (error: string) => void;

let onError: ErrorHook | null = null;
let reported = false;

/** Only the first error of a run: those after it are mostly its consequences. */
function report(event: ErrorEvent): void {
  if (reported || !onError) return;
  reported = true;
  const { message, filename, lineno, colno, error } = event;
  const stack = (error as Error | undefined)?.stack ?? '';
  onError(`${message}|source:${filename ?? ''}|lineNo:${lineno ?? 0}|colNo:${colno ?? 0}|error:${stack}`);
}

/** The framework's switches, and its start. */
export const mfGlobal = {
  isTraceLog: false,
  /** Screens time the steps of their opening. */
  isFMStepTime: false,
  /** What belongs to the installation rather than to one player; open from `initFramework` on. */
  localStorage: null as LocalStorage | null,
  hrefParams: { url: '', host: '', params: {} } as ParsedUrl,

  isDebug: (): boolean => false,

  /** Told of errors that nothing caught. */
  setOnError: (hook: ErrorHook | null): void => void (onError = hook),
  /** For hosts that tell of such errors themselves; each is passed on. */
  tellError: (error: string): void => onError?.(error),

  /** At every start of the application. */
  initFramework(): void {
    this.localStorage = new LocalStorage('g');
    this.hrefParams = murl.parseUrl();
    this.isTraceLog = false;
    this.isFMStepTime = this.isTraceLog;
    reported = false;
    globalThis.addEventListener?.('error', report); // adds it once, however often it is asked
    mscreen.onWinSizeChange();
    masset.init();
  },
};
