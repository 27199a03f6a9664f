import type { PlayerPrivilegeSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { LevelPrivilegeLogic } from './LevelPrivilegeLogic';

export const mlevelPrivilegeProto = {
  getInitLevelPrivilegeReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_LEVEL_PRIVILEGE),
  onInitLevelPrivilegeResp({ privilegeList }: PlayerPrivilegeSC): void {
    LevelPrivilegeLogic.instance.updateLevelPrivilege(privilegeList);
    // The idle record came first, but its time can only be told from the player's own limit.
    TravelLogic.instance.checkAway();
  },
};

mprotoUtil.bind(mlevelPrivilegeProto, {
  [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: mlevelPrivilegeProto.onInitLevelPrivilegeResp,
});
// Idle income arrives before the privileges, and must know its limit.
msessionSteps.bind({
  login: () => void LevelPrivilegeLogic.instance,
  unlockAll: () => LevelPrivilegeLogic.instance.setDefUnlock(),
});
