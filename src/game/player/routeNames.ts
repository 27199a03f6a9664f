/** Defines each name as an alias of its id's slot, so that both always have the same value. */
export function routeNames(
  cls: abstract new (...args: never[]) => object,
  ids: Readonly<Record<string, number>>,
): void {
  for (const [name, id] of Object.entries(ids))
    Object.defineProperty(cls.prototype, name, {
      configurable: true,
      get(this: Record<number, unknown>) {
        return this[id];
      },
      set(this: Record<number, unknown>, value: unknown) {
        this[id] = value;
      },
    });
}
