/** The kinds of work done on each row, in their order. */
export const PARSE_KEYS = {
  SPLIT: 'split',
  MAP: 'map',
  FILTER: 'filter',
  TOT: 'tot',
  MULTMAP: 'multMap',
  KEY2MAP: 'key2Map',
} as const;

/** Cuts a column's text into a list. */
export interface SplitItem {
  key: string;
  /** One separator a character, the outermost first. */
  char: string;
  /** Pieces become numbers; one that is none is a fault. */
  number?: boolean;
  /** Pieces become numbers where they read as such. */
  tryNumber?: boolean;
  /** Gives the row an object `rootKey`: piece `kIdx` of each element to its piece `vIdx`, or to the whole element. */
  toMap?: { rootKey: string; kIdx: number; vIdx?: number }[];
}

/** Rows by one column, by two (`toMult`), or both. */
export interface MapItem {
  key?: string;
  /** Each value has a list of rows. */
  mult?: boolean;
  toMult?: { rootKey: string; subKey: string[]; mult?: boolean }[];
  filter?: { key: string; include?: unknown[]; exclude?: unknown[] }[];
}

/** The rows whose column holds none of the values or, with `include`, one of them. */
export interface FilterItem {
  key: string;
  value: unknown[];
  include?: boolean;
  toMap?: { key: string };
}

/** A column's sum. */
export interface TotItem {
  key: string;
  toKey: string;
}

/** Rows by any number of columns. */
export interface MultMapItem {
  rootName: string;
  keys: string[];
  mult?: boolean;
}

/** One column's values to another's, or to a constant. */
export interface Key2MapItem {
  fromKey: string;
  toKey?: string;
  toName: string;
  fromVIsArray?: boolean;
  toValue?: unknown;
  notCheck?: boolean;
  excludeV?: unknown[];
}

/** `key` is "json" for all rows, or an index of lists. */
export interface SortItem {
  key: string;
  property: string;
  small?: boolean;
}

export interface ParseRule {
  split?: SplitItem[];
  map?: MapItem[];
  filter?: FilterItem[];
  tot?: TotItem[];
  multMap?: MultMapItem[];
  key2Map?: Key2MapItem[];
  sort?: SortItem[];
  /** The accessor that fills the table sees each row. */
  forEachItem?: boolean;
}

export const numbers = (char: string, ...columns: string[]): SplitItem[] =>
  columns.map(key => ({ key, char, number: true }));
export const mixed = (char: string, ...columns: string[]): SplitItem[] =>
  columns.map(key => ({ key, char, tryNumber: true }));
export const texts = (char: string, ...columns: string[]): SplitItem[] => columns.map(key => ({ key, char }));
export const each = (column: string, count: number): string[] =>
  Array.from({ length: count }, (_, i) => `${column}${i + 1}`);
export const one = (key: string): MapItem => ({ key });
export const many = (key: string): MapItem => ({ key, mult: true });
