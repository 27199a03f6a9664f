/** Where the engine and the toolkit report trouble. The framework's logger takes this place at start. */
export interface Log {
  warn(...values: unknown[]): void;
  error(...values: unknown[]): void;
}

export const log: Log = {
  warn: (...values) => console.warn(...values),
  error: (...values) => console.error(...values),
};

const said = new Set<string>();

/** For faults that would otherwise repeat in every frame. */
export function errorOnce(message: string, ...values: unknown[]): void {
  if (said.has(message)) return;
  said.add(message);
  log.error(message, ...values);
}
