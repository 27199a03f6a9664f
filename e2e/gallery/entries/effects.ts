// The stock effects and the small figures, as the game's renderer draws them.
import { mroleQUtil } from '#src/game/widgets/heroes/RoleQUtil';
import { UiPackage, UiRoot, UiSkeleton } from '#src/uikit';
import { board } from '../GalleryEntry';
import type { GalleryGame } from '../GalleryGame';

/** A figure, its animation, the second at which it stands still, and its scale. */
type Shown = [src: string, animation: string, second: number, scale?: number];

/** Each stands with its origin in the middle of its cell, or `down` below that. */
const grid =
  (columns: number, list: Shown[], down = 0) =>
  async (game: GalleryGame) => {
    const { width, height } = UiRoot.inst;
    UiRoot.inst.addChild(UiPackage.create('ui://Common/CompCommonBg4')!).setSize(width, height);
    const rows = Math.ceil(list.length / columns);
    const holders = list.map(([src]) => Object.assign(UiRoot.inst.addChild(new UiSkeleton()), { src }));
    await game.until('the figures are loaded', () => holders.every(holder => holder.figure));
    for (const [i, [, animation, second, scale = 0.55]] of list.entries()) {
      const holder = holders[i]!;
      const { figure, content } = holder;
      holder.figure = figure; // no longer fitted into the holder
      holder.setPivot(0.5, 0.5, true);
      holder.setScale(scale);
      holder.setXY((((i % columns) + 0.5) * width) / columns, ((Math.floor(i / columns) + 0.5) * height) / rows + down);
      content.play(animation);
      content.step(second);
      content.paused = true;
    }
  };

const stock = (name: string, seconds: Record<string, number>) =>
  Object.entries(seconds).map(([animation, second]): Shown => [`Gallery/sampler/${name}`, animation, second]);

const CHEST = 'Travel/spine/jinbaoxiang_fx/jinbaoxiang_fx';

export const entries = [
  board(
    'stock effects',
    grid(3, [
      ...stock('once', { burst: 0.16, ring: 0.35, sparks: 0.25, gather: 0.42, beam: 0.4, sweep: 0.33 }),
      ...stock('strokes', { slash: 0.14, arc: 0.18, splash: 0.3, dust: 0.3, seal: 0.3, title: 0.4 }),
      ...stock('lasting', { glow: 1, rays: 1, motes: 1, fall: 1, flame: 1, rim: 1 }),
      ...[0.1, 0.75, 1.4].map((second): Shown => [CHEST, 'show', second, 0.5]),
    ]),
    { height: 1624 },
  ),
  board(
    'small figures',
    grid(
      5,
      [
        ...['player_m', 'player_f', 'player_road'].map((name): Shown => [`Common/Ani/pet/${name}`, 'run', 0.05, 0.32]),
        ...Object.values(mroleQUtil.PET_Q).map((name): Shown => [`Common/Ani/pet/${name}`, 'idle', 0, 0.8]),
      ],
      100,
    ),
  ),
];
