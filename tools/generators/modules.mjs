// The list of all game modules: importing it defines every class that is found by name.
import fs from 'node:fs';

export function generate() {
  const files = fs
    .readdirSync('src/game', { recursive: true, encoding: 'utf8' })
    .filter(f => f.endsWith('.ts') && !f.endsWith('.test.ts') && !f.startsWith('boot/'));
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
