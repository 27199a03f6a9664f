/*
 * These tests run a real AssetManager, engine and scene with a fake file reader and a fake
 * decoder, and check which pictures are decoded at each moment. A picture's file content is just
 * its own name, which the decoder turns into an image that stays in a shared set until it is
 * closed. Tests show or hide nodes, let the frames settle, then compare that set and the bytes in
 * use with the budget. Every test ends by stopping the engine and removing all assets, after which
 * nothing may be left decoded.
 */
import type { GlTexture } from 'pixi.js';
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  type Asset,
  type AssetClass,
  AssetManager,
  type Bundle,
  type BundleData,
  engine,
  Frame,
  SceneNode,
  Skeleton,
  SkeletonAsset,
  Sprite,
  SpriteFrame,
  TextureAsset,
} from '#src/engine';
import { picturePlatform } from '#src/engine/assets/decodePicture';
import { type Picture, type PictureSource, pictureUploader } from '#src/engine/render/PictureSource';
import { mtrace } from '#src/framework';

/**
 * Bytes of one decoded page at four bytes a pixel, 40000, as PictureMemory counts it.
 */
const PAGE = 100 * 100 * 4;
/**
 * The position of a name is also its page number. The path monk/head lies under the skeleton monk,
 * so that loading monk brings this picture with it.
 */
const NAMES = ['a', 'b', 'c', 'monk/head'];
/**
 * Each frame fills a page of its own, so a decoded image stands for exactly one frame. The letters
 * are a texture asset outside the pages.
 */
const LIST: BundleData = {
  name: 'Inn',
  version: '1',
  assets: { monk: [{ type: 'skeleton', file: 'monk.json' }], letters: [{ type: 'texture', file: 'letters.png' }] },
  pages: NAMES.map(name => ({ file: `${name}.png`, width: 100, height: 100, scale: 1 })),
  frames: Object.fromEntries(NAMES.map((name, page) => [name, { page, at: [0, 0, 100, 100] }])),
};
const JSONS: Record<string, unknown> = {
  'bundle.json': LIST,
  'monk.json': { box: [0, 0, 1, 1], bones: [{ name: 'hip' }], slots: [{ name: 'hand', bone: 0 }], animations: {} },
};

/**
 * Kept so that the real decoder can be put back after each test.
 */
const { open } = picturePlatform;
/** The images that were decoded and not closed. */
let images: Set<{ name: string }>;
let decoderFails: boolean;
let frame: Frame;
let assets: AssetManager;
let bundle: Bundle;

const decoded = () => [...images].map(image => image.name).sort();

/**
 * Steps at least one frame, and goes on while anything loads. The await between steps lets
 * promises, such as those of the decoder, deliver their results.
 */
async function settle(): Promise<void> {
  do {
    frame.step(0.016);
    await Promise.resolve();
  } while (assets.counts.loading);
  frame.step(0.016);
}

async function load<T extends Asset>(path: string, type: AssetClass<T>): Promise<T> {
  bundle.load(path, type, () => {});
  await settle();
  return bundle.get(path, type)!;
}

/** A screen with one picture, on the stage. */
async function show(name: string): Promise<Sprite> {
  const picture = await load(name, SpriteFrame);
  const node = new SceneNode(name);
  const sprite = node.addComponent(Sprite);
  sprite.frame = picture;
  engine.root!.addChild(node);
  await settle();
  return sprite;
}

beforeEach(async () => {
  images = new Set();
  decoderFails = false;
  picturePlatform.open = async file => {
    if (decoderFails) throw new Error('out of memory');
    const name = new TextDecoder().decode(file as Uint8Array).replace('.png', '');
    // Closing takes the image out of the set, which is how the tests see that pixels were given
    // up.
    const image = { name, width: 100, height: 100, close: () => void images.delete(image) };
    images.add(image);
    return image as unknown as Picture;
  };
  frame = new Frame();
  assets = new AssetManager(frame.service);
  // Room for two pages, so a third one forces a release.
  assets.pictures.budget = 2 * PAGE;
  assets.read = url => {
    const name = url.replace('assets/Inn/', '');
    return new TextEncoder().encode(name in JSONS ? JSON.stringify(JSONS[name]) : name);
  };
  assets.loadBundle('Inn', (_, loaded) => (bundle = loaded!));
  await settle();
  engine.start(() => {});
});

