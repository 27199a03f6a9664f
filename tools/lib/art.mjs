// Pictures made by the scripts in art/: the pieces of the theme, and recipes such as "item/银两" or "scene/login".
import fs from 'node:fs';
import path from 'node:path';
import { TOWN, TOWN_PARTS } from '../../art/make-scene.mjs';
import { cached, hash } from './output.mjs';
import { person } from './people.mjs';

/**
 * What a recipe is called, how large its pictures are and at how many pixels to a unit, on which sheets they lie
 * together, and how one is drawn from the words after its name.
 */
const RECIPES = {
  item: {
    size: [104, 104],
    scale: 1.4,
    sheet: 'item',
    draw: async (name, quality = 5) => (await icons()).item({ name, quality: +quality }),
  },
  skill: {
    size: [104, 104],
    scale: 1.5,
    sheet: 'skill',
    draw: async (name, kind) => (await icons()).skill({ name, kind }),
  },
  buff: { size: [48, 48], sheet: 'skill', draw: async (name, good) => (await icons()).buff(name, good === 'good') },
  ground: { size: [48, 48], sheet: 'skill', draw: async good => (await icons()).ground(good === 'good') },
  cover: { size: [104, 104], scale: 1.4, sheet: 'item', draw: async stuff => (await icons()).cover(stuff) },
  treasure: {
    size: [320, 320],
    draw: async (name, quality = 5) => (await icons()).treasure({ name, quality: +quality }),
  },
  feature: {
    size: [84, 84],
    scale: 1.5,
    sheet: 'feature',
    draw: async (name, stuff) => (await icons()).feature(name, 84, stuff),
  },
  seal: { size: [56, 56], draw: async (word, quality) => (await signs()).seal(word, +quality) },
  round: { size: [44, 44], draw: async (word, tone) => (await signs()).round(word, tone) },
  plate: { size: [168, 44], scale: 1.5, draw: async (word, tone) => (await signs()).plate(word, tone) },
  sockets: { size: [24, 108], draw: async quality => (await signs()).sockets(+quality) },
  word: { size: [120, 44], draw: async text => (await signs()).written(text) },
  face: { size: [120, 120], scale: 1.5, sheet: 'head', draw: async who => (await signs())[who]() },
  arcs: { size: [72, 72], draw: async (count, lit) => (await import('../../art/make-arcs.mjs')).arcs(+count, +lit) },
  ring: { size: [120, 120], draw: async stuff => (await signs()).ring(stuff) },
  choice: {
    size: [380, 60],
    draw: async (text, tone) => (await import('../../art/make-choice.mjs')).choice(text, tone),
  },
  question: { size: [700, 120], draw: async text => (await import('../../art/make-choice.mjs')).question(text) },
  building: { size: [300, 260], draw: async name => (await scenes()).building(name) },
  scene: { size: [750, 1624], scale: 1, large: true, draw: async name => (await scenes()).scene(name) },
  ...Object.fromEntries(
    TOWN.map((size, i) => [`town-${i}`, { size, scale: 1, large: true, draw: async () => (await scenes()).lobby(i) }]),
  ),
  ...Object.fromEntries(
    Object.entries(TOWN_PARTS).map(([name, size]) => [
      name,
      { size, scale: 1, draw: async () => (await scenes()).townPart(name) },
    ]),
  ),
  entrance: {
    size: [112, 104],
    scale: 1.5,
    sheet: 'feature',
    draw: async (text, glyph, stuff) => (await import('../../art/make-entrance.mjs')).entrance(text, glyph, stuff),
  },
  'post-station': { size: [750, 480], scale: 1.5, large: true, draw: async () => (await mail()).postStation() },
  'letter-wash': { size: [632, 260], scale: 1, draw: async () => (await mail()).letterWash() },
  envelope: { size: [104, 104], scale: 2.5, draw: async state => (await mail()).envelope(state) },
  parcel: { size: [72, 72], draw: async () => (await mail()).parcel() },
  logo: { size: [560, 400], draw: async () => (await import('../../art/make-logo.mjs')).logo() },
  hero: { size: [320, 432], scale: 0.72, sheet: 'hero', who: true, draw: async who => (await heroes()).hero(who) },
  head: {
    size: [120, 120],
    scale: 1.5,
    sheet: 'head',
    who: true,
    draw: async who => (await heroes()).hero({ ...who, head: true, seal: false }),
  },
};
const icons = () => import('../../art/make-icon.mjs');
const signs = () => import('../../art/make-sign.mjs');
const scenes = () => import('../../art/make-scene.mjs');
const mail = () => import('../../art/make-mail.mjs');
const heroes = () => import('../../art/make-hero.mjs');

export const recipe = look => RECIPES[look?.split('/')[0]];

let state;
/** Changes with the scripts, so that what they made before is made again. */
const version = () =>
  (state ??= hash(
    ...fs
      .readdirSync('art', { recursive: true })
      .filter(f => /\.(mjs|json)$/.test(f))
      .sort()
      .map(f => fs.readFileSync(path.join('art', f))),
  ));

let pieces;
/** All pieces of the theme: {svg, size, slice} by name. */
export const theme = () =>
  (pieces ??= cached('art', ['theme', version()], async () => (await import('../../art/make-theme.mjs')).theme));

/** The vector source of a recipe's picture; throws where the recipe cannot make it. */
export async function draw(look) {
  const { who, draw: drawing } = recipe(look);
  const words = look.split('/').slice(1);
  const given = who ? [await person(words[0])] : words;
  return (await cached('art', [look, given, version()], async () => ({ svg: await drawing(...given) }))).svg;
}
