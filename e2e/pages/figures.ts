/*
 * Poses one skeleton in a grid for a still picture, with a row for each movement and a column for
 * each moment. The hash of the address picks the skeleton by its index; a missing or unreadable
 * number gives the first.
 */
import { engine, SceneNode, Skeleton, SkeletonAsset } from '../../src/engine';
import { startBrowser } from '../../src/engine/browser';

/** Each movement of a figure at a quarter, half and three quarters of its time. */
await startBrowser(document.querySelector('canvas')!, root => {
  engine.assets.loadBundle('RoleAni', (_, bundle) => {
    const paths = Object.keys(bundle!.data.assets);
    bundle!.load(paths[Number(location.hash.slice(1)) || 0]!, SkeletonAsset, (_, asset) => {
      for (const [row, name] of ['idle', 'run', 'attack', 'hit', 'die'].entries())
        for (const column of [0, 1, 2]) {
          const node = new SceneNode(name);
          node.setPosition(125 + column * 240, 1020 - row * 250);
          node.setScale(0.36);
          root.addChild(node);
          const figure = node.addComponent(Skeleton);
          figure.data = asset;
          figure.play(name);
          // For a movement of 2 seconds the columns stand at 0.5, 1 and 1.5. The figure is stepped
          // first and then paused, so it stays there.
          figure.step(((asset!.json as { animations: Record<string, { seconds: number }> }).animations[name]!.seconds * (column + 1)) / 4);
          figure.paused = true;
        }
      requestAnimationFrame(() => Object.assign(window, { ready: true }));
    });
  });
});
Object.assign(window, { engine });
