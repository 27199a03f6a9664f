/*
 * Holds what the server has told about the world and answers whether a map, building or room is
 * open, what it earns and where a red dot belongs. Replies and pushes enter through the `set…`,
 * `on…` and `update…` methods, which store the records by id and then mostly dispatch an event;
 * screens read them back through the getters. The checks for being open build on each other, from
 * map to building to room, and combine the config tables with the stored records. Earnings arrive
 * with maps, with buildings and on their own, and all pass through `setEarnings`, which also plans
 * the next request to the server. The hints about unfinished buildings are kept on the device as
 * well, for the rest of the day.
 */
import {
  fClass,
  fSingle,
  FutureTimeManager,
  marray,
  mjson,
  mlang,
  mmodule,
  mstring,
  mtime,
  mtrace,
} from '#src/framework';
import type * as msg from '#src/gen/messages';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { askAt } from '#src/game/net/askAt';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { UniqueLogic } from '#src/game/features/practice/UniqueLogic';
import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { indexDeeds, type WorldTaskMap } from './indexDeeds';
import { OptionCounters } from './OptionCounters';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';
import { mworldEvent } from './WorldEvent';
import { WorldNpcState } from './WorldNpcState';
import { mworldProto } from './WorldProto';
import type { BuildEarnIndex, BuildingRooms, IdIndex, MapBuildings } from './WorldType';
import { MINUTE, mworldUtil } from './WorldUtil';

const { BUILD_TYPE, FACTION_MAP, WORLD_INITIAL, WORLD_TASK_STATUS } = mworldConst;
/**
 * Hints are saved and restored under this key; with another key, those already on a device would
 * no longer be found.
 */
const PROGRESS_KEY = 'worldBuildProgressRedDotData';

/** The world map: its regions, their buildings and rooms, and the people who live there. */
@fSingle
@fClass('WorldLogic')
export class WorldLogic extends WorldNpcState {
  /**
   * `list` has the ids in order of arrival and `map` the records by id. Both have to be changed
   * together.
   */
  private _mUnlockMap: IdIndex<msg.DivineLandInfo> = { list: [], map: {} };
  /** These wait for the player's tap. */
  private _oFirstUnlockMap: IdIndex<msg.DivineLandInfo> = { list: [], map: {} };
  private readonly _mUnlockBuild = new Map<number, MapBuildings>();
  /**
   * The `roomList` of a building and `_mRoomInfo` share their room records, so a room that is
   * replaced has to be replaced in both, as `setEventInfo` does.
   */
  private readonly _mUnlockRoom = new Map<number, BuildingRooms>();
  private readonly _mRoomInfo = new Map<number, msg.DivineLandNodeInfo>();
  private readonly _mOptRDMap = new OptionCounters();
  private readonly _oBuildEarn = new Map<number, BuildEarnIndex>();
  /**
   * Starts from an empty list, so the deed getters work before the server has sent any.
   */
  private _mTaskMap = indexDeeds([]);
  /** Map to the buildings where something is left to do and that the player has not entered since. */
  private _buildProgressRedDotData = new Map<number, number[]>();
  /** When the server sent them. */
  private _buildProgressRedDotTime = 0;

  static override get instance(): WorldLogic {
    return this.single();
  }

  // ---- maps ----

  setWorldInfo({ unLockMapList, firstUnlockMapList }: msg.DivineLandBaseInfoSC): void {
    // A full reply replaces both indexes. Without the reset, ids from an earlier reply would be
    // listed twice.
    this._mUnlockMap = { list: [], map: {} };
    this._oFirstUnlockMap = { list: [], map: {} };
    for (const map of unLockMapList) this.addUnlockedMap(map);
    this.onMapFirstUnlock({ firstUnlockMapList });
    this.dispatchEventWith(mworldEvent.WORLD_INFO);
  }

  /**
   * These maps stay out of `_mUnlockMap`, so `isMapUnlock` still refuses them, unless they are
   * open by default, until `onMapUnlock` moves them over.
   */
  onMapFirstUnlock({ firstUnlockMapList }: msg.PushDivineLandMapSC): void {
    for (const map of firstUnlockMapList) append(this._oFirstUnlockMap, map.mapId, map);
  }

