import type { ItemNum } from '#src/game/config/ItemNum';
import type { RoleInfo } from '#src/game/player/RoleInfo';

const span = (first: number, last: number): number[] => Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Attributes with a name of their own; all others are called after their id. */
const NAMED_ATTR = {
  FIGHT: 500,
  HP: 501,
  ATTACK: 502,
  DEFENCE: 503,
  FORCE: 504,
  SPEED: 505,
  CRIT: 511,
  ANTI_CRIT: 512,
  HIT: 513,
  DODGE: 514,
  COUNTERATTACK: 515,
  ATTACK_PCT: 532,
  DEFENCE_Pct: 533,
} as const;

const ATTR_IDS = [
  499,
  ...span(500, 505),
  ...span(511, 517),
  520,
  521,
  ...span(530, 541),
  551,
  552,
  561,
  562,
  602,
  603,
  701,
  ...span(801, 806),
  901,
  ...[1100, 1200, 1300, 1400, 1500, 1600].flatMap(base => span(base + 1, base + 6)),
];

const NAMES = Object.fromEntries(Object.entries(NAMED_ATTR).map(([name, id]) => [id, name])) as Record<number, string>;
const ATTR_ID = Object.fromEntries(ATTR_IDS.map(id => [NAMES[id] ?? `ATTR_${id}`, id])) as typeof NAMED_ATTR &
  Readonly<Record<`ATTR_${number}`, number>>;

/** The fields by which a hero's record offers its attributes. */
const ATTR_FIELD: Readonly<Record<number, string>> = {
  500: 'fight',
  501: 'hp',
  502: 'attack',
  503: 'defence',
  504: 'force',
  505: 'speed',
  511: 'crit',
  512: 'antiCrit',
  513: 'hit',
  514: 'dodge',
};

/** The vocabulary of heroes. Pictures are those of the package "Icon" unless said otherwise. */
export const mknightConst = {
  LANG_KEY: 'KNIGHT',

  ATTR_ID,
  ATTR_ID_2_ROLE: Object.fromEntries(ATTR_IDS.map(id => [id, ATTR_FIELD[id] ?? `attr_${id}`])) as Readonly<
    Record<number, string>
  >,
  /** Life, attack, defence, inner force and speed. */
  MAIN_ATTR_ID: [501, 502, 503, 504, 505],
  AWAKE_ATTR_ID: [500, 501, 502, 503, 504, 505],
  ATTR_ICON: {
    501: 'T_icon_shengm',
    502: 'T_icon_gongj',
    503: 'T_icon_fangy',
    504: 'T_icon_neil',
    505: 'T_icon_sud',
  } as Readonly<Record<number, string>>,
  /** The column `ViewType` of attributes. */
  KNIGHT_ATTR_TYPE: { BASE_ATTR: 1, SPECIAL_ATTR: 2 },
  /** The column `PropertyShow`: as it is, with two decimals, or in percent. */
  ROLE_FP_PS_TYPE: { INT: 1, FLOAT: 2, PERCENT: 3 },
  /** Where a share of an attribute comes from. */
  KNIGHT_ATTR_MODEL_ID: { ROLE: 1, EQUIP: 2, SKILL: 3, TREASURE: 4 },

  KNIGHT_QUELITY_ICON: {
    1: 'T_icon_zt_fan',
    2: 'T_icon_zt_niang',
    3: 'T_icon_zt_zhuo',
    4: 'T_icon_zt_zhen',
    5: 'T_icon_zt_ji',
    6: 'T_icon_zt_jue',
    7: 'T_icon_zt_sheng1',
    8: 'T_icon_zt_xian',
    9: 'T_icon_zt_shen',
  } as Readonly<Record<number, string>>,

  KNIGHT_LOCATION_ID: { DEFENSE: 101, ASSISTANT: 102, ATTACK: 103 },
  KNIGHT_LOCATION_NAME: { 101: '守', 102: '辅', 103: '攻' } as Readonly<Record<number, string>>,
  KNIGHT_LOCATION_ICON: { 101: 'T_icon_zt_shou', 102: 'T_icon_zt_fu', 103: 'T_icon_zt_gong' } as Readonly<
    Record<number, string>
  >,

  KNIGHT_DUTY_ID: {
    MULT_ATTACK: 104,
    SINGLE_ATTACK: 105,
    SNEAK_ATTACK: 106,
    SLAY: 107,
    INJURED: 108,
    SHIELD: 109,
    PROTECT: 110,
    BEAT_ATTACK: 111,
    TREATMENT: 112,
    REVIVE: 113,
    GAIN: 114,
    SUB_GAIN: 115,
  },
  KNIGHT_DUTY_ICON: {
    104: 'T_icon_zt_qung',
    105: 'T_icon_zt_dang',
    106: 'T_icon_zt_toux',
    107: 'T_icon_zhans',
    108: 'T_icon_zt_chengs',
    109: 'T_icon_zt_hud',
    110: 'T_icon_zt_baoh',
    111: 'T_icon_zt_fanj',
    112: 'T_icon_zt_zhil',
    113: 'T_icon_zt_fuh',
    114: 'T_icon_zt_zengy',
    115: 'T_icon_zt_jiany',
  } as Readonly<Record<number, string>>,

  /** A hero's rank in the sect. */
  KNIGHT_POSITION: {
    ZHANG_MEN: 1,
    ZHANG_LAO: 2,
    DA_DIZI: 3,
    NEI_MEN_DIZI: 4,
    WAI_MEN_DIZI: 5,
    QUNHAO_HUANG: 6,
    QUNHAO_ZI: 7,
  },
  /** Pictures of the package "Common". */
  KNIGHT_POSITION_INFO: {
    1: { titleBg: 'T_yj_bg_name', titleIcon: 'T_yj_zhangm' },
    2: { titleBg: 'T_yj_bg_name_zhangl', titleIcon: 'T_yj_zhangl' },
    3: { titleBg: 'T_yj_bg_name_dadz', titleIcon: 'T_yj_dadz' },
    6: { titleBg: 'T_yj_bg_name', titleIcon: 'T_yj_qunh' },
    7: { titleBg: 'T_yj_bg_name_dadz', titleIcon: 'T_yj_qunh' },
  } as Readonly<Record<number, { titleBg: string; titleIcon: string }>>,

  KNIGHT_PAGE: { FORMATION: 'FORMATION', KNIGHT: 'KNIGHT', HANDBOOK: 'HANDBOOK' },
  KNIGHT_DETAIL_PAGE: { KNIGHT: 'knight', STAGE: 'stage', SOULJADE: 'soulJade', SKILL: 'skill' },

  KNIGHT_UPGRADE_REQ_TYPE: { UPGRADE: 1, UP_DEGREE: 2, AWAKE: 3, POWER_PASS: 4, POWER_PASS_NO: 5 },
  KNIGHT_UPGRADE_OPT_TYPE: { UPGRADE_ONE: 1, UPGRADE_ALL: 2 },
  KNIGHT_RESET_TYPE: { LEVEL: 1, STAGE: 2, SKILL: 3 },
  POWER_PASS_REQ_TYPE: { LINK: 0, UNLINK: 1 },
  /** The longest name of a preset line-up. */
  FORMATION_NAME_MAX: 6,
  /** The column `IsLayerMax` of stages: what leads on from there. */
  KNIGHT_STAGE_TYPE: { NO_UP: 0, UP_LAYER: 1, AWAKE: 2 },
  /** The column `isPromote` of levels. */
  KNIGHT_ISPROMOTE: { CAN_UP_BREAK: 1 },
  KNIGHT_POWER_PASS_STATE: { OFF: 0, ON: 1 },
  KNIGHT_HB_REWARD_GETED: { NO: 0, YES: 1 },
  KNIGHT_OWN_SKILL_TYPE: { EXCLUSIVE: 1, GENIUS: 2 },
  KNIGHT_OWN_SKILL_UP_TYPE: { ROLE_LEVEL: 1, ROLE_LAYER: 2 },
  KNIGHT_PLAY_SHOW: { YES: 1 },
  KNIGHT_UPLAYER_DESCRIBE_TYPE: { SHOW_ATTR_MASK: 1, SHOW_DESCRIBE_MASK: 1 },
  SPINE_ANI_NAME: { IDLE: 'idle', SHOW: 'show' },
  /** In the player's own store: the power pass has been looked at. */
  ENTER_POWER_PASS: 'ENTER_POWER_PASS',
} as const;

