import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import type { LookPlayerRoleSC } from '#src/gen/messages';

export const muserInfoUIUtil = {
  showUserInfoPreview: (
    playerId: string,
    serverId: number,
    formationId: number = mcommonConst.FORMATION_FID.TRAVEL,
  ): void => mmodule.showGuiModule(ModuleName.UserInfoModule, { playerId, serverId, formationId }),

  /** Shows another player's hero over the screen that asked. The answer reaches every screen that can ask. */
  showHero({ moduleName }: { moduleName: string }, info: LookPlayerRoleSC): void {
    if (mmodule.isModuleTop(moduleName)) mmodule.showGuiModule(ModuleName.ShareKnightModule, { info });
  },
};
