/** Where the engine and the toolkit report trouble. The framework's logger takes this place at start. */
export interface Log {
  warn(...values: unknown[]): void;
  error(...values: unknown[]): void;
  /** Passes a caught exception on to crash reporting. */
  exception(error: unknown): void;
}

export const log: Log = {
  warn: (...values) => console.warn(...values),
  error: (...values) => console.error(...values),
  exception: () => {},
};

/** For a catch that keeps the frame alive: logs the exception after `context` and passes it to the error hook. */
export function reportCaught(error: unknown, ...context: unknown[]): void {
  log.error(...context, error);
  log.exception(error);
}

const said = new Set<string>();

/** For faults that would otherwise repeat in every frame. */
export function errorOnce(message: string, ...values: unknown[]): void {
  if (said.has(message)) return;
  said.add(message);
  log.error(message, ...values);
  for (const value of values) if (value instanceof Error) log.exception(value);
}

/** For tests: lets a message that was logged once be logged again in the next test. */
export const forgetLoggedOnce = (): void => said.clear();
