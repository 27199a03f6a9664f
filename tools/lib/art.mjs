// Runs the recipes of art/, each once for each state of its sources.
import { setImmediate as nextTurn } from 'node:timers/promises';
import { resized, sizeOf } from '../../art/lib/svg.mjs';
import { few } from './few.mjs';
import { cached } from './output.mjs';
import { readRecipes, versionOf } from './recipes.mjs';

const BAKER = 'art/lib/effects/bake.mjs';
/** A picture with more pixels than this gets a page of its own. */
const LARGE = 800_000;
/** Recipes run in the thread that directs the build: a few at a time, so that it can hand out other work in between. */
const running = few(8);
const inTurn = job =>
  running(async () => {
    await nextTurn();
    return job();
  });

/** What `readRecipes` gave last. */
export let recipes = await readRecipes();

export async function refreshRecipes() {
  recipes = await readRecipes();
}

/** The longest beginning of a look that names a recipe; the words after it are the recipe's arguments. */
function find(look = '') {
  const words = look.split('/');
  for (let count = words.length; count > 0; count--) {
    const found = recipes.pictures.get(words.slice(0, count).join('/'));
    if (found) return { ...found, words: words.slice(count) };
  }
  return undefined;
}

/** {size, scale, sheet, slice, large} of a look such as "item/银两" or "scene/login"; nothing where no recipe has it. */
export const recipe = look => find(look)?.recipe;

/** The vector source of a recipe's picture; throws where the recipe cannot make it. */
export async function draw(look) {
  const { recipe, version, words } = find(look);
  const make = async () => ({ svg: await recipe.draw(...words) });
  return (await cached('art', ['picture', look, version], () => inTurn(make))).svg;
}

let pieces;
/** All pieces of the theme: {svg, size, slice} by name. */
export const theme = () =>
  (pieces ??= cached(
    'art',
    ['theme', versionOf('art/theme.mjs')],
    async () => (await import('../../art/theme.mjs')).theme,
  ));

/** Effects and figures by bundle and path; both become skeletons. */
export const skeletonNames = () => [...recipes.effects.keys(), ...recipes.figures.keys()];

/** {skeleton, pictures}: the skeleton's file, and its pictures as `pack` takes them, named by their frames. */
export async function animate(name) {
  const effect = recipes.effects.get(name);
  const { recipe, file, version } = effect ?? recipes.figures.get(name);
  const make = async () => (effect ? (await import('../../art/lib/effects/bake.mjs')).bake(recipe()) : recipe());
  const { skeleton, pictures } = await cached('art', ['skeleton', name, version, effect ? versionOf(BAKER) : ''], () =>
    inTurn(make),
  ).catch(error => {
    throw new Error(`${file}: ${name}: ${error.message}`, { cause: error });
  });
  // The skeleton says how large each picture is shown, so those of any fineness share a page.
  const frame = ([path, { drawing, pixels }]) => {
    const [w, h] = sizeOf(drawing).map(side => Math.ceil(side * pixels));
    return { path, svg: resized(drawing, w, h), scale: 1, alone: w * h > LARGE };
  };
  return { skeleton, pictures: Object.entries(pictures).map(frame) };
}
