import { fClass } from '#src/framework';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { UiComponent } from '#src/uikit';

/** Base of the full screens that show a layout of the hero package, such as its line-up editor. */
@fClass('KnightModuleBase')
export class KnightModuleBase<Gui extends UiComponent, Data extends object = object> extends CompFullUIBase<Gui, Data> {
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
}
