/*
 * Gives windows with offers a common base, once as a full screen and once as a panel. Both start
 * with a back button and pass the events of their view on to the one `ActivityLogic`.
 */
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { UiComponent } from '#src/uikit';
import type { ActivityView } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';

/** A back button, and the currencies without the player's head. */
export const WITH_TOP_BAR = { showBack: true, showLobbyTop: true, notShowHead: true };

/** A full screen of offers. */
export class ActivityBaseModule<Gui extends UiComponent, Data extends object = object> extends CompFullUIBase<
  Gui,
  Data
> {
  /**
   * A subclass that declares its own `defData` replaces this object as a whole, so it has to name
   * `showBack` again or use `WITH_TOP_BAR`.
   */
  override defData: FullScreenOptions = { showBack: true };

  uploadEvt(view: ActivityView): void {
    ActivityLogic.instance.uploadEvent(view);
  }
}

/** A panel of offers. */
export class ActivityPanelBaseModule<Gui extends UiComponent, Data extends object = object> extends CompPanelUIBase<
  Gui,
  Data
> {
  override defData: PanelOptions = { showBack: true };

  uploadEvt(view: ActivityView): void {
    ActivityLogic.instance.uploadEvent(view);
  }
}
