// Pictures made by the scripts in art/: the pieces of the theme, and recipes such as "item/银两" or "scene/login".
import fs from 'node:fs';
import path from 'node:path';
import { cached, hash } from './output.mjs';

/** What a recipe is called, how large its pictures are and at how many pixels to a unit, and how one is drawn from the words after its name. */
const RECIPES = {
  item: { size: [104, 104], draw: async (name, quality = 5) => (await icons()).item({ name, quality: +quality }) },
  skill: { size: [104, 104], draw: async (name, kind) => (await icons()).skill({ name, kind }) },
  treasure: { size: [320, 320], draw: async (name, quality = 5) => (await icons()).treasure({ name, quality: +quality }) },
  feature: { size: [84, 84], draw: async (glyph, stuff) => (await icons()).feature(glyph, 84, stuff) },
  building: { size: [300, 260], draw: async name => (await scenes()).building(name) },
  scene: { size: [750, 1624], scale: 1, large: true, draw: async name => (await scenes()).scene(name) },
  logo: { size: [560, 400], draw: async () => (await import('../../art/make-logo.mjs')).logo() },
  hero: { size: [320, 432], scale: 1, draw: async who => (await heroes()).hero(await cast(who)) },
  head: { size: [120, 120], draw: async who => (await heroes()).hero({ ...(await cast(who)), head: true, seal: false }) },
};
const icons = () => import('../../art/make-icon.mjs');
const scenes = () => import('../../art/make-scene.mjs');
const heroes = () => import('../../art/make-hero.mjs');
async function cast(who) {
  const { C } = await import('../../art/cast.mjs');
  if (!C[who]) throw new Error(`nobody is called ${who}; there are ${Object.keys(C).join(', ')}`);
  return C[who];
}

export const recipe = look => RECIPES[look?.split('/')[0]];

let state;
/** Changes with the scripts, so that what they made before is made again. */
const version = () =>
  (state ??= hash(...fs.readdirSync('art', { recursive: true }).filter(f => /\.(mjs|json)$/.test(f)).sort().map(f => fs.readFileSync(path.join('art', f)))));

let pieces;
/** All pieces of the theme: {svg, size, slice} by name. */
export const theme = () => (pieces ??= cached('art', ['theme', version()], async () => (await import('../../art/make-theme.mjs')).theme));

/** The vector source of a recipe's picture; throws where the recipe cannot make it. */
export async function draw(look) {
  const [, ...words] = look.split('/');
  return (await cached('art', [look, version()], async () => ({ svg: await recipe(look).draw(...words) }))).svg;
}
