/*
 * Keeps the client's picture of the open mazes, of the expeditions left and of the mazes that were
 * entered. Replies are stored first and then, as a rule, announced by an event, so listeners can
 * read the new state here. A maze can have two records, one from the list and one from its detail:
 * progress made inside goes to the detail's, a settlement to both. A new list replaces the first
 * and drops the second. Questions about rooms combine the detail with the tables of `WorldCfg`.
 */
import { fClass, fSingle, FSingleBase, FutureTimeManager, mlang, mmodule, mtime, mtrace } from '#src/framework';
import type * as msg from '#src/gen/messages';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { askAt } from '#src/game/net/askAt';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { BOX_TAKEN, FULLY_EXPLORED } from './WorldMazeConst';
import { mworldMazeProto } from './WorldMazeProto';

const { MAZE_TYPE, MAZE_OPT_ID } = mworldConst;
/** In the player's own store: when they were last told of the better maps. */
const TOLD_KEY = 'htreasure';

/** A maze that was entered. */
export interface MazeDetail {
  /** Not the record of the list: this one has the current exploration degree and the bag. */
  info: msg.MazeInfo;
  /** The ids of the opened rooms. */
  list: number[];
  /**
   * The opened rooms by id, each with the options done there in `affairList`.
   */
  map: Map<number, msg.MazeNodeInfo>;
}

/** Treasure hunts: mazes that open for a while. */
@fSingle
@fClass('WorldMazeLogic')
export class WorldMazeLogic extends FSingleBase {
  /** The open mazes by id, in the server's order. */
  private _mMazeMap = new Map<number, msg.MazeInfo>();
  /**
   * What the server says of each maze type: the expeditions left as `times`, and what is open of
   * it, if anything.
   */
  private _mMazeTypeMap = new Map<number, msg.MazeDefails>();
  /**
   * A maze without an entry counts as not entered: none of its rooms is open and its progress is
   * undefined.
   */
  private readonly _mMazeDetailMap = new Map<number, MazeDetail>();
  /** Free expeditions by maze type. */
  private _aFreeTreasureData = new Map<number, number>();

  static override get instance(): WorldMazeLogic {
    return this.single();
  }

  constructor() {
    super();
    BagItemLogic.instance.addUseFunc(ITEM_ID.WORLD_MAZE_RESET, (_itemId, _uuid, _num, _params, done) => {
      // `done` is called at once if no ordinary expedition is left, and otherwise only after a
      // yes, since the reset would come while some remain.
      const yesFunc = () => done({ canDo: true });
      if (this.lowLeft > 0) mpopupUtil.alert({ msg: mlang.text('WORLD').HAS_FREE_MAZE_NUM, yesFunc });
      else yesFunc();
    });
  }

  // ---- the open mazes ----

  setMazeListInfo({ mazeDefList }: msg.MazeListInfoSC): void {
    // A type without an open maze has no `mazeInfoData` and adds nothing to the list.
    const open = mazeDefList.flatMap(({ mazeInfoData }) => mazeInfoData ?? []);
    this._mMazeMap = new Map(open.map(info => [info.mazeId, info]));
    this._mMazeTypeMap = new Map(mazeDefList.map(standing => [standing.mazeType, standing]));
    // From here on rooms, progress and bag are unknown until a detail is requested again.
    this._mMazeDetailMap.clear();
    this.watchExpiry();
    this.dispatchEventWith(mworldEvent.MAZE_LIST);
  }

  useTreasureSucc(info: msg.MazeInfo): void {
    // A known id is replaced at its place in the order; a new one goes to the end.
    this._mMazeMap.set(info.mazeId, info);
    this.dispatchEventWith(mworldEvent.USE_TREASURE, info);
  }

  onSetTrasureFreeData({ infos }: msg.MazeFreeExpeditionSC): void {
    this._aFreeTreasureData = new Map(infos.map(({ type, freeCount }) => [type, freeCount]));
    this.dispatchEventWith(mworldEvent.MAZE_UPDATE_FREE_TREASURE);
  }

