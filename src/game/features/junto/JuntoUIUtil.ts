import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { UiLoader } from '#src/uikit';
import { JuntoCfg } from './JuntoCfg';

export const mjuntoUIUtil = {
  setJuntoLogo(badgeId: number, target: UiLoader): void {
    const row = JuntoCfg.getJuntoIconCfgById(badgeId);
    if (row) showIcon(row.Resource, target);
  },

  showGangDetailByGangId: (lookJuntoId: number): void =>
    mmodule.showGuiModule(ModuleName.JuntoDetailModule, { lookJuntoId }),
};

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    JuntoDetailModule: { lookJuntoId: number };
  }
}
