/*
 * Checks formatTable with small rules made up for each test, and at the end with the real table
 * files. A made-up rule is put into Json_Key under the name `made_up`, where formatTable looks its
 * rules up, and is taken out after each test. Besides the formatted table, the tests look at
 * `mtrace.faults`, because most mistakes in a table are logged and not thrown.
 */
import fs from 'node:fs';
import { afterEach, expect, it } from 'vitest';
import { mtrace } from '#src/framework';
import { formatTable } from '#src/game/config/reading/formatTable';
import { Json_Key } from '#src/game/config/Json_Key';
import type { ParseRule } from '#src/game/config/reading/ParseRule';

/**
 * The same object as Json_Key, only typed so that a rule can be added and deleted.
 */
const rules = Json_Key as Record<string, ParseRule>;
/**
 * The comma expression puts the rule in place while the arguments are evaluated, so it is there
 * before formatTable runs.
 */
const format = (rule: ParseRule, rows: unknown) => formatTable('made_up', ((rules.made_up = rule), rows))!;
// Without this, the last test would find `made_up` among the keys of Json_Key and look for a file
// of that name.
afterEach(() => void delete rules.made_up);

// An empty cell gives an empty list, but an empty piece after a comma is read as 0, since
// Number('') is 0. Of two separators the first cuts the outer list and the second the inner ones.
it.each([
  ['1,2', ',', [1, 2]],
  ['7', ',', [7]],
  ['1,', ',', [1, 0]],
  ['', ',', []],
  [5, ',', []],
  [undefined, ',', []],
  [
    '1_2,3_4',
    ',_',
    [
      [1, 2],
      [3, 4],
    ],
  ],
  [
    '1,2|3,4',
    '|,',
    [
      [1, 2],
      [3, 4],
    ],
  ],
  [' -1.5 ,1e3', ',', [-1.5, 1000]],
])('cuts %j at "%s"', (cell, char, list) => {
  expect(format({ split: [{ key: 'a', char, number: true }] }, [{ a: cell }]).json[0]!.a).toEqual(list);
  expect(mtrace.faults).toEqual([]);
});

// Number('0x10') would be 16, yet it stays text because only decimal notation counts. `number`
// logs both 'tea' and '0x10', `tryNumber` keeps them silently, and without either even '2' stays
// text.
it.each([
  [{ number: true }, ['tea', 2, '0x10'], 2],
  [{ tryNumber: true }, ['tea', 2, '0x10'], 0],
  [{}, ['tea', '2', '0x10'], 0],
])('keeps what is no number: %j', (kind, list, faults) => {
  expect(format({ split: [{ key: 'a', char: ',', ...kind }] }, [{ a: 'tea,2,0x10' }]).json[0]!.a).toEqual(list);
  expect(mtrace.faults.filter(line => line.includes('cfg to number error!!!'))).toHaveLength(faults);
});

// The empty cell of the second row yields no elements, so `_cost` is not even created there.
it('gives a row a map of its pairs', () => {
  const toMap = [{ rootKey: '_cost', kIdx: 0, vIdx: 1 }];
  const { json } = format({ split: [{ key: 'cost', char: ',_', number: true, toMap }] }, [
    { cost: '301_5,302_7' },
    { cost: '' },
  ]);
  expect(json[0]!._cost).toEqual({ 301: 5, 302: 7 });
  expect(json[1]).toEqual({ cost: [] });
});

it('reads rows that are lists of cells, short ones too', () => {
  const { json, id } = format({ map: [{ key: 'id' }] }, { title: ['id', 'name'], content: [[1, 'rice'], [2]] });
  expect(json).toEqual([{ id: 1, name: 'rice' }, { id: 2 }]);
  // toBe, because an index holds the very row that is in `json`, not a copy.
  expect((id as Record<string, unknown>)['2']).toBe(json[1]);
});

// The plain index and `nested` keep the first row, `two` and `names` take the last, and each of
// the four logs one fault. The `mult` index keeps both rows without a fault.
it('settles who keeps a key that comes twice', () => {
  const rows = [
    { id: 1, lv: 1, n: 'a' },
    { id: 1, lv: 1, n: 'b' },
  ];
  const [a, b] = rows;
  const rule: ParseRule = {
    map: [{ key: 'id' }, { key: 'lv', mult: true }, { toMult: [{ rootKey: 'two', subKey: ['id', 'lv'] }] }],
    multMap: [{ rootName: 'nested', keys: ['id', 'lv'] }],
    key2Map: [{ fromKey: 'id', toKey: 'n', toName: 'names' }],
  };
  expect(format(rule, rows)).toMatchObject({
    id: { 1: a },
    lv: { 1: [a, b] },
    two: { 1: { 1: b } },
    nested: { 1: { 1: a } },
    names: { 1: 'b' },
  });
  expect(mtrace.faults).toHaveLength(4);
});

// The total is 5 + 9 + 2 = 16, as the filters don't affect it. Sorting `json` leaves the list
// under `filter.n` in row order, since that is a list of its own.
it('filters, sums and sorts', () => {
  const rows = [
    { id: 1, open: 1, n: 5 },
    { id: 2, open: 0, n: 9 },
    { id: 3, open: 1, n: 2 },
  ];
  const [a, b, c] = rows;
  const rule: ParseRule = {
    map: [{ key: 'open', mult: true, filter: [{ key: 'open', exclude: [0] }] }],
    filter: [
      { key: 'n', value: [9] },
      { key: 'open', value: [1], include: true, toMap: { key: 'id' } },
      { key: 'id', value: [7], include: true },
    ],
    tot: [{ key: 'n', toKey: 'total' }],
    sort: [
      { key: 'json', property: 'n' },
      { key: 'open', property: 'n', small: true },
    ],
  };
  const table = format(rule, rows);
  expect(table).toMatchObject({
    json: [b, a, c],
    open: { 1: [c, a] },
    filter: { n: [a, c], open: { 1: a, 3: c } },
    total: 16,
  });
  expect(table.open).not.toHaveProperty('0');
  // No row has the id 7, and a filter's entry is only made with its first match.
  expect(table.filter).not.toHaveProperty('id');
});

it('leaves out a row it can not read, and says where it stands', () => {
  // With `fromVIsArray` the cell must be a list; the 3 in the first row makes the pass throw,
  // which drops that row alone. Row 0 is reported as 5.
  const rule: ParseRule = { key2Map: [{ fromKey: 'parts', toKey: 'id', toName: 'part2Id', fromVIsArray: true }] };
  expect(
    format(rule, [
      { id: 1, parts: 3 },
      { id: 2, parts: [4] },
    ]).json,
  ).toEqual([{ id: 2, parts: [4] }]);
  expect(mtrace.faults).toEqual([expect.stringMatching(/format cfg error!!! made_up 行数: 5 /)]);
});

it('finds nothing wrong in any table', () => {
  for (const name of Object.keys(Json_Key)) {
    const text = fs.readFileSync(`assets/JsonConfig/tables/${name}.json`, 'utf8');
    expect(formatTable(name, JSON.parse(text)), name).toBeTruthy();
  }
  expect(mtrace.faults).toEqual([]);
});
