/** Of the client's and of the server's side of a story event. `ERROR`: the dialogue was left unfinished. */
export const MAZE_STATE = { NORMAL: 1, COMPLETE: 2, ERROR: 3 } as const;

/** What an option of a dialogue line does; also the `eventType` of a result. */
export const MAZE_OPTION_TYPE = {
  NEXT_CHAT: 0,
  BOX_EVENT: 1,
  CONSUME: 2,
  EVENT_END: 3,
  BATTLE: 4,
  /** 5 to 7 are mini-games, which are only sent. */
  GAME_BX: 5,
  GAME_BXF: 6,
  GAME_CQ: 7,
  CLOSE: 8,
  /** A reward without a dialogue. */
  REWACR: 9,
  CHANGE_NAME: 10,
  /** A fight without a dialogue. */
  BATTLE_NOT_UI: 11,
  MAZE_MERCHANT: 14,
} as const;

/** The steps of each page of the opening comic, as animation names. */
const FIRST_CARTOON_ANI_NAME: Readonly<Partial<Record<string, readonly string[]>>> = {
  manhua_p1: ['play1', 'play2', 'play3', 'play4'],
  manhua_p2: ['play1', 'play2', 'play3'],
  manhua_p3: ['play1', 'play2', 'play3'],
  manhua_p4: ['play1', 'play2', 'play3', 'play4', 'play5'],
};

export const mcommonEventConst = { MAZE_STATE, MAZE_OPTION_TYPE, FIRST_CARTOON_ANI_NAME } as const;

/** A line has up to three options. */
export const OPTIONS = [1, 2, 3] as const;
export type OptionIndex = (typeof OPTIONS)[number];

/** An option that was taken. A feature copies it into its own request. */
export interface EventOptionReq {
  /** The line's `DialogueOrder`. */
  dlgId: number;
  option: number;
  /** The option's parameter, the typed name, or empty. */
  para: string;
}

/** `type` is a `MAZE_OPTION_TYPE`. */
export type EventSendCallback = (req: EventOptionReq, type: number) => void;
export type EventEndCallback = (serviceStatus: number, clientStatus: number) => void;

/** How a feature starts a story event: the open data of `CommonEventModule`. */
export interface CommonEventOpenData {
  affairID: number;
  sendCallback?: EventSendCallback;
  /** When the dialogue has closed. */
  eventEndCallback?: EventEndCallback;
  /** When both sides are complete and the rewards have been shown. */
  allEndCallback?: () => void;
  /** True by default. */
  isShowReward?: boolean;
  /** An `EVT_FROM_TYPE`. */
  fromType?: number;
  /** The level privilege that unlocks skipping the event's fights. */
  sourceType?: number;
  /** For analytics. In a world maze it is the maze's id, which gives the difficulty of fights. */
  mainNode?: string | number;
  subNode?: string | number;
  /** The room of a travel maze, which names the picture of its boxes. */
  mazeId?: number;
}
