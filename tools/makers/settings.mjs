// The settings of this edition, which the client reads before anything else.
import fs from 'node:fs';

const FILE = 'assets/resources/global.json';

export function make(output) {
  try {
    output.put('resources', 'global', 'json', 'json', JSON.stringify(JSON.parse(fs.readFileSync(FILE, 'utf8'))));
  } catch (error) {
    output.problem(`${FILE}: ${error.message}`);
  }
}
