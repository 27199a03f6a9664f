// The list of all game modules: importing it defines every class that is found by name.
import fs from 'node:fs';
import { SourceError } from '../lib/SourceError.mjs';

const NAMES = 'src/game/config/ModuleName.ts';

export function generate() {
  const files = fs
    .readdirSync('src/game', { recursive: true, encoding: 'utf8' })
    .filter(f => f.endsWith('.ts') && !f.endsWith('.test.ts') && !f.startsWith('boot/'));
  checkNamed(files.map(f => `src/game/${f}`));
  return [
    {
      file: 'modules.ts',
      text: `${files
        .sort()
        .map(f => `import '#src/game/${f.slice(0, -3)}';`)
        .join('\n')}\n`,
    },
  ];
}

/** A screen opens by its name, so each that has a layout needs its line among the names. */
function checkNamed(files) {
  const names = fs.readFileSync(NAMES, 'utf8');
  for (const file of files.filter(f => f.endsWith('Module.ts'))) {
    const text = fs.readFileSync(file, 'utf8');
    const [, name] = /@fClass\('(\w+Module)'\)/.exec(text) ?? [];
    if (name && text.includes('guiCls =') && !names.includes(`'${name}'`))
      throw new SourceError(`${file}: ${name} needs its line in ${NAMES}`);
  }
}
