// All config tables in one archive: a header, then a zip whose every byte is masked.
import fs from 'node:fs';
import { zipSync } from 'fflate';
import { NOT_PACKED, rowsOf, tableTexts } from '../lib/configTables.mjs';
import { cached, hash } from '../lib/output.mjs';

/** These three are the game's own: mjson has the header, readArchive the mask. */
const HEAD = [0x9a, 0x4a, 0x48, 0x4a, 0x0e, 0xc3];
const LENGTH_SIZE = 4;
const MASK = 0x5c;
/** The archive is packed anew when this file changes. */
const packVersion = hash(fs.readFileSync(new URL(import.meta.url)));

export async function make(output) {
  const tables = tableTexts().filter(({ name }) => !NOT_PACKED.includes(name));
  const archive = await cached('config', [packVersion, tables], () => pack(tables));
  output.put('JsonConfig', 'configs', 'binary', 'bin', archive);
}

function pack(tables) {
  const entries = Object.fromEntries(
    tables.map(table => [`${table.name}.json`, Buffer.from(JSON.stringify(rowsOf(table)))]),
  );
  const zip = zipSync(entries, { level: 9, mtime: '1980-01-01T00:00:00' });
  const header = Buffer.alloc(HEAD.length + LENGTH_SIZE);
  header.set(HEAD);
  header.writeUInt32LE(zip.length, HEAD.length);
  return Buffer.concat([header, zip.map(byte => byte ^ MASK)]);
}
