/** The systems that have achievements; each is called by the id of one of its functions. */
export const AHIEVEMENT_TYPE = {
  JUNTO: 2006,
  KNIGHT: 3002,
  TREASURE_EQUIP: 3004,
  WORLD: 4001,
  COME: 4003,
  TRAVEL: 4004,
  TOWER: 5001,
  KNIGHT_TRIAL: 5002,
  ARENA: 5003,
  WUJI: 5004,
} as const;

export const machievementConst = {
  AHIEVEMENT_TYPE,
  AHIEVEMENT_STATUS: { ALREADY_GET: 1, NOT_GET: 2, WAIT_GET: 3 },
  /** Achievements, and gifts. */
  ACHIEVEMENT_PAGE: { COME_REWARD: 0, COME_PAY: 1 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    AchievementModule: { achievementType?: number };
  }
}
