// Which regions, buildings and rooms are open to a player, and what is left to do in them.
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldType } from '#src/game/features/world/WorldType';
import type { DivineLandNodeInfo, JewelleryBoxInfo, NPCInfo } from '#src/gen/fields';
import { isAffairDone } from '../../base/affairs';
import { daysBetween } from '../../core/calendar';
import type { Player } from '../../core/Player';
import { isReached, PROGRESS } from '../../core/progress';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

declare module '../../core/Feature' {
  interface Feature {
    /** How things stand between the player and a character of the world. */
    npcState?(player: Player, npcId: number): Pick<NPCInfo, 'isOpen' | 'evtId' | 'isUnlock'>;
    /** Who sits in a practice building, if anybody. */
    practiceIn?(player: Player, buildId: number): { roleUId: string; endTime: number } | undefined;
  }
}

export type Region = Row<'world_map'>;
export type Building = Row<'world_build'>;
export type Room = Row<'world_room'>;
type Option = Row<'world_option'>;

const { DEFAULT, CYCLE, TIMEIMG, NPC } = mworldType.WORLD_REFRESH_TYPE;

export const world = new PlayerState(
  'world',
  () => ({
    maps: [] as number[],
    /** Reached and announced, but not yet tapped. */
    waiting: [] as number[],
    buildings: [] as number[],
    /** Only those that have a condition. */
    rooms: [] as number[],
    /** How often each option was done; for random events, today. */
    times: {} as Record<number, number>,
    /** By building: the level of the last jewellery box that was opened. */
    boxes: {} as Record<number, number>,
    /** By deed: how many of its events the player has read about. */
    read: {} as Record<number, number>,
  }),
  ({ maps, waiting, buildings, rooms }, _player, sift) => {
    for (const list of [maps, waiting]) sift(list, tables.has('world_map', 'MapID'));
    sift(buildings, tables.has('world_build', 'BuildID'));
    sift(rooms, tables.has('world_room', 'RoomID'));
  },
);

export const regionOf = (mapId: number): Region => tables.row('world_map', 'MapID', mapId);
export const buildingOf = (buildId: number): Building => tables.row('world_build', 'BuildID', buildId);
export const optionOf = (optId: number): Option => tables.row('world_option', 'OptionID', optId);
export const roomsOf = (building: Building): Room[] => building.Room.map(id => tables.row('world_room', 'RoomID', id));
const optionsOf = (building: Building): Option[] => roomsOf(building).flatMap(room => room.OptionID.map(optionOf));
const timesOf = (player: Player, optId: number): number => world.of(player).times[optId] ?? 0;

export const isRandomEvent = ({ RefreshType }: Option): boolean => RefreshType === CYCLE || RefreshType === TIMEIMG;
/** The options that count for exploration. */
export const storiesOf = (building: Building): Option[] =>
  optionsOf(building).filter(one => one.RefreshType === DEFAULT);

/** In percent. */
export function exploration(player: Player, buildings: readonly Building[]): number {
  const stories = buildings.flatMap(storiesOf);
  return stories.length
    ? Math.floor((100 * stories.filter(one => timesOf(player, one.OptionID)).length) / stories.length)
    : 100;
}

// ---- what is open ----

export const isConditionMet = (player: Player, row: Region | Building | Room): boolean =>
  isReached(player, row.UnlockType, row.UnlockProgress, [row.UnlockParam]);

/** A building that names an event opens when the building of that event has been explored. */
export function isBuildingReached(player: Player, building: Building): boolean {
  if (building.UnlockType !== PROGRESS.AFFAIR_DONE) return isConditionMet(player, building);
  const { RoomID } = tables.row('world_option', 'AffairID', building.UnlockParam[0]!);
  const before = tables.rows('world_build').filter(one => one.Room.includes(RoomID));
  return exploration(player, before) >= building.UnlockProgress;
}

