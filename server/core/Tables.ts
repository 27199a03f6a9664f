import { Json_Key } from '#src/game/config/Json_Key';
import { splitColumns } from '#src/game/config/reading/splitColumns';
import type { Rows } from '#src/gen/tables';

export type TableName = keyof Rows;
export type Row<T extends TableName> = Readonly<Rows[T]>;
type Id = number | string;
/** Gives a table's JSON text, or nothing where there is no such table. */
type Reader = (table: string) => string | undefined;

/** The config tables, with their columns cut into lists as the client cuts them. Rows are frozen. */
class Tables {
  private read: Reader = () => undefined;
  private lists = new Map<string, readonly object[]>();
  private indexes = new Map<string, Map<string, object[]>>();

  readFrom(read: Reader): void {
    this.read = read;
    this.lists.clear();
    this.indexes.clear();
  }

  rows<T extends TableName>(table: T): readonly Row<T>[] {
    let rows = this.lists.get(table);
    if (!rows) this.lists.set(table, (rows = this.load(table)));
    return rows as readonly Row<T>[];
  }

  /** All rows with that value in the column, in table order. A number and its digits are the same value. */
  where<T extends TableName>(table: T, column: keyof Rows[T] & string, value: Id): readonly Row<T>[] {
    const name = `${table}.${column}`;
    let index = this.indexes.get(name);
    if (!index) {
      index = new Map();
      for (const row of this.rows(table)) {
        const key = String(row[column]);
        if (!index.get(key)?.push(row)) index.set(key, [row]);
      }
      for (const list of index.values()) Object.freeze(list);
      this.indexes.set(name, index);
    }
    return (index.get(String(value)) ?? []) as Row<T>[];
  }

  /** For an id that a client sent: there may be no such row. */
  find<T extends TableName>(table: T, column: keyof Rows[T] & string, value: Id): Row<T> | undefined {
    return this.where(table, column, value)[0];
  }

  /** Whether an id, as it was saved, still has its row. */
  has<T extends TableName>(table: T, column: keyof Rows[T] & string): (id: Id) => boolean {
    return id => !!this.find(table, column, id);
  }

  /** For an id from a table or the code: a missing row is a fault. */
  row<T extends TableName>(table: T, column: keyof Rows[T] & string, value: Id): Row<T> {
    const row = this.find(table, column, value);
    if (!row) throw new Error(`no row of ${table} with ${column} ${value}`);
    return row;
  }

  /** The values of a `GLOBAL_ID`. */
  global(id: number): readonly Id[] {
    return this.row('globalid', 'ID', id).Value;
  }

  /** The first value of a global setting. */
  globalNumber(id: number): number {
    return Number(this.global(id)[0]);
  }

  /** The table that holds a reward or a team of foes: ids of seven or eight digits name it by their first one or two. */
  byMenu<T extends 'reward_base' | 'monster_base'>(menu: 'reward_menu' | 'monster_menu', base: T, id: number): T {
    return (this.find(menu, 'ID', Math.floor(id / 1_000_000))?.Name ?? base) as T;
  }

  private load(table: string): readonly object[] {
    const text = this.read(table);
    if (text === undefined) throw new Error(`no table ${table}`);
    const rows = JSON.parse(text) as Record<string, unknown>[];
    const report = (...fault: unknown[]) => {
      throw new Error(`${table}: ${JSON.stringify(fault)}`);
    };
    for (const row of rows) splitColumns(row, Json_Key[table]?.split ?? [], report);
    return freeze(rows);
  }
}

function freeze<T>(value: T): T {
  if (typeof value === 'object' && value) Object.values(Object.freeze(value)).forEach(freeze);
  return value;
}

export const tables = new Tables();
