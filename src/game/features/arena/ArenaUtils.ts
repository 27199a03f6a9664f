/*
 * Helps arena screens to animate a changed rank number and to write a time left as days and hours.
 */
import { mtime } from '#src/framework';
import { type UiLabel, UiTween } from '#src/uikit';

export const marenaUtils = {
  /** Scales the label up, then back down with its new number. */
  updateRankLabel(label: UiLabel, value: number, duration = 0.1, onDone?: () => void): void {
    const scale = (from: number, to: number, seconds: number) =>
      UiTween.to(from, to, seconds).setTarget(label, label.setScale);
    // A change still running would pull at the same scale.
    UiTween.killOf(label);
    // By default the two steps take 0.1 and 0.05 seconds.
    scale(1, 1.3, duration).onComplete(() => {
      label.title = String(value);
      scale(0.1, 1, duration / 2).onComplete(() => onDone?.());
    });
  },

  daysAndHours: (seconds: number): string => mtime.timeLeft(seconds, 'dd天hh时'),
};
