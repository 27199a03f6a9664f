// The effects and figures of art/recipes. Each has a page of its own, so that it is loaded and released alone.
import { animate, skeletonNames } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';
import { few } from '../lib/few.mjs';
import { join, Output } from '../lib/output.mjs';

const making = few(16);

export async function make(output) {
  const made = await Promise.all(skeletonNames().map(name => making(() => makeOne(name))));
  output.bundles = join(made);
  output.problems = made.flatMap(one => one.problems);
}

async function makeOne(name) {
  const output = new Output();
  const [, bundle, path] = /^([^/]*)\/?(.*)$/.exec(name);
  try {
    const { skeleton, pictures } = await animate(name);
    await pack(
      output,
      bundle,
      path,
      pictures.map(picture => ({ ...picture, path: `${path}/${picture.path}` })),
    );
    output.put(bundle, path, 'skeleton', 'json', JSON.stringify(skeleton));
  } catch (error) {
    output.problem(error.message);
  }
  return output;
}
