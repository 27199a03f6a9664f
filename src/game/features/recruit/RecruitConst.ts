import { mknightConst } from '#src/game/features/knight/KnightConst';
import type { SummonDisItem, SummonRole } from '#src/gen/messages';

type ByPosition = Readonly<Record<number, boolean>>;

export const mrecruitConst = {
  RECRUIT_NUM: { RECRUIT_ONCE: 1, RECRUIT_TEN: 10 },
  RECRUIT_MAX: 10,
  /** Reward slots on the prayer page. */
  RECRUIT_CARD_MAX: 12,
  /** The pools: novice, knight, targeted prayer, famous knight. */
  RECRUIT_TYPE: { RECRUIT_XS: 1, RECRUIT_XK: 2, RECRUIT_JHL: 3, RECRUIT_MX: 4 },
  RECRUIT_CAMP_TYPE: { ALL: 0, JUSTICE: 1, EVIL: 2, NEUTRAL: 3 },
  /** How a prayer is paid. */
  MONEY_TYPE: { ITEM: 1, INGOT: 2 },
  /** Factor on the ingot price of ten knight draws while the recruit privilege is active. */
  PRIVILEGE_PRICE: 0.9,
  WISH_COMMON_DEF: { WISH_ROLE_NO_PEOPLE: 0 },
  WISH: {
    WISH_ROLE_NO_PEOPLE: 0,
    WISH_FACTION_LINEGAP_LESS_THAN_THREE: 30,
    WISH_FACTION_LINEGAP_MORE_THAN_THREE: 15,
    WISH_FACTION_IMAGE: { 1: 'Z_ty_zheng', 2: 'Z_ty_xie' },
    /** The rows of `summon_pool_advance` that may be wished for. */
    WISH_CONFIG_TYPE: { SUMMON_TYPE: 4, POOL_TYPE: 4 },
  },
  // Controller pages of head cells.
  ITEM_SELECTED_TYPE: { ITEM_NO: 'no', ITEM_LOCKING: 'yes', ITEM_SELECTED: 'select' },
  ITEM_DONE_TYPE: { ITEM_NO: 'no', ITEM_COMPLETED: 'yes' },
  ITEM_DONE_STRING_TYPE: { ITEM_COMPLETED: 'completed', ITEM_WISHING: 'wishing', ITEM_FULL: 'full' },
  /** Tab pictures in the package "Icon". `normal` is that of the pool on show. */
  BTN_RES: {
    XS: { normal: 'T_tab_xs1', select: 'T_tab_xs2' },
    XK: { normal: 'T_tab_xk1', select: 'T_tab_xk2' },
    MX: { normal: 'T_tab_mx1', select: 'T_tab_mx2' },
    JHL: { normal: 'T_tab_qf1', select: 'T_tab_qf2' },
  },
  KNIGHT_POSITION: mknightConst.KNIGHT_POSITION,
  /** Heroes who are announced to everybody. */
  MARQUEE_POSITION: { 1: true, 2: true, 3: false, 4: false, 5: false, 6: true, 7: false } as ByPosition,
  /** Heroes whose reveal has an entrance effect. */
  RECRUIT_LIGHT_POSITION: { 1: true, 2: true, 3: true, 4: false, 5: false, 6: true, 7: false } as ByPosition,
  /** Heroes whose reveal has the second effect too. */
  RECRUIT_JUE_POSITION: { 1: true, 2: true, 3: false, 4: false, 5: false, 6: true, 7: false } as ByPosition,
} as const;

/** In the player's own store: the camp chosen for the famous-knight pool. */
export const MX_CAMP_KEY = 'RecruitMx';

export interface DrawResult {
  /** A score draw has no luck value. */
  data: { roleList: readonly SummonRole[]; oValue?: number };
  /** The pool. */
  type: number;
  /** What the draw gave besides heroes: mostly what duplicates were turned into. */
  itemArray: readonly SummonDisItem[];
  isScore?: boolean;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    RecruitMainModule: { type?: number };
    RecruitHelpModule: { type: number };
    RecruitIntegrateModule: { type: number };
    RecruitAniModule: DrawResult;
    RecruitResultModule: DrawResult;
    RecruitRoleModule: {
      roleId: number;
      /** Where absent, a hero is new unless the player owns them. */
      isNew?: number | boolean;
      /** A duplicate that was turned into materials. */
      break?: boolean;
      /** No marks and no entrance effects. */
      preview?: boolean;
      showBack?: boolean;
      /** In seconds: the screen closes by itself unless it is touched before. */
      shownFor?: number;
    };
  }
}
