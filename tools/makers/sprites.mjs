// Pictures that code loads by bundle and path. Their recipes are named so, as "Comics/Story_1".
import { draw, recipes } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';
import { join, Output } from '../lib/output.mjs';

/**
 * makeOne catches what goes wrong with a picture, so one failure does not end the others.
 */
export async function make(output) {
  const made = await Promise.all([...recipes.pictures].map(([name, found]) => makeOne(name, found)));
  output.bundles = join(made);
  output.problems = made.flatMap(one => one.problems);
}

async function makeOne(name, { recipe, file }) {
  const output = new Output();
  // "Comics/Story_1" gives the bundle Comics and the path Story_1. A name such as "scene/court"
  // begins with a small letter, matches nothing and leaves the output empty.
  const [, bundle, path] = /^([A-Z]\w*)\/(.+)$/.exec(name) ?? [];
  if (!bundle) return output;
  try {
    await pack(output, bundle, path, [{ path, svg: await draw(name), scale: recipe.scale ?? 1, alone: true }]);
  } catch (error) {
    output.problem(`${file}: ${name}: ${error.message}`);
  }
  return output;
}
