/** Whether an id parameter of a fight event names something; "0" and the empty text stand for none. */
export const isSet = (param: string | undefined): param is string => !!param && param !== '0';

/** The entries of a parameter that holds a list. */
export const listOf = (param: string | undefined): string[] => (param ?? '').split(',').filter(Boolean);

/** Groups in the order of first appearance. */
export function groupBy<T, Key>(items: readonly T[], keyOf: (item: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>();
  for (const item of items) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item]);
  return groups;
}
