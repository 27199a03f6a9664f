const RANK_ID = {
  TOT_FIGHT: 101,
  HONEST_FIGHT: 102,
  EVIL_FIGHT: 103,
  KNIGHT: 104,
  HONEST_TIT: 105,
  EVIL_TIT: 106,
  TRAVEL: 201,
  TOWER_MAIN: 202,
  TOWER_DRAGON: 203,
  TOWER_TIGER: 204,
  TOWER_FINCH: 205,
  TOWER_BASALTIC: 206,
  ARENA: 208,
  CLOUD_SPACE: 209,
  KNIGHT_TRIAL_BOSS1: 211,
  KNIGHT_TRIAL_BOSS2: 212,
  KNIGHT_TRIAL_BOSS3: 213,
  KNIGHT_TRIAL_BOSS4: 214,
  KNIGHT_TRIAL_BOSS5: 215,
  WUJI: 220,
  JUNTO_FIGHT: 301,
  JUNTO_ACTIVE: 302,
  WORLDBOSS_JUNTO: 303,
  WORLDBOSS_PERSONAL: 304,
  TWJH_DEVOTE: 401,
  XLLJ_DEVOTE: 402,
  SWORD: 410,
} as const;
const RANK_TYPE = { PERSONAL: 1, PLAY: 2, JUNTO: 3, EXCLUDE: 4 } as const;
const RANK_STYLE = { PLAYER: 1, KNIGHT: 2, JUNTO: 3 } as const;

type Table<T> = Readonly<Partial<Record<number, T>>>;
const each = <const T>(ids: readonly number[], value: T): Table<T> => Object.fromEntries(ids.map(id => [id, value]));

/** The boards of the main tower and the four lesser ones. */
export const TOWER_BOARDS = [
  RANK_ID.TOWER_MAIN,
  RANK_ID.TOWER_DRAGON,
  RANK_ID.TOWER_TIGER,
  RANK_ID.TOWER_FINCH,
  RANK_ID.TOWER_BASALTIC,
];
export const TRIAL_BOARDS = [
  RANK_ID.KNIGHT_TRIAL_BOSS1,
  RANK_ID.KNIGHT_TRIAL_BOSS2,
  RANK_ID.KNIGHT_TRIAL_BOSS3,
  RANK_ID.KNIGHT_TRIAL_BOSS4,
  RANK_ID.KNIGHT_TRIAL_BOSS5,
];
const GUILD_BOARDS = [RANK_ID.JUNTO_FIGHT, RANK_ID.JUNTO_ACTIVE, RANK_ID.WORLDBOSS_JUNTO];
/** How many places a list shows. */
export const LAST_PLACE = 100;
export const LIKE_STATUS = { SUCCESS: 1, FAILURE: 2 } as const;

export const mrankConst = {
  LANG_KEY: 'RANK',
  RANK_ID,
  /** `EXCLUDE` boards are opened only by their own features. */
  RANK_TYPE,
  RANK_TYPE_DESC: {
    [RANK_TYPE.PERSONAL]: '个人榜',
    [RANK_TYPE.PLAY]: '玩法榜',
    [RANK_TYPE.JUNTO]: '帮派榜',
  } as Table<string>,
  RANK_STYLE,
  /** The sword tournament draws its own rows and has no style. */
  RANK_ID_TO_STYLE: {
    ...each(
      Object.values(RANK_ID).filter(id => id !== RANK_ID.SWORD),
      RANK_STYLE.PLAYER,
    ),
    ...each(GUILD_BOARDS, RANK_STYLE.JUNTO),
    [RANK_ID.KNIGHT]: RANK_STYLE.KNIGHT,
  } as Table<number>,
  /** Boards whose score is not a plain number, with the key of its text. Stars have a widget instead. */
  RANK_TXT_DESC: {
    [RANK_ID.TRAVEL]: 'TRAVEL_NODE',
    [RANK_ID.WUJI]: 'STARS',
    ...each([...TOWER_BOARDS, RANK_ID.CLOUD_SPACE], 'TOWER_TIER'),
    ...each(TRIAL_BOARDS, 'TRIAL_TIER'),
    [RANK_ID.JUNTO_ACTIVE]: 'ACTIVITY',
    ...each([RANK_ID.WORLDBOSS_JUNTO, RANK_ID.WORLDBOSS_PERSONAL], 'BOSS_SCORE'),
    ...each([RANK_ID.TWJH_DEVOTE, RANK_ID.XLLJ_DEVOTE], 'CROSS_SCORE'),
  } as Table<'TRAVEL_NODE' | 'STARS' | 'TOWER_TIER' | 'TRIAL_TIER' | 'ACTIVITY' | 'BOSS_SCORE' | 'CROSS_SCORE'>,
  /** Boards without the player's own row. */
  RANK_NO_ME: each([...GUILD_BOARDS, RANK_ID.WORLDBOSS_PERSONAL], true),
  PRO_REW_STATE: { NOT_OVER: -1, CAN_GET: 0, GETED: 1 },
  CROSS_FLAG: { THIS_SERVER: 0, ALL_SERVER: 1 },
  SINGLELIST_PAGE: { THIS_SERVER: 'thisserver', ALL_SERVER: 'allserver', REWARD: 'reward' },
} as const;

const EXTENSIONS = {
  [RANK_ID.ARENA]: 'ArenaExtendInfo',
  [RANK_ID.WUJI]: 'StarChallengeExtendInfo',
  [RANK_ID.KNIGHT]: 'RolePowerExtendInfo',
  [RANK_ID.SWORD]: 'HuaShanSwordFightExtendInfo',
} as const;

/** The message in an entry's `extendData`, for the boards that have one. */
export const extensionOf = (rankId: number) =>
  (EXTENSIONS as Table<(typeof EXTENSIONS)[keyof typeof EXTENSIONS]>)[rankId];

/** The message of a board's entries. */
export function entryMessageOf(rankId: number) {
  if (rankId === RANK_ID.WORLDBOSS_JUNTO) return 'WorlBossGangRankInfo';
  if (rankId === RANK_ID.WORLDBOSS_PERSONAL) return 'WorldBossPersonRankInfo';
  return rankId === RANK_ID.JUNTO_FIGHT || rankId === RANK_ID.JUNTO_ACTIVE
    ? 'GangScoreRankInfo'
    : 'PlayerScoreRankInfo';
}

export type RankPage = (typeof mrankConst.SINGLELIST_PAGE)[keyof typeof mrankConst.SINGLELIST_PAGE];

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    RankMainModule: { rankType?: number };
    /** With `noPreNext` the screen stays on that board. */
    RankSingleListModule: { rankId: number; noPreNext?: boolean; selPage?: RankPage };
    ActivitySpurtRankModule: { rankId: number; noPreNext: true };
    RankRewardModule: { rankId: number; rankType?: number };
  }
}
