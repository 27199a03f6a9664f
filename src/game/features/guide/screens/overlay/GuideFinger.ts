import type { Point, Rect } from '#src/engine';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { type UiSkeleton, UiTween } from '#src/uikit';

const SPEED = 1000;
const LONGEST_SECONDS = 0.5;
/** Nearer to the right or the lower edge, the hand is turned so that it stays on the stage. */
export const HAND_SIZE = 120;
/** Of the target's height, from the side where the hand lies: what is written there can still be read. */
const REACH = 0.2;

/** The hand that points. Its tip lies on the holder's position. */
export class GuideFinger {
  private point: Point | null = null;

  constructor(private readonly holder: UiSkeleton) {}

  /** Glides to the target and taps there. */
  moveTo(target: Rect): void {
    const { holder } = this;
    const { width, height } = holder.parent!;
    const isLow = target.y + target.height / 2 > height - HAND_SIZE;
    const to = { x: target.x + target.width / 2, y: target.y + target.height * (isLow ? REACH : 1 - REACH) };
    if (!this.aim(to)) return;
    const from = { x: holder.x, y: holder.y };
    const step = (t: number) => {
      holder.setXY(from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t);
      holder.setScale(to.x > width - HAND_SIZE ? -1 : 1, isLow ? -1 : 1);
    };
    this.play('hand', () =>
      UiTween.to(0, 1, Math.min(Math.hypot(to.x - from.x, to.y - from.y) / SPEED, LONGEST_SECONDS))
        .setTarget(this, step)
        .setEase('sineOut')
        .onComplete(() => (holder.animationName = 'hand_texiao')),
    );
  }

  /** Shows how a card is dragged from the point. */
  dragFrom(at: Point): void {
    if (this.aim(at)) this.play('jiantou', () => this.holder.setXY(at.x, at.y));
  }

  hide(): void {
    UiTween.killOf(this);
    this.holder.visible = false;
    this.point = null;
  }

  /** False where it points there already. */
  private aim(to: Point): boolean {
    if (this.point?.x === to.x && this.point.y === to.y) return false;
    UiTween.killOf(this);
    this.point = to;
    return (this.holder.visible = true);
  }

  private play(animation: string, then: () => void): void {
    const { holder, point } = this;
    holder.srcPos = { x: holder.x, y: holder.y };
    mspineUtil.updateSpine(BundleName.Guide, 'skeleton', holder, animation, true, () => this.point === point && then());
  }
}
