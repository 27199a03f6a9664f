import type { Point } from '#src/engine';
import { type UiComponent, type UiSkeleton, UiTween } from '#src/uikit';

// oxlint-disable-next-line typescript/no-explicit-any -- a mixin base must take any[]
type Gui = new (...args: any[]) => UiComponent & { m_animation: UiSkeleton };

/** Adds walking to a figure that is shown at `scale`. `play` switches its animation. */
export function WalkerBase<T extends Gui>(gui: T, scale: number, play: (holder: UiSkeleton, name: string) => void) {
  return class extends gui {
    /** `facing` is the figure's position minus the point that it looks at. Figures are drawn looking right. */
    updatePlayerAni(status: string, facing?: Point): void {
      const holder = this.m_animation;
      if (holder.figure && holder.animationName !== status) play(holder, status);
      if (facing) holder.scaleX = facing.x > 0 ? -scale : scale;
    }

    stopAllCustomActions(): void {
      UiTween.killOf(this);
    }
  };
}
