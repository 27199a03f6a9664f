/*
 * Gives typed access to the config tables of the world map, its people, its mazes and the resource
 * missions. Most lookups are table getters keyed by one column; the methods chain them, for
 * instance from an event to its map, or pick one row of a group. Room graphs and the free treasure
 * setting are worked out on first use and kept in static fields until the tables are formatted
 * again. Random mazes differ: their graph comes from a layout handed to formatRandomMaze. A
 * missing row is mostly reported and answered with null.
 */
import { fClass, fConfig, mload } from '#src/framework';
import type { Index } from '#src/gen/tables';
import type { UiLoader } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { toNumbers } from '#src/game/config/ItemNum';
import { Json_ResInstance, Json_World, Json_WorldMaze } from '#src/game/config/JsonCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import {
  battlesAndEvents,
  buildingTree,
  type GridTree,
  type GridTreeNode,
  type MazeGridTree,
  type MazeRoom,
  mazeTree,
  randomMazePlace,
  randomMazeTree,
  type RandomMazeLayout,
} from './roomGraphs';
import { mworldConst } from './WorldConst';

/** How often a low treasure is free, and in how many hours one more use comes. */
export interface MazeFreeTreasureCfg {
  totLeft: number;
  autoRecoveyHour: number;
}

/** The world map, its people and its mazes. Room graphs are built once and shared: they must not be changed. */
@fConfig
@fClass('WorldCfg')
export class WorldCfg extends GameCfg {
  static override preloadCfg = [Json_World, Json_WorldMaze, Json_ResInstance];

  /**
   * Called with an id, a getter of this kind gives what is stored under it; called without one, it
   * gives the whole index, which can be looped over by id.
   */
  static getWorldMapCfg = this.by('world_map', 'MapID');
  static getWorldBuildCfg = this.by('world_build', 'BuildID');
  static getWorldRoomCfg = this.by('world_room', 'RoomID');
  static getWorldOptCfg = this.by('world_option', 'OptionID');
  static getWorldTaskCfg = this.by('world_task', 'TaskID');
  static getWorldNpcCfg = this.by('world_npc', 'NpcID');
  static getWorldTextCfg = this.by('world_text', 'ID');
  static getWorldNpcOptionCfg = this.by('world_npcoption', 'OptionId');
  static getWorldResourceCfg = this.by('world_resource', 'ID');
  static getWorldIntimacyCfg = this.by('world_intimacy', 'IntimacyId');

  /**
   * Several rooms share a MazeID, so this gives the list of a maze's rooms, while the getter below
   * gives a single room.
   */
  static getMazeRoomByMazeId = this.by('maze_room', 'MazeID');
  static getMazeRoom = this.by('maze_room', 'RoomID');
  static getMazeOption = this.by('maze_option', 'OptionID');
  static getMazeRoomSign = this.by('room_sign', 'SignID');
  static getMazeRoomPic = this.by('room_picture', 'RoomPicID');
  /**
   * Handed on from roomGraphs, so that callers can reach them through this class.
   */
  static getMazeBattleAndEventTot = battlesAndEvents;
  static getRandMazeGridPos = randomMazePlace;

  // Where a thing stands: option in room, room in building, building on map.
  static getBuild2Map = this.by('world_map', 'build2Map');
  static getGrid2Build = this.by('world_build', 'grid2Build');
  static getOpt2Grid = this.by('world_room', 'opt2Grid');
  static getAffair2Opt = this.by('world_option', 'affair2Opt');

  private static worldGridTree: Record<Id, GridTree> = {};
  /**
   * Holds fixed mazes, built from the tables on first use, and random ones, put here by
   * formatRandomMaze.
   */
  private static mazeGridTree: Record<Id, MazeGridTree> = {};
  private static _mMazeFreeCfg: MazeFreeTreasureCfg | null = null;

