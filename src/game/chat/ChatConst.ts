/**
 * Gives the chat channels their numbers and names the chat events, the string of each event being
 * equal to its key.
 */
export const ChatChannel = { System: 0, World: 1, Gang: 2, Local: 3 } as const;

export const mchatType = { ChatChannel } as const;

const CHAT_MESSAGE = {
  // With the line.
  MESSAGE_ADD_GANG: 'MESSAGE_ADD_GANG',
  MESSAGE_ADD_WORLD: 'MESSAGE_ADD_WORLD',
  MESSAGE_ADD_SYSTEM: 'MESSAGE_ADD_SYSTEM',
  MESSAGE_ADD_LOCAL: 'MESSAGE_ADD_LOCAL',
  MESSAGE_UPDATE_UNREADED: 'MESSAGE_UPDATE_UNREADED',
} as const;

export const mchatEvent = { CHAT_MESSAGE };