  onMapUnlock({ mapId }: msg.DivineLandMapUnLockSC): void {
    const { list, map } = this._oFirstUnlockMap;
    marray.delItem(mapId, list);
    // The record comes from the waiting maps, as the reply has just the id; it must be moved
    // before the `delete` below. A map that was not waiting adds nothing, but the event is fired
    // all the same.
    if (map[mapId]) this.addUnlockedMap(map[mapId]);
    delete map[mapId];
    this.dispatchEventWith(mworldEvent.WORLD_UNLOCK_MAP, { mapId });
  }

  private addUnlockedMap(map: msg.DivineLandInfo): void {
    append(this._mUnlockMap, map.mapId, map);
    this.setEarnings(map.earnInfos);
  }

  /**
   * Swaps the record and leaves `list` alone, since that holds ids and not records. The earnings
   * in the new record are not taken over here.
   */
  updateComprehendMap({ comprehendMapInfo: map }: msg.PushComprehendMapSC): void {
    this._mUnlockMap.map[map.mapId] = map;
    this.dispatchEventWith(mworldEvent.MAP_PRACTICE_UPDATE, map);
  }

  getAllUnlockMapInfo(): IdIndex<msg.DivineLandInfo> {
    return this._mUnlockMap;
  }
  getUnlockMap(mapId: number): msg.DivineLandInfo | undefined {
    return this._mUnlockMap.map[mapId];
  }
  getFirstUnlockMap(): IdIndex<msg.DivineLandInfo> {
    return this._oFirstUnlockMap;
  }

  /** The unlocked map with the lowest id. */
  getMapUnlockPriorityMax(): Row<'world_map'> | undefined {
    // The lowest id comes first because `Object.values` walks integer-like keys in ascending
    // order, not in order of insertion.
    const row = Object.values(WorldCfg.getWorldMapCfg() ?? {}).find(({ MapID }) => this.getUnlockMap(MapID));
    if (!row) mtrace.error('curUnlockMaxMap not find!!!!!!!!!');
    return row;
  }

  // ---- buildings ----

  setMapInfo(reply: msg.DivineLandMapInfoSC): void {
    const { mapId } = reply;
    const buildings: MapBuildings = { mapId, list: [], map: {} };
    // Buildings that have just opened are merged with the known ones, so later checks make no
    // difference between them. The index is built afresh and replaces the map's old one as a
    // whole.
    for (const building of [...reply.buildList, ...reply.firstBuildList]) {
      append(buildings, building.buildId, building);
      if (building.earnInfo) this.setEarnings([building.earnInfo]);
    }
    this.setMapNpcs(mapId, reply.npcMap);
    this._mUnlockBuild.set(mapId, buildings);
    this.dispatchEventWith(mworldEvent.WORLD_MAP_INFO, reply);
  }

  onNewBuildUnlock({ mapId, firstBuildList }: msg.PushDivineLandBuildSC): void {
    // The push can come before the map's own reply. An index is then started here, and
    // `setMapInfo` replaces it later.
    const buildings = this._mUnlockBuild.get(mapId) ?? { mapId, list: [], map: {} };
    this._mUnlockBuild.set(mapId, buildings);
    for (const building of firstBuildList) {
      append(buildings, building.buildId, building);
      const { BuildName, BuildType, UnlockText } = WorldCfg.getWorldBuildCfg(building.buildId) ?? {};
      // A practice building's text only describes it.
      if (BuildType === BUILD_TYPE.PRACTICE) mpopupUtil.toast(`${BuildName}开门了，进去坐坐`);
      // Runs for a practice building too, which can therefore show two toasts: the one about its
      // opening and its own text.
      toastIfAny(UnlockText);
    }
    this.addWorldBuildProgressData(mapId, firstBuildList);
  }

  updateComprehendBuild(push: msg.PushComprehendBuildSC): void {
    const buildings = this._mUnlockBuild.get(push.mapId);
    // Without the map's buildings there is nothing to update, and no event is fired.
    if (!buildings) return;
    buildings.map[push.comprehendInfo.buildId] = push.comprehendInfo;
    this.dispatchEventWith(mworldEvent.BUILD_PRACTICE_UPDATE, push);
  }

