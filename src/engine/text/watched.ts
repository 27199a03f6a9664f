interface Watcher {
  /** One of the watched fields has a new value. */
  changed(): void;
  /** The same for fields that only colour the letters. */
  recolored?(): void;
}

/**
 * Extends a class with fields that call `changed()`, or another method, when their value changes. The given values are
 * the defaults; an instance stores nothing until it overrides one.
 */
export function watched<T extends Watcher, F extends object>(
  base: abstract new () => T,
  fields: F,
  told: keyof Watcher = 'changed',
): abstract new () => T & F {
  abstract class Watched extends (base as abstract new () => Watcher) {}
  for (const [name, standard] of Object.entries(fields)) {
    const own = `$${name}`;
    Object.defineProperty(Watched.prototype, own, { value: standard, writable: true });
    Object.defineProperty(Watched.prototype, name, {
      get(this: Record<string, unknown>) {
        return this[own];
      },
      set(this: Record<string, unknown> & Watcher, value: unknown) {
        if (value === this[own]) return;
        this[own] = value;
        this[told]!();
      },
    });
  }
  return Watched as unknown as abstract new () => T & F;
}