afterEach(() => {
  engine.stop();
  assets.removeAll();
  picturePlatform.open = open;
  // Checked after removeAll, so an image left open or a page still counted fails the test that
  // caused it.
  expect([assets.pictures.used, decoded()]).toEqual([0, []]);
});

test('over the budget the page hidden longest is released, and it comes back when it is shown again', async () => {
  const [a, b] = [await show('a'), await show('b')];
  // The order matters: b is hidden before a and so is the first to go. Two pages just fit the
  // budget, hence both stay until c makes three.
  b.node.active = false;
  a.node.removeFromParent();
  await settle();
  expect(decoded()).toEqual(['a', 'b']);

  await show('c');
  expect(decoded()).toEqual(['a', 'c']);

  b.node.active = true;
  // Decoding starts within the assignment above, before any frame is stepped. The returning page
  // counts as used at once, which makes a, now the only hidden one, give way.
  expect(assets.pictures.decoding).toBe(1);
  await settle();
  expect(decoded()).toEqual(['b', 'c']);
  expect(images.has(b.frame!.texture.source.resource)).toBe(true);
  expect(assets.pictures.used).toBe(2 * PAGE);
  a.node.destroy();
});

test('what sprites and figures show, and whole textures, stay whatever the budget', async () => {
  const sprite = await show('a');
  const figure = new SceneNode().addComponent(Skeleton);
  engine.root!.addChild(figure.node);
  figure.data = await load('monk', SkeletonAsset);
  figure.setSlotFrame('hand', await load('b', SpriteFrame));
  await load('letters', TextureAsset);
  // With no budget at all, whatever is still decoded is there because it may not be released.
  assets.pictures.budget = 0;
  await settle();
  expect(decoded()).toEqual(['a', 'b', 'letters', 'monk/head']);

  sprite.frame!.addRef();
  sprite.frame = await load('c', SpriteFrame);
  figure.node.active = false;
  await settle();
  // Hiding the figure frees both the page of its skeleton and the page of the frame put into its
  // slot. The letters stay, though nothing shows them.
  expect(decoded()).toEqual(['c', 'letters']);

  figure.node.active = true;
  await settle();
  expect(decoded()).toEqual(['b', 'c', 'letters', 'monk/head']);
});

test('a page that is freed, or cannot be decoded, while it comes back leaves nothing behind', async () => {
  const [a, b] = [await show('a'), await show('b')];
  assets.pictures.budget = 0;
  a.node.active = b.node.active = false;
  await settle();

  a.node.active = true;
  // The decoding of a is already under way here, so its picture arrives for a node that is gone.
  a.node.destroy();
  // Set only after a has begun, so that a still decodes and b alone fails.
  decoderFails = true;
  b.node.active = true;
  await settle();
  expect([assets.pictures.used, decoded()]).toEqual([0, []]);
  expect(mtrace.takeFaults()).toEqual([expect.stringContaining('cannot decode Inn/b.png again')]);

  decoderFails = false;
  // After a failure the page counts as released, and only a change of use tries it again. The node
  // is still active, so it must be hidden first.
  b.node.active = false;
  b.node.active = true;
  await settle();
  expect(decoded()).toEqual(['b']);
});

test('pixels are not kept beside the copy on the GPU, and are decoded again when that is lost', async () => {
  const source = (await show('a')).frame!.texture.source as PictureSource;
  const letters = (await load('letters', TextureAsset)).texture.source as PictureSource;
  const draw = (picture: PictureSource) =>
    pictureUploader.upload(picture, {} as GlTexture, { texImage2D() {} } as unknown as WebGL2RenderingContext);
  draw(source);
  draw(letters);
  // Uploading closes the images, yet both pages still count in full.
  expect([assets.pictures.used, decoded()]).toEqual([2 * PAGE, []]);

  // A second upload finds no pixels left to send, which starts the decoding of both again.
  draw(source);
  draw(letters);
  expect(assets.pictures.decoding).toBe(2);
  await settle();
  expect([assets.pictures.used, decoded()]).toEqual([2 * PAGE, ['a', 'letters']]);
});
