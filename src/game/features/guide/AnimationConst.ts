declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** Plays a figure's animation, or shows a picture, over everything. */
    AnimationModule: {
      /** One of `ANIMATION_TYPE`. */
      type: number;
      /** "Animation" by default. */
      bundle?: string;
      aniPath: string;
      /** Several are played one after the other. */
      aniName?: string | string[];
      /** Upside down; for several, each by itself. */
      vMirror?: boolean | number | (boolean | number)[];
      autoHide?: boolean;
      speedMult?: number;
      /** A listener for all of the figure's events, or for the named one. */
      listenEvt?: ((name: string, figure: import('#src/engine').Skeleton) => void) | { name: string; cb: () => void };
      /** Whether taps stop at the panel; by default they reach the screen below. */
      opaque?: boolean;
      complete?: (figure: import('#src/engine').Skeleton) => void;
    };
    /** Types a text over a dimmed screen. */
    TypeWriterModule: {
      str: string;
      /** Fades away by itself after the last letter; true by default. */
      autoHide?: boolean;
      showArrow?: boolean;
      showMask?: boolean;
    };
    CommonEventModule: import('./CommonEventConst').CommonEventOpenData;
    /** `time` counts half seconds; `titleId` is a row of `progressbar_title`. */
    CompEventProgressModule: { time: number; titleId: number };
    /** `imgName` is a picture of the package Icon. */
    BoxGameModule: { imgName?: string; randomOneGold?: boolean };
    CartoonModule: { cartoonID: number };
  }
}

export {};
