// Config tables as people edit them, assets/JsonConfig/tables/<name>.json with one row a line, and the rules by which
// the game reads them.
import fs from 'node:fs';
import path from 'node:path';
import { rolldown } from 'rolldown';
import { parseJson } from './readJson.mjs';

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

export async function rules() {
  const bundle = await rolldown({ input: 'src/game/config/Json_Key.ts' });
  const { output } = await bundle.generate({ format: 'esm' });
  return (await import(`data:text/javascript,${encodeURIComponent(output[0].code)}`)).Json_Key;
}
