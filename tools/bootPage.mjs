// Puts into the page what it shows before any code: the ground, the logo, the letters of its texts; the land beside the
// stage; and the files of each bundle of code.
import fs from 'node:fs';
import { draw, theme } from './lib/art.mjs';
import { smallFont } from './lib/fonts/smallFont.mjs';

const TEXTS = 'src/game/boot/bootTexts.ts';
/** What the page imports itself, and the bundles of code that come after it. */
export const MAIN = 'src/game/boot/main.ts';
/** Only wide windows ask for it. From the same width on, the stage leaves room at its sides. */
const beside = url => `@media (min-aspect-ratio:640/1100){.seen::before{background:center/cover url("${url}")}}`;
const BUNDLES = { Framework: 'src/framework/index.ts', Script: 'src/game/boot/Script.ts' };

export function bootPage() {
  return {
    name: 'boot page',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle }) {
        const texts = Object.fromEntries(
          [...fs.readFileSync(TEXTS, 'utf8').matchAll(/(\w+): '(.*?)'/g)].map(([, name, text]) => [name, text]),
        );
        const font = smallFont('text', `${Object.values(texts).join('')}0123456789/`).toString('base64');
        const pictures = {
          '.seen #spBg': await draw('scene/login'),
          '.seen #logo': await draw('logo'),
          '#btnAgain:not([hidden])': (await theme())['btn-primary'].svg,
        };
        const rules = Object.entries(pictures).map(
          ([what, svg]) => `${what}{background:center/100% 100% url("${inline(svg)}")}`,
        );
        const land = await draw('land');
        const file = bundle && this.emitFile({ type: 'asset', name: 'land.svg', source: land });
        rules.push(beside(file ? `./${this.getFileName(file)}` : inline(land)));
        const style = `<style>@font-face{font-family:boot;src:url(data:font/woff;base64,${font})}${rules.join('')}</style>`;
        const { code, bundles } = bundle ? codeFiles(bundle) : { code: [`/${MAIN}`], bundles: {} };
        const parts = { ...texts, style, code: JSON.stringify(code), bundles: JSON.stringify(bundles) };
        return html.replace(/\{\{(\w+)\}\}/g, (_, name) => parts[name]);
      },
    },
  };
}

const inline = svg =>
  `data:image/svg+xml,${encodeURIComponent(svg.replace(/\s+/g, ' ').replaceAll('"', "'")).replace(/%(20|2C|2F|3A|3D)/g, decodeURIComponent)}`;

/** The entry files and, for each bundle, the files that its import needs beyond those already loaded. */
function codeFiles(bundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk');
  const fileOf = module =>
    (
      chunks.find(chunk => chunk.facadeModuleId?.endsWith(module)) ??
      chunks.find(chunk => chunk.moduleIds.some(id => id.endsWith(module)))
    ).fileName;
  const needs = (file, found = new Set()) => {
    if (found.has(file)) return found;
    found.add(file);
    for (const other of bundle[file]?.imports ?? []) needs(other, found);
    return found;
  };
  const there = needs(fileOf(MAIN));
  const code = [...there].map(file => `./${file}`);
  const bundles = {};
  for (const [name, module] of Object.entries(BUNDLES)) {
    bundles[name] = [...needs(fileOf(module))].filter(file => !there.has(file));
    for (const file of bundles[name]) there.add(file);
  }
  return { code, bundles };
}