export type KnightPage = (typeof mknightConst.KNIGHT_PAGE)[keyof typeof mknightConst.KNIGHT_PAGE];
export type KnightDetailPage = (typeof mknightConst.KNIGHT_DETAIL_PAGE)[keyof typeof mknightConst.KNIGHT_DETAIL_PAGE];
/** Values by attribute id. */
export type AttrMap = Readonly<Record<number, number>>;
/** Counts by item id. */
export type SignCounts = Record<number, number>;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    KnightModule: { showPage?: KnightPage };
    KnightDetailModule: { roleUId: string; noArrow?: boolean; showPage?: KnightDetailPage };
    KnightUpLevelPreviewModule: { roleUId: string; levelUpCallback: () => void };
    /** `change` is the hero before and after; the latest change if absent. */
    KnightUpLevelSuccModule: { roleUId: string; change?: readonly [RoleInfo, RoleInfo] };
    KnightUpLayerPreviewModule: { roleUId: string };
    KnightUpLayerSelectHeroModule: {
      knightCampArray: readonly number[];
      /** Signs that the step names itself, which can't be chosen as well. */
      cullHeroSignDic: SignCounts;
      selectHeroSignDic: SignCounts;
      needNum: number;
      selectCallback: (selection: SignCounts) => void;
    };
    KnightUpLayerSuccModule: { roleUId: string; describeId: number };
    KnightAwakePreviewModule: { roleUId: string; cost: readonly ItemNum[] };
    KnightAwakeSuccModule: { roleUId: string };
    KnightPowerPassSuccModule: { roleUId: string; change?: readonly [RoleInfo, RoleInfo] };
    /** `campArray` holds the heroes to page through, `roleId` among them. */
    KnightHandbookModule: { roleId: number; campArray: readonly { RoleID: number }[] };
    KnightFSRoleModule: { fid: number };
    KnightFEditNameModule: { fid: number };
    KnightFetterModule: { roleId: number; roleUId?: string };
    /** The map is keyed by `KNIGHT_ATTR_MODEL_ID`. */
    KnightAttrModule: { roleId: number; attrTypeMap: Readonly<Record<number, AttrMap>> };
    KnightAttrUpModule: { roleUId: string; attrs: { attrId: number; val: number }[]; isBreak: boolean };
    KnightResetModule: { roleUId: string };
    KnightResetSkillTreeModule: { roleUId: string };
    KnightIntroductionUIModule: { roleId: number };
    KnightBiographyModule: { roleId: number };
  }
}
