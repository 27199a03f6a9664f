/*
 * Plays the effects of a draw inside the area between two marker images. show gives each find a
 * random point, adds a skeleton there if the find has a quality, and hands the skeletons to an
 * animation queue. When the queue ends, the skeletons are disposed and the caller's completion
 * runs. One queue name is shared, and show stops whatever is still playing before it starts.
 */
import { mrandom } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { ItemNum } from '#src/game/config/ItemNum';
import { SoundId } from '#src/game/config/SoundConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import type { TreasureDrawAniAreaGui } from '#src/gen/gui/TreasureEquip';
import { UiSkeleton } from '#src/uikit';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { mtreasureEquipConst } from '../../TreasureEquipConst';

const QUEUE = { MODULE: 'TreasureDrawAniAreaModel', NAME: 'draw', INTERVAL: 0.15 };
const POOL_SIZE = 3000;
const SIDE_MARGIN = 20;
/**
 * Keyed by quality; the effects grow or keep their size as the quality rises. A quality that is
 * not listed falls back to an empty animation name at scale 1.
 */
const EFFECTS: Readonly<Record<number, [animation: string, scale: number]>> = {
  2: ['play_lv', 0.1],
  3: ['play_lan', 0.2],
  4: ['play_zi', 0.4],
  5: ['play_huang', 0.5],
  6: ['play_fense', 0.6],
  7: ['play_hongse', 0.6],
};

type Point = readonly [x: number, y: number];

/**
 * For the treasure draw the item ids are those of fragments, so the quality comes from the
 * treasure that the fragment belongs to. Other draws take it from the item itself.
 */
const qualityOf = (itemId: number, drawType: number): number | undefined =>
  drawType === mtreasureEquipConst.DRAW_TYPE.TREASURE
    ? TreasureEquipCfg.getBaseConfigByFragId(itemId)?.Quality
    : ItemCfg.getItemCfgById(itemId)?.ItemQuality;

/** The finds of a draw light up one after the other, each at a spot of its own. */
export class TreasureDrawAniAreaModel {
  private points: Point[] | undefined;
  private holders: UiSkeleton[] = [];

  constructor(private readonly area: TreasureDrawAniAreaGui) {}

  show(list: readonly ItemNum[], drawType: number, done: () => void): void {
    this.stopAllSpAnis();
    const points = this.takePoints(list.length);
    // Finds without a quality get no effect. Points are still matched by position in the list, so
    // a skipped find leaves its point unused and does not shift the others.
    const spAnis = list.flatMap(({ itemId }, i) => {
      const quality = qualityOf(itemId, drawType);
      if (!quality) return [];
      const [aniName, scale] = EFFECTS[quality] ?? ['', 1];
      const target = this.area.addChild(new UiSkeleton());
      target.setXY(...points[i]!);
      this.holders.push(target);
      // The scale and the sound wait for the load callback, so they come with the effect itself
      // and not when the queue is filled.
      const loadCallback = () => {
        target.setScale(scale);
        AudioLogic.instance.playById(SoundId.KNIGHT_CARD_TURNUP);
      };
      return { target, bundle: BundleName.TreasureEquip, spPath: 'Ani/tanbaojiemian', aniName, loadCallback };
    });
    // The old skeletons go before done runs. In the other order, a done that started a new show
    // would have its fresh skeletons disposed here.
    const callback = () => {
      this.releaseSp3ds();
      done();
    };
    manimUtil.playSpAniQueue(QUEUE.MODULE, QUEUE.NAME, { spAnis, interval: QUEUE.INTERVAL, callback });
  }

  /** The completion is not called. */
  stopAllSpAnis(): void {
    manimUtil.stopModuleSpAniQueues(QUEUE.MODULE);
    this.releaseSp3ds();
  }

  releaseSp3ds(): void {
    for (const holder of this.holders) holder.dispose();
    this.holders = [];
  }

  /** Shuffles as much of the pool as is taken. */
  private takePoints(count: number): Point[] {
    const { m_imgStart: start, m_imgEnd: end } = this.area;
    // Made at the first draw and kept, from the positions the marker images had then. Points keep
    // 20 clear of the left and right markers but may reach the upper and lower ones.
    const points = (this.points ??= Array.from({ length: POOL_SIZE }, (): Point => [
      mrandom.getRandomNum(start.x + SIDE_MARGIN, end.x - SIDE_MARGIN, 2),
      mrandom.getRandomNum(start.y, end.y, 2),
    ]));
    // Swaps position i with a random one from i onwards, so earlier picks are not touched again
    // and no pool entry is taken twice. For ten finds, ten swaps are enough, not 3000.
    for (let i = 0; i < count; i++) {
      const j = mrandom.getRandomNum(i, points.length - 1);
      [points[i], points[j]] = [points[j]!, points[i]!];
    }
    return points.slice(0, count);
  }
}