  /**
   * Everything derived from the tables is dropped before they are formatted anew, or old rows
   * would live on in it. The layouts of random mazes go too and have to be passed to
   * formatRandomMaze again.
   */
  static override resetBeforeFormat(): void {
    this.worldGridTree = {};
    this.mazeGridTree = {};
    this._mMazeFreeCfg = null;
  }

  // ---- the map ----

  static getGridByOptId(optionId: Id): number | null {
    // The miss call reports the id and gives null, so a caller has to handle null although the
    // fault is already logged.
    return this.getOpt2Grid(optionId) ?? miss('not find gridId !!!', optionId);
  }

  /**
   * Unlike the lookups around it, this one stays quiet when the event belongs to no option.
   */
  static getOptCfgByAffairId(affairId: Id): Row<'world_option'> | null {
    const option = this.getAffair2Opt(affairId);
    return option === null ? null : this.getWorldOptCfg(option);
  }

  /**
   * Climbs from event to option, room, building and map. The number at the start of each message
   * tells which step broke: an event without an option stops at 1, a building on no map at 4. An
   * id of 0 counts as missing in the first three steps.
   */
  static getMapByAffairId(affairId: Id): number | null {
    const option = this.getAffair2Opt(affairId);
    if (!option) return miss('1can not find optId ', affairId);
    const room = this.getOpt2Grid(option);
    if (!room) return miss('2can not find gridId ', option);
    const building = this.getGrid2Build(room);
    if (!building) return miss('3can not find buidId ', room);
    return this.getBuild2Map(building) ?? miss('4can not find mapId ', building);
  }

  /** Throws for an event that stands in no building. */
  static getBuildByAffairId(affairId: Id): Row<'world_build'> | null {
    const option = this.getAffair2Opt(affairId) ?? fail('should not occur this!!!', affairId, 'optId', null);
    const room = this.getOpt2Grid(option) ?? fail('can not find gridId ', option);
    // Only the links are enforced. A building id without a row of its own still gives what the
    // getter gives.
    return this.getWorldBuildCfg(this.getGrid2Build(room) ?? fail('can not find buildId ', room));
  }

  static getMapByTaskId(taskId: Id): number | null {
    // The first event of a task decides its map. An unknown task or one without events gives null
    // and logs nothing here.
    const affairId = this.getWorldTaskCfg(taskId)?.TaskAffair[0];
    return affairId === undefined ? null : this.getMapByAffairId(affairId);
  }

  static isPracticeBuild(buildId: Id): boolean {
    return this.getWorldBuildCfg(buildId)?.BuildType === mworldConst.BUILD_TYPE.PRACTICE;
  }

  static getWorldGridTree(buildId: Id): GridTree {
    // Built at the first request, then shared by all callers. Room ids without a row are left out,
    // because flatMap drops the empty array, and an unknown building gives a graph of no rooms.
    return (this.worldGridTree[buildId] ??= buildingTree(
      (this.getWorldBuildCfg(buildId)?.Room ?? []).flatMap(id => this.getWorldRoomCfg(id) ?? []),
    ));
  }

  static getWorldMapResUrl(resourceId: Id): string {
    const resource = this.getWorldResourceCfg(resourceId);
    return resource ? `ui://${PkgBundleName.SceneMap}/${resource.ResourceIndex}` : '';
  }

  /** The map's art comes when it is loaded; its roads can be left out. */
  static loadMapById(resourceId: Id, loader: UiLoader, showLine = true): void {
    const url = this.getWorldMapResUrl(resourceId);
    // An unknown resource has an empty address, so no bundle is loaded for it.
    if (!url) return;
    const show = () => {
      // Loading takes time, and the screen that owns the loader may have been closed meanwhile.
      if (loader.disposed) return;
      loader.src = url;
      // Looked up only after the source is set, since the child belongs to the loaded component.
      // Maps without such a child are left as they are.
      const line = loader.component?.getChild('line');
      if (line) line.visible = showLine;
    };
    // The address points into the package, so the bundle comes first, then the package, and only
    // then is the picture shown.
    mload.getBundleElseLoad(BundleName.SceneMap, () =>
      mload.loadGuiPkgFromBundle(BundleName.SceneMap, PkgBundleName.SceneMap, show),
    );
  }

