// Who is who: the people of the config tables as the portrait and puppet makers take them.
import fs from 'node:fs';
import { PEOPLE } from '../../art/people.mjs';
import { folder } from './configTables.mjs';

const fileOf = table => `${folder}/${table}.json`;
/** Every portrait asks; the tables are read again only after a change. */
let known = { state: '', all: {} };

/** {id: {surname, faction, seed, color, look}} by the ids of the table roledisplay. */
export function people() {
  const state = ['role', 'roledisplay'].map(table => fs.statSync(fileOf(table)).mtimeMs).join();
  if (state !== known.state) known = { state, all: read() };
  return known.all;
}

function read() {
  const rows = table => JSON.parse(fs.readFileSync(fileOf(table), 'utf8'));
  const roles = Object.fromEntries(rows('role').map(row => [row.RoleDisplay, row]));
  return Object.fromEntries(
    rows('roledisplay').map(({ DisplayID: id, Color: color }) => {
      const { RoleName = '侠', FactionID: faction = 13 } = roles[id] ?? {};
      return [
        id,
        { surname: RoleName.replace(/^[小老阿](?=.)/, '')[0], faction, seed: `${id}`, color, look: PEOPLE[id] },
      ];
    }),
  );
}

export function person(id) {
  const found = people()[id];
  if (!found) throw new Error(`nobody has the display ${id}`);
  return found;
}
