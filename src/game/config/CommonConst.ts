/*
 * Gathers the constants that several features share into one object, built once while the module
 * loads. Many of its tables are keyed by a number, such as a quality, a camp or a line-up id, and
 * give a name, a picture or a colour. Small helpers derive the repetitive parts: Color objects
 * from hex strings, and bundle entries from a shared name. Some values of SharedConst are passed
 * on under their own names, so that readers find them here too.
 */
import { Color } from '#src/engine';
import { BundleName } from './BundleName';
import { PkgBundleName } from './PkgBundleName';
import { CAMP, COMMON_EVENTFLAG, NAME_LIMIT, DATA_UPDATE_TIME, FORMATION_FID } from './SharedConst';
import { twoWay } from './twoWay';

/**
 * Partial makes a lookup possibly undefined, because many picture tables have gaps:
 * HEAD_QUALITY_BG skips 2, BATTLE_CARD_QUALITY_BG starts at 3, and SPECIAL_ANI knows only 5 and 7.
 * Callers have to cope with a quality that has no entry.
 */
type ByQuality<T> = Readonly<Partial<Record<number, T>>>;

/**
 * Covers 1 to 9, the numbers of QUALITY below, from WHITE to SPECIAL. It stands outside the big
 * object because that object uses it twice, as strings and as Color objects, so a change here
 * reaches both. A quality such as 10 finds nothing in either.
 */
const QUALITY_COLOR_HEX: Readonly<Record<number, string>> = {
  1: '#f1f1f1',
  2: '#b3e5a3',
  3: '#a4e7f8',
  4: '#beaae6',
  5: '#ece39d',
  6: '#f592d6',
  7: '#ff7b7b',
  8: '#bcf3e9',
  9: '#ffffff',
};
/**
 * Declared apart because an object literal cannot read its own properties while it is being built.
 * PROP_NUM_COLOR_OBJ converts only ENOUGH and LESS; BLACK and WHITE exist as strings alone.
 */
const PROP_NUM_COLOR = { ENOUGH: '#336d45', LESS: '#ff5555', BLACK: '#000000', WHITE: '#FFFFFF' } as const;

/**
 * Object.entries turns number keys into strings, which does no harm, since property lookup does
 * the same: 7 with '#ff7b7b' is stored under '7' and found by [7]. The cast restores the key type
 * that Object.fromEntries loses. Each key gets one Color, shared by all who read it, so treat it
 * as read-only.
 */
const colors = <K extends string | number>(table: Readonly<Record<K, string>>): Readonly<Record<K, Color>> =>
  Object.fromEntries(Object.entries<string>(table).map(([key, hex]) => [key, Color.hex(hex)])) as Record<K, Color>;

/**
 * The name has to be a key of both tables: 'Common' gives BundleName.Common with a list holding
 * just PkgBundleName.Common. Sound is written out by hand below, as its entry carries no packages.
 */
const withPackage = (name: keyof typeof PkgBundleName) => ({
  bundleName: BundleName[name],
  pkgNames: [PkgBundleName[name]],
});

