import type { PlayerPrivilegeSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { LevelPrivilegeLogic } from './LevelPrivilegeLogic';

export const mlevelPrivilegeProto = {
  getInitLevelPrivilegeReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_LEVEL_PRIVILEGE),
  onInitLevelPrivilegeResp: ({ privilegeList }: PlayerPrivilegeSC): void =>
    LevelPrivilegeLogic.instance.updateLevelPrivilege(privilegeList),
};

mprotoUtil.bind(mlevelPrivilegeProto, {
  [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: mlevelPrivilegeProto.onInitLevelPrivilegeResp,
});
// Idle income arrives before the privileges, and must know its limit.
msessionSteps.bind({
  login: () => void LevelPrivilegeLogic.instance,
  unlockAll: () => LevelPrivilegeLogic.instance.setDefUnlock(),
});
