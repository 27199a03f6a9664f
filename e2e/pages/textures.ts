/*
 * Draws compressed texture files that a caller passes in as bytes. `draw` clears the scene,
 * narrows the supported families to one, and has `serve` present the bytes as a bundle by
 * replacing the engine's reader. `show` then loads each file through the game's ordinary loading
 * and puts it on a sprite, and a single tick draws them all.
 */
import { type BundleData, Color, engine, Graph, SceneNode, Sprite, SpriteFrame, TextureAsset } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { mbasis, mload, mparser } from '#src/framework';

export interface TexturesPage {
  /** The families of compressed textures that this browser draws. */
  families: string[];
  /** Draws packed files side by side, 160 units each from the top left, on a device that has only this family. */
  draw(files: number[][], family: string, onWorker: boolean): Promise<void>;
}

const SIZE = 160;
const BUNDLE = 'Packed';

await startBrowser(document.querySelector('canvas')!, root => {
  root.color = new Color(0, 0, 100);
  root.addComponent(Graph);
});
mparser.initParse();
mbasis.initBasis(() => {});
/**
 * Taken once, before `serve` replaces it, so that repeated draws do not wrap one replacement in
 * another.
 */
const { read } = engine.assets;

/** Adds a bundle that holds these files to those of the build. */
function serve(files: number[][]): void {
  const assets: BundleData['assets'] = {};
  files.forEach((_, i) => (assets[i] = [{ type: 'texture', file: `${i}.png` }]));
  // Every draw uses the same bundle name and numbers its files from 0, so the earlier bundle has
  // to go first.
  engine.assets.removeBundle(BUNDLE);
  engine.assets.read = (url, fresh) => {
    // The second and third parts of the path count: `x/Packed/3.png` gives the bundle `Packed`
    // and, through `parseInt`, file 3.
    const [, bundle, file] = url.split('/');
    if (bundle !== BUNDLE) return read(url, fresh);
    if (file === 'bundle.json') return new TextEncoder().encode(JSON.stringify({ name: BUNDLE, assets }));
    return Uint8Array.from(files[parseInt(file!)]!);
  };
}

async function show(index: number): Promise<void> {
  const { texture } = await new Promise<TextureAsset>((resolve, reject) =>
    mload.checkBundleLoadBeforeLoad(BUNDLE, `${index}`, TextureAsset, true, resolve, reject),
  );
  const node = new SceneNode();
  node.setAnchor(0, 1);
  // The anchor is the top left corner, so file 2 starts at x 320 and hangs from the top edge.
  node.setPosition(index * SIZE, engine.screen.size.height);
  node.addComponent(Sprite).frame = Object.assign(new SpriteFrame('packed'), { texture, width: SIZE, height: SIZE });
  engine.root!.addChild(node);
}

const textures: TexturesPage = {
  families: Object.entries(mbasis.support).flatMap(([family, on]) => (on ? [family] : [])),
  async draw(files, family, onWorker) {
    // Goes through a copy, as destroying nodes changes the list of children.
    for (const node of [...engine.root!.children]) node.destroy();
    for (const name of textures.families) Object.assign(mbasis.support, { [name]: name === family });
    mbasis.destroy();
    mbasis.useWorker = () => onWorker;
    serve(files);
    await Promise.all(files.map((_, i) => show(i)));
    engine.tick(0);
  },
};
Object.assign(window, { engine, textures });
