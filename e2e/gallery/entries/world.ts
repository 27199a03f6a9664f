/*
 * Lists pictures of the world map, its regions, building rooms, taxes, events and log. Server
 * state is arranged before login, while mazes and practice are given to the running client in
 * play. Helpers build the repeated entries: region opens a map by its id, and inside walks from a
 * region to a room. The entries that spread beginner or pass it whole share the newcomer's early
 * map.
 */
import { setLevel, setRoadNode } from '#server/base/character';
import { heroesOf } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { buildingInfo } from '#server/features/world';
import { buildingOf, world } from '#server/features/world/places';
import { mtime } from '#src/framework';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import type { MazeDefails, MazeInfo } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { PacketID } from '#src/game/net/PacketID';
import { HOUR, picture } from '../GalleryEntry';

const MAP = 'WorldMainModule';
/**
 * A path with dots fails the plain-word test in reachScreen, so as a step it is tapped rather than
 * opened as a screen.
 */
const REGIONS = `${MAP}.m_mapLayer.m_mapCtx.m_mapNode.m_mapBuilds`;
const ROOMS = 'WorldBuildRoomModule.m_gridLayer.m_moveComp.m_gridCtx';
const INN = { mapId: 1, buildId: 101 };

/** The map has just opened, and the ferry waits under its cloud. */
function justOpened(player: Player): void {
  setRoadNode(player, 9);
  setLevel(player, 12);
}
const allOpen = (player: Player) => void world.of(player).maps.push(19);
const beginner = { as: 'newcomer', arrange: justOpened } as const;

const region = (state: string, mapId: number, tall = false) =>
  picture(`WorldBuildModule ${state}`, { data: { mapId }, tall });

/** From its region's screen, which knows how far the building is explored. */
const inside = (state: string, mapId: number, building: number, room: number, more = {}) =>
  picture(`WorldBuildRoomModule ${state}`, {
    // The taps depend on each other: the building is found in the region opened first, and the
    // room in the screen which that tap opens. For example, inside('nothing left', 2, 2, 1) opens
    // map 2, taps building 2 and then room 1.
    async play(game) {
      await game.open('WorldBuildModule', { mapId });
      await game.tap(`WorldBuildModule.m_buildLayer.${building}.m_item`, 3);
      await game.tap(`${ROOMS}.${room}`, 1.5);
    },
    ...more,
  });

export const entries = [
  picture(MAP, { arrange: allOpen }),
  picture(`${MAP} tall`, { arrange: allOpen, tall: true }),
  picture(`${MAP} far end`),
  picture(`${MAP} clouds`, beginner),
  picture(`${MAP} parting`, { ...beginner, steps: [MAP], play: game => game.tap(`${REGIONS}.m_build2`, 0.3), wait: 0 }),
  picture(`${MAP} mazes`, {
    arrange: allOpen,
    steps: [MAP],
    // Runs with the map already open. The first maze ends 30 hours from the client's present time,
    // in milliseconds, and the second has an end time of 0.
    play(game) {
      const diffTime = mtime.getTime() + 30 * HOUR * 1000;
      const mazes = [
        { mazeId: 301, mapId: 11, diffTime },
        { mazeId: 201, mapId: 13, diffTime: 0 },
      ] as MazeInfo[];
      WorldMazeLogic.instance.setMazeListInfo({
        mazeDefList: mazes.map(mazeInfoData => ({ mazeInfoData }) as MazeDefails),
      });
      // Scrolls the map sideways to bring the part with the mazes into view.
      game.find<UiComponent>(`${MAP}.m_mapLayer`).scrollPane!.posX = 800;
    },
  }),
  region('town', 1),
  region('tall', 1, true),
  region('ferry', 2),
  picture('WorldBuildModule practice', {
    // The region is opened before the push, so the message reaches a screen that is already
    // showing. The fields of sitting are spread last and replace those from buildingInfo: the
    // first hero sits there for one more hour of the server's clock.
    async play(game) {
      await game.open('WorldBuildModule', { mapId: 3 });
      const { player } = game;
      const sitting = { roleUId: heroesOf(player)[0]!.roleUId, endTime: player.game.clock.now() + HOUR * 1000 };
      const comprehendInfo = { ...buildingInfo(player, buildingOf(304)), ...sitting };
      player.push(PacketID.WS_MSG_WORLD_PUSH_COMPREHEND_BUILD, { mapId: 3, comprehendInfo });
    },
  }),
  region('cliff', 4),
  region('bamboo', 11),
  region('canals', 12),
  region('maples', 13),
  region('snow', 15),
  inside('inn', 1, 0, 0),
  inside('tall', 1, 0, 0, { tall: true }),
  inside('first visit', 1, 0, 1, beginner),
  inside('nothing left', 2, 2, 1),
  inside('clocks', 4, 0, 1),
  picture('WorldBuildEarnModule', { steps: [MAP, `${REGIONS}.m_build1.m_compTreasure`], arrange: allOpen }),
  picture('WorldTaxDetailModule', { data: { ...INN, profitId: 1 } }),
  picture('WorldTaxDetailModule box', { data: { ...INN, boxId: 101, boxLev: 1, entry: 1 } }),
  picture('WorldEventModule'),
  picture('WorldEventModule empty', beginner),
  picture('WorldEventDescModule', {
    steps: ['WorldEventModule', 'WorldEventModule.m_btnOver', 'WorldEventModule.m_listEvent.0'],
  }),
  picture('WorldLogModule'),
];
