// The client's code as a mini-game host takes it: plain scripts that ask for one another with `require`, without a page and
// without code made from texts. `Script/game.js` comes as a package of its own, the rest with the first one.
import fs from 'node:fs';
import path from 'node:path';
import { rolldown } from 'rolldown';
import sharp from 'sharp';
import { draw } from './lib/art.mjs';
import { cached } from './lib/output.mjs';
import { drawingVersion, rasterize } from './lib/pictures.mjs';

/** Browser globals that mini-game hosts may lack, and our replacements. */
const NAMES = ['TextDecoder', 'TextEncoder', 'AbortController', 'performance', 'atob', 'btoa', 'Function', 'navigator'];
const OURS = path.resolve('src/engine/minigame/browserNames.ts');
/** The oldest platform versions that the code must run on. */
const TARGET = ['safari15', 'chrome94'];
/** Above the middle of the screen, as on the page. */
const LOGO = { left: 95, top: 295 };
const ENCODING = { quality: 80 };

export async function writeMiniCode(folder) {
  fs.rmSync(folder, { recursive: true, force: true });
  const bundle = await rolldown({
    input: { main: 'src/game/boot/miniGame.ts', Script: 'src/game/boot/Script.ts' },
    platform: 'browser',
    logLevel: 'warn',
    transform: {
      target: TARGET,
      define: { globalThis: 'GameGlobal' },
      inject: Object.fromEntries(NAMES.map(name => [name, [OURS, name]])),
    },
  });
  await bundle.write({
    dir: folder,
    format: 'cjs',
    minify: true,
    entryFileNames: ({ name }) => (name === 'Script' ? 'Script/game.js' : `code/${name}.js`),
    chunkFileNames: 'code/[name].js',
  });
  fs.writeFileSync(path.join(folder, 'game.js'), "require('./edition.js');\nrequire('./code/main.js');\n");
  fs.writeFileSync(path.join(folder, 'boot.webp'), await ground());
}

/** The splash shown before the engine has loaded any asset. */
async function ground() {
  const [scene, logo] = await Promise.all([draw('scene/login'), draw('logo')]);
  return cached('boot', [drawingVersion, ENCODING, scene, logo, LOGO], async () => {
    const [below, above] = await Promise.all(
      [scene, logo].map(async svg => {
        const { width, height, pixels } = await rasterize(svg, 1, true);
        return { input: await pixels(), raw: { width, height, channels: /** @type {const} */ (4) } };
      }),
    );
    return sharp(below.input, below)
      .composite([{ ...above, ...LOGO }])
      .webp(ENCODING)
      .toBuffer();
  });
}
