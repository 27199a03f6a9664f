import { withData } from '#src/framework';
import type {
  DonateRecSC,
  DrawRedPacketSC,
  FitRedPacketQuotaSC,
  GangInfo,
  GangLivenessSC,
  GangLogSC,
  GangShortInfo,
  GetGangShortInfoSC,
  Messages as M,
  SendOfferTaskSC,
} from '#src/gen/messages';

/** `drawNum` comes only with a draw. */
export type PacketDetail = Pick<DrawRedPacketSC, 'info'> & Partial<DrawRedPacketSC>;

/** Fired on `JuntoLogic`. */
export const mjuntoEvent = {
  /** The player's guild has changed or was sent again. */
  MY_JUNTO_UPDATE: 'MY_JUNTO_UPDATE',
  /** The player's own change of the settings was applied. */
  JUNTO_MY_SET: 'JUNTO_MY_SET',
  MEMBERS_LIST_UPDATE: withData<GangInfo>('MEMBERS_LIST_UPDATE'),
  LOOK_JUNTO_INFO: withData<GetGangShortInfoSC>('LOOK_JUNTO_INFO'),
  INVITE_NUMS_UPDATE: 'INVITE_NUMS_UPDATE',
  CREATE_EVENT: {
    JUNTO_LIST: withData<GangShortInfo[]>('JUNTO_LIST'),
    /** The player's own applications have changed. */
    APPLY_JOIN: 'APPLY_JOIN',
  },
  JUYI_EVENT: {
    DRIVE_OUT_PLAYER: 'DRIVE_OUT_PLAYER',
    PLAYER_OCCUP_UPDATE: 'PLAYER_OCCUP_UPDATE',
    BUILDING_UP_LEVEL: 'BUILDING_UP_LEVEL',
    BUILDING_UNLOCK: 'BUILDING_UNLOCK',
    QUIT_JUNTO: 'QUIT_JUNTO',
    MEMBER_JOIN: 'MEMBER_JOIN',
    MEMBER_LEAVE: 'MEMBER_LEAVE',
    /** Its settings, fund, construction value or buildings, whoever changed them. */
    GUILD_CHANGED: 'GUILD_CHANGED',
    GOLD_DONATE: 'GOLD_DONATE',
    GOLD_DONATE_LOG: withData<DonateRecSC>('GOLD_DONATE_LOG'),
    JUNTO_LOG_INFO: withData<GangLogSC>('JUNTO_LOG_INFO'),
  },
  JOIN_EVENT: {
    /** The guild's applicants. */
    REQ_LIST_UPDATE: 'REQ_LIST_UPDATE',
    /** The players that the guild may invite, or the count of invitations. */
    INVITE_LIST_UPDATE: 'INVITE_LIST_UPDATE',
    /** The invitations that the player has received. */
    BEINVITE_LIST_UPDATE: 'BEINVITE_LIST_UPDATE',
    SEARCH_GANG_DATA: withData<GangShortInfo[]>('SEARCH_GANG_DATA'),
  },
  NOTICE_EVENT: {
    UPDATE_NOTICE: withData<string>('UPDATE_NOTICE'),
    UPDATE_DECLARE: withData<string>('UPDATE_DECLARE'),
    NOTICE_INFO: withData<GangLivenessSC>('NOTICE_INFO'),
  },
  RED_PACKET_EVENT: {
    /** The lists are there, or have changed. */
    PLAY_REDPACKET: 'PLAY_REDPACKET',
    /** The lists have changed. */
    PACKET_VIEW: 'PACKET_VIEW',
    GET_PACKETINFO: withData<PacketDetail>('GET_PACKETINFO'),
    FIT_REDPACKET: withData<FitRedPacketQuotaSC>('FIT_REDPACKET'),
    CHEAK_REDPACKET: 'CHEAK_REDPACKET',
  },
  JUNTO_OFFER_EVET: {
    /** The whole bounty board. */
    UPDATE_OFFER_REWARD: withData<SendOfferTaskSC>('UPDATE_OFFER_REWARD'),
    UPDATE_OFFER_REWARD_LEVEL: 'UPDATE_OFFER_REWARD_LEVEL',
    RECEIVE_OFFER_TASK: withData<M['ReceiveOfferTaskSC']>('RECEIVE_OFFER_TASK'),
    GET_OFFER_TASK_REWARD: 'GET_OFFER_TASK_REWARD',
    /** The player has lent heroes, or called them back. */
    UPDATE_ASSIST: 'UPDATE_ASSIST',
    /** Other members have lent heroes, or called them back. */
    UPDATE_GANG_ASSIST: 'UPDATE_GANG_ASSIST',
    OFF_GANG_ASSIST: 'OFF_GANG_ASSIST',
  },
  DINNER: {
    /** The player has entered, and knows who is there. */
    GANG_PARTY: 'GANG_PARTY',
    UPDATA_DINNER: withData<M['GangPartyProgSC']>('UPDATA_DINNER'),
    DINNE_RANSWER: withData<M['AnswerSC']>('DINNE_RANSWER'),
    /** The number of the new question. */
    TOPIC_REFRESH: withData<number>('TOPIC_REFRESH'),
    LAUNCH_BOX: withData<M['LaunchBoxSC']>('LAUNCH_BOX'),
    UPDATE_BOX: withData<M['UpdateBoxSC']>('UPDATE_BOX'),
    UPDATE_BANGGONG: withData<M['AddContributeSC']>('UPDATE_BANGGONG'),
    DINNER_SPEED: withData<M['SpeedUpAddContributeSC']>('DINNER_SPEED'),
    /** Somebody has come, gone, or changed looks. */
    UPDATA_PLAYER: withData<M['JoinPartyPlayerSC']>('UPDATA_PLAYER'),
    DELETE_PLAYE: withData<M['LeaveGangPartySC']>('DELETE_PLAYE'),
    ONUPDATE_PLAYER: withData<M['UpdatePartyPlayerSC']>('ONUPDATE_PLAYER'),
  },
} as const;