  getUnlockMapDetail(mapId: number): MapBuildings | undefined {
    return this._mUnlockBuild.get(mapId);
  }
  isShowRandomBuild(buildId: number, mapId: number): boolean {
    return !!this._mUnlockBuild.get(mapId)?.map[buildId];
  }

  // ---- rooms and their options ----

  setBuildInfo(reply: msg.DivineLandBuildInfoSC): void {
    const { buildId, roomList, jewelleryBox } = reply;
    // Rooms are indexed across all buildings, so a room can be looked up without knowing its
    // building. Rooms missing from this reply keep their earlier record.
    for (const room of roomList) this._mRoomInfo.set(room.roomId, room);
    this._mOptRDMap.update(buildId, roomList);
    this._mUnlockRoom.set(buildId, { buildId, roomList, jewelleryBoxInfo: jewelleryBox });
    this.dispatchEventWith(mworldEvent.WORLD_BUILD_INFO, reply);
  }

  setEventInfo(reply: msg.DivineLandAffairSC): void {
    const { mapId, buildId, roomNodeList: room, result } = reply;
    // The result is passed on even for a step that was not passed; everything below, the event
    // included, is for passed steps.
    CommonEventLogic.instance.updateEvent(result);
    if (!isPassed(result)) return;
    this.setNpcShortInfos(Object.values(room.npcMap));
    const rooms = this._mUnlockRoom.get(buildId)?.roomList;
    const at = rooms?.findIndex(one => one.roomId === room.roomId) ?? -1;
    // When the building's rooms have not been loaded, a list with this one room is started. When
    // they have, the room takes its old place, so the order of the list stays as it was.
    if (!rooms) this._mUnlockRoom.set(buildId, { buildId, roomList: [room] });
    else if (at >= 0) rooms[at] = room;
    this._mOptRDMap.update(buildId, [room]);
    this._mRoomInfo.set(room.roomId, room);
    const buildings = this._mUnlockBuild.get(mapId)?.map;
    // The progress belongs to the map's building record, which is a different store from the rooms
    // above. A map that is not loaded is passed over silently; a loaded map without the building
    // is logged.
    if (buildings?.[buildId]) buildings[buildId].exploreProgress = reply.exploreProgress;
    else if (buildings) mtrace.warn('set evt info not find build info###', mapId, buildId);
    this.dispatchEventWith(mworldEvent.WORLD_EVENT, reply);
  }

  /** The box stays until the last step of its event has been passed. */
  setJewelleryBoxEventInfo(reply: msg.PickJewelleryBoxSC): void {
    const building = this._mUnlockRoom.get(reply.buildId);
    // The event below is fired whether or not the box was removed, so listeners have to check the
    // result.
    if (building && isPassed(reply.result)) building.jewelleryBoxInfo = null;
    this.dispatchEventWith(mworldEvent.WORLD_EVENT_JEWELLERY_BOX, reply);
  }

  unlockRoomInfo({ mapId, buildId, roomList }: msg.PushDivineLandSC): void {
    // A push that lacks either id, or has 0 for it, is dropped whole.
    if (!mapId || !buildId) return;
    const building = this._mUnlockRoom.get(buildId) ?? { buildId, roomList: [] };
    this._mUnlockRoom.set(buildId, building);
    for (const room of roomList) {
      building.roomList.push(room);
      this._mRoomInfo.set(room.roomId, room);
      toastIfAny(WorldCfg.getWorldRoomCfg(room.roomId)?.UnlockText);
      // Fired once per room, after that room has been stored. A listener on the first of three
      // rooms does not find the other two yet.
      this.dispatchEventWith(mworldEvent.WORLD_UNLOCK_ROOM, { mapId, buildId, roomId: room.roomId });
    }
  }

