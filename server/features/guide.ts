import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { profile } from './profile';

const DAY = 86_400_000;

/** How far a player is, by condition type. */
const REACHED: Readonly<Record<number, (player: Player) => number>> = {
  1000: player => Math.floor((player.server.clock.now() - player.data.since) / DAY) + 1,
  1001: player => profile.of(player).level,
  1002: player => profile.of(player).travelId - 1,
};

/** Of the conditions in config tables: type 0 is always met, one that is not counted here never. */
export function isReached(player: Player, type: string | number, progress: string | number): boolean {
  return !Number(type) || (REACHED[Number(type)]?.(player) ?? -1) >= Number(progress);
}

const openFunctions = (player: Player) =>
  player.server.tables.rows('scene_function').filter(row => isReached(player, row.UnlockType!, row.UnlockProgress!));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GUIDE_INFO]: player => ({
      functionList: openFunctions(player).map(row => ({ functionId: Number(row.FunctionID), status: 0 })),
    }),
    [PacketID.WS_MSG_GUID_REWARD_INFO]: player => {
      const announced = openFunctions(player).filter(row => row.FunctionPreview);
      const last = announced.toSorted((a, b) => Number(a.ShowOrder) - Number(b.ShowOrder)).at(-1);
      return { functionRewardList: [], lastFunctionId: Number(last?.FunctionID ?? 0) };
    },
    [PacketID.WS_MSG_GUIDE_LIST]: () => ({ infos: [] }),
  },
};
