/*
 * Turns a parsed table into its rows and the lookups that its rule in Json_Key asks for. Each row
 * runs through the passes of that rule and is then added to `json`; all passes write into one
 * shared record, and splitting also rewrites the cells of the row itself. The lookups hold the
 * same row objects as `json`, so a change to a row shows in all of them. Sorting comes last, when
 * the lists are complete.
 */
import { marray, mtrace } from '#src/framework';
import { Json_Key } from '../Json_Key';
import {
  type FilterItem,
  type Key2MapItem,
  type MapItem,
  type MultMapItem,
  PARSE_KEYS,
  type SortItem,
  type SplitItem,
  type TotItem,
} from './ParseRule';
import { splitColumns } from './splitColumns';

/**
 * A row by column name. Cells may be replaced by lists while the table is formatted.
 */
export type RawRow = Record<string, unknown>;
/** A formatted table: its rows, its filters and whatever its rule builds of them. */
export type TableRecord = Record<string, unknown> & { json: RawRow[]; filter: Record<string, unknown> };

/**
 * Keys are cell values, which become strings as property names: 1 and '1' are the same key.
 */
type Index = Record<string, unknown>;
/** A row's location, for error messages. */
interface Place {
  path: string;
  line: number;
}
/**
 * `never[]` lets passes with different item types share one signature; the caller casts the items
 * to match.
 */
type Pass = (record: TableRecord, row: RawRow, items: never[], place: Place) => void;

/** Lines of a sheet above its first row. */
const HEAD_LINES = 5;

/**
 * Without a prototype, a cell such as 'constructor' is not taken for a key that already exists,
 * neither by `in` nor by `??=`.
 */
const newIndex = (): Index => Object.create(null) as Index;
/** The index under a name, made when it is first needed. */
const under = (parent: Index, key: unknown): Index => (parent[key as string] ??= newIndex()) as Index;
/**
 * Rows are appended in table order, and a key may come any number of times.
 */
const addTo = (index: Index, key: unknown, row: unknown): void =>
  void ((index[key as string] ??= []) as unknown[]).push(row);

/**
 * The type demands a pass for each kind in PARSE_KEYS. The order in which they run comes from
 * PARSE_KEYS, not from here.
 */
const PASSES: Record<(typeof PARSE_KEYS)[keyof typeof PARSE_KEYS], Pass> = {
  split: _formatSplit,
  map: _formatMap,
  filter: _formatFilter,
  tot: _formatTot,
  multMap: _formatMultMap,
  key2Map: _formatKey2Map,
};

/**
 * Formats a table by its rule. A row that can't be read is logged and missing from `json`, but stays in the indexes that
 * were built of it before it failed.
 */
export function formatTable(name: string, value: unknown): TableRecord | null {
  const rule = Json_Key[name];
  // A table without a rule is logged and yields null, which readArchive skips without refusing the
  // other tables.
  if (!rule) {
    mtrace.error('no format cfg in Json_Key!!!', name);
    return null;
  }
  // Indexes are stored beside `json` and `filter`, so a rule must not use these two names for its
  // own.
  const record = Object.assign(newIndex(), { json: [], filter: newIndex() }) as TableRecord;
  // Worked out once per table. A later pass sees the cells as the earlier ones left them.
  const passes = Object.values(PARSE_KEYS).filter(kind => rule[kind]);
  const place: Place = { path: name, line: 0 };
  // A value that is no list of rows throws here, outside the try below, so the error reaches the
  // caller instead of being logged as a bad row.
  _getOneJsonFileFormat(value).forEach((row, i) => {
    place.line = i + HEAD_LINES;
    try {
      for (const kind of passes) PASSES[kind](record, row, rule[kind] as never[], place);
      // Comes after all passes, so that a row on which one of them threw does not get into `json`.
      record.json.push(row);
    } catch (error) {
      mtrace.error('format cfg error!!!', name, '行数:', place.line, error);
    }
  });
  // Has to wait for the last row, because it sorts finished lists in place.
  if (rule.sort) _formatSort(record, rule.sort);
  return record;
}

/** Rows are records, or lists of cells under a list of column names. */
function _getOneJsonFileFormat(value: unknown): RawRow[] {
  // The fallback lets null through to the check below, which throws a clear error for it.
  const { title, content } = (value ?? {}) as { title?: string[]; content?: unknown[][] };
  const rows =
    Array.isArray(title) && Array.isArray(content)
      ? content.map(cells => Object.fromEntries(cells.map((cell, k) => [title[k], cell])))
      : value;
  // Stops a record that came in place of a table, such as {"code":500}.
  if (!Array.isArray(rows)) throw new Error('this is no list of rows');
  return rows as RawRow[];
}

/**
 * Adds the table's name and the line to what splitColumns reports, as that knows neither.
 */
function _formatSplit(_record: TableRecord, row: RawRow, items: SplitItem[], place: Place): void {
  splitColumns(row, items, (fault, ...details) => mtrace.error(fault, place.path, ...details, '行数:', place.line));
}

/**
 * Builds indexes named after a column, and nested ones under a `rootKey`. They treat a repeated
 * key differently: the first keeps the earlier row, the nested one takes the later. Both log it,
 * unless `mult` asks for lists.
 */