  getUnlockBuildDetail(buildId: number): BuildingRooms | undefined {
    return this._mUnlockRoom.get(buildId);
  }
  getUnlockRoomDetail(roomId: number): msg.DivineLandNodeInfo | undefined {
    return this._mRoomInfo.get(roomId);
  }
  /**
   * The answer comes from counters fed by `setBuildInfo` and `setEventInfo`, so an option's state
   * follows the replies received so far and not the table alone.
   */
  isOptInRefresh(optionId: number): boolean {
    return this._mOptRDMap.isRefreshed(optionId);
  }
  isOptInDel(optionId: number): boolean {
    return this._mOptRDMap.isRemoved(optionId);
  }
  /**
   * An option counts as done once it appears in the room's `affairList`, whatever its `times`.
   * With options 1 and 2 in the table and just 1 in the list, the answer is false. A room that the
   * server has not described is never over, while a described room without options is.
   */
  isGridAllOptOver(_buildId: number, roomId: number): boolean {
    const done = this._mRoomInfo.get(roomId)?.affairList;
    return !!done && !!WorldCfg.getWorldRoomCfg(roomId)?.OptionID.every(id => done.some(one => one.optId === id));
  }

  // ---- what is open; with `showTip`, a toast says why not ----

  isDefUnlock(unlockType: number): boolean {
    return unlockType === 0;
  }
  isInitialShow(initial: number): boolean {
    return initial === WORLD_INITIAL.DEFAULT || initial === WORLD_INITIAL.SHOW_NEED_UNLOCK;
  }
  isBuildShow(_mapId: number, buildId: number): boolean {
    const row = WorldCfg.getWorldBuildCfg(buildId);
    return !!row && this.isInitialShow(row.Initial);
  }

  isMapUnlock(mapId: number, showTip = false): boolean {
    const row = WorldCfg.getWorldMapCfg(mapId);
    if (!row) return false;
    // A record is needed only where the table does not open the map from the start.
    if (this.isDefUnlock(row.UnlockType) || this.getUnlockMap(mapId)) return true;
    if (showTip) mpopupUtil.toast(this.getMapUnlockTip(mapId));
    return false;
  }

  isBuildUnlock(mapId: number, buildId: number, showTip = false): boolean {
    const row = WorldCfg.getWorldBuildCfg(buildId);
    // `showTip` is handed on, so a locked map gives the map's toast and returns here. The player
    // sees one reason, the outermost, and not two.
    if (!row || !this.isMapUnlock(mapId, showTip)) return false;
    if (this.isDefUnlock(row.UnlockType) || this._mUnlockBuild.get(mapId)?.map[buildId]) return true;
    if (showTip) mpopupUtil.toast(explorationTip(row) ?? this.getBuildUnlockTip(buildId));
    return false;
  }

  isGridUnlock(mapId: number, buildId: number, roomId: number): boolean {
    const row = WorldCfg.getWorldRoomCfg(roomId);
    // Having any record from the server counts as unlocked. The building is checked without
    // `showTip`, so this method never shows a toast; `isGridCanDoEvent` does that for rooms.
    return (
      !!row && this.isBuildUnlock(mapId, buildId) && (this.isDefUnlock(row.UnlockType) || this._mRoomInfo.has(roomId))
    );
  }

  /** The room is unlocked, and so are all that lead to it. A 0 ends a room's list of predecessors. */
  isGridCanGo(mapId: number, buildId: number, roomId: number): boolean {
    // A `Set` also visits members added while it is being walked, which makes it both the queue
    // and the memory of visited rooms. If 9 lists 1 and 2, and 2 lists 1, the walk is 9, 1, 2. A
    // room behind itself is already in the set, so loops end.
    const rooms = new Set([roomId]);
    for (const id of rooms) {
      if (!this.isGridUnlock(mapId, buildId, id)) return false;
      // The row must exist here, because `isGridUnlock` is false for a room without one.
      for (const before of WorldCfg.getWorldRoomCfg(id)!.RoomNum) {
        // With '0,3' the walk stops at the 0, and room 3 is never looked at.
        if (!before) break;
        rooms.add(before);
      }
    }
    return true;
  }

  isGridCanDoEvent(mapId: number, buildId: number, roomId: number, showTip = false): boolean {
    const canGo = this.isGridCanGo(mapId, buildId, roomId);
    if (!canGo && showTip) mpopupUtil.toast(mlang.text('WORLD').MAIN.GRID_TIP);
    return canGo;
  }

