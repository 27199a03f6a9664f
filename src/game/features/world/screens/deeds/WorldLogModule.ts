import { fClass, FViewBinder } from '#src/framework';
import { WorldLogUIGui } from '#src/gen/gui/WorldLog';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';

/** The frame of a log of activities. No screen opens it, and nothing fills its list. */
@fClass('WorldLogModule')
export class WorldLogModule extends CompFullUIBase<WorldLogUIGui> {
  override guiCls = WorldLogUIGui;
  override binderCls = WorldLogBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldLogBinder')
class WorldLogBinder extends FViewBinder<WorldLogModule> {}
