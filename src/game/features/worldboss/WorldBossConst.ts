export {};

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** The timed event whose boss is shown. */
    WorldBossMainModule: { activityId?: number };
  }
}
