/*
 * Starts tweens on any object and plays the entrance of a list's rows. The two one-call forms
 * clear the target, then let a shared helper set target, ease and completion on a fresh tween,
 * which the caller gets back. The row entrance builds its own chain instead: each row fades in
 * while it rises past its place, then a short second tween brings it back. The rows share one
 * count of those still moving, which decides when the list takes touches again.
 */
import type { EaseName } from '#src/engine';
import { mtrace } from '#src/framework';
import { type UiList, type UiObject, UiTween } from '#src/uikit';
import { mlistEffectUtil } from '../lists/ListEffectUtil';

// oxlint-disable-next-line typescript/no-explicit-any -- setters of all objects fit here
type Setter<T> = (keyof T & string) | ((this: T, ...values: any[]) => unknown);
type Done = () => void;

const MARK = '-------->>>>';
const SETTLE = 0.1;

function start<T extends object>(
  tween: UiTween,
  target: T,
  setter: Setter<T>,
  complete: Done | null | undefined,
  ease: EaseName,
): UiTween {
  return tween
    .setTarget(target, setter)
    .setEase(ease)
    .onComplete(() => complete?.());
}

/** One-call tweens; each first kills the target's earlier tweens. */
export const mtweenUtil = {
  /** Offsets for `tweenVListItem` with less overshoot than its defaults, in pixels. */
  Y_START_OFFSET: 150,
  Y_END_OFFSET: 5,

  showGuiTweenTo<T extends object>(
    target: T,
    setter: Setter<T>,
    from: number,
    to: number,
    seconds: number,
    complete?: Done | null,
    ease: EaseName = 'linear',
  ): UiTween {
    if (Number.isNaN(seconds)) mtrace.error(`${MARK}isNaN 异常 1== `, seconds);
    // Has to come before the new tween gets its target, or it would end that one too.
    UiTween.killOf(target);
    return start(UiTween.to(from, to, seconds), target, setter, complete, ease);
  },

  showGuiTweenTo2<T extends object>(
    target: T,
    setter: Setter<T>,
    fromX: number,
    fromY: number,
    toX: number,
    toY: number,
    seconds: number,
    complete?: Done | null,
    ease: EaseName = 'linear',
  ): UiTween {
    if (Number.isNaN(seconds)) mtrace.error(`${MARK}isNaN 异常 2 == `, seconds);
    UiTween.killOf(target);
    return start(UiTween.to2(fromX, fromY, toX, toY, seconds), target, setter, complete, ease);
  },

  killTweenAndResetVListItem: mlistEffectUtil.listToStartAndRemoveChildren,

  /** The rows rise from below, a little too far, and settle. */
  tweenVListItem<Row extends UiObject>(list: UiList<Row>, startOffset = 150, endOffset = 15, complete?: Done): void {
    let left = list.numChildren;
    list.touchable = false;
    list.children.forEach((row, i) => {
      const { y } = row;
      // Later rows start later and move longer: row 0 takes 0.06 seconds at once, row 4 takes 0.1
      // seconds after a wait of 0.2.
      const seconds = (0.02 * (i + 1) + 0.1) / 2;
      const delay = (seconds * i) / 2;
      row.alpha = 0;
      UiTween.to(0, 1, seconds).setTarget(row, 'alpha').setOwner(list).setDelay(delay);
      // With the default offsets, a row whose place is 100 goes from 250 to 85, then settles by 15
      // to 100.
      const rise = UiTween.to(y + startOffset, y - endOffset, seconds)
        .setTarget(row, 'y')
        .setOwner(list)
        .setEase('linear')
        .setDelay(delay);
      rise.onComplete(() => {
        UiTween.to(row.y, row.y + endOffset, SETTLE)
          .setTarget(row, 'y')
          .setOwner(list)
          .onComplete(() => {
            // Sets the exact place again, whatever rounding the two tweens left.
            row.y = y;
            row.alpha = 1;
            if (--left) return;
            list.touchable = true;
            complete?.();
          });
      });
    });
  },
};
