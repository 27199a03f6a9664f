/*
 * Lists the gallery pictures of the practice rooms, from the entrance to the finished room. Three
 * rooms stand for three states: STOVE is free to be filled, GARDEN is running and LANE is
 * finished. inRoom enters one of them and follows the taps, which are put together from the short
 * lists for material, hero and auxiliaries.
 */
import type { Player } from '#server/core/Player';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { tables } from '#server/core/Tables';
import { practice } from '#server/features/practice';
import { type EntryOptions, picture } from '../GalleryEntry';

const ROOM = 'UniqueMainModule';
const CHOICE = 'UniqueMaterialModule';
const [LANE, GARDEN, STOVE] = [
  { mapId: 12, buildId: 1202 },
  { mapId: 11, buildId: 1102 },
  { mapId: 15, buildId: 1502 },
];
/**
 * The first tap opens the choice and the second picks from it. Entries that end with the first
 * element alone, MATERIAL[0] or HERO[0], therefore stop with the choice still open.
 */
const MATERIAL = [`${ROOM}.m_materiItem`, `${CHOICE}.m_materiallist.1`];
const HERO = [`${ROOM}.m_knightItem`, `${CHOICE}.m_knightlist.0`];
/**
 * One tap opens the auxiliary list and three more pick from it: item 0 twice, then item 4.
 */
const AUXILIARY = [`${ROOM}.m_viceMateriaItem`, ...[0, 0, 4].map(i => `UniqueViceMaterialModule.m_mlist.${i}.m_item`)];

/** Through the door, which fetches the room's record. */
const inRoom = (name: string, room: typeof LANE, taps: string[] = [], more: EntryOptions = {}) =>
  picture(name, {
    async play(game) {
      await game.open('UniqueEntranceModule', { ...room, isUnlock: true });
      // The tap that enters the room comes first, so the given taps start inside it.
      for (const target of ['进去看看', ...taps]) await game.tap(target);
    },
    ...more,
  });

/**
 * 1102 is the build id of GARDEN. The player must already have a record of that room, or setting
 * its end time throws.
 */
const nearlyDone = (player: Player) =>
  void (practice.of(player).rooms[1102]!.endTime = player.game.clock.now() + 200_000);
function noMaterials(player: Player): void {
  const ids = tables.where('item', 'ItemType', ITEM_TYPE.MATERIAL).map(item => item.ItemID);
  // Spends exactly what the player holds of each material, so the counts reach zero without going
  // below it. Materials the player lacks are in the list with the number 0.
  player.spend(ids.map(itemId => ({ itemId, num: player.count(itemId) })));
}

export const entries = [
  picture('UniqueEntranceModule', { data: { ...STOVE, isUnlock: true } }),
  picture('UniqueEntranceModule camp', { data: { mapId: 101, buildId: 10101, isUnlock: true } }),
  inRoom(`${ROOM} empty`, STOVE),
  inRoom(`${ROOM} filled`, STOVE, [...MATERIAL, ...HERO, ...AUXILIARY, '确定']),
  inRoom(`${ROOM} running`, GARDEN, [], { tall: true }),
  inRoom(`${ROOM} free`, GARDEN, [], { arrange: nearlyDone }),
  inRoom(`${ROOM} finished`, LANE),
  inRoom('PropModule comprehended', LANE, [`${ROOM}.m_understandComBtn`]),
  inRoom(CHOICE, STOVE, [...MATERIAL, MATERIAL[0]!]),
  inRoom(`${CHOICE} heroes`, STOVE, [...MATERIAL, HERO[0]!]),
  inRoom(`${CHOICE} none`, STOVE, [MATERIAL[0]!], { arrange: noMaterials }),
  inRoom('UniqueViceMaterialModule', STOVE, [...MATERIAL, ...AUXILIARY]),
  inRoom('UniqueUseItemModule', GARDEN, ['加速']),
  inRoom('UniqueDetailsModule', STOVE, ['详情']),
  picture('UniqueHelperModule'),
];
