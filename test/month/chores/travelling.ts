// The world map with its events, people and practice rooms; treasure hunts, errands and meetings.
import { heroesOf } from '#server/base/heroes';
import { stacksOf } from '#server/base/stacks';
import { tables } from '#server/core/Tables';
import { errands } from '#server/features/errands';
import { canEnter, expeditions, type Maze, optionOf as mazeOptionOf } from '#server/features/maze/expeditions';
import { canMeet, isIntroduced, isUnlocked, pendingAffair, placeOf, relationOf } from '#server/features/npc/relations';
import { practice } from '#server/features/practice';
import {
  boxOf,
  isOptionOpen,
  openBuildings,
  openRooms,
  optionOf,
  regionOf,
  world,
} from '#server/features/world/places';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Regular } from '../Regular';

/**
 * Uses up what the world map offers in one visit. travelWorld runs the six parts in turn, and they
 * share the player's state on the server side, so goods and places won in one part can serve the
 * next. Most of the work is stories: playStory takes an affair and a callback that sends each step
 * in the packet of the place where it happens. The wrapping attempt keeps one failed story from
 * stopping the tour, and the state is read again between requests to see what is left.
 */
const { PRACTICE } = mworldConst.BUILD_TYPE;
/** Times that a person's challenge or gift is repeated in one visit. */
const MOST_GIFTS = 10;

export function travelWorld(regular: Regular): void {
  meetPeople(regular);
  runErrands(regular);
  exploreMap(regular);
  visitFriends(regular);
  sitDown(regular);
  huntTreasures(regular);
}

function meetPeople(regular: Regular): void {
  // Each round plays the meetings at hand and then asks for new ones. It ends when that is refused
  // or when the list is empty afterwards. Clues are read after the loop, so those gained in the
  // meetings are included.
  for (;;) {
    const { meetAffairList = [] } = regular.ask(PacketID.WS_MSG_MEET_INFO)!;
    for (const { uid = 0, affairId = 0 } of meetAffairList)
      regular.attempt(() =>
        regular.playStory(affairId, step => regular.ask(PacketID.WS_MSG_MEET_UPDATE, { uid, ...step })!.result!),
      );
    if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_MEET_NEWCENET))) break;
    const { meetAffairList: left = [] } = regular.ask(PacketID.WS_MSG_MEET_INFO)!;
    if (!left.length) break;
  }
  for (const { affairId: id, read } of regular.ask(PacketID.WS_MSG_MEET_GETCLUE)!.clueList ?? [])
    if (!read) regular.attempt(() => regular.ask(PacketID.WS_MSG_MEET_UPDATESTATE, { id: id! }));
}

function runErrands(regular: Regular): void {
  for (const type of Object.keys(errands.of(regular.player).types)) {
    const missionType = Number(type);
    // The quick pass goes first, and pending is read after it, so just the errands that still need
    // their story are played.
    regular.attempt(() => regular.ask(PacketID.WS_MSG_RESOURCE_MISSION_FAST_PASS, { missionType }));
    const { pending } = errands.of(regular.player).types[missionType]!;
    // Errands are addressed by their position in the list. Going from the end keeps the remaining
    // positions valid if a finished errand drops out: losing entry 2 does not move entries 0 and
    // 1.
    for (let index = pending.length - 1; index >= 0; index--) {
      const { affairId = 0 } = pending[index]!;
      regular.attempt(() =>
        regular.playStory(
          affairId,
          ({ para, ...step }) =>
            regular.ask(PacketID.WS_MSG_RESOURCE_MISSION_AFFAIR, { missionType, index, ...step, param: para })!.result!,
        ),
      );
    }
  }
}

function exploreMap(regular: Regular): void {
  const { player } = regular;
  const own = world.of(player);
  // Waiting maps are unlocked before own.maps is walked, so a new one can be explored in the same
  // visit. The copy keeps the loop steady if unlocking shortens the list.
  for (const mapId of [...own.waiting]) regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_UNLOCK, { mapId }));
  for (const mapId of own.maps)
    for (const building of openBuildings(player, regionOf(mapId))) {
      const buildId = building.BuildID;
      for (const room of openRooms(player, building))
        for (const optionId of room.OptionID) {
          const option = optionOf(optionId);
          // An option counts as news while it is open and has no entry in times. It is tested at
          // its own turn, as a story played just before may have opened it.
          const isNews = isOptionOpen(player, building, option) && !own.times[optionId];
          if (!isNews) continue;
          const place = { mapId, buildId, roomId: room.RoomID, optionId };
          regular.attempt(() =>
            regular.playStory(
              option.AffairID,
              step => regular.ask(PacketID.WS_MSG_WORLD_EVENT, { ...place, ...step })!.result!,
            ),
          );
        }
      // Looked up after the rooms of the building, when their stories have been played.
      const box = boxOf(player, building);
      if (box)
        regular.attempt(() =>
          regular.playStory(
            optionOf(box.optId!).AffairID,
            step => regular.ask(PacketID.WS_MSG_WORLD_EVENT_JEWELLERY_BOX, { buildId, ...step })!.result!,
          ),
        );
    }
  regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_GET_BUILD_EARN, { mapId: [...own.maps] }));
}

/**
 * For each person who can be met, the steps build on each other: introduction, pending story,
 * gifts, challenge, then the draws and boxes.
 */
