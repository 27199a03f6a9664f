import { mmodule, type ModuleShowData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mtowerConst } from './TowerConst';
import { TowerLogic } from './TowerLogic';

export const mtowerUIUtil = {
  /** The choice of towers or, where there is none yet, the only one. */
  openTower(data: ModuleShowData = {}): void {
    if (TowerLogic.instance.hasSubOpen()) mmodule.showGuiModule(ModuleName.TowerMainModule, data);
    else mmodule.showGuiModule(ModuleName.TowerUIModule, { ...data, towerId: mtowerConst.TOWER_ID.MAIN });
  },

  /** One that is not open yet gives way to the main tower. */
  openTowerByTowerId(towerId: number): void {
    mmodule.showGuiModule(ModuleName.TowerUIModule, {
      towerId: TowerLogic.instance.isTowerOpen(towerId) ? towerId : mtowerConst.TOWER_ID.MAIN,
    });
  },
};
