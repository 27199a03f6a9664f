// The table in docs/features.md: by what words each feature is found. The second column is written by hand and kept.
import fs from 'node:fs';
import { tableTexts } from '../lib/configTables.mjs';
import { packetRows, schemaTexts } from '../lib/schemas.mjs';

const PAGE = 'docs/features.md';
const FOLDER = 'src/game/features';
/**
 * Must equal the head in the page to the letter: generate cuts the old page here and keeps what
 * stands before it. If the two differed, the whole old page would stay and a second table would
 * follow it.
 */
const HEAD = '| Folder | In the game | Messages | Packets | Tables |\n|---|---|---|---|---|\n';

export function generate() {
  const old = fs.readFileSync(PAGE, 'utf8');
  // The names written by hand live only in the page, so they are read from its old rows before the
  // table is replaced.
  const names = Object.fromEntries(
    [...old.matchAll(/^\| `(\w+)` \| (.*?) \|/gm)].map(([, folder, name]) => [folder, name]),
  );
  const packets = Object.fromEntries(packetRows().map(row => [row.name, row]));
  const tables = new Set(tableTexts().map(table => table.name));
  const schemaOf = Object.fromEntries(
    schemaTexts().flatMap(({ name, text }) => [...text.matchAll(/^\s*message\s+(\w+)/gm)].map(m => [m[1], name])),
  );

  const features = fs.readdirSync(FOLDER).map(folder => {
    // Names that are not in the packet table are dropped, since the next line reads the request
    // and reply of each.
    const sent = namesIn(folder, 'Proto.ts', /\.(WS_MSG_\w+)/g).filter(name => packets[name]);
    const schemas = sent.flatMap(name => [schemaOf[packets[name].request], schemaOf[packets[name].reply]]);
    return {
      folder,
      schemas: [...new Set(schemas.filter(Boolean))].sort(),
      packets: sent.map(name => name.slice('WS_MSG_'.length)),
      tables: namesIn(folder, 'Cfg.ts', /\(\s*'(\w+)'/g).filter(name => tables.has(name)),
    };
  });
  // Needs the finished list of features: a packet or table name is shortened only as far as it
  // stays apart from the same kind of names in all other features.
  const shortened = (feature, kind) =>
    shorten(
      feature[kind],
      features.flatMap(other => (other === feature ? [] : other[kind])),
    );
  const lines = features.map(feature => {
    const cells = [feature.schemas, shortened(feature, 'packets'), shortened(feature, 'tables')];
    const written = cells.map(words => words.map(word => `\`${word}\``).join(' '));
    return `| \`${feature.folder}\` | ${names[feature.folder] ?? '?'} | ${written.join(' | ')} |\n`;
  });
  return [{ file: PAGE, text: old.split(HEAD)[0] + HEAD + lines.join('') }];
}

/**
 * The pattern needs the g flag, which matchAll demands, and the wanted name as its first group.
 */
function namesIn(folder, ending, pattern) {
  const files = fs.readdirSync(`${FOLDER}/${folder}`).filter(file => file.endsWith(ending));
  const texts = files.map(file => fs.readFileSync(`${FOLDER}/${folder}/${file}`, 'utf8'));
  return [...new Set(texts.flatMap(text => [...text.matchAll(pattern)].map(m => m[1])))].sort();
}

/** Names that begin alike become one, as "MAIL_*", unless one of the others begins so too. */
export function shorten(names, others, depth = 1) {
  // Names are grouped by their first depth words. They must be distinct, because the recursion
  // ends when each name is alone in its group or no other name begins like the group.
  const groups = new Map();
  for (const name of names) {
    const start = name.split('_').slice(0, depth).join('_');
    groups.set(start, [...(groups.get(start) ?? []), name]);
  }
  return [...groups].flatMap(([start, group]) => {
    if (group.length === 1) return group;
    // The underscore makes whole words count, so MAILBOX does not stand in the way of 'MAIL_*'.
    const begins = name => name === start || name.startsWith(`${start}_`);
    if (others.some(begins)) return shorten(group, others, depth + 1);
    return group.includes(start) ? [start, `${start}_*`] : [`${start}_*`];
  });
}