  private get _aMazeList(): msg.MazeInfo[] {
    // A new array at each call, though the records in it are the stored ones.
    return [...this._mMazeMap.values()];
  }
  getMazeList(): readonly msg.MazeInfo[] {
    return this._aMazeList;
  }
  getMazeInfo(mazeId: number): msg.MazeInfo | undefined {
    return this._mMazeMap.get(mazeId);
  }
  isExistMaze(): boolean {
    return this._mMazeMap.size > 0;
  }
  isExistMazeByType(mazeType: number): boolean {
    return !!this._mMazeTypeMap.get(mazeType)?.mazeInfoData;
  }
  /** The ordinary expeditions left today. */
  get lowLeft(): number {
    return this.getLeft(MAZE_TYPE.LOW);
  }
  getLeft(mazeType: number): number {
    // Also 0 before the first list has come.
    return this._mMazeTypeMap.get(mazeType)?.times ?? 0;
  }
  getFreeCount(mazeType: number = MAZE_TYPE.LOW): number {
    return this._aFreeTreasureData.get(mazeType) ?? 0;
  }
  /** How many can be saved up; the VIP level adds to it. */
  get mostFree(): number {
    const { totLeft } = WorldCfg.getLowMazeTreasureInfo();
    return (
      totLeft + LevelPrivilegeLogic.instance.getValueFormFunctionId(mlevelPriConst.LVEL_PRIVILEGE_TYPE.TRE_LOW_NUM)
    );
  }
  /** One vanishes within so many milliseconds. */
  hasMazeLeftTimeLess(ms: number): boolean {
    return this._aMazeList.some(({ diffTime }) => mtime.isTimeDiffLeft(ms, diffTime));
  }

  /** A maze that has run out leaves the list when the server has been asked. */
  private watchExpiry(): void {
    // Only the ordinary mazes are waited for. With ends at 500 and 900 the wait is for 500, and
    // the next one starts from there.
    const ends = this._aMazeList.filter(({ mazeType }) => mazeType === MAZE_TYPE.LOW).map(({ diffTime }) => diffTime);
    // Stopped before the check for an empty list, or an old wait would outlive the last maze.
    FutureTimeManager.stopByTarget(this);
    if (!ends.length) return;
    askAt(this, Math.min(...ends), () => {
      // A list drops the details, which the maze screen needs.
      if (!mmodule.isShowByModule(ModuleName.WorldMazeMainModule)) mworldMazeProto.mazeListReq();
      // Waits on even when no list was requested, as the player may still be inside a maze.
      this.watchExpiry();
    });
  }

  // ---- inside a maze ----

  setMazeDetail({ mazeSingleInfo: info, mazeNodeList, randomMazeCfg }: msg.SingleMazeInfoSC): void {
    const { mazeId } = info;
    const map = new Map(mazeNodeList.map(room => [room.mazeRoomId, room]));
    const listed = this.getMazeInfo(mazeId);
    if (listed) listed.difficult = info.difficult; // the door may open again before the next list
    // Replaces an earlier detail as a whole. The list is taken from the map's keys, so a room that
    // came twice appears once.
    this._mMazeDetailMap.set(mazeId, { info, list: [...map.keys()], map });
    // Done before the event, so its listeners find the layout of a random maze in `WorldCfg`.
    if (randomMazeCfg && WorldCfg.isRandMaze(mazeId)) WorldCfg.formatRandomMaze(randomMazeCfg);
    this.dispatchEventWith(mworldEvent.MAZE_DETAIL, { mazeId });
  }
  onSetRandomMazeDifficulty({ mazeInfo }: msg.RandomMazeChooseSC): void {
    // Choosing a difficulty is answered with a full detail, so it is handled like entering the
    // maze.
    this.setMazeDetail(mazeInfo);
  }
  onSetRandomMazeCfg({ mazeList }: msg.RandomMazeCfgSC): void {
    WorldCfg.formatRandomMaze(mazeList);
  }

