import { PacketID } from '#src/game/net/PacketID';
import type { PlayerVipSC } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';

export const vip = new PlayerState<PlayerVipSC>('vip', () => ({ level: 0, gifts: [] }));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_VIP_INFO]: player => vip.of(player),
    [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: player => ({
      privilegeList: [...tables.row('vip_upgrade', 'Level', vip.of(player).level).PrivilegeID],
    }),
  },
};
