export const ChatChannel = { System: 0, World: 1, Gang: 2, Local: 3 } as const;

export const mchatType = { ChatChannel } as const;
