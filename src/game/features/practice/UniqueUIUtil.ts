import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

export const muniqueUIUtil = {
  showUniqueView(mapId: number, buildId: number, isUnlock: boolean): void {
    mmodule.showGuiModule(ModuleName.UniqueEntranceModule, { mapId, buildId, isUnlock });
  },
};
