// Config tables as people edit them, assets/JsonConfig/tables/<name>.json with one row a line, and the rules by which
// the game reads them.
import fs from 'node:fs';
import path from 'node:path';
import { parseJson } from './readJson.mjs';
import { SourceError } from './SourceError.mjs';
import { valuesOf } from './valuesOf.mjs';

export const folder = 'assets/JsonConfig/tables';

export function tableTexts() {
  const files = fs
    .readdirSync(folder)
    .filter(f => f.endsWith('.json'))
    .sort();
  return files.map(file => ({
    name: file.slice(0, -5),
    file: path.join(folder, file),
    text: fs.readFileSync(path.join(folder, file), 'utf8'),
  }));
}

export const rowsOf = ({ file, text }) => parseJson(file, text);

/** Tables that only the local server and the lint read. */
export const NOT_PACKED = ['item_worth'];

const RULES = 'src/game/config/Json_Key.ts';
const GROUPS = 'src/game/config/JsonCfg.ts';

export const rules = async () => (await valuesOf(RULES)).Json_Key;

/** Without its two lines a table compiles, and the game finds nothing in it. */
export async function checkListed(names) {
  const listed = { [RULES]: await rules(), [GROUPS]: Object.assign({}, ...Object.values(await valuesOf(GROUPS))) };
  for (const name of names)
    for (const [file, entries] of Object.entries(listed))
      if (!(name in entries) && !NOT_PACKED.includes(name))
        throw new SourceError(`${folder}/${name}.json needs its line in ${file}`);
}
