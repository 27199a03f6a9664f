/*
 * Keeps each player's heroes in one record, which starts with a single hero already marked for
 * battle. The load request returns them as a list, and `fightPower` sums their strength from level
 * and stage.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { RoleInfoSC } from '#src/gen/fields';
import { type Feature, Part } from '../core/Feature';
import type { Player } from '../core/Player';

/** 阿盏, who keeps the accounts and comes along from the start. */
const COMPANION = 1021304;

/** Heroes by their unique id. */
export const roles = new Part<Record<string, RoleInfoSC>>('roles', player => {
  const first = newRole(player, COMPANION);
  return { [first.roleUId!]: { ...first, isBattle: 1 } };
});

function newRole(player: Player, roleId: number): RoleInfoSC {
  const row = player.server.tables.row('role', 'RoleID', roleId);
  // The starting stage also sets the quality by its tens: 50 gives 5, and so does 53. Without a
  // row or a value it is 50.
  const breakLv = Number(row?.InitLayerID ?? 50);
  return {
    roleUId: `${player.data.id}_${roleId}`,
    roleId,
    level: 1,
    exp: 0,
    quality: Math.floor(breakLv / 10),
    breakLv,
    historyBreakLv: breakLv,
  };
}

/** Of all heroes together; each is as strong as his level and his stage make him. */
export function fightPower(player: Player): number {
  const { tables } = player.server;
  const powers = Object.values(roles.of(player)).map(({ roleId, level = 1, breakLv }) => {
    const rule = tables.row('role', 'RoleID', roleId!)?.UpgradeID;
    const band = tables
      .rows('role_upgrade')
      .find(row => row.RuleID === rule && level >= Number(row.LevelMin) && level <= Number(row.LevelMax));
    const stage = tables.rows('role_promote').find(row => row.RoleID === roleId && row.LayerID === breakLv);
    // The stage adds both a flat power and a percentage on the whole. Level 20 at 10 a level, with
    // 300 and 15 percent from the stage, gives (200 + 300) * 1.15 = 575. A missing row adds
    // nothing.
    return (Number(band?.Power ?? 0) * level + Number(stage?.Power ?? 0)) * (1 + Number(stage?.DescNum ?? 0) / 100);
  });
  return Math.round(powers.reduce((sum, power) => sum + power, 0));
}

export const feature: Feature = {
  answers: { [PacketID.WS_MSG_LOAD_ROLE_INFO]: player => ({ roleList: Object.values(roles.of(player)) }) },
};
