/*
 * Measures what the engine adds to the cost of drawing, by timing a crowded made-up screen against
 * the same quads drawn by the bare renderer. It also times changing texts, a picture that comes
 * and goes, a covered screen and a crowd of skeletons. The steps of `measure` share one scene tree
 * and build on each other: screens are added, hidden and shown again, so their order matters.
 * `ready` is set once the skeletons have loaded, and `crowd` needs them.
 */
import { Container, Texture } from 'pixi.js';
import {
  ClipBox,
  engine,
  fonts,
  SceneNode,
  SDFFontConfig,
  SDFLabel,
  Skeleton,
  SkeletonAsset,
  Sprite,
  SpriteFrame,
  TextureAsset,
} from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { NodeView } from '#src/engine/render/NodeView';
import { QuadPart } from '#src/engine/render/QuadPart';
import type { Row } from '../bench/Row';
import { countDraws, time } from './timeFrames';

const MASKS = 12;
const heroes: SkeletonAsset[] = [];

/**
 * A texture of one plain colour. Each call makes a canvas of its own, so two calls give two
 * textures.
 */
function paint(size: number): Texture {
  const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size });
  const g = canvas.getContext('2d')!;
  g.fillStyle = '#c8452f';
  g.fillRect(0, 0, size, size);
  return Texture.from(canvas);
}

/**
 * Registers a font of ten digits, each in a cell of 20 x 24 side by side: '9' starts at x = 180.
 * The sheet is a single colour, so the digits come out as blocks; what counts is the number of
 * quads. Other characters have no glyph here, which is why the labels hold nothing but digits.
 */
function useFont(): void {
  const charData = Array.from('0123456789', (char, i) => ({
    id: char.charCodeAt(0),
    x: i * 20,
    y: 0,
    width: 20,
    height: 24,
    xoffset: 0,
    yoffset: 0,
    xadvance: 20,
    page: 0,
  }));
  const json = {
    size: 20,
    lineHeight: 25,
    base: 20,
    scaleW: 256,
    scaleH: 256,
    pages: 1,
    padding: [0, 0, 0, 0],
    spacing: [0, 0],
    pageData: [{ id: 0, file: 'digits.png' }],
    charData,
    distance: [2, 2] as [number, number],
  };
  fonts.set('text', new SDFFontConfig(json, [Object.assign(new TextureAsset('digits'), { texture: paint(256) })]));
}

interface Scene {
  pictures: SceneNode[];
  labels: SDFLabel[];
}

/** 12 clipped lists, each with its share of 300 labels, 200 pictures and 30 panels. */
function fullScreen(parent: SceneNode): Scene {
  const frame = Object.assign(new SpriteFrame('icon'), { texture: paint(64), width: 40, height: 40 });
  const panel = Object.assign(new SpriteFrame('panel'), {
    texture: paint(64),
    width: 32,
    height: 32,
    data: { page: 0, at: [0, 0, 64, 64], slice: [8, 8, 8, 8] },
  });
  const scene: Scene = { pictures: [], labels: [] };
  const lists = Array.from({ length: MASKS }, (_, i) => {
    // Three columns and four rows: list 4 lies at x = 125 + 250 = 375 and y = 170 + 330 = 500.
    const list = add(parent, 125 + (i % 3) * 250, 170 + Math.floor(i / 3) * 330, 240, 320);
    list.addComponent(ClipBox);
    return list;
  });
  // Deals nodes out to the lists in turn and scatters them in a fixed pattern, the same on each
  // run. Number 13 goes to list 1 at x = 481 % 200 - 100 = -19 and y = 689 % 280 - 140 = -11.
  // Panels, pictures and labels each count from 0, so those with the same number overlap.
  const place = (i: number, width: number, height: number) =>
    add(lists[i % MASKS]!, ((i * 37) % 200) - 100, ((i * 53) % 280) - 140, width, height);
  for (let i = 0; i < 30; i++) {
    const sprite = place(i, 180, 60).addComponent(Sprite);
    sprite.mode = 'sliced';
    sprite.frame = panel;
  }
  for (let i = 0; i < 200; i++) {
    scene.pictures.push(place(i, 40, 40));
    scene.pictures[i]!.addComponent(Sprite).frame = frame;
  }
  for (let i = 0; i < 300; i++) {
    const label = place(i, 0, 0).addComponent(SDFLabel);
    // Eight digits for each label, so the number of quads is known and stays the same when
    // `measure` writes other eight-digit numbers.
    label.string = String(10000000 + i);
    scene.labels.push(label);
  }
  return scene;
}