  getMapUnlockTip(mapId: number): string {
    return unlockTip(WorldCfg.getWorldMapCfg(mapId));
  }
  getBuildUnlockTip(buildId: number): string {
    return unlockTip(WorldCfg.getWorldBuildCfg(buildId));
  }

  // ---- earnings ----

  updateBuildTreasureEarn(reply: msg.BuildEarnGetRewardSC): void {
    this.setEarnings([reply.earnInfo]);
    this.dispatchEventWith(mworldEvent.UPDATE_BUILD_EARN, reply);
  }

  setMapBuildEran({ infos }: msg.MapEarnGetRewardSC): void {
    for (const map of infos) {
      this.setEarnings(map.infos);
      this.dispatchEventWith(mworldEvent.UPDATE_MAP_ERAN, map);
    }
  }

  private setEarnings(buildings: readonly msg.BuildEarnInfo[]): void {
    for (const earnInfo of buildings) {
      // `runTime` is a figure from the moment of the reply, so that moment is stored with it;
      // `awaitFull` needs both to work out the end. A building's previous index is replaced,
      // including profits no longer sent.
      const index: BuildEarnIndex = { list: [], map: {}, earnInfo, time: mtime.getTime() };
      for (const profit of earnInfo.infos) append(index, profit.profitId, profit);
      this._oBuildEarn.set(earnInfo.buildId, index);
    }
    this.awaitFull();
  }

  /** The world is asked for again when the next earning reaches its limit, which lights the town's button. */
  private awaitFull(): void {
    // The end is the time of the reply plus what was left to run. With a `limit` of 60 and a
    // `runTime` of 45 minutes, that is 15 minutes after the reply. Profits already at their limit
    // are filtered out; they would otherwise cause a request at once.
    const ends = [...this._oBuildEarn.values()]
      .flatMap(({ earnInfo, time }) => earnInfo.infos.map(({ runTime, limit }) => time + limit * MINUTE - runTime))
      .filter(end => end > mtime.getTime());
    // Stopped before a new wait is set, because this runs after each batch of earnings, once per
    // map in `setWorldInfo`. Otherwise the waits would pile up.
    FutureTimeManager.stopByTarget(this);
    // `Math.min` of no values is `Infinity`, so without any end ahead nothing is planned.
    if (ends.length) askAt(this, Math.min(...ends), mworldProto.worldInfoReq);
  }

  getBuildEarn(buildId: number): BuildEarnIndex | undefined {
    return this._oBuildEarn.get(buildId);
  }
  getBuildProfitData(_mapId: number, buildId: number, profitId: number): msg.BuildEarnProfiInfo | undefined {
    return this._oBuildEarn.get(buildId)?.map[profitId];
  }

  /** Whether something is earned there, and whether some of it has reached its limit. */
  getTreasureEarnByMapId(mapId: number): { hasEarn: boolean; hasOneFull: boolean } {
    // Buildings without earnings turn into an empty array and vanish in `flatMap`, so the length
    // counts just those that have some.
    const buildings = (WorldCfg.getWorldMapCfg(mapId)?.Build ?? []).flatMap(id => this._oBuildEarn.get(id) ?? []);
    const profits = buildings.flatMap(({ earnInfo }) => earnInfo.infos);
    // `runTime` does not advance by itself on the client. A profit shows as full once newer
    // earnings have been stored, which is what the request planned in `awaitFull` is for.
    const hasOneFull = profits.some(({ runTime, limit }) => mworldUtil.isProfitRunFull(runTime, limit));
    return { hasEarn: buildings.length > 0, hasOneFull };
  }

  // ---- deeds ----

  setTaskList(taskList: readonly msg.DeedsBaseInfo[]): void {
    this._mTaskMap = indexDeeds(taskList);
    this.dispatchEventWith(mworldEvent.WORLD_TASK_INFO);
  }
  getTaskList(): WorldTaskMap {
    return this._mTaskMap;
  }
  isTaskNotRead(taskId: number): boolean {
    return this._mTaskMap.taskMap[taskId]?.status === WORLD_TASK_STATUS.NOT_READ;
  }
  hasTaskNotRead(): boolean {
    // Looks at the deeds in progress only.
    return this._mTaskMap.ing.some(id => this.isTaskNotRead(id));
  }

