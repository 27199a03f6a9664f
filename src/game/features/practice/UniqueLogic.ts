/*
 * Holds what the client knows of the practice rooms, in two stores: full records by map and
 * building, and summaries of all rooms sorted into lists by state. A record that is read before it
 * has arrived is made up from the summary and kept. A room's state follows from `endTime` alone: 0
 * is empty, a future time is running, a past one is finished but unclaimed. Messages write to the
 * stores through the update methods, and changes to the summaries are announced from here. The
 * hero lists consult both stores to leave out those who are seated.
 */
import { fClass, fSingle, FSingleBase, mlang, mtime, mtrace } from '#src/framework';
import type {
  ComprehendBaseInfo,
  ComprehendSingleInfo,
  ComprehendSingleListSC,
  PushComprehendSingleSC,
} from '#src/gen/messages';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { attrName } from '#src/game/widgets/heroes/attrName';
import { heroFits } from './comprehension';
import { MIND_IDS, muniqueConst, type PracticeRoomStatus, type UniqueKnight } from './UniqueConst';
import { muniqueEvent } from './UniqueEvent';

const { UPDATE_ALL_ROOMS, UPDATE_ONE_ROOM } = muniqueEvent.UNIQUE_EVENT_ID;
const { UNIQUE_NORMAL, UNIQUE_ING, UNIQUE_COMPLETE } = muniqueConst.UNIQUE_BUILD_STATUS;
/**
 * `UNIQUE_COMPLETE_FREE` has no entry, because `getRoomStatus` never returns it.
 */
const STATE_KEY = { [UNIQUE_ING]: 'ing', [UNIQUE_COMPLETE]: 'over', [UNIQUE_NORMAL]: 'wait' } as const;
const MINDS_A_LINE = 3;

/** Building ids by the state in which their summary arrived. Time alone moves none. */
export interface PracticeRoomLists {
  /**
   * An id is expected in one of the three lists only, since `updateOneRoom` removes it from the
   * first list that holds it.
   */
  ing: number[];
  over: number[];
  wait: number[];
  map: Partial<Record<number, ComprehendSingleInfo>>;
  stateKey: typeof STATE_KEY;
}

/** The first three pieces, and the rest. */
export const twoLines = (pieces: readonly string[]): [string, string] => [
  pieces.slice(0, MINDS_A_LINE).join(''),
  pieces.slice(MINDS_A_LINE).join(''),
];

/** The practice rooms of the world, and who practises there. */
@fSingle
@fClass('UniqueLogic')
export class UniqueLogic extends FSingleBase {
  readonly allRooms: PracticeRoomLists = { ing: [], over: [], wait: [], map: {}, stateKey: STATE_KEY };
  /** By map, then by building. */
  private readonly allUniqueData: Record<number, Record<number, ComprehendBaseInfo>> = {};
  /** The buildings whose record came from the server. */
  private readonly told = new Set<number>();

  static override get instance(): UniqueLogic {
    return this.single();
  }

  // ---- one room's record ----

  getUniqueData(mapId: number, buildId: number): ComprehendBaseInfo {
    // The made-up record is stored too, so later calls return the same object until another is put
    // in its place.
    return this.allUniqueData[mapId]?.[buildId] ?? this.initUniqueData(mapId, buildId);
  }

  /** Until the record comes, the room's summary tells who sits there. */
  initUniqueData(mapId: number, buildId: number): ComprehendBaseInfo {
    // A room without a summary is taken as empty. The record is not marked in `told`, so `isTold`
    // can tell it from a real one.
    const { roleUId = '', endTime = 0 } = this.allRooms.map[buildId] ?? {};
    const record = { mapId, buildId, materialId: 0, roleUId, attrList: [], itemList: [], knightList: [], endTime };
    this.keep(record);
    return record;
  }

  updateUniqueData(record: ComprehendBaseInfo): void {
    // Marked by building alone, without the map, so building ids must not repeat across maps. The
    // summaries rely on the same rule.
    this.told.add(record.buildId);
    this.keep(record);
  }
  private keep(record: ComprehendBaseInfo): void {
    (this.allUniqueData[record.mapId] ??= {})[record.buildId] = record;
  }
  /** Until then nobody knows the room's last combination. */
  isTold(buildId: number): boolean {
    return this.told.has(buildId);
  }

  updateTime(mapId: number, buildId: number, endTime: number): void {
    // Changes the stored record in place, so whoever holds it sees the new time. The room's
    // summary is left as it was.
    this.getUniqueData(mapId, buildId).endTime = endTime;
  }

  /** The seconds left, with fractions; negative after the end. */
  getTimestampDisparity(endTime: number): number {
    // `endTime` is in milliseconds: 90,500 ms ahead gives 90.5.
    return endTime > 0 ? (endTime - mtime.getTime()) / 1000 : 0;
  }

