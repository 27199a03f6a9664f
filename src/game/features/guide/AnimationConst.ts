declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** Plays a figure's animation, or shows a picture, over everything. */
    AnimationModule: {
      /** One of `ANIMATION_TYPE`. */
      type: number;
      bundle: string;
      aniPath: string;
      /** Several are played one after the other. */
      aniName: string | string[];
      /** Upside down; for several, each by itself. */
      vMirror?: boolean | boolean[];
      autoHide?: boolean;
      speedMult?: number;
      /** Hears of the figure's events, or of the one called so. */
      listenEvt?: ((name: string, figure: import('#src/engine').Skeleton) => void) | { name: string; cb: () => void };
      opaque?: boolean;
      complete: (figure: import('#src/engine').Skeleton) => void;
    };
    GuideMainModule: { curPosId?: number; nodeArray?: import('#src/uikit').UiObject[] };
  }
}

export {};