function _formatMap(record: TableRecord, row: RawRow, items: MapItem[], place: Place): void {
  for (const item of items) {
    // The filter holds for the whole item, its `toMult` indexes included.
    if (!_formatMapFilter(row, item)) continue;
    if (item.key) {
      const index = under(record, item.key);
      const value = row[item.key] as string;
      if (item.mult) addTo(index, value, row);
      else if (value in index)
        mtrace.error('formatMap error key should not repeat!!!', place.path, item.key, value, '行数:', place.line);
      else index[value] = row;
    }
    for (const { rootKey, subKey, mult } of item.toMult ?? []) {
      // Only logged: with a single column the rows are still indexed, directly under `rootKey`.
      if (subKey.length < 2) mtrace.error('map toMult subkey length should bigger than 1', place.path, rootKey);
      const index = descend(record, rootKey, subKey, row);
      const value = row[subKey.at(-1)!] as string;
      if (mult) addTo(index, value, row);
      else {
        if (value in index)
          mtrace.error('value should not repeat !!!', place.path, rootKey, value, '行数:', place.line);
        // Outside the check on purpose of the result: the row is stored after a repeat is logged
        // too, so the last one wins.
        index[value] = row;
      }
    }
  }
}

/** Whether the row belongs in the item's indexes. */
function _formatMapFilter(row: RawRow, { filter }: MapItem): boolean {
  // A row must pass every condition. With include [1, 2] and exclude [2], the value 1 stays, while
  // 2 and 3 are left out.
  return !filter?.some(f => (f.include && !f.include.includes(row[f.key])) || f.exclude?.includes(row[f.key]));
}

/** The innermost index of a nested one: a level for every column but the last. */
function descend(record: TableRecord, root: string, columns: string[], row: RawRow): Index {
  // For the columns ['id', 'lv'] and a row with id 1 and lv 2 this returns the index at root → 1;
  // the caller then stores the row there under 2.
  let index = under(record, root);
  for (let i = 0; i < columns.length - 1; i++) index = under(index, row[columns[i]!]);
  return index;
}

/**
 * Collects rows under `filter`, by the column tested. Items that test the same column write to the
 * same place.
 */
function _formatFilter({ filter }: TableRecord, row: RawRow, items: FilterItem[]): void {
  for (const { key, value, include = false, toMap } of items) {
    // With `include` the listed values are kept, without it all others are. The comparison is
    // strict, so a 9 in the list does not match the text '9'.
    if (value.includes(row[key]) !== include) continue;
    // A repeated key replaces the earlier row without a log entry here.
    if (toMap) under(filter, key)[row[toMap.key] as string] = row;
    else addTo(filter, key, row);
  }
}

function _formatTot(record: TableRecord, row: RawRow, items: TotItem[], place: Place): void {
  for (const { key, toKey } of items) {
    const value = row[key];
    // Set before the value is checked, so the total is 0 and not absent when rows exist but none
    // has a number.
    record[toKey] ??= 0;
    if (typeof value === 'number') (record[toKey] as number) += value;
    else mtrace.error('format tot error value is not number!!!', place.path, key, value, '行数:', place.line);
  }
}

/**
 * Nests by all of `keys`; a single one is allowed and gives a flat index. Unlike `toMult`, a
 * repeated key keeps its first row.
 */
function _formatMultMap(record: TableRecord, row: RawRow, items: MultMapItem[], place: Place): void {
  for (const { rootName, keys, mult } of items) {
    const index = descend(record, rootName, keys, row);
    const value = row[keys.at(-1)!] as string;
    if (mult) addTo(index, value, row);
    else if (value in index)
      mtrace.error('_formatMultMap should not mult value!!!', place.path, rootName, value, '行数:', place.line);
    else index[value] = row;
  }
}

/**
 * Maps a cell, or each entry of a list cell, to another column's value or to the fixed `toValue`.
 */
function _formatKey2Map(record: TableRecord, row: RawRow, items: Key2MapItem[], place: Place): void {
  for (const { fromKey, toKey, toName, fromVIsArray, toValue, notCheck, excludeV } of items) {
    const map = under(record, toName);
    const value = toValue ?? row[toKey!];
    // A cell that is no list throws here, and the row is then left out of `json`. `excludeV` has
    // an effect on list cells only.
    const keys = fromVIsArray
      ? (row[fromKey] as string[]).filter(key => !excludeV?.includes(key))
      : [row[fromKey] as string];
    for (const key of keys) {
      const old = map[key];
      // Values are compared as text, so 5 and '5' agree. An old value of 0 or '' is replaced
      // without a log entry, as is anything under `notCheck` or a fixed `toValue`.
      if (old && toValue === undefined && !notCheck && String(old) !== String(value)) {
        const what = fromVIsArray
          ? '_formatKey2Map array key should not to maped with mult value!!!'
          : '_formatKey2Map key should not maped with mult value!!!';
        mtrace.error(what, place.path, key, 'hasToV:', old, 'toNewV:', value, '行数:', place.line);
      }
      // The last value wins, whether or not the change was logged.
      map[key] = value;
    }
  }
}

function _formatSort(record: TableRecord, items: SortItem[]): void {
  for (const { key, property, small } of items) {
    const field = record[key];
    // An index exists only once a row has gone into it, so an empty table with a sort rule ends up
    // here for an index.
    if (!field) {
      mtrace.error('not fint data for key!!!', key);
      continue;
    }
    // `small` puts the smallest first, otherwise the largest comes first.
    const sort = small ? marray.quickSortSmallWithP : marray.quickSortBigWithP;
    // `json` is one list; in an index each key has its own list, sorted separately, so the index
    // must have been built with `mult`.
    for (const list of Array.isArray(field) ? [field as RawRow[]] : Object.values(field as Record<string, RawRow[]>))
      sort(list, 0, list.length - 1, property);
  }
}