/** Heroes of all kinds, standing idle. */
function crowd(parent: SceneNode, count: number): number {
  // Ten to a row: figure 25 stands at x = 60 + 5 * 70 = 410 and y = 100 + 2 * 200 = 500. `heroes`
  // must not be empty, or there is no skeleton to give out.
  for (let i = 0; i < count; i++) {
    const node = add(parent, 60 + (i % 10) * 70, 100 + Math.floor(i / 10) * 200, 0, 0);
    node.setScale(0.25);
    const figure = node.addComponent(Skeleton);
    figure.data = heroes[i % heroes.length]!;
    figure.play('idle', true);
  }
  return count;
}

function add(parent: SceneNode, x: number, y: number, width: number, height: number): SceneNode {
  const node = new SceneNode();
  node.setSize(width, height);
  node.setPosition(x, y);
  parent.addChild(node);
  return node;
}

/** The same quads in plain views of the renderer, one beside the other, under the same clips. */
function bareCopy(root: SceneNode): { stage: Container; views: NodeView[] } {
  const stage = new Container({ isRenderGroup: true });
  const views: NodeView[] = [];
  for (const list of root.children) {
    const group = new NodeView();
    group.position.copyFrom(list.view.position);
    const { x, y, width, height } = list.clip!;
    // Nodes count y upwards and views downwards, so the clip's upper edge becomes the smaller y: y
    // = -60 with height 90 turns into -30.
    group.setClip({ x, y: -y - height, width, height });
    stage.addChild(group);
    for (const { view } of list.children) {
      const copy = new NodeView();
      copy.position.copyFrom(view.position);
      copy.setParts(
        view.parts.map(part => {
          const same = Object.assign(new QuadPart(copy, part.texture, part.quads), {
            range: part.range,
            edge: part.edge,
            tint: part.tint,
            colors: part.colors,
          });
          // Positions and texture coordinates are copied into the new part's own arrays, so later
          // changes to the engine's part do not reach the copy.
          same.positions.set(part.positions);
          same.uvs.set(part.uvs);
          return same;
        }),
      );
      group.addChild(copy);
      views.push(copy);
    }
  }
  // The copy is rendered on its own, outside the painter's stage, so it needs the same offset and
  // scale to cover the same pixels.
  stage.position.copyFrom(engine.painter!.stage.position);
  stage.scale.copyFrom(engine.painter!.stage.scale);
  return { stage, views };
}

