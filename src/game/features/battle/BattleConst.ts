import type { FightResultInfo, FightSC, ItemListInfo } from '#src/gen/messages';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import type { FightTeamsInfo } from '#src/game/lineup/TeamPosInfo';
import { FIGHT_EVENT, FIGHT_TYPE, FIGHT_TYPE_2_FID, WIN_STATE } from './FightConst';

type ById<T> = Readonly<Partial<Record<number, T>>>;

const FIGHT_EVENT_DESC: ById<string> = {
  [FIGHT_EVENT.USE_SKILL]: '释放技能',
  [FIGHT_EVENT.DROP_BLOOD]: '掉血',
  [FIGHT_EVENT.DIE]: '死亡',
  [FIGHT_EVENT.FIGHT_BACK]: '反击',
  [FIGHT_EVENT.DODGE]: '闪避',
  [FIGHT_EVENT.COMBO]: '连击',
  [FIGHT_EVENT.CHOP]: '连斩',
  [FIGHT_EVENT.GET_BUFF]: '获得buff',
  [FIGHT_EVENT.SYNC_BUFF]: 'buff同步',
  [FIGHT_EVENT.ATTRIBUTE_CHANGE]: '属性变化',
  [FIGHT_EVENT.REMOVE_BUFF]: '移除buff',
  [FIGHT_EVENT.EXTRA_DROP_BLOOD]: '额外掉血',
  [FIGHT_EVENT.ACUPUNCTURE]: '点穴',
  [FIGHT_EVENT.DYING]: '濒死',
  [FIGHT_EVENT.BREAK_UP]: '驱散',
  [FIGHT_EVENT.IMMUNITY]: '免疫',
};

/** Word art of the package Battle, by event id. */
const FIGHT_EVT_RES: ById<string> = {
  [FIGHT_EVENT.FIGHT_BACK]: 'Z_ys_fanji',
  [FIGHT_EVENT.COMBO]: 'Z_ys_lianji',
  [FIGHT_EVENT.DODGE]: 'Z_ys_shanbi',
  [FIGHT_EVENT.BREAK_UP]: 'Z_ys_qusan',
  [FIGHT_EVENT.DYING]: 'Z_ys_mianyi',
};

/** Written before a number. Ids 1 to 6 are the weapon series. */
const EFFECT_WORD_CN: ById<string> = {
  1: '拳',
  2: '剑',
  3: '刀',
  4: '棍',
  5: '鞭',
  6: '弓',
  11: '爆',
  12: '毒',
  13: '烧',
  14: '流',
  15: '盾',
  16: '破',
};

/** The name banner by the skill's quality; each side has a banner animation and a light animation. */
const SKILL_NAME_COLOR: ById<{ color: string; outline: string; me: [string, string]; enemy: [string, string] }> = {
  4: { color: '#d6c3ff', outline: '#6d35a8', me: ['play1', 'play1_eff'], enemy: ['enemy1', 'enemy1_eff'] },
  5: { color: '#f4eb8a', outline: '#8c3c29', me: ['play2', 'play2_eff'], enemy: ['enemy2', 'enemy2_eff'] },
};

/** A heart skill's name by its quality. */
const HEART_SKILL_COLOR: ById<{ color: string; outline: string; ani: string }> = {
  2: { color: '#b3e5a3', outline: '#072119', ani: 'play1' },
  3: { color: '#a4e7f8', outline: '#081c29', ani: 'play2' },
  4: { color: '#beaae6', outline: '#1e0e32', ani: 'play3' },
  5: { color: '#ece39d', outline: '#201703', ani: 'play4' },
  6: { color: '#f592d6', outline: '#330c20', ani: 'play5' },
  7: { color: '#ffa0a0', outline: '#320808', ani: 'play6' },
};

