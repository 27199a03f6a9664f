// The local server reads its tables with this too, so it imports nothing but types.
import type { SplitItem } from './ParseRule';

/**
 * Gets the kind of fault and its details; the caller adds where the row stands.
 */
type Report = (fault: string, ...details: unknown[]) => void;

/**
 * Finds characters that a decimal number can't have. Number() alone would also accept '0x10' and
 * 'Infinity'.
 */
const NOT_DECIMAL = /[^\d\s.eE+-]/;

/** Cuts the text of the named columns into lists, in place. */
export function splitColumns(row: Record<string, unknown>, items: readonly SplitItem[], report: Report): void {
  for (const item of items) {
    const cell = row[item.key];
    // In a cell that is already a list, each entry is cut by itself, which adds a level to the
    // result.
    const list = Array.isArray(cell) ? cell.map(one => cut(one, item, 0, report)) : cut(cell, item, 0, report);
    row[item.key] = list;
    if (!item.toMap) continue;
    // Elements are read by position, so they must be lists themselves.
    for (const element of list as unknown[][]) {
      for (const { rootKey, kIdx, vIdx } of item.toMap) {
        const map = (row[rootKey] ??= Object.create(null)) as Record<string, unknown>;
        const key = element[kIdx] as string;
        const value = vIdx === undefined ? element : element[vIdx];
        if (key in map) report('toMap mult key error !!!', item.key, key);
        if (value === undefined) report('toMap vIdx value error!!!', item.key, key);
        // Stored even after a report, so the last of several equal keys wins.
        map[key] = value;
      }
    }
  }
}

function cut(cell: unknown, item: SplitItem, level: number, report: Report): unknown[] {
  // Only a wholly empty cell gives an empty list. With ',_' and `number`, '1_2,' becomes [[1, 2],
  // [0]], because the empty piece is cut again one level down.
  if (typeof cell !== 'string' || (!cell && !level)) return [];
  const pieces: unknown[] = cell.split(item.char[level]!);
  const last = level === item.char.length - 1;
  if (last && !item.number && !item.tryNumber) return pieces;
  for (let i = 0; i < pieces.length; i++)
    pieces[i] = last ? read(pieces[i] as string, item, cell, report) : cut(pieces[i], item, level + 1, report);
  return pieces;
}

function read(piece: string, item: SplitItem, cell: string, report: Report): number | string {
  const n = Number(piece);
  // An empty or blank piece passes as 0.
  if (!Number.isNaN(n) && !NOT_DECIMAL.test(piece)) return n;
  if (item.number) report('cfg to number error!!!', item, cell);
  return piece;
}