  // ---- its people ----

  static getWorldIntimacyCfgByIntimacyLevel(intimacyId: Id, level: Id): Row<'world_intimacy'> | null {
    // The index has two levels, intimacy id and then level; a gap at either gives null.
    return this.getCfgByNameAndKey('world_intimacy', 'IntimacyIdLevel')?.[intimacyId]?.[level] ?? null;
  }

  static getNpcIntimacyLevelName(level: Id): string | null {
    return this.getCfgByNameAndKey('world_intimacylevel', 'IntimacyLevel', level)?.IntimacyName ?? null;
  }

  /**
   * One consult id has several rows, and both layer and degree have to match exactly; there is no
   * fallback to a nearby row.
   */
  static getWorldNpcBattleCfg(consultId: Id, layer: number, degree: number): Row<'world_npcconsultId'> | null {
    const rows = this.getCfgByNameAndKey('world_npcconsultId', 'ConsultId', consultId);
    return rows?.find(row => row.Layer === layer && row.Degree === degree) ?? null;
  }

  static getNpcRoleInfoByNpcId(npcId: Id): Row<'role'> | null {
    const npc = this.getWorldNpcCfg(npcId);
    // A missing person is passed on as null, without asking for a role.
    return npc && RoleCfg.getRole(npc.RoleId);
  }

  // ---- mazes ----

  /** A maze shows a red dot when it has less than this time left. */
  static getMazeRedTipCfg(): number {
    // The setting is stored as text. Without it the limit is 0.
    return Number(CommonCfg.getGlobalId(GLOBAL_ID.WORLD_MAZE_LEFT_TIME)?.Value[0] ?? 0);
  }

  /**
   * A random maze has one row for each difficulty, so its easiest row stands for the maze here.
   * Callers that need the values of a certain difficulty use getRandMazeByMazeId.
   */
  static getMaze(mazeId: Id): Row<'maze'> | Row<'maze_randbuild'> | null {
    if (!this.isRandMaze(mazeId)) return this.getCfgByNameAndKey('maze', 'MazeID', mazeId);
    const easiest = mworldConst.WORLD_RM_DIFFICULTY_MIN;
    return this.getRandMaze(mazeId)?.[easiest] ?? miss('not find random maze min difficulty cfg !!!', mazeId, easiest);
  }

  static isHighMaze(mazeId: Id): boolean {
    return !!this.getCfgByNameAndKey('maze_advance', 'highMaze')?.[mazeId];
  }

  static isRandMaze(mazeId: Id): boolean {
    return !!this.getCfgByNameAndKey('maze_randbuild', 'randMaze')?.[mazeId];
  }

  static checkHasDiscuss(mazeId: Id): boolean {
    // A maze without a row compares undefined with the flag and so counts as having no discussion.
    return this.getMaze(mazeId)?.IsComment === mdisscussConst.ISCOMMENT_FLAG;
  }

  static getMazeText(id: Id): Row<'maze_text'> {
    // Gives an empty row instead of null, so callers can read Text without a check.
    return this.getCfgByNameAndKey('maze_text', 'ID', id) ?? { ID: Number(id), Text: '' };
  }

  static getMazeTreasureHelperContent(id: Id): string {
    return this.getMazeText(id).Text;
  }

  /** A random maze has one only after `formatRandomMaze`. */
  static getMazeTree(mazeId: Id): MazeGridTree {
    // A graph already stored wins, which is how the layout of a random maze is found. If such a
    // maze is asked for too early, the graph built from maze_room is stored, and formatRandomMaze
    // later overwrites it.
    return (this.mazeGridTree[mazeId] ??= mazeTree(this.getMazeRoomByMazeId(mazeId) ?? []));
  }