  openWorldEventDesc(taskId: number): void {
    // The popup opens without waiting for the reply. Deeds already seen send no request.
    if (this.isTaskNotRead(taskId)) mworldProto.taskReadReq(taskId);
    mmodule.showGuiModule(ModuleName.WorldEventDescModule, { taskId });
  }

  /** The deed stays in its list; the status only ends its red dot. */
  onWorldEventDescRead(taskId: number): void {
    const deed = this._mTaskMap.taskMap[taskId];
    if (deed) deed.status = WORLD_TASK_STATUS.COMPLETE;
    this.dispatchEventWith(mworldEvent.WORLD_EVENT_READ, taskId);
  }

  // ---- what is left to do in buildings ----

  onWorldBuildProgressData({ hintBuildingList }: msg.BuildingTaskHintSC): void {
    this._buildProgressRedDotData.clear();
    // `hintsOf` creates a map's list on first use. This fires no event, unlike
    // `addWorldBuildProgressData`.
    for (const { mapId, buildId } of hintBuildingList) this.hintsOf(mapId).push(buildId);
    this._buildProgressRedDotTime = mtime.getTime();
    this.saveWorldBuildProgressData();
  }

  /** Takes up what was kept on this device. False where that is no longer today's, and the server must tell. */
  restoreBuildProgress(): boolean {
    const kept = keptJson(PROGRESS_KEY) as { time: number; data: Record<string, number[]> } | null;
    // A stored time of 0 is refused as well. That is what gets saved when buildings open before
    // the server's list has arrived, so such a partial list does not pass for the whole one.
    if (!kept?.time || !kept.data || mcommonUtil.isTimeDayReset(kept.time, mtime.getTime())) return false;
    // Saving turned the map ids into string keys, while lookups here use numbers, so the data must
    // be converted back into a `Map` with number keys.
    this.setWorldBuildProgressData(kept.time, mjson.str2Map(kept.data));
    return true;
  }
  setWorldBuildProgressData(time: number, data: Map<number, number[]>): void {
    this._buildProgressRedDotTime = time;
    this._buildProgressRedDotData = data;
  }

  /** Buildings that have just opened. */
  addWorldBuildProgressData(mapId: number, buildings: readonly msg.BuildBaseInfo[]): void {
    const hints = this.hintsOf(mapId);
    // Practice, faction and random buildings get no hint here, and a building already hinted at is
    // not added twice.
    for (const { buildId } of buildings)
      if (!hints.includes(buildId) && WorldCfg.getWorldBuildCfg(buildId)?.BuildType === BUILD_TYPE.NORMAL)
        hints.push(buildId);
    this.dispatchEventWith(mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT, { mapId });
    this.saveWorldBuildProgressData();
  }

  /** The player has entered. */
  delWorldBuildProgressData(mapId: number, buildId: number): void {
    const hints = this._buildProgressRedDotData.get(mapId);
    if (!hints?.includes(buildId)) return;
    // `filter` drops all entries with this id, so a building that the server listed twice is
    // cleared by one visit.
    const rest = hints.filter(id => id !== buildId);
    this._buildProgressRedDotData.set(mapId, rest);
    // The event is for the map's dot, which changes when its last hint goes. With hints for 101
    // and 102, entering 101 saves silently and entering 102 fires.
    if (!rest.length) {
      this._buildProgressRedDotData.delete(mapId);
      this.dispatchEventWith(mworldEvent.UPDATE_BUILD_PROGRESS_RED_DOT, { mapId });
    }
    this.saveWorldBuildProgressData();
  }

  /**
   * Returns the stored array itself, so callers add hints by pushing to it.
   */
  private hintsOf(mapId: number): number[] {
    const hints = this._buildProgressRedDotData.get(mapId) ?? [];
    this._buildProgressRedDotData.set(mapId, hints);
    return hints;
  }

