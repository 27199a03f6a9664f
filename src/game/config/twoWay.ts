/** A table that can also be read by number, which gives the name. */
export function twoWay<const T extends Record<string, number>>(
  table: T,
): T & Readonly<Record<number, keyof T & string>> {
  return Object.assign(Object.fromEntries(Object.entries(table).map(([name, n]) => [n, name])), table) as never;
}
