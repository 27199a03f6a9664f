// Puts into the page what it shows before any code: the ground, the logo, the letters of its texts; and the files of each
// bundle of code.
import fs from 'node:fs';
import { draw, theme } from './lib/art.mjs';
import { smallFont } from './lib/smallFont.mjs';

const TEXTS = 'src/game/boot/bootTexts.ts';
/** What the page imports, one after the other. */
const CODE = { boot: 'src/game/boot/main.ts', Framework: 'src/framework/index.ts', Script: 'src/game/boot/Script.ts' };

export function bootPage() {
  return {
    name: 'boot page',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle }) {
        if (!html.includes('<!--boot:')) return html;
        const texts = Object.fromEntries([...fs.readFileSync(TEXTS, 'utf8').matchAll(/(\w+): '(.*?)'/g)].map(([, name, text]) => [name, text]));
        const font = smallFont('text', `${Object.values(texts).join('')}0123456789/`).toString('base64');
        const button = encodeURIComponent((await theme())['btn-primary'].svg);
        const parts = {
          ...texts,
          style: `<style>
@font-face{font-family:boot;src:url(data:font/woff;base64,${font})}
#btnAgain{background:center/100% 100% url("data:image/svg+xml,${button}")}
</style>`,
          ground: inline(await draw('scene/login'), 'spBg'),
          logo: inline(await draw('logo'), 'logo'),
        };
        const filled = html.replace(/<!--boot:(\w+)-->/g, (_, name) => parts[name]);
        if (!bundle) return filled;
        const { boot, ...bundles } = codeFiles(bundle);
        return filled.replace('</body>', `<script type="application/json" id="scriptFiles">${JSON.stringify(bundles)}</script><script>${preload(boot)}</script></body>`);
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

/** Fetches the engine as soon as the page has been seen, which it would only hold up. */
const preload = files =>
  `requestAnimationFrame(()=>setTimeout(()=>{for(const href of ${JSON.stringify(files)})document.head.append(Object.assign(document.createElement('link'),{rel:'modulepreload',crossOrigin:'',href}))}))`;

/** For each of them the files that its import asks for, but for those that are there already. */
function codeFiles(bundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk');
  const needs = (file, found = new Set()) => {
    if (found.has(file)) return found;
    found.add(file);
    for (const other of bundle[file]?.imports ?? []) needs(other, found);
    return found;
  };
  const there = needs(chunks.find(chunk => chunk.isEntry).fileName);
  return Object.fromEntries(
    Object.entries(CODE).map(([name, module]) => {
      const files = [...needs(chunks.find(chunk => chunk.moduleIds.some(id => id.endsWith(module))).fileName)].filter(file => !there.has(file));
      for (const file of files) there.add(file);
      return [name, files];
    }),
  );
}
