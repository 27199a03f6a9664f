declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    /** Who a hero is. */
    RecruitRoleModule: { roleId: number };
  }
}

export {};
