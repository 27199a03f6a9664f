// Pictures that code loads by bundle and path. Their recipes are named so, as "Comics/Story_1".
import { draw, recipes } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';

export async function make(output) {
  for (const [name, { recipe }] of recipes.pictures) {
    const [, bundle, path] = /^([A-Z]\w*)\/(.+)$/.exec(name) ?? [];
    if (bundle)
      await pack(output, bundle, path, [{ path, svg: await draw(name), scale: recipe.scale ?? 1, alone: true }]);
  }
}