  mazeRoomStart({ mazeId, mazeRoomId }: msg.MazeRoomStartSC): void {
    const detail = this.getMazeDetail(mazeId);
    if (!detail) return mtrace.error('room opened in a maze without detail!!!', mazeId);
    // A repeated reply must not list the room twice.
    if (!detail.list.includes(mazeRoomId)) detail.list.push(mazeRoomId);
    detail.map.set(mazeRoomId, { mazeRoomId, affairList: [] });
    this.dispatchEventWith(mworldEvent.MAZE_GRID_OPEN, { mazeId, roomId: mazeRoomId });
  }

  setMazeEventRet(reply: msg.MazeAffairSC): void {
    const detail = this.getMazeDetail(reply.mazeId);
    if (!detail) return mtrace.error('event in a maze without detail!!!', reply.mazeId);
    // The room's record is replaced and not merged, so the reply has to hold all options done
    // there, not just the latest.
    detail.map.set(reply.mazeNodeList.mazeRoomId, reply.mazeNodeList);
    this.dispatchEventWith(mworldEvent.MAZE_EVENT, reply);
  }

  setMazeProcess(mazeId: number, process: number): void {
    const detail = this.getMazeDetail(mazeId);
    // The detail may have been dropped by a list while the reply was under way; then nothing is
    // stored or announced.
    if (!detail) return;
    detail.info.process = process;
    this.dispatchEventWith(mworldEvent.MAZE_PROCESS, { mazeId });
  }
  setBagItemsByMazeId(mazeId: number, items: msg.ItemListInfo[]): void {
    const detail = this.getMazeDetail(mazeId);
    if (!detail) return;
    detail.info.rewardList = items;
    this.dispatchEventWith(mworldEvent.MAZE_BAG, { mazeId });
  }

  onSetShopInfo(reply: msg.MazeShopSC): void {
    // Shop replies are passed on to the listeners and not kept here.
    this.dispatchEventWith(mworldEvent.UPDATE_SHOP_INFO, reply);
  }
  onSetShopBuyInfo(reply: msg.MazeShopBuySC): void {
    this.dispatchEventWith(mworldEvent.UPDATE_SHOP_BUY_INFO, reply);
  }

  /** Only of a maze that was entered since the last list. */
  getMazeDetail(mazeId: number): MazeDetail | undefined {
    return this._mMazeDetailMap.get(mazeId);
  }
  getMazeProcess(mazeId: number): number | undefined {
    return this.getMazeDetail(mazeId)?.info.process;
  }
  getBagItemsByMazeId(mazeId: number): msg.ItemListInfo[] | undefined {
    return this.getMazeDetail(mazeId)?.info.rewardList;
  }

  // ---- rooms ----

  isGridOpen(mazeId: number, roomId: number): boolean {
    return !!this.getMazeDetail(mazeId)?.list.includes(roomId);
  }
  /** Its obligatory options are done, so the player may go on. */
  isGridCanSkip(mazeId: number, roomId: number): boolean {
    if (!this.isGridOpen(mazeId, roomId)) return false;
    // A room without options can be passed as soon as it is open. With one obligatory option done
    // and a voluntary one not, the answer is yes; the other way round it is no. An option missing
    // from the table doesn't bar the way.
    return optionsOf(mazeId, roomId).every(
      id => !WorldCfg.getMazeOption(id)?.isMust || this.isOptOver(mazeId, roomId, id),
    );
  }
  isGridCanShow(mazeId: number, roomId: number): boolean {
    const prev = WorldCfg.getMazeTreeRoom(mazeId, roomId)?.prev;
    // Where several rooms lead here, one that can be passed is enough. A room without `prev` needs
    // none.
    return !prev || prev.some(before => this.isGridCanSkip(mazeId, before));
  }
  /** Never a room that leads out or back to the start. */
  isGridAllOptOver(mazeId: number, roomId: number): boolean {
    if (!this.getMazeDetail(mazeId)?.map.has(roomId)) return false;
    // One EXIT or START among the options makes this false, whatever else was done.
    return optionsOf(mazeId, roomId).every(
      id => id !== MAZE_OPT_ID.EXIT && id !== MAZE_OPT_ID.START && this.isOptOver(mazeId, roomId, id),
    );
  }
  isOptOver(mazeId: number, roomId: number, optionId: number): boolean {
    return !!this.getMazeDetail(mazeId)?.map.get(roomId)?.affairList.includes(optionId);
  }

