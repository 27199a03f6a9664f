export const mworldBossConst = { LANG_KEY: 'WORLD_BOSS' } as const;

/** The boss fights that earn the box. */
export const BOX_FIGHTS = 3;

export const LOG_TYPE = {
  /** The player tried to snatch. */
  SNATCH: 1,
  /** Somebody tried to snatch from the player. */
  SNATCHED: 2,
  BOSS: 3,
  /** Between two other players. */
  OTHERS: 4,
  OTHERS_LARGE: 5,
} as const;

/** A row applies up to and including its `OpeningDay`; the last one stays. */
export function difficultyOn<Row extends { OpeningDay: number }>(
  rows: readonly Row[],
  openDays: number,
): Row | undefined {
  const ordered = [...rows].sort((a, b) => a.OpeningDay - b.OpeningDay);
  return ordered.find(row => row.OpeningDay >= openDays) ?? ordered.at(-1);
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** The timed event whose boss is shown. Links from chat and tasks name none, and get the daily one. */
    WorldBossMainModule: { activityId?: number };
    WorldBossSignUpModule: { activityId?: number };
  }
}
