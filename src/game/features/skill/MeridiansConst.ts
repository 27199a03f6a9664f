export const mmeridiansConst = {
  /** `INIT`: no direction is chosen yet. */
  MERIDIANS_STATUS: { INIT: 0, ORDER_ING: 1, REVERSE_ING: 2, ORDER_COMPLETE: 3, REVERSE_COMPLETE: 4 },
  /** Ask how the practice stands, start it, harvest its qi. */
  MERIDIANS_OPT: { SYNC_PRACTICE: 0, OPEN_PRACTICE: 1, GET_MAXVP: 2 },
  MERIDIANS_DIR: { ORDER: 1, REVERSE: 2 },
  MERIDIANS_DIR_TEXT: { 1: '正炼', 2: '逆炼' } as Readonly<Record<number, string>>,
  ACUPOINT_STATUS: { WAIT_ACTIVE: 0, ACTIVEED: 1 },
  ACUPOINT_CFG_TYPE: { EFFECT: 0, ATTR: 1, BUFF: 2 },
} as const;

/** The acupoint that follows `activated` others, or -1. In both directions the last of the list comes last. */
export function nextAcupoint(acupoints: readonly number[], status: number | undefined, activated: number): number {
  const { ORDER_ING, REVERSE_ING } = mmeridiansConst.MERIDIANS_STATUS;
  const last = acupoints.length - 1;
  if (activated > last || (status !== ORDER_ING && status !== REVERSE_ING)) return -1;
  return acupoints[status === ORDER_ING || activated === last ? activated : last - 1 - activated]!;
}

export interface MeridianOfHero {
  roleUId: string;
  roleId: number;
  meridiansId: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    MeridiansMainModule: { roleUId: string; roleId: number };
    MeridiansBranchSelectModule: MeridianOfHero;
    MeridiansReBuildCfmModule: MeridianOfHero;
    MeridiansReBuildRetModule: MeridianOfHero;
    AcupointMedicineModule: { roleUId: string };
    AcupointMethodModule: { roleUId: string; meridianId: number };
    /** The completed meridian with its direction, and the new one; 0 after the last. */
    AcupointSurmountRetModule: { lastId: number; lastDir: number; curId: number };
  }
}
