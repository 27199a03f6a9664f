export const mrecruitConst = {
  /** The pools: for beginners, for heroes, for one prayed for, for the famous. */
  RECRUIT_TYPE: { RECRUIT_XS: 1, RECRUIT_XK: 2, RECRUIT_JHL: 3, RECRUIT_MX: 4 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** Who a hero is. */
    RecruitRoleModule: { roleId: number; preview?: boolean };
  }
}