  /**
   * The default time is that of the server's list, not the present. Adding or removing hints
   * therefore does not make an old list look like today's.
   */
  saveWorldBuildProgressData(time = this._buildProgressRedDotTime, data = this._buildProgressRedDotData): void {
    // `JSON.stringify` writes a `Map` as an empty object, so it is turned into a plain one first.
    muser.myData.localStorage?.setItem(PROGRESS_KEY, JSON.stringify({ time, data: Object.fromEntries(data) }));
  }

  // ---- a character's favour ----

  updateInitmacy({ npcId, favLv, favExp, givingNum }: msg.NPCGivingDataSC): void {
    const held = this.getNpcDataByNpcId(npcId);
    if (!held) return;
    // Must run before the held record is overwritten, since the gain is the difference: from 30 to
    // 50 reports 20.
    mthinkUtil.npcGift(String(npcId), favExp - held.favExp, favExp, favLv);
    Object.assign(held, { favLv, favExp, givingNum });
    this.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_INITMACY);
  }

  onNpcIntimacyUp({ npcId, oFavLv, nFavLv, giftId }: msg.NPCFavLvUpSC): void {
    mpopupUtil.showPop(ModuleName.WorldNpcFavorUpModule, { npcId, oFavLev: oFavLv, cFavLev: nFavLv, giftId });
  }

  // ---- red dots ----

  buildRedDot(mapId: number, buildId: number): boolean {
    return !!this._buildProgressRedDotData.get(mapId)?.includes(buildId);
  }
  practiceRedDot(_mapId: number, buildId: number): boolean {
    return UniqueLogic.instance.isPracticeOver(buildId);
  }
  mapRedDot(mapId: number): boolean {
    const isRed = (id: number) =>
      WorldCfg.isPracticeBuild(id) ? this.practiceRedDot(mapId, id) : this.buildRedDot(mapId, id);
    // Three sources light a map: the check inherited for its npcs, finished practice in practice
    // buildings, and hints in the others. The first that is red ends the search.
    return this.isRedDot(mapId) || !!WorldCfg.getWorldMapCfg(mapId)?.Build.some(isRed);
  }
  factionRedDot(): boolean {
    // Faction maps are judged by the inherited check alone; their buildings are not looked at.
    return FACTION_MAP.some(id => this.isRedDot(id));
  }
  allMapRedDot(): boolean {
    return Object.values(WorldCfg.getWorldMapCfg() ?? {}).some(
      ({ MapID, MapType }) => MapType <= 0 && this.mapRedDot(MapID),
    );
  }
}

/**
 * Does not look for an id that is already there: a repeated one is listed twice, while `map` keeps
 * the latest record.
 */
function append<T>(index: IdIndex<T>, id: number, record: T): void {
  index.list.push(id);
  index.map[id] = record;
}

function toastIfAny(text: string | undefined): void {
  if (text) mpopupUtil.toast(text);
}

/**
 * Any flag other than `NO` counts as passed.
 */
const isPassed = ({ eventFlag }: msg.AffairResultInfo): boolean => eventFlag !== mcommonConst.COMMON_EVENTFLAG.NO;

function unlockTip(row: Row<'world_map'> | Row<'world_build'> | null): string {
  if (!row) return '';
  // The parameters are wrapped as one group: `[5, 2]` becomes `[[5, 2]]`, and an empty column
  // becomes `[]` rather than a group without content.
  const param = row.UnlockParam.length ? [row.UnlockParam] : [];
  return UnlockLogic.instance.getUnlockTipByUnlockType(row.UnlockType, row.UnlockProgress, param);
}

/** For a building that opens when another has been explored. */
function explorationTip({ UnlockType, UnlockParam: [affairId = 0] }: Row<'world_build'>): string | null {
  // Null sends `isBuildUnlock` on to the general tip. An empty column gives an `affairId` of 0.
  if (UnlockType !== UNLOCK_TYPE.OVER_AFFAIR || !WorldCfg.getMapByAffairId(affairId)) return null;
  return mstring.replaceString(mlang.text('WORLD').UNLOCK_PROCESS, WorldCfg.getBuildByAffairId(affairId)!.BuildName);
}
