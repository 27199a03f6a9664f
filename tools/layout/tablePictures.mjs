// Pictures that config tables name.
import fs from 'node:fs';
import path from 'node:path';
import { readJson } from '../lib/readJson.mjs';
import { conditions, plain, value } from './read.mjs';

/**
 * What `<pictures of="item" name="{ItemIcon}" look="item/{ItemName}/{ItemQuality}" when="!ItemType:100"/>` stands for: a
 * <picture> for each row's name, or for each of a list. A name that stands further up keeps its picture. Without a look
 * all names must stand further up.
 */
export function fromTables(dir, kids, say) {
  const tables = {};
  const known = new Set();
  const list = [];
  for (const n of kids) {
    if (n.tag === 'font') {
      list.push(...lettersOf(n));
      continue;
    }
    if (n.tag !== 'pictures') {
      const name = value(n, 'name');
      if (known.has(name)) say(n, `the package has another picture ${name} above`);
      known.add(name);
      list.push(n);
      continue;
    }
    const file = path.join(dir, 'JsonConfig/tables', `${value(n, 'of')}.json`);
    if (!fs.existsSync(file)) {
      say(n, `no table ${file}`);
      continue;
    }
    for (const row of (tables[file] ??= readJson(file))) {
      if (!matches(row, value(n, 'when'))) continue;
      const { name, look } = plain(n.at);
      for (const one of fill(name, row).split(',').filter(Boolean)) {
        if (known.has(one)) continue;
        known.add(one);
        if (!look) say(n, `no picture ${one}, which ${file} names; write <picture name="${one}" look="…"/> above`);
        else list.push({ ...n, tag: 'picture', at: { name: { v: one }, look: { v: fill(look, row) } } });
      }
    }
  }
  return list;
}

/** A <picture> for each letter of a <font>; `{}` in its look stands for the letter's code. */
function lettersOf(n) {
  const { name, look, letters } = plain(n.at);
  return [...letters].map(letter => {
    const at = { name: { v: name }, look: { v: look.replace('{}', letter.codePointAt(0)) } };
    return { ...n, tag: 'picture', letter, at };
  });
}

const fill = (text, row) => text.replace(/\{(\w+)\}/g, (_, column) => row[column] ?? '');
const matches = (row, when) => conditions(when).every(({ not, name, pages }) => pages.includes(`${row[name]}`) !== not);
