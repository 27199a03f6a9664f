/*
 * Measures how long the engine takes over a frame and how many draw calls it needs, in two scenes
 * built straight from nodes. The first is a full screen of clipped lists, measured at rest and
 * under three kinds of change; the second is a crowd of animated figures. Each scene is switched
 * off before the next step, so that it does not count there. At the end the hidden crowd serves to
 * check that covered figures are not stepped.
 */
import { Texture } from 'pixi.js';
import { ClipBox, engine, SceneNode, SDFLabel, Skeleton, SkeletonAsset, Sprite, SpriteFrame } from '#src/engine';
import { board } from '../../gallery/GalleryEntry';
import type { GalleryGame } from '../../gallery/GalleryGame';
import { mark } from './marks';
import { timeFrame } from './measure';

const LISTS = 12;
const PICTURES = 200;
const TEXTS = 300;
const PANELS = 30;
const FIGURES = 60;
/** Fewer pages than one draw call can mix. */
const KINDS = 12;

interface Screen {
  node: SceneNode;
  pictures: SceneNode[];
  labels: SDFLabel[];
}

function add(parent: SceneNode, x: number, y: number, width: number, height: number): SceneNode {
  const node = new SceneNode();
  node.setSize(width, height);
  node.setPosition(x, y);
  parent.addChild(node);
  return node;
}

function paint(): Texture {
  const canvas = Object.assign(document.createElement('canvas'), { width: 64, height: 64 });
  const g = canvas.getContext('2d')!;
  g.fillStyle = '#c8452f';
  g.fillRect(0, 0, 64, 64);
  return Texture.from(canvas);
}

/** Clipped lists, each with its share of the labels, pictures and panels. */
function fullScreen(): Screen {
  const icon = Object.assign(new SpriteFrame('icon'), { texture: paint(), width: 40, height: 40 });
  const data = { page: 0, at: [0, 0, 64, 64], slice: [8, 8, 8, 8] };
  const panel = Object.assign(new SpriteFrame('panel'), { texture: paint(), width: 32, height: 32, data });
  const node = add(engine.root!, 0, 0, 750, 1334);
  // Twelve lists stand in three columns and four rows, with x at 125, 375 and 625 and y from 170
  // to 1160.
  const lists = Array.from({ length: LISTS }, (_, i) => {
    const list = add(node, 125 + (i % 3) * 250, 170 + Math.floor(i / 3) * 330, 240, 320);
    list.addComponent(ClipBox);
    return list;
  });
  // The remainders scatter the nodes the same way in each run. Number 13 goes to list 1, at x =
  // 481 % 200 - 100 = -19 and y = 689 % 280 - 140 = -11.
  const place = (i: number, width: number, height: number) =>
    add(lists[i % LISTS]!, ((i * 37) % 200) - 100, ((i * 53) % 280) - 140, width, height);
  for (let i = 0; i < PANELS; i++) {
    const sprite = place(i, 180, 60).addComponent(Sprite);
    sprite.mode = 'sliced';
    sprite.frame = panel;
  }
  const pictures = Array.from({ length: PICTURES }, (_, i) => place(i, 40, 40));
  for (const picture of pictures) picture.addComponent(Sprite).frame = icon;
  const labels = Array.from({ length: TEXTS }, (_, i) => place(i, 0, 0).addComponent(SDFLabel));
  for (const [i, label] of labels.entries()) label.string = String(10000000 + i);
  return { node, pictures, labels };
}

/** Heroes of several kinds, standing idle. */
async function crowd(game: GalleryGame): Promise<SceneNode> {
  const heroes: SkeletonAsset[] = [];
  engine.assets.loadBundle('RoleAni', (_, bundle) => {
    for (const path of Object.keys(bundle!.data.assets).slice(0, KINDS))
      bundle!.load(path, SkeletonAsset, (_, asset) => heroes.push(asset!));
  });
  // The figures arrive one by one through callbacks. The wait is for exactly `KINDS` of them, so
  // the bundle must hold at least that many.
  await game.until('the figures', () => heroes.length === KINDS);
  const node = add(engine.root!, 0, 0, 750, 1334);
  for (let i = 0; i < FIGURES; i++) {
    const place = add(node, 60 + (i % 10) * 70, 100 + Math.floor(i / 10) * 200, 0, 0);
    place.setScale(0.25);
    const figure = place.addComponent(Skeleton);
    figure.data = heroes[i % KINDS]!;
    figure.play('idle', true);
  }
  return node;
}

async function measure(game: GalleryGame): Promise<void> {
  // This comes before `fullScreen`, which adds its own node to the same root and would otherwise
  // be hidden as well.
  for (const child of engine.root!.children) child.active = false; // the game's own screens
  const { node, pictures, labels } = fullScreen();
  // With 12 lists, the limit is 25 draw calls, and none of the changes below may raise it.
  const draws = 2 * LISTS + 1;
  await timeFrame(game, 'a full screen at rest', { ms: 0.1, draws });
  await timeFrame(game, `a full screen, ${PICTURES} pictures move`, { ms: 0.3, draws }, i => {
    for (const picture of pictures) picture.setPosition(picture.x, (i % 50) - 25);
  });
  await timeFrame(game, 'a full screen, 30 texts change', { ms: 1, draws }, i => {
    // A frame uses 30 numbers and the next starts 31 higher, so no text returns during the
    // samples: frame 0 ends at 20000029 and frame 1 begins at 20000031.
    for (let k = 0; k < 30; k++) labels[k]!.string = String(20000000 + i * 31 + k);
  });
  await timeFrame(game, 'a full screen, a picture comes and goes', { ms: 1, draws }, i => {
    pictures[0]!.active = i % 2 === 0;
  });
  node.active = false;

  const figures = await crowd(game);
  await timeFrame(game, `${FIGURES} figures play`, { ms: 0.5, draws: 1 });
  figures.active = false;
  let steps = 0;
  const { step } = Skeleton.prototype;
  // The method is replaced for all skeletons at once, to count its calls during a single tick. It
  // still calls the original, and that is put back right after the tick, so later animation is not
  // counted. The limit of 0 means that not one inactive figure may be stepped.
  Skeleton.prototype.step = function (dt) {
    steps++;
    step.call(this, dt);
  };
  engine.tick(0.016);
  Skeleton.prototype.step = step;
  mark('count', { name: 'figures that play on a covered screen', value: steps, unit: '', limit: 0 });
}

export const drawing = [board('drawing', measure, { as: 'visitor' })];
