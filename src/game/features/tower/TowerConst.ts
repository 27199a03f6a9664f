import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import type { RecordInfo } from '#src/gen/messages';

const TOWER_ID = { MAIN: 100801, DRAGON: 100802, TIGER: 100803, FINCH: 100804, BASALTIC: 100805 } as const;
const { MAIN, DRAGON, TIGER, FINCH, BASALTIC } = TOWER_ID;

type ByTower<Value> = Readonly<Record<number, Value>>;

export const mtowerConst = {
  /** The main tower and the four sub-towers. */
  TOWER_ID,
  /** Of a stage reward. */
  REW_STATE: { NOT_OVER: 0, CAN_GET: 1, GETED: 2 },
  TOWER_UNLOCK_STATUS: { UNLOCK: 0, LOCK: 1 },
  FULL_REW_GETED: 1,
  /** `MAX`: how many floors above the highest cleared one are listed. */
  TOWER_MOVE_TIER_LIMIT: { MAX: 7, MIN: 0 },
  /** Title pictures in the tower's package. */
  TOWER_NAME_PNG: {
    [MAIN]: 'Z_zx_title_zhaixinglou',
    [DRAGON]: 'Z_zx_title_qinglong',
    [TIGER]: 'Z_zx_title_baihu',
    [FINCH]: 'Z_zx_title_zhuque',
    [BASALTIC]: 'Z_zx_title_xuanwu',
  } as ByTower<string>,
  LANG_KEY: 'TOWER',
  TOWERID_2_FIGHTTYPE: {
    [MAIN]: FIGHT_TYPE.TOWER_MAIN,
    [DRAGON]: FIGHT_TYPE.TOWER_DRAGON,
    [TIGER]: FIGHT_TYPE.TOWER_TIGER,
    [FINCH]: FIGHT_TYPE.TOWER_FINCH,
    [BASALTIC]: FIGHT_TYPE.TOWER_BASALTIC,
  } as ByTower<number>,
} as const;

export const SUB_TOWERS = [DRAGON, TIGER, FINCH, BASALTIC] as const;
export const ALL_TOWERS = [MAIN, ...SUB_TOWERS] as const;

/** Each tower's floors lie in a table of its own. All have the columns of `subone_tower`. */
export const FLOOR_TABLES = {
  [MAIN]: 'main_tower',
  [DRAGON]: 'subone_tower',
  [TIGER]: 'subtwo_tower',
  [FINCH]: 'subthree_tower',
  [BASALTIC]: 'subfour_tower',
} as ByTower<string> as ByTower<'subone_tower'>;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** The screen sets the `click` fields itself: a side panel opens only on an answer that it has asked for. */
    TowerUIModule: { towerId: number; clickGift?: boolean; clickPeriodRew?: boolean; clickTierInfo?: number | null };
    TowerPeriodRewModule: { towerId: number };
    /** `showRecord` is set while the statistics of a record are awaited. */
    TowerTierModule: { towerId: number; tierNum: number; recordList: readonly RecordInfo[]; showRecord?: boolean };
    TowerFightInfoModule: { towerId: number; tierNum: number };
  }
}
