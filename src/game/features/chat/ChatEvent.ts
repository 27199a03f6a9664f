import { withData } from '#src/framework';
import type { BaseChatInfo } from '#src/gen/messages';

const CHAT_MESSAGE = {
  MESSAGE_ADD_GANG: withData<BaseChatInfo>('MESSAGE_ADD_GANG'),
  MESSAGE_ADD_WORLD: withData<BaseChatInfo>('MESSAGE_ADD_WORLD'),
  MESSAGE_ADD_SYSTEM: withData<BaseChatInfo>('MESSAGE_ADD_SYSTEM'),
  MESSAGE_ADD_LOCAL: withData<BaseChatInfo>('MESSAGE_ADD_LOCAL'),
  MESSAGE_UPDATE_UNREADED: 'MESSAGE_UPDATE_UNREADED',
} as const;

/** Fired on `ChatLogic`. */
export const mchatEvent = {
  CHAT_MESSAGE,
  CHAT_BTN_CHANGE: 'CHAT_BTN_CHANGE',
  /** The player's last line was not taken. */
  LINE_REFUSED: 'LINE_REFUSED',
  /** Views redraw: the full chat no longer covers them, or lines have gone. */
  CATCH_UP: 'CATCH_UP',
} as const;

/** Views treat these four alike. */
export const LINES_ADDED = [
  CHAT_MESSAGE.MESSAGE_ADD_SYSTEM,
  CHAT_MESSAGE.MESSAGE_ADD_WORLD,
  CHAT_MESSAGE.MESSAGE_ADD_GANG,
  CHAT_MESSAGE.MESSAGE_ADD_LOCAL,
];
