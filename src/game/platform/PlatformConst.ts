/** Whose accounts the player logs in with. */
export const PlatformConst = {
  /** The game's own. */
  PLATFORM_VESSIK: 0,
  PLATFORM_U8: 1,
  PLATFORM_ORBEL: 2,
} as const;
export type PlatformId = (typeof PlatformConst)[keyof typeof PlatformConst];

export const ChannelConst = { CHANNEL_VESSIK: 99 } as const;

/** Switches of whole functions. */
export const FuncIsOpenConst = {
  OPEN_HOT_UPDATE: 1,
  SUBPACKAGE_SCRIPT: 2,
  /** Login with account and password on our own screen. */
  H5_LOGIN: 3,
  /** The login screens ask for consent and show the rules of conduct. */
  PROTOCOL: 4,
  /** Packed textures are opened off the main thread. */
  WORKER_IMAGE: 5,
  /** The app review edition. */
  EVALUATION: 6,
} as const;
export type FuncId = (typeof FuncIsOpenConst)[keyof typeof FuncIsOpenConst];

/** What the publisher's SDK is told of the player. */
export const ReportType = {
  CreatePlayer: 1,
  PayMoney: 2,
  LoginGame: 3,
  LevelUp: 4,
  SelServer: 5,
  ExitGame: 6,
} as const;
export type ReportType = (typeof ReportType)[keyof typeof ReportType];
