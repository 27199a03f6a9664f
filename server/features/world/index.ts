// The world map: regions, buildings and rooms, their events and earnings, and the deeds.
import { COMMON_EVENTFLAG } from '#src/game/config/SharedConst';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldType } from '#src/game/features/world/WorldType';
import { PacketID } from '#src/game/net/PacketID';
import type { BuildBaseInfo, BuildEarnProfiInfo, DivineLandInfo } from '#src/gen/fields';
import { isAffairDone, markAffairDone, playAffair } from '../../base/affairs';
import { isFunctionOpen, requireFunction } from '../../base/functions';
import { HOUR } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';
import { introductionOf } from '../npc/relations';
import { earnInfos, earnings, profitsOf, takeStocks } from './earnings';
import {
  boxOf,
  type Building,
  buildingOf,
  exploration,
  isBuildingReached,
  isConditionMet,
  isOptionOpen,
  isRandomEvent,
  isRoomReachable,
  npcMapOf,
  openBuildings,
  openRooms,
  optionOf,
  randomEvents,
  type Region,
  regionOf,
  roomInfo,
  roomsOf,
  storiesOf,
  world,
} from './places';

const { BUILD_TYPE, WORLD_TASK_STATUS } = mworldConst;
const { WORLD: WORLD_FUNCTION } = mfunctionUnlockConst.FUNC_ID;

/**
 * The last feature that offers `practiceIn` decides. Without one the result is undefined, and the
 * building counts as unused.
 */
const practiceIn = (player: Player, buildId: number) =>
  player.game.features.findLast(feature => feature.practiceIn)?.practiceIn?.(player, buildId);
const isNormal = (building: Building): boolean => building.BuildType === BUILD_TYPE.NORMAL;
const idsOf = (buildings: readonly Building[]): number[] => buildings.map(one => one.BuildID);

export function mapInfo(player: Player, mapId: number): DivineLandInfo {
  const region = regionOf(mapId);
  // Rooms, events and earnings are taken from the open buildings, but progress covers every
  // building in the region's `Build`. Closed ones therefore hold the percentage down, and random
  // buildings do not enter into it.
  const open = openBuildings(player, region);
  const practice = open.filter(one => one.BuildType === BUILD_TYPE.PRACTICE);
  return {
    mapId,
    practiceRoomNum: practice.length,
    useNum: practice.filter(one => practiceIn(player, one.BuildID)).length,
    exploreProgress: exploration(player, region.Build.map(buildingOf)),
    rndEventNum: open.flatMap(one => randomEvents(player, one)).length,
    earnInfos: earnInfos(player, idsOf(open)),
  };
}

/**
 * An empty practice building adds no fields, and `earnInfo` is undefined where no profit is
 * active. Asking is not free of effects: `earnInfos` starts the clock of a profit that has become
 * active.
 */
export function buildingInfo(player: Player, building: Building): BuildBaseInfo {
  return {
    buildId: building.BuildID,
    ...practiceIn(player, building.BuildID),
    earnInfo: earnInfos(player, [building.BuildID])[0],
    exploreProgress: exploration(player, [building]),
    rndEventNum: randomEvents(player, building).length,
  };
}

function ownRegion(player: Player, mapId: number): Region {
  requireFunction(player, WORLD_FUNCTION);
  return world.of(player).maps.includes(mapId) ? regionOf(mapId) : refuse('这片地方还没解锁');
}

/** `mapId` is checked where the request names one. */
export function ownBuilding(player: Player, buildId: number, mapId?: number): { mapId: number; building: Building } {
  // Without a `mapId` the player's regions are searched in turn. With one, just that region is
  // tried, and `ownRegion` refuses it if it is not open.
  for (const id of mapId === undefined ? world.of(player).maps : [mapId]) {
    const building = openBuildings(player, ownRegion(player, id)).find(one => one.BuildID === buildId);
    if (building) return { mapId: id, building };
  }
  return refuse('这里还进不去');
}

