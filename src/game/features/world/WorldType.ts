import type {
  BuildBaseInfo,
  BuildEarnInfo,
  BuildEarnProfiInfo,
  DivineLandNodeInfo,
  JewelleryBoxInfo,
} from '#src/gen/messages';

export const mworldType = {
  /** The column `RefreshType` of options. The `AffairID` of an `NPC` option is the character's id. */
  WORLD_REFRESH_TYPE: { DEFAULT: 0, CYCLE: 1, TIMEIMG: 2, NPC: 10 },
  /** What can be done with a character. */
  WORLD_OPTION_TYPE: { SEE: 0, GIFT: 1, HELPER: 2, BATTLE: 3, BATTLE2: 4, SHOP: 5, CLOSE: 9 },
} as const;

/** Records by id, and the ids in order of arrival. */
export interface IdIndex<T> {
  list: number[];
  map: Partial<Record<number, T>>;
}

export interface MapBuildings extends IdIndex<BuildBaseInfo> {
  mapId: number;
}

export interface BuildingRooms {
  buildId: number;
  roomList: DivineLandNodeInfo[];
  jewelleryBoxInfo?: JewelleryBoxInfo | null;
}

export interface BuildEarnIndex extends IdIndex<BuildEarnProfiInfo> {
  earnInfo: BuildEarnInfo;
  /** When the server told it. */
  time: number;
}

/** Gift exchanges and gifts allowed each day. */
export interface NpcExchangeRatio {
  exchange: number;
  giving: number;
}
