/*
 * Loads a font and a directory of pictures from published bundles under `dist`, which must exist
 * for these tests to run. The reader is redirected so that a request for `resources` opens another
 * bundle's files, and the original reader is put back afterwards.
 */
import fs from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine, SceneNode, SDFLabel, SpriteFrame } from '#src/engine';
import { mload } from '#src/framework';
import { finishLoading } from '#test/frames';

const { read } = engine.assets;

/** A published bundle stands for "resources", which has neither fonts nor pictures. */
const useAsResources = (bundle: string) =>
  (engine.assets.read = url => new Uint8Array(fs.readFileSync(`dist/${url.replace('resources', bundle)}`)));

// A `resources` bundle that is already loaded would be reused, and the redirected reader would
// never be asked.
beforeEach(() => engine.assets.removeAll());
afterEach(() => {
  engine.assets.removeAll();
  engine.assets.read = read;
});

test('a font goes to its label, unless the label has gone meanwhile', () => {
  useAsResources('Loading');
  const [label, gone] = [0, 1].map(() => Object.assign(new SceneNode().addComponent(SDFLabel), { string: '登录' }));
  const told = vi.fn();
  for (const one of [label!, gone!]) mload.loadFont('3500', one, told);
  // Destroyed after the request but before the font arrives. `loadFont` then drops the result
  // without calling back, so `told` hears of the other label only.
  gone!.node.destroy();
  finishLoading();
  expect(told).toHaveBeenCalledOnce();
  expect([label!.font!.path, label!.textWidth, label!.node.view.parts.length > 0]).toEqual(['3500', 64, true]);
  label!.node.destroy();
});

test('an atlas is the pictures of a directory by name; a directory without any fails', () => {
  useAsResources('Icon');
  mload.loadBundle('resources');
  finishLoading();
  const path = mload
    .getBundle('resources')!
    .paths('', SpriteFrame)
    .find(one => one.includes('/'))!;
  // For a path like `a/b/c`, the directory asked for is `a/b` and the key in the atlas is `c`.
  const cut = path.lastIndexOf('/');
  const [loaded, failed] = [vi.fn(), vi.fn()];
  mload.loadSpriteAtlas(path.slice(0, cut), loaded, failed);
  mload.loadSpriteAtlas('nowhere', loaded, failed);
  finishLoading();
  expect([loaded.mock.calls.length, failed.mock.calls.length]).toEqual([1, 1]);
  expect(loaded.mock.calls[0]![0][path.slice(cut + 1)].path).toBe(path);
});
