import { log } from '#src/engine';
import { mapp } from '../utils/mapp';

export type ErrorHook = (error: string) => void;

let hook: ErrorHook | null = null;
let reported = false;
let reporting = false;
/** A mini-game reports every error; browsers and native hosts only the first of a run. */
let isMiniGame = false;

function report(text: string): void {
  if (!hook || reporting || (reported && !isMiniGame)) return;
  reported = reporting = true;
  try {
    hook(text);
  } catch (error) {
    log.error('the error hook failed', error);
  } finally {
    reporting = false;
  }
}

function onPageError({ message, filename, lineno, colno, error }: Partial<ErrorEvent>): void {
  const stack = (error as Error | undefined)?.stack ?? '';
  report(`${message}|source:${filename ?? ''}|lineNo:${lineno ?? 0}|colNo:${colno ?? 0}|error:${stack}`);
}

function onNativeError(location: string, message: string, stack: string): void {
  report(`${message}|source:${location}|error:${stack}`);
}

/** A caught exception is reported in the form that the platform gives an uncaught one. */
function onException(error: unknown): void {
  const { message, stack = '' } = error instanceof Error ? error : { message: String(error) };
  if (isMiniGame) report(JSON.stringify({ message, stack }));
  else if (mapp.bridge) onNativeError('', message, stack);
  else onPageError({ message, error });
}

const onRejection = ({ reason }: PromiseRejectionEvent): void => onException(reason);

/** Carries exceptions to crash reporting: the uncaught ones, and those caught to keep the frame alive. */
export const errorHook = {
  set: (value: ErrorHook | null): void => void (hook = value),

  /** At every start of the application. Adding the same listener again has no effect. */
  install(): void {
    reported = false;
    log.exception = onException;
    if (mapp.bridge) return mapp.bridge.setErrorCallback?.(onNativeError);
    globalThis.addEventListener?.('error', onPageError);
    globalThis.addEventListener?.('unhandledrejection', onRejection);
  },

  useMiniGame(api: { onError(callback: (error: unknown) => void): void }): void {
    isMiniGame = true;
    api.onError(error => report(JSON.stringify(error)));
  },
};
