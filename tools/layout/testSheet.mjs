// For tests: layouts written into a folder of their own, beside the theme and the elements of the package Loading.
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { readPackages } from './packages.mjs';

/** files: {'Bag/Cell': '<component …'}. Gives what readPackages() gives, and `problems` with short file names. */
export async function readLayouts(files) {
  const dir = fs.mkdtempSync(path.join(os.tmpdir(), 'layouts-'));
  try {
    for (const folder of ['theme', 'Loading'])
      fs.cpSync(`assets/${folder}`, path.join(dir, folder), { recursive: true });
    for (const [name, text] of Object.entries(files)) {
      const file = path.join(dir, path.dirname(name), 'ui', `${path.basename(name)}.xml`);
      fs.mkdirSync(path.dirname(file), { recursive: true });
      fs.writeFileSync(file, text);
    }
    const { sheet, made } = await readPackages(dir);
    return { sheet, made, problems: [...sheet.problems].map(p => p.replaceAll(`${dir}/`, '')) };
  } finally {
    fs.rmSync(dir, { recursive: true });
  }
}

/** The data of one component, whose source stands in the package Bag; its mistakes fail the test. */
export async function compileOne(xml, more = {}) {
  const { made, problems } = await readLayouts({ 'Bag/Main': xml, ...more });
  if (problems.length) throw new Error(problems.join('\n'));
  return made.Bag.find(c => c.component.name === 'Main');
}