/** Opens and announces whatever the player has reached. A drawn region with a condition waits for a tap. */
function openReached(player: Player): void {
  // This runs at login and after requests, so it must be repeatable: the stored lists tell what
  // has been opened, and nothing in them is announced twice.
  const own = world.of(player);
  for (const region of tables.rows('world_map')) {
    const mapId = region.MapID;
    if (!own.maps.includes(mapId) && !own.waiting.includes(mapId) && isConditionMet(player, region)) {
      // A region without a condition, or one with a `MapType`, goes straight to `maps` and is not
      // announced.
      const waits = region.UnlockType && !region.MapType;
      (waits ? own.waiting : own.maps).push(mapId);
      if (waits) player.push(PacketID.WS_MSG_WORLD_PUSH_MAP_UNLOCK, { firstUnlockMapList: [mapInfo(player, mapId)] });
    }
    // Buildings stay closed while their region is waiting. The list is read after the push above,
    // so a region opened in this pass gets its buildings in the same pass.
    if (own.maps.includes(mapId) && isFunctionOpen(player, WORLD_FUNCTION))
      for (const id of region.Build) openInBuilding(player, mapId, buildingOf(id));
  }
}

function openInBuilding(player: Player, mapId: number, building: Building): void {
  const own = world.of(player);
  const buildId = building.BuildID;
  if (!own.buildings.includes(buildId)) {
    if (!isBuildingReached(player, building)) return;
    own.buildings.push(buildId);
    player.push(PacketID.WS_MSG_WORLD_PUSH_BUILD_UNLOCK, { mapId, firstBuildList: [buildingInfo(player, building)] });
  }
  // Rooms without a condition are skipped because `openRooms` lets them through without an entry
  // in `rooms`.
  for (const room of roomsOf(building))
    if (room.UnlockType && !own.rooms.includes(room.RoomID) && isConditionMet(player, room)) {
      own.rooms.push(room.RoomID);
      player.push(PacketID.WS_MSG_WORLD_PUSH_UNLOCK, { mapId, buildId, roomList: [roomInfo(player, building, room)] });
    }
  // Called for its effect: it starts the clock of profits that are active but not yet running. The
  // result is not needed.
  profitsOf(player, buildId);
}

function collect(player: Player, profits: readonly BuildEarnProfiInfo[]): void {
  // At 4 an hour, 40 minutes make 2 items. These use up 30 minutes, so the start is moved to 10
  // minutes ago. Profits with no whole item are left alone, so a refusal below has changed
  // nothing.
  const goods = takeStocks(player, profits);
  if (!goods.length) refuse('还没攒下什么，过会儿再来');
  player.give(goods, mwinTypeConst.REWARD_TYPE_DIVINE_LAND_BUILD);
}

function deedOf(player: Player, { TaskID: taskId, TaskAffair }: Row<'world_task'>) {
  const { COMPLETE, NOT_READ, NOT_OVER } = WORLD_TASK_STATUS;
  const affairList = TaskAffair.filter(id => isAffairDone(player, id));
  // With 2 of 3 events done and 1 read, the deed has news; once both are read it is merely not
  // over. A finished deed is complete whether it has been read or not.
  const hasNews = affairList.length > (world.of(player).read[taskId] ?? 0);
  return {
    taskId,
    affairList,
    status: affairList.length === TaskAffair.length ? COMPLETE : hasNews ? NOT_READ : NOT_OVER,
  };
}

/** Has seen the first two regions, begun some others, and left the last one under its cloud. */
function veteran(player: Player): void {
  const own = world.of(player);
  const explored = [101, 102, 201, 202, 203, 301].flatMap(id => storiesOf(buildingOf(id)));
  // The first story of each is taken, so these buildings must have at least one.
  const begun = [103, 302, 401, 1301].map(id => storiesOf(buildingOf(id))[0]!);
  for (const { OptionID, AffairID } of [...explored, ...begun]) {
    // Both records are needed: exploration counts `times`, while deeds and jewellery boxes ask
    // whether the affair is done.
    own.times[OptionID] = 1;
    markAffairDone(player, AffairID);
  }
  // The buildings are not filled in here; `openReached` adds those whose conditions hold.
  own.maps = tables
    .rows('world_map')
    .map(row => row.MapID)
    .filter(id => id !== 19);
  own.waiting = [];
  // Profit 1 has run for 13 hours, past the limit of 12, so its stock is full. The others start
  // lower, such as profit 2 with 3 hours.
  for (const { ProfitID } of tables.rows('treasure_entry_profit').slice(0, 6))
    earnings.of(player).since[ProfitID] = player.game.clock.now() - (ProfitID === 1 ? 13 : ProfitID + 1) * HOUR;
  countDeed(player, PROGRESS.WORLD_EVENTS, explored.length + begun.length);
  // Mirrors the tap, which counts one deed for each region it opens; regions with a `MapType`
  // never wait for one.
  countDeed(player, PROGRESS.WORLD_PLACES_OPENED, own.maps.filter(id => id > 1 && !regionOf(id).MapType).length);
}

