import { withData } from '#src/framework';
import type {
  CdKeyReceiveSC,
  GetPersonalSC,
  LookPlayerFormationSC,
  LookPlayerInfoSC,
  LookPlayerRoleSC,
  PersonalItemsSC,
  PlayerNameSC,
  UpdatePlayerTitleSC,
} from '#src/gen/messages';

export const USER_INFO_EVENT = {
  UPDATE_USER_NAME: withData<PlayerNameSC>('UPDATE_USER_NAME'),
  /** With the text. */
  UPDATE_USER_SIGN: withData<string>('UPDATE_USER_SIGN'),
  GET_PERSONAL_ITEM: withData<PersonalItemsSC>('GET_PERSONAL_ITEM'),
  UPDATE_PERSONAL_ITEM: withData<GetPersonalSC>('UPDATE_PERSONAL_ITEM'),
  UPDATE_PERSONAL_SETTING: 'UPDATE_PERSONAL_SETTING',
  /** The list of unseen looks has changed. */
  RUSH_PERSONAL_RED_POINT: 'RUSH_PERSONAL_RED_POINT',
  /** With the new level; 0 after a reset. */
  UPDATE_ROLE_TITLE_LEVEL: withData<number>('UPDATE_ROLE_TITLE_LEVEL'),
  UPDATE_ROLE_TITLE_DATA: withData<UpdatePlayerTitleSC>('UPDATE_ROLE_TITLE_DATA'),
} as const;

export const muserInfoEvent = {
  USER_INFO_EVENT,
  GET_CDKEY_REWARD: withData<CdKeyReceiveSC>('GET_CDKEY_REWARD'),
  GET_USER_INFO: withData<LookPlayerInfoSC>('GET_USER_INFO'),
  GET_USER_ROLE_INFO: withData<LookPlayerRoleSC>('GET_USER_ROLE_INFO'),
  /** Listeners tell their own answer by its `fid`. */
  PLAYER_FORMATION_INFO: withData<LookPlayerFormationSC>('PLAYER_FORMATION_INFO'),
} as const;

/** With the name. */
export const NAME_EVENT = { RANDOM_NAME: withData<string>('RANDOM_NAME') } as const;
