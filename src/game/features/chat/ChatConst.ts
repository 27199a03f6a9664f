export const ChatChannel = { System: 0, World: 1, Gang: 2, Local: 3 } as const;

/** What a link in a line stands for. */
export const ShareMsgType = {
  Jewellery: 2,
  Item: 3,
  Skill: 4,
  Maze: 5,
  Knight: 6,
  Role_Challenge: 7,
  Equip: 8,
  Divine_Build: 9,
  UserInfo: 10,
  JoinJunto: 1001,
  Recruit: 1002,
  BigRedPack: 3005,
} as const;

export const mchatType = { ChatChannel, ShareMsgType } as const;
