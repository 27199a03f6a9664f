import fs from 'node:fs';
import { rolldown } from 'rolldown';

const FOLDER = '.build/page';

/** The page of a module. It names an icon, or the browser would ask for one in vain. */
export const pageOf = (file: string): string =>
  `<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><meta name="viewport" content="width=device-width,viewport-fit=cover"><body><canvas></canvas><script type="module" src="${file}"></script>`;

/** Writes a page that runs one module of e2e/pages, with the published assets beside it. Gives its folder. */
export async function bundlePage(module: string): Promise<string> {
  fs.rmSync(FOLDER, { recursive: true, force: true });
  const bundle = await rolldown({ input: `./.build/e2e/pages/${module}.mjs`, platform: 'browser', logLevel: 'warn' });
  const { output } = await bundle.write({ dir: FOLDER, format: 'esm' });
  fs.writeFileSync(`${FOLDER}/index.html`, pageOf(output[0].fileName));
  fs.symlinkSync('../../dist/assets', `${FOLDER}/assets`);
  return FOLDER;
}
