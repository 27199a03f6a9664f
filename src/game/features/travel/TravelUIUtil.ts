import type { Sprite } from '#src/engine';
import { UiTween } from '#src/uikit';

/** A stretch that descends by less than this share of the picture counts as flat. */
const FLAT = 0.018;
const MARGIN = 0.01;
const ANI_TYPE = { ORDINARY: 1, FLAT: 2 } as const;

const materials = new WeakMap<Sprite, PointMaterial>();

/**
 * Shows a road picture up to an end position; positions are shares of the picture, from its upper left corner.
 * Roads climb from the lower edge, so all that lies below the end is shown.
 */
export class PointMaterial {
  startX = 0;
  startY = 0;
  cirrectX = 0;
  endX = 0;
  endY = 0;
  aniType: number = ANI_TYPE.ORDINARY;
  /** How far the stretch has grown, from 0 to 1. */
  grown = 1;

  private constructor(private readonly sprite: Sprite) {}

  static of(sprite: Sprite): PointMaterial {
    if (!materials.has(sprite)) materials.set(sprite, new PointMaterial(sprite));
    return materials.get(sprite)!;
  }

  set(values: Partial<Omit<PointMaterial, 'set'>>): void {
    Object.assign(this, values);
    const { startY, endX, endY, grown } = this;
    // A stretch from the corner (0, 0) enters a new map; it shows once it has arrived.
    const isEmpty = !endX || (!startY && grown < 1);
    const edge = this.aniType === ANI_TYPE.FLAT ? startY + (endY - startY) * grown : endY;
    this.sprite.showPart(0, 0, 1, isEmpty ? 0 : 1 - edge);
  }
}

function begin(sprite: Sprite, startX: number, startY: number, endY: number): { material: PointMaterial; toY: number } {
  const material = PointMaterial.of(sprite);
  const isFlat = endY - startY < FLAT;
  UiTween.killOf(material);
  material.set({ startX, startY, cirrectX: startX - MARGIN, aniType: isFlat ? ANI_TYPE.FLAT : ANI_TYPE.ORDINARY });
  return { material, toY: isFlat ? endY + MARGIN : endY };
}

export const TravelUIUtil = {
  /** All zero empties the road. */
  setPointEff(sprite: Sprite, startX: number, startY: number, endX: number, endY: number): void {
    const { material, toY } = begin(sprite, startX, startY, endY);
    material.set({ endX, endY: toY, grown: 1 });
  },

  setPointAni(sprite: Sprite, startX: number, startY: number, endX: number, endY: number, seconds: number): void {
    const { material, toY } = begin(sprite, startX, startY, endY);
    const fromY = material.aniType === ANI_TYPE.FLAT ? toY : startY;
    const grow = (grown: number) => {
      if (sprite.node.isValid)
        material.set({ grown, endX: startX + (endX - startX) * grown, endY: fromY + (toY - fromY) * grown });
    };
    if (!seconds) return grow(1);
    grow(0);
    UiTween.to(0, 1, seconds).setTarget(material, grow).setEase('linear');
  },
};
