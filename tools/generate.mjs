// Writes src/gen, which is never committed: everything that follows from other files. Each module in
// tools/generators gives a list of {file, text}. Pages in docs are written in their place, and committed.
import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';

/** Runs all generators, or only some while keeping what the others wrote. */
export async function generate(only) {
  const kept = new Set();
  const generators =
    only ??
    fs.readdirSync(new URL('generators/', import.meta.url)).filter(f => f.endsWith('.mjs') && !f.endsWith('.test.mjs'));
  for (const name of generators)
    for (const { file, text } of await (await import(`./generators/${name}`)).generate()) {
      const at = file.startsWith('docs/') ? file : path.join('src/gen', file);
      kept.add(at);
      if (fs.existsSync(at) && fs.readFileSync(at, 'utf8') === text) continue;
      fs.mkdirSync(path.dirname(at), { recursive: true });
      fs.writeFileSync(at, text);
    }
  if (only) return;
  for (const name of fs.existsSync('src/gen') ? fs.readdirSync('src/gen', { recursive: true, encoding: 'utf8' }) : []) {
    const at = path.join('src/gen', name);
    if (!kept.has(at) && fs.statSync(at).isFile()) fs.rmSync(at);
  }
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await generate();
