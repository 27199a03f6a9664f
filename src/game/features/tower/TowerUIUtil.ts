import { mmodule, type ModuleShowData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mtowerConst } from './TowerConst';
import { TowerLogic } from './TowerLogic';

const { MAIN } = mtowerConst.TOWER_ID;

export const mtowerUIUtil = {
  /** The choice of towers or, while no sub-tower is open, the main tower. */
  openTower(data: ModuleShowData = {}): void {
    if (TowerLogic.instance.hasSubOpen()) mmodule.showGuiModule(ModuleName.TowerMainModule, data);
    else mmodule.showGuiModule(ModuleName.TowerUIModule, { ...data, towerId: MAIN });
  },

  /** For a closed sub-tower the main tower opens or, with `toast`, nothing. */
  openTowerByTowerId(
    towerId: number,
    toast = false,
    closeCallback?: ModuleShowData['closeCallback'],
    closeTarget?: ModuleShowData['closeTarget'],
  ): void {
    const isClosed = !TowerLogic.instance.canEnter(towerId);
    if (isClosed && toast) return mpopupUtil.toastNotOpen();
    mmodule.showGuiModule(ModuleName.TowerUIModule, { towerId: isClosed ? MAIN : towerId, closeCallback, closeTarget });
  },
};
