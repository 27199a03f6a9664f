/*
 * Draws a sheet of samples, one to a cell: sprites in their modes and blends, graphs, clips,
 * masks, mirrored and turned nodes, and a shrunk texture. The pictures are painted on canvases, so
 * no game assets are needed. After one tick the whole stage is captured and shown again as a small
 * sprite, and then `ready` is set.
 */
import { Rectangle, Texture } from 'pixi.js';
import { Color, engine, Graph, SceneNode, Sprite, SpriteFrame } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';

/** One of everything that draws, side by side, to be looked at. */
function picture(width: number, height: number, draw: (g: CanvasRenderingContext2D) => void): SpriteFrame {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  draw(canvas.getContext('2d')!);
  const frame = new SpriteFrame('test');
  Object.assign(frame, { texture: Texture.from(canvas), width, height });
  return frame;
}

const letter = picture(100, 100, g => {
  g.fillStyle = '#c8452f';
  g.beginPath();
  // 7 is more than a full turn of about 6.28, so the circle closes.
  g.arc(50, 50, 48, 0, 7);
  g.fill();
  g.fillStyle = '#ffe9b0';
  g.font = 'bold 76px serif';
  g.fillText('R', 24, 76);
});
const panel = picture(60, 60, g => {
  g.fillStyle = '#d9c08a';
  g.fillRect(0, 0, 60, 60);
  g.fillStyle = '#3a2b1c';
  g.fillRect(6, 6, 48, 48);
  g.fillStyle = '#c8452f';
  for (const [x, y] of [
    [2, 2],
    [46, 2],
    [2, 46],
    [46, 46],
  ] as const)
    g.fillRect(x, y, 12, 12);
});
/** Fine lines on a page, with another picture around them. */
const lines = picture(240, 240, g => {
  g.fillStyle = '#ff0000';
  g.fillRect(0, 0, 240, 240);
  // Leaves a clear border 2 pixels wide between the red surround and the page, which begins at 20.
  g.clearRect(18, 18, 204, 204);
  g.fillStyle = '#ffffff';
  g.fillRect(20, 20, 200, 200);
  g.fillStyle = '#000000';
  // Bars of 2 pixels with gaps of 2, so black and white are even and a well-shrunk page looks an
  // even grey.
  for (let x = 22; x < 220; x += 4) g.fillRect(x, 20, 2, 200);
});
// Cuts the page out of the same source. The red stays next to it, so it would show at the edges if
// sampling reached too far.
lines.texture = new Texture({ source: lines.texture.source, frame: new Rectangle(20, 20, 200, 200) });
panel.data = { page: 0, at: [0, 0, 60, 60], slice: [16, 16, 16, 16] };

await startBrowser(document.querySelector('canvas')!, root => {
  let count = 0;
  const cell = (width = 120, height = 120) => {
    const node = new SceneNode();
    node.setSize(width, height);
    // Four to a row, filled downwards, as y counts upwards: the sixth cell, with count 5, lies at
    // x = 280 and y = 1054.
    node.setPosition(100 + (count % 4) * 180, 1234 - Math.floor(count / 4) * 180);
    count++;
    root.addChild(node);
    return node;
  };
  const sprite = (node: SceneNode, frame = letter) => {
    const s = node.addComponent(Sprite);
    s.frame = frame;
    return s;
  };
  const graph = (node: SceneNode, color: Color, radius = 0) => {
    node.color = color;
    const g = node.addComponent(Graph);
    g.radius = radius;
    return g;
  };
  // Added before the cells, so it lies behind them; without something underneath, the blends would
  // have nothing to work on.
  const backdrop = new SceneNode();
  backdrop.setAnchor(0, 0);
  backdrop.setSize(750, 1334);
  graph(backdrop, new Color(60, 80, 90));
  root.addChild(backdrop);

  sprite(cell());
  sprite(cell(160, 90), panel).mode = 'sliced';
  sprite(cell(150, 150), panel).mode = 'tiled';
  sprite(cell()).showPart(0, 0, 0.6, 0.8);

  const gray = cell();
  gray.grayed = true;
  sprite(gray);
  sprite(cell()).flood = new Color(255, 255, 255);
  sprite(cell()).blend = 'add';
  sprite(cell()).blend = 'multiply';

  const tinted = cell();
  tinted.color = new Color(120, 255, 120, 160);
  sprite(tinted);
  graph(cell(), new Color(230, 200, 120), 30).setOutline(6, new Color(60, 20, 10));
  graph(cell(150, 60), new Color(20, 20, 20, 128), 30);
  graph(cell(), new Color(90, 140, 220)).setOutline(4, Color.WHITE);

  const clipped = cell();
  // Coordinates are the node's own, with its middle at 0, so this keeps the left half of 120.
  clipped.setClip({ x: -60, y: -60, width: 60, height: 120 });
  sprite(clipped);
  const turned = cell();
  turned.angle = 30;
  turned.setClip({ x: -40, y: -40, width: 80, height: 80 });
  sprite(turned);
  const masked = (inverted: boolean) => {
    const node = cell();
    sprite(node, panel);
    const hole = new SceneNode();
    hole.setSize(90, 90);
    sprite(hole);
    // The mask is a sibling of the node it cuts, not a child, so its place is given in the
    // parent's coordinates, 20 to the right and 10 below.
    node.parent!.addChild(hole);
    hole.setPosition(node.x + 20, node.y - 10);
    node.setMask(hole, inverted);
  };
  masked(false);
  masked(true);

  const mirrored = cell();
  mirrored.setScale(-1, 1);
  // The clip is lopsided on purpose of the test: it spans -60 to 20, and mirrored it must span -20
  // to 60.
  mirrored.setClip({ x: -60, y: -60, width: 80, height: 120 });
  sprite(mirrored);
  const turnedInClip = cell();
  turnedInClip.setClip({ x: -60, y: -30, width: 120, height: 60 });
  const inner = new SceneNode();
  // A turned clip inside an upright one: their overlap is no rectangle in either node's
  // coordinates.
  inner.setSize(120, 120);
  inner.angle = 45;
  inner.setClip({ x: -50, y: -50, width: 100, height: 100 });
  sprite(inner, panel);
  turnedInClip.addChild(inner);

  const shrunk = cell(50, 50);
  shrunk.x += 0.45; // single samples would find more white than black
  sprite(shrunk, lines);
});

engine.painter!.smooth = true; // however slow the machine is
// Draws without letting time pass, so that there is a picture to capture.
engine.tick(0);
const copy = new SpriteFrame('capture');
// Captured before the small sprite joins the tree, so the capture does not contain itself.
Object.assign(copy, { texture: engine.painter!.capture(), width: 375, height: 667 });
const small = new SceneNode('capture');
small.setSize(187, 333);
small.setPosition(560, 190);
small.addComponent(Sprite).frame = copy;
engine.root!.addChild(small);
Object.assign(window, { engine, ready: true });