export const feature: Feature = {
  on: {
    /** Earnings run from the activation on, not from the next look at the map. */
    treasureActivated(player) {
      // The records are thrown away. Building them is what starts the clocks, through `profitsOf`.
      for (const mapId of world.of(player).maps) earnInfos(player, idsOf(openBuildings(player, regionOf(mapId))));
    },
  },
  answers: {
    [PacketID.WS_MSG_WORLD_INFO]: player => {
      const { maps, waiting } = world.of(player);
      return {
        unLockMapList: maps.map(id => mapInfo(player, id)),
        firstUnlockMapList: waiting.map(id => mapInfo(player, id)),
      };
    },

    [PacketID.WS_MSG_WORLD_UNLOCK]: (player, { mapId }) => {
      const own = world.of(player);
      requireFunction(player, WORLD_FUNCTION);
      if (!own.waiting.includes(mapId)) refuse(own.maps.includes(mapId) ? '云已经散了' : '这片地方还去不了');
      // The region moves from one list to the other and must not stay in both. Its buildings
      // follow when `openReached` runs after the request.
      own.waiting = own.waiting.filter(id => id !== mapId);
      own.maps.push(mapId);
      countDeed(player, PROGRESS.WORLD_PLACES_OPENED);
      return { mapId };
    },

    [PacketID.WS_MSG_WORLD_MAP_INFO]: (player, { mapId }) => {
      const region = ownRegion(player, mapId);
      const open = openBuildings(player, region);
      // A character is shown if its room belongs to an open building, even where the room itself
      // is still locked.
      const isInside = (optId: number) => open.some(one => one.Room.includes(optionOf(optId).RoomID));
      return {
        mapId,
        buildList: open.map(one => buildingInfo(player, one)),
        npcMap: npcMapOf(player, region.NPCOptionID.filter(isInside)),
      };
    },

    [PacketID.WS_MSG_WORLD_BUILD_INFO]: (player, { mapId, buildId }) => {
      const { building } = ownBuilding(player, buildId, mapId);
      return {
        mapId,
        buildId,
        roomList: openRooms(player, building).map(room => roomInfo(player, building, room)),
        jewelleryBox: boxOf(player, building),
        exploreProgress: exploration(player, [building]),
      };
    },

    [PacketID.WS_MSG_WORLD_EVENT]: (player, { mapId, buildId, roomId, optionId, ...step }) => {
      // This is the stored record itself, so the count written below needs no saving back.
      const { times } = world.of(player);
      const { building } = ownBuilding(player, buildId, mapId);
      // The room must be open, and so must the rooms that lead to it, back to the first.
      if (!isRoomReachable(player, building, roomId)) refuse('这间屋子还过不去');
      const room = tables.row('world_room', 'RoomID', roomId);
      // The room's own list decides. The option of a jewellery box is in no such list, so it
      // cannot be played through this request.
      const option = room.OptionID.includes(optionId) ? optionOf(optionId) : refuse('这里没有这回事');
      // `isOptionOpen` is false for a character's option, so these skip that test. Their
      // `AffairID` holds the character's id, from which `introductionOf` finds the affair to play.
      const isNpc = option.RefreshType === mworldType.WORLD_REFRESH_TYPE.NPC;
      if (!isNpc && !isOptionOpen(player, building, option)) refuse('这件事眼下办不了');
      const affairId = isNpc ? introductionOf(player, option.AffairID) : option.AffairID;
      // An option that stays listed can be played again, but pays and counts once.
      const isRepeat = !!times[optionId] && !option.OptionRemove.includes(optionId);
      // On a repeat the empty list takes the place of the reward; otherwise no replacement is
      // passed.
      const result = playAffair(player, affairId, step, { reward: isRepeat ? [] : undefined });
      if (result.eventFlag === COMMON_EVENTFLAG.YES) {
        // Repeats are counted too, because `isOptionOpen` weighs these numbers. If A brings B back
        // and B removes itself, A done twice against B once makes 2 > 1, and B is open again.
        times[optionId] = (times[optionId] ?? 0) + 1;
        if (!isRepeat) countDeed(player, PROGRESS.WORLD_EVENTS);
      }
      // Taken after the count, so that the reply already shows this event as done.
      const roomNodeList = roomInfo(player, building, room);
      return { mapId, buildId, optionId, result, roomNodeList, exploreProgress: exploration(player, [building]) };
    },

    [PacketID.WS_MSG_WORLD_EVENT_JEWELLERY_BOX]: (player, { buildId, ...step }) => {
      const { mapId, building } = ownBuilding(player, buildId);
      const { roomId, optId, boxLv } = boxOf(player, building) ?? refuse('这里没有箱子');
      // `boxOf` found its box by the same building and level, so the row exists.
      const { TreasureID } = tables.where('treasure_entry_box', 'BoxID', buildId).find(row => row.Box === boxLv)!;
      const { ActivateItem, ItemNum } = tables.row('treasure_base', 'TreasureID', TreasureID);
      const result = playAffair(player, optionOf(optId).AffairID, step, {
        reward: [{ itemId: ActivateItem, num: ItemNum }],
      });
      // The level is stored when the affair is finished, so a box left halfway is offered again.
      // After level 1 is stored, `boxOf` looks for level 2.
      if (result.eventFlag === COMMON_EVENTFLAG.YES) world.of(player).boxes[buildId] = boxLv;
      return { mapId, buildId, roomId, optId, result };
    },

    // A building without stories has an exploration of 100 and gives no hint.
    [PacketID.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT]: player => ({
      hintBuildingList: world.of(player).maps.flatMap(mapId =>
        openBuildings(player, regionOf(mapId))
          .filter(one => isNormal(one) && exploration(player, [one]) < 100)
          .map(one => ({ mapId, buildId: one.BuildID })),
      ),
    }),

    [PacketID.WS_MSG_TREASURE_BUILD_EARN]: (player, { buildId, profitId }) => {
      // Called for its refusal alone: a building that is not open stops the request before any
      // stock is touched.
      ownBuilding(player, buildId);
      collect(
        player,
        profitsOf(player, buildId).filter(one => !profitId || one.profitId === profitId),
      );
      // The profits are worked out again, since those read before the collection still show the
      // full stock.
      return { earnInfo: { buildId, infos: profitsOf(player, buildId) } };
    },

    [PacketID.WS_MSG_TREASURE_GET_BUILD_EARN]: (player, { mapId: mapIds }) => {
      // Repeated ids are dropped because the stocks are all read before any is emptied, so a
      // region named twice would pay twice. A region that is not open refuses the whole request
      // before anything is taken.
      const regions = [...new Set(mapIds)].map(mapId => ({
        mapId,
        ids: idsOf(openBuildings(player, ownRegion(player, mapId))),
      }));
      // The stocks are collected together, so one region with something to give is enough to avoid
      // the refusal.
      collect(
        player,
        regions.flatMap(({ ids }) => ids.flatMap(id => profitsOf(player, id))),
      );
      return { infos: regions.map(({ mapId, ids }) => ({ mapId, infos: earnInfos(player, ids) })) };
    },

    [PacketID.WS_MSG_WORLD_DEED_TASK]: player => ({
      taskList: tables
        .rows('world_task')
        .map(row => deedOf(player, row))
        .filter(deed => deed.affairList.length),
    }),

    [PacketID.WS_MSG_WORLD_READ_TASK]: (player, { taskId }) => {
      const row = tables.find('world_task', 'TaskID', taskId) ?? refuse('没有这件事记');
      // The number of finished events is stored, not their ids. The status is then worked out
      // afresh and can no longer be unread.
      world.of(player).read[taskId] = deedOf(player, row).affairList.length;
      return { taskId, status: deedOf(player, row).status };
    },
  },

  veteran,
  // Before the client listens, so that what was reached meanwhile is not announced piece by piece.
  atLogin: openReached,
  afterRequest: openReached,

  onNewDay(player) {
    const { times } = world.of(player);
    // A random event is open just while its count is 0, so clearing it offers the event again.
    // Other options keep their counts, on which exploration rests.
    for (const { OptionID } of tables.rows('world_option').filter(isRandomEvent)) delete times[OptionID];
  },
};
