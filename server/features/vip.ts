import { PacketID } from '#src/game/net/PacketID';
import type { PlayerVipSC } from '#src/gen/fields';
import { type Feature, Part } from '../core/Feature';

export const vip = new Part<PlayerVipSC>('vip', () => ({ level: 0, gifts: [] }));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_VIP_INFO]: player => vip.of(player),
    [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: player => {
      const ids = String(player.server.tables.row('vip_upgrade', 'Level', vip.of(player).level)?.PrivilegeID ?? '');
      return { privilegeList: ids.split(',').filter(Boolean).map(Number) };
    },
  },
};
