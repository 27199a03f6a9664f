import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { UiObject } from '#src/uikit';
import { mactivityProto } from './ActivityProto';

export const mactivityUtil = {
  /** Where a player who needs ingots is sent. */
  gotoActSpecialMallModule: (): void => mmodule.showGuiModule(ModuleName.ActivitySpecialMallModule),

  /** A tap claims the free daily box and hides the button at once. */
  setActivityBusinessGiftItem(button: UiObject, activityId: number, boxId: number): void {
    button.setClick(() => {
      mactivityProto.onGetActBusinessGiftReq(activityId, boxId);
      button.visible = false;
    });
  },
};
