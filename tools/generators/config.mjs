// The types of all config tables, from their rows and rules, so that a misspelt column does not compile.
import { checkListed, rowsOf, rules, tableTexts } from '../lib/configTables.mjs';

const HEAD = `/** Rows, lists of rows or values by an id; a number and its digits are the same id. */
export interface Index<T> {
  readonly [id: string]: T;
}

/** Everybody reads the same lists: copy one before you sort it. */
export type List<T> = readonly T[];
`;

/**
 * Each table becomes one member of Rows, typed from its cells, and one of Tables, whose types
 * refer back to the first as Rows['name']. A table without a rule gets an empty one, so the
 * helpers below need only guard the single parts of a rule.
 */
export async function generate() {
  const ruleOf = await rules();
  const texts = tableTexts();
  await checkListed(texts.map(table => table.name));
  const tables = texts.map(table => ({ name: table.name, rows: rowsOf(table), rule: ruleOf[table.name] ?? {} }));
  const rows = tables.map(t => `  ${t.name}: {\n${members(rowType(t), '    ')}  };\n`);
  const records = tables.map(t => `  ${t.name}: {\n${members(recordType(t), '    ')}  };\n`);
  return [
    {
      file: 'tables.ts',
      text: `${HEAD}\nexport interface Rows {\n${rows.join('')}}\n\nexport interface Tables {\n${records.join('')}}\n`,
    },
  ];
}

const members = (types, indent) =>
  Object.entries(types)
    .map(([key, type]) => `${indent}${key}: ${type};\n`)
    .join('');

/** Column to type, as the rule leaves it. */
function rowType({ rows, rule }) {
  const types = {};
  // Columns are gathered over all rows, so one that some rows lack is still typed, with undefined
  // in its union. Keys named in rule.map get a type even if no row has them, as in a table without
  // rows.
  const columns = new Set([...rows.flatMap(Object.keys), ...(rule.map ?? []).flatMap(item => item.key ?? [])]);
  for (const column of columns) {
    const cells = rows.map(row => row[column]);
    const item = rule.split?.find(s => s.key === column);
    types[column] = item ? listType(item, cells) : plainType(cells);
  }
  // Without vIdx an entry of the built index is typed as the whole list of pieces, with it as a
  // single piece.
  for (const item of rule.split ?? [])
    for (const { rootKey, vIdx } of item.toMap ?? [])
      types[`${rootKey}?`] = `Index<${vIdx === undefined ? `List<${pieceType(item)}>` : pieceType(item)}>`;
  return types;
}

/**
 * Cells 3, 'a' and 5 give 'number | string'. Sorting keeps the text the same when rows change
 * places; with no rows the union is empty and the fallback applies.
 */
const plainType = cells => [...new Set(cells.map(cell => typeof cell))].sort().join(' | ') || 'number | string';
const pieceType = item => (item.tryNumber ? 'number | string' : item.number ? 'number' : 'string');
const nested = (depth, type, kind = 'Index') => `${kind}<`.repeat(depth) + type + '>'.repeat(depth);

/** Inner lists of equal length in all rows are typed as tuples; if no row has any, they are typed as pairs. */
function listType(item, cells) {
  const piece = pieceType(item);
  if (item.char.length === 1) return `List<${piece}>`;
  const outer = [...item.char.slice(0, -1)];
  // item.char holds one separator a level, outermost first. With ';,' the cell '1,2;3,4' is cut
  // into '1,2' and '3,4', both of two pieces, so the column is a list of pairs; '1,2;3' has
  // lengths 2 and 1 and gives a list of lists.
  const texts = outer.reduce(
    (list, separator) => list.flatMap(text => text.split(separator)),
    cells.filter(cell => typeof cell === 'string' && cell),
  );
  const lengths = new Set(texts.map(text => text.split(item.char.at(-1)).length));
  const inner =
    lengths.size > 1
      ? `List<${piece}>`
      : `readonly [${Array(lengths.size ? [...lengths][0] : 2)
          .fill(piece)
          .join(', ')}]`;
  return nested(outer.length, inner, 'List');
}

/** What a table's rule builds of its rows. */
function recordType({ name, rows, rule }) {
  const row = `Rows['${name}']`;
  const columns = rowType({ rows, rule });
  const rowsOrRow = mult => (mult ? `List<${row}>` : row);
  const types = { json: `List<${row}>` };
  // An item without a key adds only its toMult indexes, each nested as deep as its subKey is long.
  for (const { key, mult, toMult = [] } of rule.map ?? []) {
    if (key) types[key] = nested(1, rowsOrRow(mult));
    for (const m of toMult) types[m.rootKey] = nested(m.subKey.length, rowsOrRow(m.mult));
  }
  for (const { rootName, keys, mult } of rule.multMap ?? []) types[rootName] = nested(keys.length, rowsOrRow(mult));
  for (const { toName, toKey, toValue } of rule.key2Map ?? [])
    types[toName] = nested(1, toValue === undefined ? columns[toKey] : typeof toValue);
  const filters = (rule.filter ?? []).map(f => `${f.key}?: ${f.toMap ? nested(1, row) : `List<${row}>`}`);
  // With no filters the braces hold just two spaces, and the type becomes 'object'.
  types.filter = `{ ${filters.join('; ')} }`.replace('{  }', 'object');
  return types;
}
