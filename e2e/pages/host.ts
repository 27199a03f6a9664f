/*
 * Starts the engine with one touchable node and turns touches on it, key presses and show or hide
 * events into lines of text, which the page exposes on `window` beside the engine.
 */
import { engine, SceneNode } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';

/** An empty scene that records the input it receives. */
const seen: string[] = [];
const started = await startBrowser(document.querySelector('canvas')!, root => {
  const button = new SceneNode('button');
  // With the anchor in the corner, the node spans x 100 to 400 and y 100 to 300.
  button.setAnchor(0, 0);
  button.setSize(300, 200);
  button.setPosition(100, 100);
  for (const type of ['touchstart', 'touchmove', 'touchend'] as const)
    button.on(type, ({ touch }) => seen.push(`${type} ${touch.id} ${Math.round(touch.x)} ${Math.round(touch.y)}`));
  root.addChild(button);
  for (const type of ['keydown', 'show', 'hide'])
    engine.input.on(type, key => seen.push(`${type} ${key ?? ''}`.trim()));
});
Object.assign(window, { engine, seen, started });