async function measure(): Promise<Row[]> {
  const rows: Row[] = [];
  const row = (name: string, value: number, unit: string, limit: number | null) =>
    rows.push({ name, value, unit, limit });
  const painter = engine.painter!;
  const frame = () => engine.tick(0.016);
  const root = engine.root!;

  const screen = add(root, 0, 0, 750, 1334);
  const { pictures, labels } = fullScreen(screen);
  frame();
  // The limit is two calls for each clipped list and one more: 2 * 12 + 1 = 25.
  row('full screen: draw calls', countDraws(frame), 'calls', 2 * MASKS + 1);
  const { stage, views } = bareCopy(screen);
  // `bareCopy` pushes one view for each child, list by list, so an index into this flattened list
  // of nodes is also an index into `views`. This picks out the copies of the pictures, so that
  // both sides move the same 200 quads.
  const moved = new Set(pictures.map(node => screen.children.flatMap(list => list.children).indexOf(node)));
  const bareMoved = views.filter((_, i) => moved.has(i));
  const bare = () => painter.renderer.render(stage);
  // Rendered once before timing, so that the set-up of a first render is not counted.
  bare();

  const [still, bareStill] = await time([frame, bare]);
  row('full screen, nothing moves: a frame', still!, 'ms', null);
  row('full screen, nothing moves: against the bare renderer', still! / bareStill!, 'times', 1.3);
  // Runs y from -25 to 24 and round again, so a picture's place differs from the one it had a
  // frame before and nothing can be skipped.
  const move = (then: () => void) => (i: number) => {
    for (const node of pictures) node.setPosition(node.x, (i % 50) - 25);
    then();
  };
  const [lively, bareLively] = await time([
    move(frame),
    i => {
      for (const view of bareMoved) view.position.set(view.position.x, (i % 50) - 25);
      bare();
    },
  ]);
  row('full screen, 200 pictures move: a frame', lively!, 'ms', null);
  row('full screen, 200 pictures move: against the bare renderer', lively! / bareLively!, 'times', 1.3);
  const [typing] = await time([
    i => {
      // 31 is more than the 30 labels, so the texts of one frame do not turn up in the next: frame
      // 0 ends at 20000029 and frame 1 begins at 20000031.
      for (let k = 0; k < 30; k++) labels[k]!.string = String(20000000 + i * 31 + k);
      frame();
    },
  ]);
  row('full screen, 30 texts change: a frame', typing!, 'ms', 2);
  const [toggling] = await time([
    i => {
      pictures[0]!.active = i % 2 === 0;
      frame();
    },
  ]);
  row('full screen, a picture comes and goes: a frame', toggling!, 'ms', 4);

  // A second full screen, with 60 figures besides. It gets one frame while active, so that it has
  // been drawn before it is hidden.
  const covered = add(root, 0, 0, 750, 1334);
  const below = fullScreen(covered);
  const figures = crowd(covered, 60);
  frame();
  covered.active = false;
  // Both works are the same moving frame; what differs is the tree. For the first the hidden
  // screen is attached, for the second it is taken out, so the ratio is the cost of merely having
  // it there.
  const [withCovered, alone] = await time([move(frame), move(frame)], which => {
    if (which === 0) root.addChild(covered);
    else covered.removeFromParent();
  });
  row('a covered screen with 60 figures: against none', withCovered! / alone!, 'times', 1.1);
  // The comparison may have ended with the screen taken out; what follows needs it in the tree.
  root.addChild(covered);
  const [writing] = await time([
    i => {
      // No frame is run here: the time is that of the writing alone, to nodes under an inactive
      // parent.
      for (let k = 0; k < 30; k++) below.labels[k]!.string = String(30000000 + i + k);
      below.pictures[i % 200]!.active = i % 3 === 0;
    },
  ]);
  row('a covered screen: writing 30 texts to it', writing!, 'ms', 0.1);

  screen.active = false;
  covered.active = true;
  // `fullScreen` adds its lists before `crowd` adds the figures, so the first 12 children are the
  // lists. With them off, the figures are what is left to draw.
  for (const node of covered.children.slice(0, MASKS)) node.active = false;
  frame();
  const [playing] = await time([frame]);
  row(`${figures} figures play: a frame`, playing!, 'ms', 2);
  row(`${figures} figures play: draw calls`, countDraws(frame), 'calls', 1);
  return rows;
}

await startBrowser(document.querySelector('canvas')!, () => useFont());
// The skeletons are kept in the order in which they arrive, and `ready` waits for the last of
// them.
engine.assets.loadBundle('RoleAni', (_, bundle) => {
  const paths = Object.keys(bundle!.data.assets).slice(0, 12); // fewer pages than one draw call can mix
  for (const path of paths)
    bundle!.load(path, SkeletonAsset, (_, asset) => {
      heroes.push(asset!);
      if (heroes.length === paths.length) Object.assign(window, { ready: true });
    });
});
Object.assign(window, { engine, measure });
