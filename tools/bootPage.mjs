// Puts into the page what it shows before any code: the ground, the logo, the letters of its texts; and the files of each
// bundle of code.
import fs from 'node:fs';
import { draw, theme } from './lib/art.mjs';
import { smallFont } from './lib/smallFont.mjs';

const TEXTS = 'src/game/boot/bootTexts.ts';
/** Modules by which the bundles of code are entered. */
const BUNDLES = { Framework: 'src/framework/index.ts', Script: 'src/game/boot/Script.ts' };

export function bootPage() {
  return {
    name: 'boot page',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle }) {
        if (!html.includes('<!--boot:')) return html;
        const texts = fs.readFileSync(TEXTS, 'utf8');
        const parts = {
          font: `<style>@font-face{font-family:boot;src:url(data:font/woff;base64,${smallFont('text', [...texts.matchAll(/'(.*?)'/g)].join('') + '0123456789/').toString('base64')})}
#btnAgain{background:center/100% 100% url("data:image/svg+xml,${encodeURIComponent((await theme())['btn-primary'].svg)}")}</style>`,
          ground: inline(await draw('scene/login'), 'spBg'),
          logo: inline(await draw('logo'), 'logo'),
          again: /again: '(.*?)'/.exec(texts)[1],
        };
        const filled = html.replace(/<!--boot:(\w+)-->/g, (_, name) => parts[name]);
        return bundle ? filled.replace('</body>', `<script type="application/json" id="scriptFiles">${JSON.stringify(scriptFiles(bundle))}</script></body>`) : filled;
      },
    },
  };
}

/** The drawing as an element of the page, with names of its own for its gradients. */
const inline = (svg, id) =>
  svg
    .replace(/\s+/g, ' ')
    .replace(/> </g, '><')
    .replace(/(id="|url\(#)/g, `$1${id}-`)
    .replace('<svg ', `<svg id="${id}" preserveAspectRatio="xMidYMid slice" aria-hidden="true" `);

/** For each bundle of code all files that its import asks for, but for those that the page has loaded before. */
function scriptFiles(bundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk');
  const needs = (file, found = new Set()) => {
    if (found.has(file)) return found;
    found.add(file);
    for (const other of bundle[file]?.imports ?? []) needs(other, found);
    return found;
  };
  const loaded = needs(chunks.find(chunk => chunk.isEntry).fileName);
  return Object.fromEntries(
    Object.entries(BUNDLES).map(([name, module]) => {
      const files = [...needs(chunks.find(chunk => chunk.facadeModuleId?.endsWith(module)).fileName)].filter(file => !loaded.has(file));
      for (const file of files) loaded.add(file);
      return [name, files];
    }),
  );
}