function visitFriends(regular: Regular): void {
  const { player } = regular;
  for (const npc of tables.rows('world_npc')) {
    if (!canMeet(player, npc) || !isUnlocked(player, npc)) continue;
    const { NpcID: npcId, UnlockAffair } = npc;
    const { optId: optionId, ...place } = placeOf(npc);
    const at = { npcId, optId: optionId! };
    const { mapId = 0, buildId = 0, roomId = 0 } = place;
    if (!isIntroduced(player, npc))
      regular.attempt(() =>
        regular.playStory(
          UnlockAffair,
          step =>
            regular.ask(PacketID.WS_MSG_WORLD_EVENT, { mapId, buildId, roomId, optionId: at.optId, ...step })!.result!,
        ),
      );
    const affairId = pendingAffair(player, npc);
    if (affairId)
      regular.attempt(() =>
        regular.playStory(
          affairId,
          step => regular.ask(PacketID.WS_MSG_WORLD_NPC_EVT, { optId: at.optId, ...step })!.result!,
        ),
      );
    for (let i = 0; i < MOST_GIFTS; i++) {
      // One gift at a time, with the stacks searched again each time, so the loop ends when no
      // favoured item is left, when a gift is refused or at the limit.
      const gift = stacksOf(player).find(({ itemId }) => npc.Favor.includes(itemId));
      const gifts = gift ? [{ itemId: gift.itemId, num: 1 }] : [];
      if (!gift || !regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_NPC_GIFT, { ...at, gifts }))) break;
    }
    // The battle being accepted is not proof of a win. The stage is compared before and after, and
    // only a rise is reported to tryOn as success.
    regular.tryOn(`npc ${npcId}`, regular.teamPlaces, () => {
      const { stage } = relationOf(player, npcId);
      regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_NPC_BATTLE, at));
      return relationOf(player, npcId).stage > stage;
    });
    const own = relationOf(player, npcId);
    regular.repeat(() => regular.ask(PacketID.WS_MSG_WORLD_NPC_TURNTA, at), own.drawNum);
    // Whole boxes only: if TURNTABLE_NUM were 10, a drawBoxPro of 25 would give 2 boxes. It is
    // worked out after the draws have been asked for.
    const boxes = Math.floor(own.drawBoxPro / tables.globalNumber(GLOBAL_ID.TURNTABLE_NUM));
    regular.repeat(() => regular.ask(PacketID.WS_MSG_WORLD_NPC_BOX, at), boxes);
  }
}

/** In each practice room a hero who has nothing better to do. */
function sitDown(regular: Regular): void {
  const { player } = regular;
  for (const mapId of world.of(player).maps)
    for (const { BuildID: buildId, BuildType } of openBuildings(player, regionOf(mapId))) {
      if (BuildType !== PRACTICE) continue;
      // The reward is asked for before the room is checked, so that a finished practice can make
      // way for a new one. An endTime that is still set means the room is taken.
      regular.attempt(() => regular.ask(PacketID.WS_MSG_UNIQUE_GETREWARD, { mapId, buildId }));
      if (practice.of(player).rooms[buildId]?.endTime) continue;
      const material = stacksOf(player).find(({ itemId }) => tables.find('comprehend_item', 'Id', itemId));
      if (!material) return;
      const asked = { mapId, buildId, materialId: material.itemId, skillBookId: 0, itemList: [] };
      // Offers the heroes one by one and stops at the first whom the server accepts.
      heroesOf(player).some(({ roleUId }) =>
        regular.attempt(() => regular.ask(PacketID.WS_MSG_UNIQUE_COMPREHAND, { ...asked, roleUId })),
      );
    }
}

/**
 * Mazes already under way are explored before a map is used. Then each map used is followed by a
 * walk through the open mazes, until the server refuses another map of that kind.
 */
function huntTreasures(regular: Regular): void {
  for (const itemId of [ITEM_ID.LOW_TREASURE_MAP, ITEM_ID.HIGH_TREASURE_MAP]) {
    for (const maze of Object.values(expeditions.of(regular.player).mazes)) if (maze) explore(regular, maze);
    while (regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_USE_TREASURE, { itemId })))
      for (const maze of Object.values(expeditions.of(regular.player).mazes)) if (maze) explore(regular, maze);
  }
}

/**
 * One pass through a maze: settle the difficulty or fetch the details, walk the rooms in list
 * order, then take the boss box before leaving.
 */
function explore(regular: Regular, maze: Maze): void {
  const { player } = regular;
  const { mazeId } = maze;
  const { cleared } = expeditions.of(player);
  if (!maze.rooms.length || tables.where('maze_randbuild', 'MazeID', mazeId).length) {
    // Starts from the difficulty already set, or else one above the highest cleared, and goes down
    // until one is accepted. With 3 cleared it tries 4, 3, 2 and 1, and gives up at 0.
    for (let difficult = maze.difficult || (cleared[mazeId] ?? 0) + 1; difficult; difficult--)
      if (regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_RAND_DIFFICULTY, { mazeId, difficult }))) break;
  } else regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_DETAIL, { mazeId }));
  for (const room of maze.rooms) {
    const { mazeRoomId, optList } = room;
    // Rooms already done pass without the test. For the others canEnter is asked at their turn, so
    // what was done in earlier rooms of this pass can count.
    if (!(mazeRoomId in maze.done) && !canEnter(maze, room)) continue;
    regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN, { mazeId, mazeRoomId }));
    for (const optionId of optList) {
      const { AffairID, isHide } = mazeOptionOf(optionId);
      // Plays the options marked isHide, leaving out those already recorded as done for this room.
      if (!isHide || maze.done[mazeRoomId]?.includes(optionId)) continue;
      regular.attempt(() =>
        regular.playStory(
          AffairID,
          step => regular.ask(PacketID.WS_MSG_WORLD_MAZE_EVENT, { mazeId, mazeRoomId, optionId, ...step })!.result!,
        ),
      );
    }
  }
  regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX, { mazeId }));
  regular.attempt(() => regular.ask(PacketID.WS_MSG_WORLD_MAZE_EXIT, { mazeId }));
}