export const mbattleConst = {
  FIGHT_EVENT,
  HEART_EVENT: FIGHT_EVENT,
  FIGHT_EVENT_DESC,
  FIGHT_EVT_RES,
  FIGHT_TYPE,
  FIGHT_TYPE_2_FID,
  WIN_STATE,
  /** Places of a line-up, and of the helpers beside it. */
  ROLE_NUM_MAX: 7,
  ROLE_NUM_MIN: 1,
  CONFIG_ASSIST_NUM_MAX: 7,
  /** `SERVER_PUSH`: the fight comes with the call. `EDITOR`: the line-up is edited first. */
  FIGHT_MODE: { SERVER_PUSH: 0, EDITOR: 1 },
  FIGHT_SPEED_LEVEL: {
    LEVEL1: 1,
    LEVEL2: 2,
    LEVEL3: 3,
    LEVEL4: 4,
    LEVEL5: 5,
    LEVEL6: 6,
    LEVEL7: 7,
    LEVEL8: 8,
    LEVEL9: 9,
  },
  /** The challenger is always shown as `ME`. */
  CARD_SIDE: { ENEMY: 'ENEMY', ME: 'ME' },
  SKILL_TYPE: { HEART_SKILL: 1, NORMAL_SKILL: 2, MOVE_SKILL: 3, PASSIVE_SKILL: 4 },
  /** A buff's `BufferGoodType`: harmful or helpful. */
  BUFFERGOOD_TYPE: { SUB: 0, ADD: 1 },
  BUFF_TYPE_ADD: 1,
  /** Most names that one gained buff shows. */
  BUFF_TIP_ANI_MAX: 5,
  SHAKE_TYPE: { NONE: 0, SMALL: 1, MIDDLE: 2, BIG: 3, SCREEN: 4 },
  /** Amplitudes in pixels. */
  SHAKE_LEVEL: { SMALL: 5, MIDDLE: 10, BIG: 15, SCREEN: 10 },
  /** The flash of a hero who is hit, RGBA from 0 to 1. */
  CARD_ATTACKED_COLOR: { ME: [1, 0, 0, 1], ENEMY: [1, 1, 1, 1] },
  /** The lists into which the events of a step are sorted. */
  FIGHT_EVT_KEY: {
    SKILL: 'SKILL',
    AFTER_SKILL: 'AFTER_SKILL',
    SKILL_BLOOD: 'SKILL_BLOOD',
    BUFF_BLOOD: 'BUFF_BLOOD',
    WEAPON_BLOOD: 'WEAPON_BLOOD',
    EXTRA_BLOOD: 'EXTRA_BLOOD',
    DEAD: 'DEAD',
    EVT: 'EVT',
    BUFF: 'BUFF',
  },
  /** Third parameter of `EXTRA_DROP_BLOOD` for a heal. */
  PARAM_EVENT_ID: { RESUME_BLOOD: 26 },
  /** The taunt's display, which shows the caster's head. */
  BUFF_DIS_ID: { CHAO_FENG: 19 },
  /** Fight types that always end on the multi-team result. */
  RESULT_MULT_TEAM: [FIGHT_TYPE.SWORD_ATTACK, FIGHT_TYPE.SWORD_DEFEND] as readonly number[],
  LANG_KEY: 'BATTLE',
  EFFECT_WORD_ID: {
    QUAN: 1,
    JIAN: 2,
    DAO: 3,
    GUN: 4,
    BIAN: 5,
    GONG: 6,
    BAOJI: 11,
    ZHONGDU: 12,
    ZHUOSHAO: 13,
    LIUXUE: 14,
    HUDUN: 15,
    POJIA: 16,
  },
  EFFECT_WORD_CN,
  SKILL_NAME_COLOR,
  HEART_SKILL_COLOR,
} as const;

/** Fonts of the package Battle. */
export const NUMBER_FONT = {
  PLAIN: 'BattleFontPuGong',
  CRITICAL: 'BattleFontBaoJi',
  /** Poison, burns and bleeding. */
  SPECIAL: 'BattleFontTeShu',
  HEAL: 'BattleFontZhiLiao',
  WEAPON: 'BattleFontJingTong',
  SHIELD: 'BattleFontHuDun',
} as const;

