// What a saved value looks like, and how a damaged one is mended.

/** The build writes them from the types, as `savedFields`. */
export type Shape =
  | 'any'
  | 'number'
  | 'string'
  | 'boolean'
  /** Or missing; only one that `isNull` may also be null. */
  | { maybe: Shape; isNull?: boolean }
  /** One that `isWhole` is worth nothing without one of its values. */
  | { list: Shape; isWhole?: boolean }
  | { entries: Shape }
  /** Any may be missing. With `start` a lost one has what that gives, or stays missing; without, it is empty. */
  | { fields: Record<string, Shape>; start?: () => object };

type Names = readonly string[];

/** Of these a lost one stays missing: whoever loads them gives it its default. */
export const loadedFields = (fields: Record<string, Shape>): Shape => ({ fields, start: () => ({}) });

/** From this likeness on, two records of a list are the same one at different times. */
const ENOUGH = 0.5;

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export function fits(shape: Shape, value: unknown): boolean {
  if (shape === 'any') return true;
  if (typeof shape === 'string') return typeof value === shape;
  if ('maybe' in shape) return value === undefined || (shape.isNull && value === null) || fits(shape.maybe, value);
  if ('list' in shape) return Array.isArray(value) && value.every(one => fits(shape.list, one));
  if (!isRecord(value)) return false;
  for (const name in value) {
    const inner = 'entries' in shape ? shape.entries : shape.fields[name];
    if (inner && value[name] !== undefined && !fits(inner, value[name])) return false;
  }
  return true;
}

export function shapeAt(shape: Shape, [name, ...rest]: Names): Shape {
  if (typeof shape === 'string' || name === undefined) return shape;
  if ('maybe' in shape) return shapeAt(shape.maybe, [name, ...rest]);
  if ('list' in shape) return 'any';
  return shapeAt('entries' in shape ? shape.entries : (shape.fields[name] ?? 'any'), rest);
}

/** The same as `mended`, for the value at this place of a state with this shape. */
export function mendedAt(shape: Shape, place: Names, versions: readonly unknown[], note: (at: Names) => void): unknown {
  return mended(shapeAt(shape, place), versions, note) ?? lostIn(shapeAt(shape, place.slice(0, -1)), place.at(-1)!);
}

/**
 * The latest version, with each damaged value in it from the latest version where it is sound. What is sound in none is
 * left out of lists and records; a field is empty then. `note` is told where the damage was. Nothing if all is lost.
 */
export function mended(shape: Shape, versions: readonly unknown[], note: (at: Names) => void, at: Names = []): unknown {
  const latest = versions.findIndex(one => one !== undefined && hasKind(shape, one));
  if (latest !== 0) note(at);
  if (latest < 0) return undefined;
  const [value, ...older] = versions.slice(latest);
  if (fits(shape, value) || typeof shape === 'string') return value;
  if ('maybe' in shape) return mended(shape.maybe, [value, ...older], note, at);
  if ('list' in shape) {
    const list = value as unknown[];
    const kept = list.map((one, i) =>
      fits(shape.list, one)
        ? one
        : mended(shape.list, [one, ...older.map(other => counterpart(list, i, other))], note, [...at, String(i)]),
    );
    return shape.isWhole && kept.includes(undefined) ? undefined : kept.filter(one => one !== undefined);
  }
  const record = value as Record<string, unknown>;
  const start = 'fields' in shape && shape.start?.();
  const others = (start ? [...older, start] : older).map(one => (isRecord(one) ? one : {}));
  const entries = Object.entries(record).flatMap(([name, one]) => {
    const inner = 'entries' in shape ? shape.entries : (shape.fields[name] ?? 'any');
    if (fits(inner, one)) return [[name, one]];
    const better = mended(inner, [one, ...others.map(other => other[name])], note, [...at, name]);
    const left = better ?? lostIn(shape, name);
    return left === undefined ? [] : [[name, left]];
  });
  return Object.fromEntries(entries) as unknown;
}

function hasKind(shape: Shape, value: unknown): boolean {
  if (typeof shape === 'string') return fits(shape, value);
  if ('maybe' in shape) return (shape.isNull && value === null) || hasKind(shape.maybe, value);
  return 'list' in shape ? Array.isArray(value) : isRecord(value);
}

/** What stands for a value of this name that is lost; mostly nothing. */
function lostIn(shape: Shape, name: string): unknown {
  if (typeof shape === 'object' && 'maybe' in shape) return lostIn(shape.maybe, name);
  return typeof shape === 'object' && 'fields' in shape && !shape.start && shape.fields[name]
    ? emptyOf(shape.fields[name])
    : undefined;
}

/** Fills in the missing fields of a value that fits: as `start` has them, or else empty. */
export function complete(shape: Shape, value: unknown, start?: unknown): void {
  if (typeof shape === 'string' || typeof value !== 'object' || !value) return;
  if ('maybe' in shape) return complete(shape.maybe, value);
  if (!('fields' in shape)) {
    const inner = 'list' in shape ? shape.list : shape.entries;
    return void Object.values(value).forEach(one => complete(inner, one));
  }
  const [record, defaults] = [value as Record<string, unknown>, isRecord(start) ? start : {}];
  for (const [name, inner] of Object.entries(shape.fields)) {
    const lost = record[name] === undefined ? (defaults[name] ?? emptyOf(inner)) : undefined;
    if (lost !== undefined) record[name] = lost;
    else complete(inner, record[name], defaults[name]);
  }
}

function emptyOf(shape: Shape): unknown {
  if (typeof shape === 'string') return { any: undefined, number: 0, string: '', boolean: false }[shape];
  if ('maybe' in shape) return undefined;
  if ('list' in shape) return [];
  return 'entries' in shape
    ? {}
    : Object.fromEntries(Object.entries(shape.fields).map(([name, one]) => [name, emptyOf(one)]));
}

/**
 * What the older list has for a damaged value. Places may have shifted: a record is known by its ids, anything else by
 * what went before it.
 */
function counterpart(list: readonly unknown[], place: number, older: unknown): unknown {
  if (!Array.isArray(older)) return undefined;
  const find = (value: unknown): number => {
    const likeness = older.map(other => likenessOf(value, other));
    const most = Math.max(...likeness);
    return most >= ENOUGH ? likeness.indexOf(most) : -1;
  };
  const known = find(list[place]);
  if (known >= 0) return older[known];
  const before = place ? find(list[place - 1]) : -1;
  const candidate: unknown = place && before < 0 ? undefined : older[before + 1];
  return list.some(one => likenessOf(one, candidate) === 1) ? undefined : candidate;
}

/** The share of a record's ids that the other has too; of all fields where it has none. */
function likenessOf(a: unknown, b: unknown): number {
  if (!isRecord(a) || !isRecord(b)) return Number(a === b);
  const names = Object.keys(a);
  const ids = names.filter(name => /id$/i.test(name));
  const known = ids.length ? ids : names;
  return known.filter(name => a[name] === b[name]).length / known.length;
}
