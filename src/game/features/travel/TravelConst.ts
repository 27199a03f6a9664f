import type { SectionRewardBoxSC } from '#src/gen/messages';

const inTravel = (component: string): string => `ui://Travel/${component}`;

export const mtravelConst = {
  /** Of the player's own small figure. */
  PLAYER_SCALE: 0.2,
  /** By the pet's item id; the others are dogs. */
  PET_FIGURE: { 3130002: 'dae' } as Readonly<Partial<Record<number, string>>>,
  PET_SCALE: 0.5,
  /** The scale that an event figure of the idle scene grows to. */
  MOSTOR_SCALE: 1,
  /** Seconds of each fade of markers, boxes and event figures. */
  MAZE_HIDE_ANI_TIME: 1.1,
  /** The most event figures in the idle scene at once. */
  MAX_MONSTOR: 4,
  /** The travel button shows a red dot once this many special items are waiting. */
  PROP_MAX: 5,
  /** Seconds of standing still before the idle scene starts. */
  REAVEL_IDLE_TIME: 5,
  /** A pet farther than this from the player runs back, to a point between the next two distances. */
  PET_RANGE_MAX: 140,
  PET_MAG_MAX: 120,
  PET_MAG_MIN: 90,
  /** The default outer radius of random points around the player. */
  ROLE_MAG: 170,
  /** Pixels per second. */
  PLAYER_MOVE_SPEED: 100,
  /** Seconds of a walk to a node, or of one segment of a curved walk. */
  TRAVEL_MOVE_TIME: 2,
  /** Minutes between two requests for the idle income. */
  HANGUPINFO_TIME: 5,
  /** Options per dialogue line. */
  AFFAIR_DIALOG_OPT_MAX: 3,
  /** No meeting can be drawn by hand while this many are listed. */
  MEET_LIST_MAX: 6,

  PLAYER_CHILE_INDEX: { PLAYER_INDEX: 4000, PET_INDEX: 3000 },
  PLAYER_TYPE: { HERO: 0, PET: 1 },
  AFFAIR_OPT_TYPE: {
    NEXT_CHAT: 0,
    BOX: 1,
    USE_ITEM: 2,
    EVENT_END: 3,
    BATTLE: 4,
    GAME_BX: 5,
    GAME_BXF: 6,
    GAME_CQ: 7,
    CLOSE: 8,
    GET_REWARD: 9,
  },
  ACROES_CLUE_READ_STATUS: { NOT_READ: 0, READED: 1 },
  /** The `AffairType` of an event that is only a dialogue. */
  AFFAIR_TYPE: { DIALOG: 6 },
  /** The `EventType` of an event figure. */
  EMonstorEventType: { COLLECTION: 1, CHAT: 2, BATTLE: 3 },
  PLAYER_STATUS: { IDLE: 0, TASK_ING: 1, TASK_COMPLETE: 2 },
  TRAVEL_POINT_TYPE: { SCENIC_SPOT: 1, SUM_POINT: 2, BIG_POINT: 3 },
  /** What the travel screen opens on. */
  TRAVEL_VIEW_TYPE: { HANGUP: 1, TRAVEL: 2, TRAVE_REWARD: 3, TRAVE_MAZE: 4, TRAVE_COME_ACROES: 5, TRAVE_COME_TASK: 6 },
  PLAYER_ANI_STATUS: { IDLE: 'idle', RUN: 'run' },
  PLAYER_TASK: { FIND_BOX: 0, THINK_ALOUD: 1, WANDER: 2, CHASE_PLAYER: 3, TASK: 4 },
  /** The tabs of the clue screen. */
  MEET_VIEW_TYPE: { MEET_NOTREAD: 1, MEET_READ: 2 },
  /** The two lists of the idle record, and the `rewardType` that claims them. */
  HANGUP_REWARD_TYPE: { INCOME: 1, ITEM: 2 },
  TRAVEL_STAGE_REWARD_TYPE: { HERO: 1, ITEM: 2 },
  /** Not reached, claimable, claimed. */
  TRAVEL_STAGE_REWARD_STATE: { ZERO: 0, ONE: 1, TWO: 2 },

  /** Addresses of components; objects made from them bear the address as their name. */
  MONSTER_NAME: {
    PROFIT_NPC: inTravel('CompTravelBox'),
    SELF_PLAYER: inTravel('CompTravelPlayer'),
    CHAT_NPC: inTravel('CompTravelLaodao'),
    BATTLE_NPC: inTravel('CompTravelMonster'),
    PET_PLAYER: inTravel('CompTravelDog'),
    BOX_BTN: inTravel('TravelBoxBtn'),
    MAZE_TRAVEL_POINT: inTravel('TravelPoint'),
    MAZE_TRAVEL_SUM_POINT: inTravel('TravelSumPoint'),
    MAZE_TRAVEL_POINT_LABEL: inTravel('CompTravelPointLabel'),
    TRAVEL_SELFPLAYER_ANI: inTravel('CompTravelRoleLight'),
    TRAVEL_REWARD_TIP: inTravel('TravelTipView'),
    TRAVEL_BUILD_ITEM: inTravel('CompTravelBuildItem'),
  },
} as const;

/** The gold chest's figure in the bundle Travel. */
export const CHEST_SPINE = 'spine/jinbaoxiang_fx/jinbaoxiang_fx';

/** The `NextTravelID` of the road's last node. */
export const NO_NEXT_NODE = -1;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** One of `TRAVEL_VIEW_TYPE`. */
    TravelMainViewModule: { type?: number };
    TravelMazeModule: {
      /** The first maze, which is played before the lobby is known. */
      isPrologue?: boolean;
      /** Comes from the opening options. */
      isNewPlayer?: boolean;
    };
    TraveRewardModule: { showMask?: boolean };
    SpecialEventModule: { data: { itemId: number }; endCallback?: (petUuid: string, rewardType: number) => void };
    MeetCommentModule: { dialogueID: number; showMask?: boolean };
    /** The node of the chapter box. */
    TravelResultAniModule: { travelId: number };
    TravelNextUnlockModule: { travelId: number };
    TravelTitleTipModule: { titlePic: string };
    /** `just` is the player's moral value. */
    TravelSummaryModule: { data: SectionRewardBoxSC & { just: number } };
  }
}
