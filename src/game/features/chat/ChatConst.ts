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

/** Values of a line's `type`. */
export const ChatLineType = { Player: 1, System: 2 } as const;

export const mchatType = {
  ChatChannel,
  ShareMsgType,
  /** Pages of the full chat screen's guild switch. */
  HasJunto: { yes: 0, no: 1 },
  /** Kinds of chat view. */
  MsgBtnType: { Button: 0, Window: 1, Full: 2 },
  /** Pages of the input bar's panel. */
  InputFactionType: { Emoji: 0, Knight: 1, Item: 2 },
  /** Tabs of the item picker. */
  InputItemType: { All: 0, Prop: 1, Meterial: 2, Equip: 3, Skill: 4, Treasure: 5 },
} as const;

export const mchatConst = {
  LANG_KEY: 'CHAT',
  /** Emoji codes run from $00 to $37. */
  EMOJI_NUM: 38,
  ChatUI: { BtnUI: 'ChatBtnUI', WindowUI: 'ChatWindowUI', FullUI: 'ChatFullUI' },
} as const;
