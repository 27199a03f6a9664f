import { PacketID } from '#src/game/net/PacketID';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { tables } from '../core/Tables';

const openFunctions = (player: Player) =>
  tables.rows('scene_function').filter(row => isReached(player, row.UnlockType, row.UnlockProgress));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GUIDE_INFO]: player => ({
      functionList: openFunctions(player).map(row => ({ functionId: row.FunctionID, status: 0 })),
    }),
    [PacketID.WS_MSG_GUID_REWARD_INFO]: player => {
      const announced = openFunctions(player).filter(row => row.FunctionPreview);
      const last = announced.toSorted((a, b) => a.ShowOrder - b.ShowOrder).at(-1);
      return { functionRewardList: [], lastFunctionId: last?.FunctionID ?? 0 };
    },
    [PacketID.WS_MSG_GUIDE_LIST]: () => ({ infos: [] }),
  },
};
