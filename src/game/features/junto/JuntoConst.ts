import { twoWay } from '#src/game/config/twoWay';
import type { GangPlayerInfo, GangShortInfo, RedPacketInfo, RedPacketView } from '#src/gen/messages';

/** The buildings of a guild: hall, coffers, store and bounty board. */
export const BUILD_ID = { JUYI: 0, GOLD_HOUSE: 1, STORE: 2, OFFER: 4 } as const;

export const mjuntoConst = {
  LANG_KEY: 'JUNTO',
  MAIN_BTN_NAME: {
    JUYI: 'btnJuyi',
    GOLD: 'btnGold',
    STORE: 'btnStore',
    NOTICE: 'btnNotice',
    LOG: 'btnLog',
    HALL: 'btnHall',
    BOUNTY: 'btnBounty',
    BOSS: 'btnBoss',
    HYT: 'btnHyt',
  },
  /** Rows of `club_text`. */
  TEXT_ID: { NEW_MEMBER_NAME: 32, BUILD_EXP: 97, INVITE_HELP: 98, BANG_ZHU_HELP: 99, NO_POWER: 100 },
  /** Types of `club_text`: welcome texts, and suggested declarations. */
  TEXT_TYPE: { WELCOME: 1, PROPAGANDA: 2 },
  /** The rows of a guild's detail. */
  JOIN_CON_TYPE: { FIGHT: 1, CHECK: 2, LEVEL: 3, NUM_MAX: 4 },
  /** The `offlineTime` of an applicant or candidate who is online. That of a member is 0. */
  INVITE_OFFLINETIME_ONLINE: -1,
  /** Whether joining needs approval. */
  JUNTO_JOIN_CHECK: { NO: 0, YES: 1 },
  /** Leader, deputy, elder, steward, member: rows of `club_post`. A lower number ranks higher. */
  POST: { BANG_ZHU: 1, FU_BANG_ZHU: 2, ZHANG_LAO: 3, ZHU_SHI: 4, BANG_ZHONG: 5 },
  /** What a member's post may allow. */
  AUTH: {
    CHANGE_NAME: 1,
    CHANGE_SET: 2,
    CHECK: 3,
    RECRUIT: 4,
    KICKOFF: 5,
    CHANGE_NOTICE: 6,
    CHANGE_DECLARE: 7,
    SHOUT: 8,
    BUIPD_OPT: 9,
    WEEK_SALARY: 10,
    APPOINT: 11,
  },
  BUILD_ID,
  OFFER_REWARD_TYPE: twoWay({ PERSONAL: 1, GANG: 2 }),
  OFFER_REWARD_MAIN_UI: { PERSONAL: 'personal', GANG: 'junto', JOIN_JUNTO: 'joinJunto' },
  /** Open, all shares drawn, expired, drawn from by the player. */
  REDPACKETSTATE: { ONE: 1, TWO: 2, THREE: 3, FOUR: 4 },
  /** Which packets a red dot is about: all, the player's own, the guild's. */
  REDPOINTSTATE: { DEFAULT: 0, ONE: 1, TWO: 2 },
  PLAYER_ANI_STATUS: { IDLE: 'idle', RUN: 'run' },
} as const;

/** The state of a red packet that its owner has not sent yet. */
export const PACKET_UNSENT = 0;
/** In a request's list of ids: any guild, every invitation, every applicant. */
export const ALL_GUILDS = 0;
export const ALL_PLAYERS = '0';
/** The longest name at founding. Renaming has its limits in the global values. */
export const FOUNDING_NAME_MAX = 5;
export const MOST_APPLICANTS = 100;
/** So many days of upkeep stay in the coffers, whatever is built. */
export const RESERVE_DAYS = 3;

export const TASK_STATUS = { WAITING: 0, DISPATCHED: 1 } as const;
/** How a bounty came on the board. */
export const TASK_SOURCE = { NORMAL: 0, PRIVILEGE: 1 } as const;
export const ASSIST = { LEND: 0, RECALL: 1 } as const;
export const ASSIST_CHANGE = { ADDED: 0, CHANGED: 1 } as const;
/** Rows of `activity_box`. */
export const BOX_TYPE = { GOLD: 1, SILVER: 2 } as const;
/** In the banquet's progress: the quiz has not begun, or no wave of boxes is left. */
export const NONE = -1;

/** As it stands in the list or, once the player has drawn from it, with its draws. */
export type RedPacket = RedPacketView | RedPacketInfo;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    JuntoIconSelectModule: { selCb: (badgeId: number) => void };
    /** With an id alone, the guild is fetched. */
    JuntoDetailModule: { info?: GangShortInfo; lookJuntoId?: number };
    /** Without a list, the members are fetched. */
    JuntoMemberListModule: { gangId?: number; playerList?: GangPlayerInfo[] };
    JuntoMemberManagerModule: { playerInfo: GangPlayerInfo };
    JuntoDriveOutMemModule: { playerInfo: GangPlayerInfo };
    JuntoBuildUpModule: { buildId?: number };
    JuntoBuildUpSuccessModule: { type: 'unlock' | 'levelup'; buildingId: number; level: number };
    /** Stays open after "yes". */
    JuntoAlertModule: {
      msg: string;
      txtAlign?: 'left' | 'center' | 'right';
      title?: string;
      no?: string;
      yes?: string;
      richClick?: Record<string, (param: string) => void>;
      /** Sets the picture `itmeid` of the Icon package, and `itmeNum` beside it. */
      isItmeBool?: boolean;
      itmeid?: string;
      itmeNum?: string | number;
      yesFunc?: () => void;
    };
    JuntoOfferRewardModule: { offerType?: number };
    OfferRewardTipModule: { offerType: number };
    OfferRewardRefreshTipModule: { tipType: number; goldNum: number; sureCallback?: () => void };
    OfferRewardAssistModule: { taskUId: string; offerType: number };

    JuntoHallModule: { isMy?: boolean };
    /** A packet that the player pays for, or one that was given to the player to send. */
    JuntoHandPacketModule: { isMyPacket?: boolean; myRedPackets?: RedPacket };
    JuntoGrabRedModule: { RedInfo: RedPacket; redId: string };
    /** With `staues` 0 it shows `RedInfo`, and rewards `drawNum`; otherwise it fetches the packet `redId`. */
    JuntoRedPacketModule: { RedInfo?: RedPacketInfo; drawNum?: number; staues?: number; redId?: string };
  }
}
