// Makes everything under dist/assets: packages, atlases, fonts, sounds, the config archive. Each maker in tools/makers
// turns one kind of source into files of bundles.
import fs from 'node:fs';
import { pathToFileURL } from 'node:url';
import { Output } from './lib/output.mjs';

export async function publish() {
  const output = new Output();
  const makers = fs.readdirSync(new URL('makers/', import.meta.url)).filter(f => f.endsWith('.mjs') && !f.endsWith('.test.mjs'));
  await Promise.all(makers.map(async file => (await import(`./makers/${file}`)).make(output)));
  output.finish();
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await publish();