export const battleItemUrl = (name: string): string => `ui://Battle/${name}`;

export type CardSide = keyof typeof mbattleConst.CARD_SIDE;

/** What a mode tells `doBattle` about its fight. */
export interface BattlePrepareData {
  /** A `FIGHT_TYPE`. */
  fightType: number;
  /** A `FIGHT_MODE`. */
  fightMode: number;
  /** The formation id under which the line-up is saved; 0 or absent means that of the fight type. Replays pass -1. */
  fid?: number;
  subFid?: number;
  /** Its row gives the foes, the background and the music. */
  missionId?: number;
  /** Required in `SERVER_PUSH` mode. */
  fightInfo?: FightSC | null;
  /** Replaces the mission's foes if it holds a team. */
  enemyTeams?: FightTeamsInfo | null;
  /** Replaces the saved line-up. */
  myTeams?: FightTeamsInfo | null;
  /** Replaces the player's own heroes, by unique id. */
  myRoles?: Readonly<Record<string, LineupHero>> | null;
  /** The heroes to choose from; required in the sword tournament. */
  roleList?: LineupHero[] | null;
  /** Of each team. */
  maxRole?: number;
  /** Hero config ids. */
  limitRoles?: readonly number[] | null;
  limitFaction?: readonly number[] | null;
  /** Sends the saved or given line-up without showing the editor. */
  autoFight?: boolean;
  /** The mode's own data for its result screen; a star challenge passes `chapterId` and `levelId`. */
  extData?: unknown;
  /** Set by `setFightInfo`; without it the fight's own rewards are shown. */
  rewList?: ItemListInfo[] | null;
  /** A replay, which anybody may skip. */
  isRecord?: boolean;
  showAutoNext?: boolean;
  selAutoNext?: boolean;
  /** Length of the auto-next countdown. */
  autoSec?: number;
  /** Starts the next fight when the countdown ends. */
  nextFunc?: () => void;
  /** Asked on the result screen; without it there always is a next fight. */
  hasNext?: () => boolean;
  nextChange?: (selected: boolean) => void;
  /** The mode's own skip rule, in place of the level privilege. */
  checkSkip?: (showTip?: boolean) => boolean;
  notShowBack?: boolean;
  notShowChangeTeam?: boolean;
}

export type BattleEndFunc = (win: boolean, isBack?: boolean) => void;

export interface BattleCallbackData {
  /** Sends the mode's fight request once the line-up is saved. */
  battleReqFunc?: () => void;
  /** Runs when the fight is left; without it the lobby opens. */
  battleEndFunc?: BattleEndFunc | null;
  /** Takes the place of the result screen. */
  battleResultFunc?: (data: BattleResultData) => void;
  showCallback?: () => void;
  closeCallback?: () => void;
}

/** The open data of the result screens. */
export interface BattleResultData {
  result: FightResultInfo;
  rewList: ItemListInfo[];
  win: boolean;
  fightInfo: FightSC;
  extData?: unknown;
  fightType?: number;
  /** The fight was not played, and no battle screen lies below. */
  withOutBattle?: boolean;
}

/** A buff on a hero. */
export interface RoleBuff {
  buffId: number;
  /** 99 and more means until the fight ends. */
  leftRound: number;
  /** Stack count. */
  dualNum: number;
  /** For a shield, the first is its amount. */
  extra: string[];
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    BattleModule: BattleCallbackData;
    BattleBuffHeroInfoModule: { buffArray: Omit<RoleBuff, 'extra'>[] };
    /** The cards of a line-up, whose heroes are counted. */
    BattleFactionAdditionModule: { data: readonly { readonly roleInfo: { roleId: number } | null }[] };
  }
}
