import { type UiObject, UiTween } from '#src/uikit';

/** What the choices brought: some goods, and the box in which they came. */
export interface OpeningRewards {
  itemIds: number[];
  accompanyBoxId: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    AccpGifRedModule: OpeningRewards;
    AccpRewardModule: OpeningRewards;
  }
}

export function fade(object: UiObject, from: number, to: number, seconds: number): UiTween {
  object.alpha = from;
  return UiTween.to(from, to, seconds).setTarget(object, 'alpha');
}
