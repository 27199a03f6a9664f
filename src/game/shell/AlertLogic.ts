import { fClass, fSingle, FSingleBase, GameLayer, mmodule, type ModuleShowData } from '../../framework';
import { ModuleName } from '../config/ModuleName';

/** A question to the player. */
export interface AlertData extends ModuleShowData {
  /** May hold markup. */
  msg: string;
  title?: string;
  yes?: string;
  no?: string;
  /** left where absent */
  txtAlign?: 'left' | 'center' | 'right';
  /** Nothing to choose: only the yes button. */
  justOne?: boolean;
  /** What the message's links do, by their names. */
  richClick?: Readonly<Record<string, () => void>>;
  /** Once the dialog has closed by that button. */
  yesFunc?: () => void;
  noFunc?: () => void;
}

@fSingle
@fClass('AlertLogic')
export class AlertLogic extends FSingleBase {
  static override get instance(): AlertLogic {
    return this.single();
  }

  alert(data: AlertData, layer: GameLayer | null = null): void {
    mmodule.showGuiModule(ModuleName.AlertModule, data, layer ?? GameLayer.Popup);
  }
}

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    AlertModule: AlertData;
  }
}
