import type { ItemListInfo, SingledOutCallShopSC } from '#src/gen/messages';

export const mcloudSpaceConst = {
  LANG_KEY: 'CLOUDSPACE',

  /** Rows of `singledout_constant`. The caps of the buffs are percentages. */
  G_ID: {
    RESET_DAY: 1,
    ROLE_MAX: 2,
    CYCLE_LAYER: 3,
    ATTCK_BUFF_MAX: 4,
    ATTACK_CRIT_MAX: 5,
    SUCK_HP_MAX: 6,
    AFFAIR_NUM_MAX: 7,
    MEDICIAL_USE_MAX: 8,
    POISON_USE_MAX: 9,
    POISON_BUY_MAX: 10,
    POISON_BUY_PRICE: 11,
    QUICK_FIGHT_USE_MAX: 12,
    SKIPFLOOR: 15,
    UNLOCK_AUTO_TURNTABLE_SHOW: 16,
    UNLOCK_AUTO_FIGHT_GUARD_SHOW: 17,
  },
  /** Rows of `singledout_unlock`. */
  UNLOCK_NAME: {
    SKIP_BATTLE_UNLOCK: 'UnlockFight',
    AUTO_TURNTABLE_UNLOCK: 'UnlockAutoTurnTable',
    FIGHT_BOSS_UNLOCK: 'UnlockAutoFightGuard',
    QUICK_FIGHT_UNLOCK: 'UnlockQuickFightFloor',
  },
  /** Rows of `singledout_text`. */
  TEXT_ID: { DIS_SHOP: 1, DIS_FAST_FIGHT: 2, DIS_PLAY: 3 },

  /** The events of cells: rows of `singledout_affair`. */
  AFFAIR_ID: {
    ATTCK_BUFF: 101,
    ATTCK_CRIT: 102,
    SUCK_HP: 103,
    TURNTABLE: 201,
    POTION: 301,
    POISON: 302,
    TRADER: 401,
    LOW_BOX: 501,
    HIGH_BOX: 502,
  },
  AFFAIR_TYPE: { BUFF: 1, GAME: 2, POTION: 3, POISON: 4, TRADER: 5, BOX: 6 },
  /** Spent to call the trader. */
  TRADER_ITEMID: 3030403,
  MAX_TASK: 6,

  MONSTER_STATE: { LIFE: 0, DIE: 1 },
  GRID_STATE: { LOCK: 0, UNRECEVIE: 1, RECEVIE: 2 },
  /** Whether the server granted an event unasked. */
  SERTOCLI: { NO: 0, YES: 1 },
  BATTLE_RESULT: { SUCCESS: 1, DEFEDTED: 2 },
  DEATH_TYPE: { NORMAL: 0, POISON: 1 },
  RECEIVESTATE_PAGE: { CANNOT_RECEIVE: 'canNotReceive', CAN_RECEIVE: 'canReceive', RECEIVED: 'received' },
  /** Attribute ids. */
  BUFF_TYPE: { Att: 532, CritRate: 551, AssimilateHpRate: 541 },

  /** Flags in the player's store. */
  LOCAL_KEY: {
    /** The server spins the wheels. */
    SET_AUTO_RECEVIE: 'SET_AUTO_RECEVIE',
    /** Guards, not the boss, are fought without the pre-battle panel. */
    SET_QUICK_FIGHT_BOSS: 'SET_QUICK_FIGHT_BOSS',
    /** Fights are not replayed. */
    SET_QUICK_FIGHT: 'SET_QUICK_FIGHT',
    /** `SET_QUICK_FIGHT` has been switched on for the player once. */
    ISFOOL: 'ISFOOL',
  },

  /** A monster's grade is its position on the floor, and the index of the two lists below. */
  MONSTER_QUALITY: { GREEN: 0, BLUE: 1, PURPLE: 2, YELLOW: 3, RED: 4 },
  HEAD_QUALITY_BG: ['Z_hd_guai_lv_bg', 'Z_hd_guai_lan_bg', 'Z_hd_guai_zi_bg', 'Z_hd_guai_huang_bg', 'Z_hd_boss_bg2'],
  HEAD_QUALITY_BG_FRONT: ['Z_hd_guai_lv', 'Z_hd_guai_lan', 'Z_hd_guai_zi', 'Z_hd_guai_huang', 'Z_hd_boss2'],
  SPINE_PATH: {
    PORTAL: 'Spine/ui_zyty_csm/ui_zyty_csm',
    KILL: 'Spine/ui_zyty_jisha/ui_zyty_jisha',
    SMOG: 'Spine/ui_zyty_yanwu/ui_zyty_yanwu',
    DEADLY_POISON: 'Spine/ui_zyty_duyao/ui_zyty_duyao',
    TREAT: 'Spine/ui_zyty_zhiliao/ui_zyty_zhiliao',
  },
} as const;

export type CloudLocalKey = keyof typeof mcloudSpaceConst.LOCAL_KEY;

/** Rows and columns count from 1. */
export const gridIdOf = ([row = 0, column = 0]: readonly number[]): number => 10 * row + column;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** `misssionId` is the monster's id on the floor, `roleIndex` the active hero's position in the roster. */
    CloudSpacePreBModule: { roleID?: number; misssionId: number; roleIndex: number; monsterId: number };
    CloudSpaceDisShopModule: SingledOutCallShopSC;
    /** In both lists `itemId` is a row of `singledout_turntable`. */
    CloudSpaceTurntableModule: { rewards: ItemListInfo[]; getRewards: ItemListInfo[] };
    CloudSpaceSDRewModule: { itemList: ItemListInfo[] };
  }
}
