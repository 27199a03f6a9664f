/*
 * Hands the privilege list of the server's answer to LevelPrivilegeLogic. The login step asks for
 * the logic's instance without waiting for that answer, so it is there before the first list
 * comes.
 */
import type { PlayerPrivilegeSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { msessionSteps } from '../session/SessionSteps';
import { LevelPrivilegeLogic } from './LevelPrivilegeLogic';

export const mlevelPrivilegeProto = {
  onInitLevelPrivilegeResp: ({ privilegeList }: PlayerPrivilegeSC): void => LevelPrivilegeLogic.instance.updateLevelPrivilege(privilegeList),
};

mprotoUtil.bind(mlevelPrivilegeProto, { [PacketID.WS_MSG_GET_LEVEL_PRIVILEGE]: mlevelPrivilegeProto.onInitLevelPrivilegeResp });
// Idle income arrives before the privileges, and must know its limit.
msessionSteps.bind({ login: () => void LevelPrivilegeLogic.instance });
