// The bundle "Sound": the effects and music of art/recipes.
import { wav } from '../lib/adpcm.mjs';
import { recipes } from '../lib/art.mjs';
import { cached } from '../lib/output.mjs';
import { versionOf } from '../lib/recipes.mjs';

export async function make(output) {
  /** Names that share a recipe share its file. */
  const files = new Map();
  for (const [name, { recipe, version }] of recipes.sounds) {
    if (files.has(recipe)) {
      output.bundle('Sound').assets[name] = [{ type: 'audio', file: files.get(recipe) }];
      continue;
    }
    const data = await cached('sounds', [name, version, versionOf('tools/lib/adpcm.mjs')], () => {
      const { samples, rate } = recipe();
      return wav(samples, rate);
    });
    files.set(recipe, output.put('Sound', name, 'audio', 'wav', data));
  }
}
