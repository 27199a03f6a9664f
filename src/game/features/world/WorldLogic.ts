import { fClass, fSingle, FSingleBase, mjson, mtime } from '#src/framework';
import type {
  ActiveNPCOption,
  ActiveNPCUpdateSC,
  BuildBaseInfo,
  BuildEarnGetRewardSC,
  BuildEarnInfo,
  BuildingTaskHintData,
  DeedsBaseInfo,
  DivineLandBaseInfoSC,
  DivineLandInfo,
  MapEarnInfo,
  NPCDataSC,
  RndNPCMapInfo,
} from '#src/gen/messages';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';
import { mworldEvent } from './WorldEvent';

const { BUILD_TYPE, FACTION_MAP } = mworldConst;
const PROGRESS_KEY = 'worldBuildProgressRedDotData';
/** Of a change: there is something new. */
const ADDED = 1;
const MINUTE = 60000;

/** The world map: its regions, their buildings and the people who live there. */
@fSingle
@fClass('WorldLogic')
export class WorldLogic extends FSingleBase {
  private taskList: DeedsBaseInfo[] = [];
  private unlockedMaps = new Map<number, DivineLandInfo>();
  /** These wait for the player to look at them first. */
  private firstUnlockMaps = new Map<number, DivineLandInfo>();
  private readonly _oBuildEarn = new Map<number, BuildEarnInfo>();
  /** Map to the buildings where something is left to do and that the player has not entered since. */
  private _buildProgressRedDotData = new Map<number, number[]>();
  /** When the server sent them. */
  private _buildProgressRedDotTime = 0;
  /** What figures offer, by place. */
  private readonly _redDotData = new Map<string, ActiveNPCOption>();
  private _npcListInfo: RndNPCMapInfo[] = [];
  private readonly _mWorldNpcData = new Map<number, NPCDataSC>();

  static override get instance(): WorldLogic {
    return this.single();
  }

  setTaskList(taskList: DeedsBaseInfo[]): void {
    this.taskList = taskList;
    this.dispatchEventWith(mworldEvent.WORLD_TASK_INFO);
  }
  getTaskList(): readonly DeedsBaseInfo[] {
    return this.taskList;
  }

  // ---- maps and what they earn ----

  setWorldInfo({ unLockMapList, firstUnlockMapList }: DivineLandBaseInfoSC): void {
    this.unlockedMaps = new Map(unLockMapList.map(map => [map.mapId, map]));
    this.firstUnlockMaps = new Map(firstUnlockMapList.map(map => [map.mapId, map]));
    for (const { earnInfos } of unLockMapList) this.setEarnings(earnInfos);
  }

  onMapFirstUnlock(maps: readonly DivineLandInfo[]): void {
    for (const map of maps) this.firstUnlockMaps.set(map.mapId, map);
  }

  onMapUnlock(mapId: number): void {
    const map = this.firstUnlockMaps.get(mapId);
    if (map) {
      this.firstUnlockMaps.delete(mapId);
      this.unlockedMaps.set(mapId, map);
      this.setEarnings(map.earnInfos);
    }
    this.dispatchEventWith(mworldEvent.WORLD_UNLOCK_MAP, { mapId });
  }

  getFirstUnlockMap(): ReadonlyMap<number, DivineLandInfo> {
    return this.firstUnlockMaps;
  }

  updateBuildTreasureEarn(message: BuildEarnGetRewardSC): void {
    this.setEarnings([message.earnInfo]);
    this.dispatchEventWith(mworldEvent.UPDATE_BUILD_EARN, message);
  }

  setMapBuildEran(maps: readonly MapEarnInfo[]): void {
    for (const map of maps) {
      this.setEarnings(map.infos);
      this.dispatchEventWith(mworldEvent.UPDATE_MAP_ERAN, map);
    }
  }

  private setEarnings(infos: readonly BuildEarnInfo[]): void {
    for (const info of infos) this._oBuildEarn.set(info.buildId, info);
  }

  /** Whether something is earned there, and whether some of it has reached its limit. */
  getTreasureEarnByMapId(mapId: number): { hasEarn: boolean; hasOneFull: boolean } {
    const earnings = (WorldCfg.getWorldMapCfg(mapId)?.Build ?? []).flatMap(id => this._oBuildEarn.get(id) ?? []);
    const isFull = ({ runTime, limit }: { runTime: number; limit: number }) => runTime >= limit * MINUTE;
    return { hasEarn: earnings.length > 0, hasOneFull: earnings.some(({ infos }) => infos.some(isFull)) };
  }

  // ---- what is left to do in buildings ----

  onWorldBuildProgressData(hints: readonly BuildingTaskHintData[]): void {
    this._buildProgressRedDotData.clear();
    for (const { mapId, buildId } of hints) this.hintsOf(mapId).push(buildId);
    this._buildProgressRedDotTime = mtime.getTime();
    this.saveProgress();
  }

  /** Takes up what was kept on this device. False where that is no longer today's, and the server must tell. */
  restoreBuildProgress(): boolean {
    const kept = keptJson(PROGRESS_KEY) as { time: number; data: Record<string, number[]> } | null;
    if (!kept?.time || !kept.data || mcommonUtil.isTimeDayReset(kept.time, mtime.getTime())) return false;
    this.setWorldBuildProgressData(kept.time, mjson.str2Map(kept.data));
    return true;
  }
  setWorldBuildProgressData(time: number, data: Map<number, number[]>): void {
    this._buildProgressRedDotTime = time;
    this._buildProgressRedDotData = data;
  }

