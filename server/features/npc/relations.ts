// How things stand between a player and the characters of the world.
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { FAREWELL_OPTION } from '#src/game/features/npc/WorldNpcConst';
import { mworldType } from '#src/game/features/world/WorldType';
import type { ActiveNPCOption } from '#src/gen/fields';
import { isAffairDone } from '../../base/affairs';
import type { Player } from '../../core/Player';
import { isReached, PROGRESS, type ProgressParam } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';
import { world } from '../world/places';

export type Npc = Row<'world_npc'>;

const { HELPER, BATTLE, BATTLE2 } = mworldType.WORLD_OPTION_TYPE;

/**
 * A function, so that each relation gets an object of its own to be changed in place.
 */
const stranger = () => ({
  favLv: 1,
  favExp: 0,
  /** The challenges won. */
  stage: 0,
  drawNum: 0,
  drawBoxPro: 0,
  // Today's.
  givingNum: 0,
  exchangeNum: 0,
  isHelped: false,
});
export type Relation = ReturnType<typeof stranger>;

export const npcs = new PlayerState('npcs', () => ({ relations: {} as Record<number, Relation> }));

/**
 * Asking is enough to create the relation, and the object returned is the stored one. Callers
 * change it directly and have nothing to write back.
 */
export const relationOf = (player: Player, npcId: number): Relation =>
  (npcs.of(player).relations[npcId] ??= stranger());

export const npcOf = (npcId: number): Npc => tables.row('world_npc', 'NpcID', npcId);
/**
 * Callers take the last row as the top and search from the end, so they rely on rising levels.
 */
export const trackOf = (npc: Npc) => tables.where('world_intimacy', 'IntimacyId', npc.IntimacyId);
export const hasWheel = (npc: Npc): boolean =>
  tables.row('role', 'RoleID', npc.RoleId).Position < mknightConst.KNIGHT_POSITION.DA_DIZI;

/** How many characters have reached the favour level that is listed for them. */
export function favourCount(player: Player, param: ProgressParam): number {
  // A pair without a level asks for 0, which a new relation at level 1 already meets.
  const reaches = (npcId: number, level: number) => relationOf(player, npcId).favLv >= level;
  // An id of 0 stands for any character: [[0, 3]] counts everyone at level 3 or more, while
  // [[1020101, 3]] gives 1 or 0. Someone who fits several pairs is counted once.
  return tables
    .rows('world_npc')
    .filter(({ NpcID }) => param.some(([id, level = 0]) => (!id || id === NpcID) && reaches(NpcID, level))).length;
}

export const isUnlocked = (player: Player, npc: Npc): boolean =>
  isReached(player, npc.UnlockType, npc.UnlockProgress, npc.UnlockParam);
/**
 * A character without an UnlockAffair needs no first meeting and counts as introduced.
 */
export const isIntroduced = (player: Player, npc: Npc): boolean =>
  !npc.UnlockAffair || isAffairDone(player, npc.UnlockAffair);

/** The story event of the first meeting, while it can be played. */
export function introductionOf(player: Player, npcId: number): number {
  const npc = npcOf(npcId);
  // Refuses both before the character is unlocked and after the meeting is done, so an id that is
  // returned can be played now.
  return isUnlocked(player, npc) && !isIntroduced(player, npc) ? npc.UnlockAffair : refuse('这件事眼下办不了');
}

/**
 * The farewell belongs to every character without being in their row, and comes last.
 */
const optionsOf = (npc: Npc) =>
  [...npc.OptionId, FAREWELL_OPTION].map(id => tables.row('world_npcoption', 'OptionId', id));

export function openOptions(player: Player, npc: Npc): Row<'world_npcoption'>[] {
  // Before the first meeting nothing is open, not even the farewell.
  if (!isUnlocked(player, npc) || !isIntroduced(player, npc)) return [];
  // Options without parameters are open at once. The others wait for a favour level, measured by
  // favourCount.
  return optionsOf(npc).filter(
    ({ UnlockParam, UnlockProgress }) =>
      !UnlockParam.length || isReached(player, PROGRESS.NPC_FAVOUR, UnlockProgress, UnlockParam),
  );
}

/**
 * If several options of these types are open, the first in the order of the character's list is
 * taken.
 */
export const openOption = (player: Player, npc: Npc, ...types: number[]): Row<'world_npcoption'> | undefined =>
  openOptions(player, npc).find(option => types.includes(option.OptionType));

/** Today's request for help, or 0. */
export const pendingAffair = (player: Player, npc: Npc): number =>
  !relationOf(player, npc.NpcID).isHelped && openOption(player, npc, HELPER) ? Number(npc.TaskAffair) : 0;

/** The stages of the character's challenge, in their order. */
export function stagesOf(npc: Npc): readonly Row<'world_npcconsultId'>[] {
  // Looks among all options, open or not, so the stages can be shown before the challenge is
  // available. Whoever starts a fight must check openOption as well. Without a challenge,
  // ConsultId 0 is looked up.
  const option = optionsOf(npc).find(({ OptionType }) => OptionType === BATTLE || OptionType === BATTLE2);
  return tables.where('world_npcconsultId', 'ConsultId', option?.OptionValue[0] ?? 0);
}

/**
 * Climbs from the character's option to its room, then to the first building that lists the room
 * and the first map that lists the building. A room outside any building or map would throw here,
 * so the tables must be complete.
 */
export function placeOf({ NpcID }: Npc): ActiveNPCOption {
  const { OptionID: optId, RoomID: roomId } = tables.row('world_option', 'AffairID', NpcID);
  const buildId = tables.rows('world_build').find(one => one.Room.includes(roomId))!.BuildID;
  const mapId = tables.rows('world_map').find(one => one.Build.includes(buildId))!.MapID;
  return { mapId, buildId, roomId, optId };
}

/**
 * Having the building is enough; the room is not checked.
 */
export const canMeet = (player: Player, npc: Npc): boolean => world.of(player).buildings.includes(placeOf(npc).buildId);
