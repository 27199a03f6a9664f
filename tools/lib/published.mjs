// What the makers have published, by name.
import fs from 'node:fs';
import path from 'node:path';
import { join, ROOT } from './output.mjs';

/** As `checkTableAssets` takes it. */
export function published(outputs) {
  // Flattens the joined bundles into one list of copies that also know their bundle and name, so
  // what is added to them later doesn't reach the outputs.
  const files = Object.values(join(outputs)).flatMap(({ name: bundle, assets }) =>
    Object.entries(assets).flatMap(([at, list]) => list.map(entry => ({ ...entry, bundle, at }))),
  );
  const ofType = type => files.filter(one => one.type === type);
  const read = ({ bundle, file }) => JSON.parse(fs.readFileSync(path.join(ROOT, bundle, file), 'utf8'));
  const figures = new Map(ofType('skeleton').map(one => [`${one.bundle}/${one.at}`, one]));
  return {
    pictures: new Set([
      ...ofType('package').flatMap(one => read(one).items.map(item => item.name)),
      ...Object.values(join(outputs)).flatMap(({ frames = {} }) => Object.keys(frames)),
    ]),
    sounds: new Set(ofType('audio').map(one => one.at)),
    // Takes `bundle/name` and gives undefined for an unknown figure. The file is read at the first
    // question, and its animation names are then kept on the entry.
    animationsOf(name) {
      const figure = figures.get(name);
      return figure && (figure.animations ??= Object.keys(read(figure).animations));
    },
  };
}
