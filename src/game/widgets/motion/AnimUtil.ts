import { mstring } from '#src/framework';
import { type UiObject, UiTween } from '#src/uikit';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { rewardFlights } from './rewardFlights';
import { spineQueues } from './spineQueues';

/** Motion that several screens share. */
export const manimUtil = {
  ...rewardFlights,
  ...spineQueues,

  /** The number runs from one value to the other; `format` has {0} where it stands. */
  playNumberLabelChangeAni(
    label: UiObject | null,
    from: number,
    to: number,
    seconds = 0.1,
    complete?: () => void,
    format?: string,
  ): void {
    if (!label) return complete?.();
    label.text = String(from);
    const show = (value: number) => {
      const shown = Math.floor(value);
      label.text = format ? mstring.replaceString(format, shown) : String(shown);
    };
    UiTween.to(from, to, seconds)
      .setTarget(label, show)
      .onComplete(() => complete?.());
  },
};

msessionSteps.bind({ restart: () => manimUtil.emptyPool() });
