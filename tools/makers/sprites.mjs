// Pictures that code loads by bundle and path. Their recipes are named so, as "Comics/Story_1".
import { draw, recipes } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';
import { join, Output } from '../lib/output.mjs';

export async function make(output) {
  const made = [...recipes.pictures].map(async ([name, { recipe }]) => {
    const one = new Output();
    const [, bundle, path] = /^([A-Z]\w*)\/(.+)$/.exec(name) ?? [];
    if (bundle) await pack(one, bundle, path, [{ path, svg: await draw(name), scale: recipe.scale ?? 1, alone: true }]);
    return one;
  });
  output.bundles = join(await Promise.all(made));
}
