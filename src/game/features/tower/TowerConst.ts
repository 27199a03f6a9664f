export const mtowerConst = {
  /** The main tower and the four beside it. */
  TOWER_ID: { MAIN: 100801, DRAGON: 100802, TIGER: 100803, FINCH: 100804, BASALTIC: 100805 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    TowerUIModule: { towerId: number };
  }
}
