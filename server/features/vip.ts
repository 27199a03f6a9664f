import { PacketID } from '#src/game/net/PacketID';
import type { PlayerVipSC } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

export const vip = new PlayerState<PlayerVipSC>('vip', () => ({ level: 0, gifts: [] }));

/** A level's row lists only what that level adds. Of two of a kind the later one counts. */
const privilegesOf = (player: Player): number[] =>
  tables.rows('vip_upgrade').flatMap(row => (row.Level <= vip.of(player).level ? row.PrivilegeID : []));

/** What the player's VIP level makes of a level privilege; factors are 1 without a bonus. */
export function privilegeValue(player: Player, type: number): number {
  const { PrivilegeInitial, unit } = tables.row('vip_privilege_function', 'FunctionID', type);
  const held = privilegesOf(player);
  const best = held.map(id => tables.row('vip_privilege', 'PrivilegeID', id)).findLast(row => row.FunctionID === type);
  return (PrivilegeInitial + (best?.Param ?? 0)) / (unit ? 100 : 1);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_VIP_INFO]: player => vip.of(player),
    [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: player => ({ privilegeList: privilegesOf(player) }),
  },
};