  // ---- leaving ----

  setMazeResult(result: msg.MazeSettleMentSC): void {
    // `getMazeProcess` reads the detail's record and `checkMazeBossBoxCanGet` the list's, so both
    // have to get the final degree.
    for (const info of this.recordsOf(result.mazeId)) info.process = result.process;
    this.dispatchEventWith(mworldEvent.MAZE_RESULT, { result });
  }

  mazeBossBox(result: msg.MazeBossBoxSC): void {
    for (const info of this.recordsOf(result.mazeId)) info.boxId = BOX_TAKEN;
    this.dispatchEventWith(mworldEvent.MAZE_BOSS_BOX_OPEN, { result });
  }

  private recordsOf(mazeId: number): msg.MazeInfo[] {
    // Gives none, one or both, depending on whether the maze is listed and whether it was entered.
    return [this.getMazeInfo(mazeId), this.getMazeDetail(mazeId)?.info].filter(info => !!info);
  }

  checkMazeBossBoxCanGet(mazeId: number): boolean {
    const info = this.getMazeInfo(mazeId);
    // Reads the list's record. A degree of 100 that came through `setMazeProcess` is only in the
    // detail and doesn't count here until a settlement or a list brings it.
    return !!info && !info.boxId && info.process >= FULLY_EXPLORED;
  }

  mazeExit(mazeId: number): void {
    this.dispatchEventWith(mworldEvent.MAZE_EXIT, { mazeId });
  }

  /** The maze's screens go with the world map, and when the maze is left. */
  disposeMazeOther(): void {
    for (const name of [
      ModuleName.WorldMazeMainModule,
      ModuleName.WorldMazeMapModule,
      ModuleName.WorldMazeBagModule,
      ModuleName.WorldMazeSummaryModule,
      ModuleName.WorldMazeTreasureModule,
      ModuleName.WorldMazeEndBoxModule,
    ])
      mmodule.disposeModule(name);
  }

  // ---- red dots ----

  /** A free expedition can be made today. */
  isLowRed(): boolean {
    // Both are needed: 3 free ones with 5 left today give a red dot, 3 free ones with 0 left give
    // none.
    return this.getFreeCount(MAZE_TYPE.LOW) > 0 && this.lowLeft > 0;
  }
  /** There is a better map, or what makes some; once a day. */
  isHighRed(): boolean {
    const { HIGH_TREASURE_MAP } = ITEM_ID;
    const bag = BagLogic.instance;
    return (
      !this.hasTipHighRed() &&
      (bag.getItemNumById(HIGH_TREASURE_MAP) > 0 || bag.canComposeItemNum(HIGH_TREASURE_MAP) > 1)
    );
  }
  hasTipHighRed(): boolean {
    // Without a stored time the 0 stands for the start of 1970, which isn't today, so the player
    // counts as not told.
    return !mtime.isDiffDayNow(Number(muser.myData.localStorage?.getItem(TOLD_KEY) ?? 0));
  }
  setHasTipHighRed(): void {
    muser.myData.localStorage?.setItem(TOLD_KEY, mtime.getTime());
    // `isHighRed` turns false with the stored time, so whatever shows the dot has to hear of it.
    this.dispatchEventWith(mworldEvent.MAZE_RED);
  }
}

/**
 * An unknown room gives an empty list, for which `every` in both callers is true; they check first
 * that the room is open or recorded.
 */
const optionsOf = (mazeId: number, roomId: number): readonly number[] =>
  WorldCfg.getMazeRoomFromTree(mazeId, roomId)?.OptionID ?? [];
