import fs from 'node:fs';
import path from 'node:path';

export type Row = Record<string, string | number>;

/** Config tables, one JSON list of rows a file, read when first asked for. */
export class Tables {
  private lists = new Map<string, readonly Row[]>();
  private indexes = new Map<string, Map<string | number, Row>>();

  constructor(private folder: string) {}

  /** No rows where there is no such table. */
  rows(table: string): readonly Row[] {
    let rows = this.lists.get(table);
    if (!rows) {
      const file = path.join(this.folder, `${table}.json`);
      rows = fs.existsSync(file) ? (JSON.parse(fs.readFileSync(file, 'utf8')) as Row[]) : [];
      this.lists.set(table, rows);
    }
    return rows;
  }

  row(table: string, column: string, value: string | number): Row | undefined {
    const name = `${table}.${column}`;
    let index = this.indexes.get(name);
    if (!index) this.indexes.set(name, (index = new Map(this.rows(table).map(row => [row[column]!, row]))));
    return index.get(value);
  }
}
