import fs from 'node:fs';
import { rolldown } from 'rolldown';

const FOLDER = '.build/page';

/** Writes a page that runs one module of e2e/pages, with the published assets beside it. Gives its folder. */
export async function bundlePage(module: string): Promise<string> {
  fs.rmSync(FOLDER, { recursive: true, force: true });
  const bundle = await rolldown({ input: `./.build/e2e/pages/${module}.mjs`, platform: 'browser', logLevel: 'warn' });
  const { output } = await bundle.write({ dir: FOLDER, format: 'esm' });
  const page = `<!doctype html><meta name="viewport" content="width=device-width,viewport-fit=cover"><body><canvas></canvas><script type="module" src="${output[0].fileName}"></script>`;
  fs.writeFileSync(`${FOLDER}/index.html`, page);
  fs.symlinkSync('../../dist/assets', `${FOLDER}/assets`);
  return FOLDER;
}
