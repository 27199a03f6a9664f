import { fClass, fSingle, FSingleBase, mmodule, mtime } from '#src/framework';
import type { MazeDefails, MazeFreeInfo, MazeInfo, MazeNodeInfo, SingleMazeInfoSC } from '#src/gen/messages';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';

const { MAZE_TYPE } = mworldConst;
/** In the player's own store: when they were last told of the better maps. */
const TOLD_KEY = 'htreasure';

/** A maze that was entered. */
export interface MazeDetail {
  info: MazeInfo;
  /** The ids of the opened rooms. */
  list: number[];
  map: Map<number, MazeNodeInfo>;
}

/** Treasure hunts: mazes that open for a while. */
@fSingle
@fClass('WorldMazeLogic')
export class WorldMazeLogic extends FSingleBase {
  private list: MazeInfo[] = [];
  private readonly _mMazeDetailMap = new Map<number, MazeDetail>();
  /** By maze type. */
  private free = new Map<number, number>();

  static override get instance(): WorldMazeLogic {
    return this.single();
  }

  setMazeListInfo(list: readonly MazeDefails[]): void {
    this.list = list.flatMap(({ mazeInfoData }) => mazeInfoData ?? []);
    this._mMazeDetailMap.clear();
    this.dispatchEventWith(mworldEvent.MAZE_LIST);
  }

  setMazeDetail({ mazeSingleInfo: info, mazeNodeList }: SingleMazeInfoSC): void {
    const map = new Map(mazeNodeList.map(room => [room.mazeRoomId, room]));
    this._mMazeDetailMap.set(info.mazeId, { info, list: [...map.keys()], map });
  }
  /** Only of a maze that was entered since the last list. */
  getMazeDetail(mazeId: number): MazeDetail | undefined {
    return this._mMazeDetailMap.get(mazeId);
  }

  /** The open ones. */
  getMazeList(): readonly MazeInfo[] {
    return this.list;
  }

  onSetTrasureFreeData(infos: readonly MazeFreeInfo[]): void {
    this.free = new Map(infos.map(({ type, freeCount }) => [type, freeCount]));
    this.dispatchEventWith(mworldEvent.MAZE_UPDATE_FREE_TREASURE);
  }
  getFreeCount(type: number = MAZE_TYPE.LOW): number {
    return this.free.get(type) ?? 0;
  }

  /** One vanishes within so many milliseconds. */
  hasMazeLeftTimeLess(ms: number): boolean {
    return this.list.some(({ diffTime }) => mtime.isTimeDiffLeft(ms, diffTime));
  }

  /** The maze's screens go with the world map. */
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

  isLowRed(): boolean {
    return this.getFreeCount(MAZE_TYPE.LOW) > 0;
  }
  /** There is a better map, or what makes some; once a day. */
  isHighRed(): boolean {
    const { HIGH_TREASURE_MAP } = ITEM_ID;
    const bag = BagLogic.instance;
    const told = Number(muser.myData.localStorage?.getItem(TOLD_KEY) ?? 0);
    return (
      mtime.isDiffDay(told, Date.now()) &&
      (bag.getItemNumById(HIGH_TREASURE_MAP) > 0 || bag.canComposeItemNum(HIGH_TREASURE_MAP) > 1)
    );
  }
  setHasTipHighRed(): void {
    muser.myData.localStorage?.setItem(TOLD_KEY, Date.now());
    this.dispatchEventWith(mworldEvent.MAZE_RED);
  }
}
