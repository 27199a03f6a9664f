import { ModuleName } from '#src/game/config/ModuleName';

const POSITION_ID = {
  POSITION_101: 101,
  POSITION_201: 201,
  POSITION_302: 302,
  POSITION_303: 303,
  POSITION_401: 401,
} as const;

/** The lobby's entrances, as the table `scene_position` numbers them. */
export const mmainSceneConst = {
  /** The column `Menu`: in which list an entrance stands. */
  POSITION_TYPE: { MAIN_Right: 1, MAIN_Right_top: 2, MAIN_Left: 3 },
  /** Entrances that stand for no activity. */
  POSITION_ID,
  POSITION_CONFIG: {
    [POSITION_ID.POSITION_101]: ModuleName.ActivityEnterModule,
    [POSITION_ID.POSITION_201]: ModuleName.WelfareMainModule,
    [POSITION_ID.POSITION_302]: ModuleName.ActivityBannerModule,
    [POSITION_ID.POSITION_401]: ModuleName.CrossServerMainModule,
  } as Readonly<Record<number, string>>,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** What is on today, beside the button that was tapped. */
    DinnerMaskModule: { btn: import('#src/uikit').UiObject };
  }
}
