import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';

export const muserInfoUIUtil = {
  showUserInfoPreview: (
    playerId: string,
    serverId: number,
    formationId: number = mcommonConst.FORMATION_FID.TRAVEL,
  ): void => mmodule.showGuiModule(ModuleName.UserInfoModule, { playerId, serverId, formationId }),
};