  getRoomStatus({ endTime }: { endTime: number }): keyof typeof STATE_KEY {
    // Must come first: for 0 the disparity is 0 as well, and an empty room would pass for a
    // finished one.
    if (!endTime) return UNIQUE_NORMAL;
    return this.getTimestampDisparity(endTime) <= 0 ? UNIQUE_COMPLETE : UNIQUE_ING;
  }

  getUnqiueStatus<Room extends { roleUId: string; endTime: number }>(room: Room): PracticeRoomStatus {
    const texts = mlang.text('UNIQUE');
    const state = this.getRoomStatus(room);
    if (state === UNIQUE_NORMAL) return { str: texts.NOT_NORMAL_TPI, roleId: 0, state };
    // A hero who can't be found gives 0, though the state still says that the room is in use.
    const roleId = muser.myData.getRoleInfoByRoleUId(room.roleUId)?.roleId ?? 0;
    return { str: state === UNIQUE_COMPLETE ? texts.NOT_COMPLETE_TPI : texts.NOT_ING_TPI, roleId, state };
  }

  // ---- heroes ----

  /** He sits in some room, if only until his book is claimed. */
  isRoleIng(roleUId: string): boolean {
    const records = Object.values(this.allUniqueData).flatMap(rooms => Object.values(rooms));
    // Either store may know a room that the other lacks. A seat counts while `endTime` is not 0,
    // so he is free only when both stores have let go of him.
    return [...records, ...Object.values(this.allRooms.map)].some(room => !!room?.endTime && room.roleUId === roleUId);
  }

  /** The series 0 takes all. */
  getKnightListBySeriesIDAndLayer(seriesId: number, layer: number): RoleInfo[] {
    const wanted = { SkillSeries: seriesId, Layer: layer };
    return muser.myData.roleInfoList.filter(hero =>
      heroFits(wanted, hero.breakLv, RoleCfg.getRole(hero.roleId)?.SeriesID),
    );
  }

  getKnightData(seriesId: number, layer: number): UniqueKnight[] {
    return this.getKnightListBySeriesIDAndLayer(seriesId, layer)
      .filter(hero => !this.isRoleIng(hero.roleUId))
      .map(hero => this.updateKnightData(hero));
  }

  updateKnightData(hero: RoleInfo): UniqueKnight {
    // Five attributes above 0 give three pieces on the first line and two on the second. A missing
    // or zero attribute is skipped, and only the first line gets a fallback text.
    const pieces = MIND_IDS.filter(id => hero[id]! > 0).map(id => `${attrName(id)}+${hero[id]} `);
    const [first, attributeStr2] = twoLines(pieces);
    return { hero, attributeStr1: first || '无', attributeStr2 };
  }

  getKnightDataByRoleUId(roleUId: string): UniqueKnight | undefined {
    const hero = roleUId ? muser.myData.getRoleInfoByRoleUId(roleUId) : undefined;
    return hero && this.updateKnightData(hero);
  }

  // ---- the summaries of all rooms ----

  setAllRooms({ comperhendList }: ComprehendSingleListSC): void {
    // The lists are replaced but `allRooms` stays the same object, so keep a reference to it and
    // not to one of its lists.
    Object.assign(this.allRooms, { ing: [], over: [], wait: [], map: {} });
    for (const room of comperhendList) this.fileRoom(room);
    this.dispatchEventWith(UPDATE_ALL_ROOMS);
  }

  updateOneRoom(message: PushComprehendSingleSC): void {
    const { ing, over, wait } = this.allRooms;
    const { buildId } = message.comperhendInfo;
    // The id has to leave its old list before it is filed again. If building 7 is in `ing` and
    // arrives with `endTime` 0, it is cut from `ing` and added to `wait`. An id in no list is
    // simply filed.
    const before = [ing, over, wait].find(list => list.includes(buildId));
    before?.splice(before.indexOf(buildId), 1);
    this.fileRoom(message.comperhendInfo);
    this.dispatchEventWith(UPDATE_ONE_ROOM, message);
  }

  private fileRoom(room: ComprehendSingleInfo): void {
    const list = this.allRooms[STATE_KEY[this.getRoomStatus(room)]];
    if (list.includes(room.buildId)) mtrace.error('should not include this buildId', room.buildId);
    list.push(room.buildId);
    this.allRooms.map[room.buildId] = room;
  }

  /** A reward waits there. */
  isPracticeOver(buildId: number): boolean {
    // Goes by the list and not by the clock: a room whose time has just run out counts only after
    // a message has filed it again.
    return this.allRooms.over.includes(buildId);
  }
  hasPracticeOver(): boolean {
    return this.allRooms.over.length > 0;
  }
}