/** Its own that are unlocked, and the random ones, which come every other day. */
export function openBuildings(player: Player, region: Region): Building[] {
  const day = daysBetween(0, player.game.clock.now());
  const own = region.Build.filter(id => world.of(player).buildings.includes(id));
  return [...own, ...region.RandomBuild.filter(id => (day + id) % 2 === 0)].map(buildingOf);
}

export const openRooms = (player: Player, building: Building): Room[] =>
  roomsOf(building).filter(room => !room.UnlockType || world.of(player).rooms.includes(room.RoomID));

export function isRoomReachable(player: Player, building: Building, roomId: number): boolean {
  const room = openRooms(player, building).find(one => one.RoomID === roomId);
  return !!room && room.RoomNum.every(before => !before || isRoomReachable(player, building, before));
}

/** Whether the client lists the option now. */
export function isOptionOpen(player: Player, building: Building, option: Option): boolean {
  const id = option.OptionID;
  if (isRandomEvent(option)) {
    const [from = 0, to = 24] = option.RefreshValue;
    const hour = new Date(player.game.clock.now()).getHours();
    return !timesOf(player, id) && hour >= from && hour < to;
  }
  const count = (column: 'OptionRefresh' | 'OptionRemove') =>
    optionsOf(building).reduce((sum, one) => sum + (one[column].includes(id) ? timesOf(player, one.OptionID) : 0), 0);
  const atStart = option.Initial === mworldConst.WORLD_INITIAL.DEFAULT ? 1 : 0;
  return option.RefreshType === DEFAULT && atStart + count('OptionRefresh') > count('OptionRemove');
}

export const randomEvents = (player: Player, building: Building, rooms = openRooms(player, building)): number[] =>
  rooms
    .flatMap(room => room.OptionID)
    .filter(id => isRandomEvent(optionOf(id)) && isOptionOpen(player, building, optionOf(id)));

// ---- records ----

/** The characters among these options, by their ids. */
export function npcMapOf(player: Player, optionIds: readonly number[]): Record<number, NPCInfo> {
  const npcState = player.game.features.findLast(feature => feature.npcState)?.npcState;
  const npcs = optionIds.map(optionOf).filter(option => option.RefreshType === NPC);
  return Object.fromEntries(
    npcs.map(({ OptionID: optId, AffairID: npcId, RoomID: roomId }) => {
      const buildId = tables.rows('world_build').find(one => one.Room.includes(roomId))?.BuildID;
      return [npcId, { optId, npcId, buildId, roomId, isOpen: 1, isUnlock: 1, evtId: 0, ...npcState?.(player, npcId) }];
    }),
  );
}

export function roomInfo(player: Player, building: Building, room: Room): DivineLandNodeInfo {
  // A random event is listed with its 0 too: that undoes yesterday's count in the client.
  const counted = room.OptionID.filter(id => timesOf(player, id) || isRandomEvent(optionOf(id)));
  return {
    roomId: room.RoomID,
    affairList: counted.map(optId => ({ optId, times: timesOf(player, optId) })),
    rndOptList: randomEvents(player, building, [room]),
    npcMap: npcMapOf(player, room.OptionID),
  };
}

/** The building's next box, once the events that it names are done. Its option is the one that no room lists. */
export function boxOf(player: Player, building: Building): JewelleryBoxInfo | undefined {
  const [boxId, boxLv] = [building.BuildID, (world.of(player).boxes[building.BuildID] ?? 0) + 1];
  const box = tables.where('treasure_entry_box', 'BoxID', boxId).find(row => row.Box === boxLv);
  if (!box?.AffairList.every(([affairId]) => isAffairDone(player, affairId!))) return undefined;
  const option = openRooms(player, building)
    .flatMap(room =>
      tables.where('world_option', 'RoomID', room.RoomID).filter(one => !room.OptionID.includes(one.OptionID)),
    )
    .at(0);
  return option && { roomId: option.RoomID, optId: option.OptionID, boxId, boxLv };
}
