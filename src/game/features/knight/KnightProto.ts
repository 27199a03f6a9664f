import type { FirstRoleRewardSC, RoleDetailInfoSC, SendLinkEldersSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { KnightDetailLogic } from './KnightDetailLogic';

export const mknightProto = {
  /** Skills and equipment, of one hero or of several. */
  kinghtDetailReq: (roleUIds: string | string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_DETIAL_INFO, { roleUIdList: [roleUIds].flat() }),

  kinghtDetailRes({ roleInfoList }: RoleDetailInfoSC): void {
    for (const hero of roleInfoList) KnightDetailLogic.instance.onGetKnightDetail(hero);
  },
  firstRoleRewardRes: (message: FirstRoleRewardSC): void => KnightDetailLogic.instance.setKnightHBRewGeted(message),
  onKnightPowerPassRoleListRes: ({ roleUIdList }: SendLinkEldersSC): void =>
    KnightDetailLogic.instance.setKnightPowerPassList(roleUIdList),
};

mprotoUtil.bind(mknightProto, {
  [PacketID.WS_MSG_KNIGHT_DETIAL_INFO]: mknightProto.kinghtDetailRes,
  [PacketID.WS_MSG_FIRS_BIOGRAPHY_REWARD]: mknightProto.firstRoleRewardRes,
  [PacketID.WS_MSG_POWER_PASS_ROLE_LIST]: mknightProto.onKnightPowerPassRoleListRes,
});
