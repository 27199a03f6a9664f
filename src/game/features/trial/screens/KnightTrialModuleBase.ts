/*
 * Gives the trials' full screens their common settings, namely the logic, the texts and the back
 * button, so that a subclass adds its own gui, binder and events.
 */
import { fClass } from '#src/framework';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import type { UiComponent } from '#src/uikit';
import { KnightTrialLogic } from '../KnightTrialLogic';

/** Base of the trials' full screens. */
@fClass('KnightTrialModuleBase')
export class KnightTrialModuleBase<Gui extends UiComponent, Data extends object = object> extends CompFullUIBase<
  Gui,
  Data
> {
  override depLogic = KnightTrialLogic;
  override langKey = 'KNIGHT_TRIAL' as const;
  override defData: FullScreenOptions = { showBack: true };
}