/** The vocabulary that crosses features. Picture names are those of UI packages, "Icon" for most. */
export const mcommonConst = {
  FORMATION_FID,
  FORMATION_NAME: {
    101: '阵容展示',
    102: '阵容展示',
    103: '阵容展示',
    104: '阵容展示',
    105: '阵容展示',
    106: '阵容展示',
    107: '防守阵容',
  } as Readonly<Partial<Record<number, string>>>,
  DEF_SUB_FID: 0,

  ROLE_CAMPID: twoWay(CAMP),
  CAMP_ICON: { 1: 'T_icon_zt_zheng', 2: 'T_icon_zt_xie', 3: 'T_icon_zt_zhong', 4: 'T_icon_zt_qun' } as Readonly<
    Partial<Record<number, string>>
  >,
  CAMP_ICON2: { 1: 'T_icon_zheng', 2: 'T_icon_xie2' } as Readonly<Partial<Record<number, string>>>,

  QUALITY: { WHITE: 1, GREEN: 2, BLUE: 3, PURPLE: 4, YELLOW: 5, PINK: 6, RED: 7, XIAN: 8, SPECIAL: 9 },
  QULITY_NAME: {
    1: '白色',
    2: '良品',
    3: '卓品',
    4: '珍品',
    5: '极品',
    6: '绝品',
    7: '圣品',
    8: '仙品',
    9: '神品',
  } as Readonly<Record<number, string>>,
  QUALITY_COLOR_HEX,
  QUALITY_COLOR: colors(QUALITY_COLOR_HEX),
  ITEM_QUALITY_BG: {
    1: 'T_icon_db_grey',
    2: 'T_icon_db_green',
    3: 'T_icon_db_blue',
    4: 'T_icon_db_purple',
    5: 'T_icon_db_yellow',
    6: 'T_icon_db_orange',
    7: 'T_icon_db_red',
    8: 'T_icon_db_xian',
    9: 'T_icon_db_shen',
  } as ByQuality<string>,
  HEAD_QUALITY_BG: {
    1: 'T_icon_userHead',
    3: 'T_icon_blue_txk2',
    4: 'T_icon_purple_txk2',
    5: 'T_icon_yellow_txk2',
    6: 'T_icon_pink_txk2',
    7: 'T_icon_red_txk2',
    8: 'T_icon_xian_txk2',
    9: 'T_icon_color_sp2',
  } as ByQuality<string>,
  HEAD_QUALITY_BG_FRONT: {
    1: 'T_icon_head_kuang',
    3: 'T_icon_blue_txk1',
    4: 'T_icon_purple_txk1',
    5: 'T_icon_yellow_txk1',
    6: 'T_icon_pink_txk1',
    7: 'T_icon_red_txk1',
    8: 'T_icon_xian_txk1',
    9: 'T_icon_color_sp1',
  } as ByQuality<string>,
  /** Followed by 1 it is the card's background, by 2 its frame. */
  BATTLE_CARD_QUALITY_BG: {
    3: 'T_yj_cards_blue',
    4: 'T_yj_cards_purple',
    5: 'T_yj_cards_yellow',
    6: 'T_yj_cards_pink',
    7: 'T_yj_cards_red',
    8: 'T_yj_cards_xian',
    9: 'T_yj_cards_color',
  } as ByQuality<string>,
  QULITY_TASK_BG: {
    2: 'X_ty_lieb_green',
    3: 'X_ty_lieb_blue',
    4: 'X_ty_lieb_purple',
    5: 'X_ty_lieb_yellow',
    6: 'X_ty_lieb_pink',
  } as ByQuality<string>,
  HEAD_LAYER_QUALITY_ICON: {
    5: 'T_icon_gouyu_yellow',
    6: 'T_icon_gouyu_pink',
    7: 'T_icon_gouyu_red',
    8: 'T_icon_gouyu_xian',
    9: 'T_icon_gouyu_color',
  } as ByQuality<string>,
  HEAD_LAYER_QUALITY_ICON_BG: {
    5: 'T_yj_bg_yellow3',
    6: 'T_yj_bg_pink3',
    7: 'T_yj_bg_red3',
    8: 'T_yj_bg_xian',
    9: 'T_yj_bg_color',
  } as ByQuality<string>,
  SPECIAL_ANI: { 5: 'guajijiangli_huang_fx', 7: 'guajijiangli_hong_fx' } as ByQuality<string>,
  SPECIAL_ANINAME: { 5: 'guajijiangli_huang', 7: 'guajijiangli_hong' } as ByQuality<string>,

  ROLE_FACTION_ID: {
    SHAO_LIN_SI: 1,
    WU_DANG_PAI: 2,
    SHEN_YING_MEN: 3,
    GAI_BANG: 4,
    TIAN_SHA_BANG: 5,
    ZI_YANG_PAI: 6,
    HEI_SHUI_MEN: 7,
    WU_DU_JIAO: 8,
    TIAN_JI_GONG: 9,
    SHU_MI_BIE_YUAN: 10,
    E_ER_HUN_BU: 11,
    LIE_HUO_YING: 12,
    SAN_REN: 13,
  },
  ROLE_FACTION_ICON: Object.fromEntries(Array.from({ length: 13 }, (_, i) => [i + 1, `Faction${i + 1}`])) as Readonly<
    Record<number, string>
  >,

  ANIMATION_TYPE: { SPRITE: 0, SPINE: 1 },
  DIALOG_ROLE_TYPE: twoWay({ MAN_ROLE: 0, GIRL_ROLE: 1, CARTOOM: 98, NARRATOR: 99 }),
  PLAYER_SETTING_OPT: { FIGHT_SPEED: 1 },
  NAME_LIMIT,
  SHOW_ANIM_TYPE: { OPACITY: 1, SCALE: 2 },
  MODULE_ANI_TIME: { SHOW: 0.16, HIDE: 0.16 },
  COMMON_STATUS: { NO: 0, YES: 1 },
  COMMON_EVENTFLAG,
  EVT_FROM_TYPE: { TRAVEL_MAZE: 1, WORLD: 2, WORLD_MAZE: 3, ACROES: 4, RESOURCE: 5 },
  EVT_FROM_TYPE_NAME: { 1: '游历迷宫', 2: '神州', 3: '神州迷宫', 4: '偶遇', 5: '资源副本' } as Readonly<
    Record<number, string>
  >,
  PROP_NUM_COLOR,
  PROP_NUM_COLOR_OBJ: colors({ ENOUGH: PROP_NUM_COLOR.ENOUGH, LESS: PROP_NUM_COLOR.LESS }),

  DATA_UPDATE_TIME,
  ROLE_PIC_ANI_FRAME_TIME: 1 / 24,
  ROLE_PIC_SCALE: 0.8,
  WRITER_TEXT_STEP_TIME: 0.112,
  WRITER_TEXT_HIDE_WAIT_TIME: 3,
  CHANGE_MODULE_TIME: 1.5,
  ICON_WHY: 'T_icon_why',

  COMMON_BUNDLES: [withPackage('Common'), withPackage('Icon'), withPackage('Prop'), { bundleName: BundleName.Sound }],
  GAME_PRELOAD_BUNDLES: (['Travel', 'Lobby', 'Battle', 'Mail', 'Activity', 'Knight', 'Task', 'SceneMap'] as const).map(
    withPackage,
  ),
} as const;
