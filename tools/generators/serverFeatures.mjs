// The local server's features: every file in server/base and server/features that exports `feature`, the base first.
import fs from 'node:fs';

export function generate() {
  const names = ['base', 'features'].flatMap(folder =>
    fs
      .readdirSync(`server/${folder}`, { recursive: true, encoding: 'utf8' })
      .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
      .map(file => `${folder}/${file.slice(0, -3)}`)
      .filter(name => /^export const feature\b/m.test(fs.readFileSync(`server/${name}.ts`, 'utf8')))
      .sort(),
  );
  const imports = names.map((name, i) => `import { feature as f${i} } from '#server/${name}';\n`).join('');
  const entries = names.map((name, i) => `  '${name.replace('features/', '')}': f${i},\n`).join('');
  return [{ file: 'serverFeatures.ts', text: `${imports}\nexport const serverFeatures = {\n${entries}};\n` }];
}