  static getMazeTreeRoom(mazeId: Id, roomId: Id): GridTreeNode<MazeRoom> | null {
    return this.getMazeTree(mazeId).map[roomId] ?? null;
  }

  /**
   * Reads only what is stored and builds nothing: for a fixed maze, getMazeTree or getMazeTreeRoom
   * must have run before, otherwise this reports a miss. getMazeTreeRoom builds the graph itself
   * and gives null quietly for an unknown room.
   */
  static getMazeRoomFromTree(mazeId: Id, roomId: Id): MazeRoom | null {
    return this.mazeGridTree[mazeId]?.map[roomId]?.cfg ?? miss('not find gridId cfg from tree map!!!', mazeId, roomId);
  }

  /** Difficulty to row. */
  static getRandMaze(mazeId: Id): Index<Row<'maze_randbuild'>> | null {
    return (
      this.getCfgByNameAndKey('maze_randbuild', '_Difficulty')?.[mazeId] ?? miss('not find rand maze cfg!!!', mazeId)
    );
  }

  /**
   * Tells two gaps apart in the log: a maze that is not random at all, and a random maze without
   * this difficulty.
   */
  static getRandMazeByMazeId(mazeId: Id, difficulty: Id): Row<'maze_randbuild'> | null {
    const maze = this.getCfgByNameAndKey('maze_randbuild', '_Difficulty')?.[mazeId];
    if (!maze) return miss('not find random maze cfg by mazeId!!!', difficulty, mazeId);
    return maze[difficulty] ?? miss('not find random maze difficulty cfg by mazeId!!!', difficulty, mazeId);
  }

  /** Each layout replaces the one before. */
  static formatRandomMaze(layout: RandomMazeLayout): void {
    // The picture comes from the row of maze and difficulty, so maze 9 at difficulty 2 takes the
    // RoomPicID of that row for its rooms. Without a row the fault is logged and the graph is
    // still built, with picture 0.
    const picture = this.getRandMazeByMazeId(layout.mazeId, layout.difficulty)?.RoomPicID ?? 0;
    // Assigned outright, not with ??= as in getMazeTree, because a new layout must not be held
    // back by the stored one.
    this.mazeGridTree[layout.mazeId] = randomMazeTree(layout, picture);
  }

  static getLowMazeTreasureInfo(): MazeFreeTreasureCfg {
    if (this._mMazeFreeCfg) return this._mMazeFreeCfg;
    const value = CommonCfg.getGlobalId(GLOBAL_ID.WORLD_MAZE_TREASURE_HELPER_CONFIG_ID)?.Value[0] ?? '';
    // The first number is the count of free uses, the second the hours; a number that is absent
    // becomes 0.
    const [totLeft = 0, autoRecoveyHour = 0] = toNumbers(value);
    // Kept until resetBeforeFormat clears it, so the text is parsed once for each load of the
    // tables. All callers get the same object.
    return (this._mMazeFreeCfg = { totLeft, autoRecoveyHour });
  }

  // ---- resource missions ----

  static getResInfo() {
    // No id is given, so this is the whole index by mission, not a single row.
    return this.getCfgByNameAndKey('resource_mission', 'MissionID');
  }

  static getResEvent() {
    return this.getCfgByNameAndKey('resource_missionaffair', 'AffairID');
  }

  /**
   * A mission has a list of events, one of which is picked by its batch. An unknown mission and an
   * unknown batch both give null.
   */
  static getResEventByBatch(missionId: Id, batch: number): Row<'resource_missionaffair'> | null {
    return (
      this.getCfgByNameAndKey('resource_missionaffair', 'MissionID', missionId)?.find(row => row.Batch === batch) ??
      null
    );
  }
}

/**
 * The return type never lets this stand after ??, so the value before it counts as present from
 * there on.
 */
function fail(...said: unknown[]): never {
  // Logged before the throw, so the fault is on record even if a caller catches the error.
  miss(...said);
  throw new Error(said.join(' '));
}