  /** Buildings that have just opened. */
  addWorldBuildProgressData(mapId: number, buildings: readonly BuildBaseInfo[]): void {
    const hints = this.hintsOf(mapId);
    for (const { buildId } of buildings)
      if (!hints.includes(buildId) && WorldCfg.getWorldBuildCfg(buildId)?.BuildType === BUILD_TYPE.NORMAL)
        hints.push(buildId);
    this.dispatchEventWith(mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT, { mapId });
    this.saveProgress();
  }

  /** The player has entered. */
  delWorldBuildProgressData(mapId: number, buildId: number): void {
    const hints = this._buildProgressRedDotData.get(mapId);
    if (!hints?.includes(buildId)) return;
    const rest = hints.filter(id => id !== buildId);
    this._buildProgressRedDotData.set(mapId, rest);
    if (!rest.length) {
      this._buildProgressRedDotData.delete(mapId);
      this.dispatchEventWith(mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT, { mapId });
    }
    this.saveProgress();
  }

  private hintsOf(mapId: number): number[] {
    const hints = this._buildProgressRedDotData.get(mapId) ?? [];
    this._buildProgressRedDotData.set(mapId, hints);
    return hints;
  }

  private saveProgress(): void {
    const data = Object.fromEntries(this._buildProgressRedDotData);
    muser.myData.localStorage?.setItem(PROGRESS_KEY, JSON.stringify({ time: this._buildProgressRedDotTime, data }));
  }

  // ---- its people ----

  /** Those who wander about. */
  initNpcListInfo(list: RndNPCMapInfo[]): void {
    this._npcListInfo = list;
  }
  getNpcListInfo(): readonly RndNPCMapInfo[] {
    return this._npcListInfo;
  }

  initNpcData(npc: NPCDataSC): void {
    this._mWorldNpcData.set(npc.npcId, npc);
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_DATA);
  }
  getNpcShopData(npcId: number): NPCDataSC['shop'] | undefined {
    return this.getNpcDataByNpcId(npcId)?.shop;
  }
  getNpcDataByNpcId(npcId: number): NPCDataSC | undefined {
    return this._mWorldNpcData.get(npcId);
  }

  /** Those, among the given or among all who wander, who reach every number; as many as the limit, -1 for all. */
  checkNpcIdsByPropOk(
    npcIds: readonly number[] | null | undefined,
    props: readonly { key: string; num: number }[],
    limit = -1,
  ): number[] {
    const ids = npcIds ?? this._npcListInfo.map(({ npcId }) => npcId);
    const reaches = (npcId: number) => {
      const npc = this._mWorldNpcData.get(npcId) as Record<string, unknown> | undefined;
      return !!npc && props.every(({ key, num }) => Number(npc[key]) >= num);
    };
    return ids.filter(reaches).slice(0, limit < 0 ? undefined : limit);
  }

  initNPCRedDotInfo(offers: readonly ActiveNPCOption[]): void {
    this._redDotData.clear();
    for (const offer of offers) this._redDotData.set(keyOf(offer), offer);
  }

  updateNPCRedDotInfo({ changeType, activeNPC }: ActiveNPCUpdateSC): void {
    if (changeType === ADDED) this._redDotData.set(keyOf(activeNPC), activeNPC);
    else this._redDotData.delete(keyOf(activeNPC));
    this.dispatchEventWith(mworldEvent.UPDATE_NPC_RED_DOT, activeNPC);
  }

  // ---- red dots ----

  /** Somebody offers something: anywhere, or on a map, in its building, in its room. */
  isRedDot(mapId?: number, buildId?: number, roomId?: number): boolean {
    const isThere = (offer: ActiveNPCOption) =>
      (!mapId || offer.mapId === mapId) &&
      (!buildId || offer.buildId === buildId) &&
      (!roomId || offer.roomId === roomId);
    return [...this._redDotData.values()].some(isThere);
  }
  buildRedDot(mapId: number, buildId: number): boolean {
    return !!this._buildProgressRedDotData.get(mapId)?.includes(buildId);
  }
  practiceRedDot(_mapId: number, buildId: number): boolean {
    return UniqueLogic.instance.isPracticeOver(buildId);
  }
  mapRedDot(mapId: number): boolean {
    const isRed = (id: number) =>
      WorldCfg.isPracticeBuild(id) ? this.practiceRedDot(mapId, id) : this.buildRedDot(mapId, id);
    return this.isRedDot(mapId) || !!WorldCfg.getWorldMapCfg(mapId)?.Build.some(isRed);
  }
  factionRedDot(): boolean {
    return FACTION_MAP.some(id => this.isRedDot(id));
  }
  allMapRedDot(): boolean {
    return Object.values(WorldCfg.getWorldMapCfg() ?? {}).some(
      ({ MapID, MapType }) => MapType <= 0 && this.mapRedDot(MapID),
    );
  }
}

const keyOf = ({ mapId, buildId, roomId, optId }: ActiveNPCOption): string => [mapId, buildId, roomId, optId].join();
