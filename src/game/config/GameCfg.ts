import { fClass, mtrace } from '#src/framework';
import type { Index, List, Rows, Tables } from '#src/gen/tables';
import type { RawRow, TableRecord } from './reading/formatTable';
import { Json_Key } from './Json_Key';

export type TableName = keyof Tables;
export type Row<T extends TableName> = Rows[T];
/** Ids are looked up as strings, so a number and its digits find the same row. */
export type Id = number | string;
/** What an index, or a list, holds under one id. */
export type Entry<Field> = Field extends readonly (infer One)[] ? One : Field extends Index<infer One> ? One : never;
/** All tables of an archive by name, formatted. */
export type TableDict = Readonly<Record<string, TableRecord>>;
/** One of the groups of `JsonCfg`. */
export type TableGroup = Readonly<Record<string, string>>;

/** Finds by an id; without one it gives the whole index. */
export interface Lookup<Field> {
  (): Field | null;
  (id: Id): Entry<Field> | null;
}

const allCfgs: Record<string, TableRecord> = Object.create(null) as Record<string, TableRecord>;
const formated = new Set<unknown>();
const preloads = new Map<unknown, { name: string; path: string }[]>();
let allInited = false;

/** Logs the failed lookup and returns nothing. */
export function miss(...said: unknown[]): null {
  mtrace.error(...said);
  return null;
}

/**
 * Base of the classes through which the game reads its tables. All share one dictionary, filled in one go before the
 * first screen that needs it; from then on rows are only read, and never copied.
 */
@fClass('GameCfg')
export class GameCfg {
  static readonly allCfgs: Readonly<Record<string, TableRecord>> = allCfgs;
  /** Groups whose tables the class fills, unless another did before. */
  static preloadCfg: readonly TableGroup[] = [];

  static get isAllInited(): boolean {
    return allInited;
  }

  static setAllInit(flag: boolean): void {
    allInited = flag;
  }

  /** Each class has its own. */
  static get bFormated(): boolean {
    return formated.has(this);
  }

  static set bFormated(flag: boolean) {
    if (flag) formated.add(this);
    else formated.delete(this);
  }

  static getPreloadCfg(rebuild = false): { name: string; path: string }[] {
    let list = preloads.get(this);
    if (!list || rebuild) {
      list = this.preloadCfg.flatMap(group => Object.entries(group).map(([name, path]) => ({ name, path })));
      preloads.set(this, list);
    }
    return list;
  }

  // ---- filling ----

  /** Accessors that derive something from the tables extend this, the base first. */
  static formatCfgByJson(tables: TableDict, force = false): void {
    if (this.bFormated && !force) return;
    this.resetBeforeFormat();
    for (const { name, path } of this.getPreloadCfg()) if (!allCfgs[name] || force) this.take(name, tables[path]);
    this.bFormated = true;
  }

  static resetBeforeFormat(): void {}

  /** Sees each row of the tables that this class fills and whose rule asks for it. */
  static forEachItemCallback(_table: string, _row: RawRow): void {}

  private static take(name: string, table: TableRecord | undefined): void {
    if (!table) return mtrace.error('can not find json cfg!!!!', name);
    allCfgs[name] = table;
    if (Json_Key[name]?.forEachItem) for (const row of table.json) this.forEachItemCallback(name, row);
  }

  /** Resets to the state before any table was loaded. */
  static forget(): void {
    for (const name of Object.keys(allCfgs)) delete allCfgs[name];
    formated.clear();
    allInited = false;
  }

  // ---- reading ----

  static getCfgByKey<T extends TableName>(table: T): Tables[T] | null {
    if (!table) return null;
    return (allCfgs[table] as unknown as Tables[T]) ?? miss('not find cfg named!!!', table);
  }

  static getCfgSrc<T extends TableName>(table: T): List<Row<T>> | null {
    return (this.getCfgByKey(table)?.json as List<Row<T>>) ?? null;
  }

  /** The whole index or, with an id, what it holds under it. */
  static getCfgByNameAndKey<T extends TableName, K extends keyof Tables[T]>(table: T, key: K): Tables[T][K] | null;
  static getCfgByNameAndKey<T extends TableName, K extends keyof Tables[T]>(
    table: T,
    key: K,
    id: Id,
  ): Entry<Tables[T][K]> | null;
  static getCfgByNameAndKey(table: TableName, key: string, id?: Id | null): unknown {
    const cfg = this.getCfgByKey(table) as Record<string, unknown> | null;
    if (!cfg) return miss('getCfgByNameAndKey not find cfg by name!!!', table);
    const root = cfg[key];
    if (root === undefined) return miss('not find cfg by name and key!!!', table, key);
    if (id === undefined || id === null) return root;
    if (typeof root !== 'object') return miss('cfg key1 root is not object!!!', table, key, id, root);
    return (root as Record<Id, unknown>)[id] ?? miss('not find cfg by name,key and key1!!!', table, key, id);
  }

  static getFilterCfgByNameAndKey<T extends TableName, K extends keyof Tables[T]['filter']>(
    table: T,
    key: K,
  ): NonNullable<Tables[T]['filter'][K]> | null {
    const cfg = this.getCfgByKey(table);
    if (!cfg) return miss('getFilterCfgByNameAndKey not find cfg by name!!!', table);
    return (cfg.filter as Tables[T]['filter'])[key] ?? miss('not find filter cfg by name and key!!!', table, key);
  }

  /** Makes an accessor that reads one index. */
  static by<T extends TableName, K extends keyof Tables[T]>(table: T, key: K): Lookup<Tables[T][K]> {
    return ((id?: Id) => this.getCfgByNameAndKey(table, key, id as Id)) as Lookup<Tables[T][K]>;
  }

  /** The same for ids that need not be there: a miss is no fault. */
  static pick<T extends TableName, K extends keyof Tables[T]>(
    table: T,
    key: K,
  ): (id: Id) => Entry<Tables[T][K]> | null {
    return id => (this.getCfgByNameAndKey(table, key) as Index<Entry<Tables[T][K]>> | null)?.[id] ?? null;
  }

  /** Makes an accessor of all rows of a table. */
  static rows<T extends TableName>(table: T): () => List<Row<T>> | null {
    return () => this.getCfgSrc(table);
  }
}
