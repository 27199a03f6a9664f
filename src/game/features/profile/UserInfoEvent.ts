import { withData } from '#src/framework';
import type { LookPlayerRoleSC, PlayerNameSC } from '#src/gen/messages';

export const USER_INFO_EVENT = {
  GET_USER_ROLE_INFO: withData<LookPlayerRoleSC>('GET_USER_ROLE_INFO'),
  UPDATE_USER_NAME: withData<PlayerNameSC>('UPDATE_USER_NAME'),
  /** With the text. */
  UPDATE_USER_SIGN: withData<string>('UPDATE_USER_SIGN'),
  UPDATE_PERSONAL_SETTING: 'UPDATE_PERSONAL_SETTING',
  RUSH_PERSONAL_RED_POINT: 'RUSH_PERSONAL_RED_POINT',
  UPDATE_ROLE_TITLE_LEVEL: 'UPDATE_ROLE_TITLE_LEVEL',
  UPDATE_ROLE_TITLE_DATA: 'UPDATE_ROLE_TITLE_DATA',
} as const;

/** With the name. */
export const NAME_EVENT = { RANDOM_NAME: withData<string>('RANDOM_NAME') } as const;
