import { fClass, fSingle, FSingleBase, GameLayer, mmodule, type ModuleShowData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

/** A question to the player. Where a text is empty or absent, the usual one shows. */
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
  /** What the message's links call, by the names they give. */
  richClick?: Record<string, (param: string) => void>;
  /** Shows an item and how many of it; the icon is a picture of the package "Icon". */
  isItmeBool?: boolean;
  itmeid?: string;
  itmeNum?: string | number;
  /** Offers not to ask again today; where absent, it does not. */
  isCheckDayTip?: boolean;
  checkCallBack?: (selected: boolean) => void;
  /** Once the dialog has closed by that button. */
  yesFunc?: () => void;
  noFunc?: () => void;
  /** Which button closed it. What is given here stands for leaving it by neither, as Escape does. */
  hideAct?: 'yes' | 'no' | null;
  /** The game cannot go on without an answer. */
  mustAnswer?: boolean;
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

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    AlertModule: AlertData;
    WorldBossActLimitTip: AlertData;
    JuntoDinnerActLimitTip: AlertData;
    AuctionActLimitTip: AlertData;
    PeakActLimitTip: AlertData;
    TravelHangUpRwTip: AlertData;
  }
}
