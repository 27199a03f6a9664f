/*
 * Passes a draw's data straight on to the result screen: the binder hides its own panel in
 * beforeShow and opens the other with the same four fields.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { RecruitAniGui } from '#src/gen/gui/Recruit';
import type { DrawResult } from '../RecruitConst';

/** Forwards a draw reply to the result screen. It closes before it shows. */
@fClass('RecruitAniModule')
export class RecruitAniModule extends CompPanelUIBase<RecruitAniGui, DrawResult> {
  override guiCls = RecruitAniGui;
  /**
   * An instance field, so it is read when a module is built, after the class below has been
   * defined.
   */
  override binderCls = RecruitAniBinder;
}

@fClass('RecruitAniBinder')
class RecruitAniBinder extends FViewBinder<RecruitAniModule> {
  override beforeShow(): void {
    const { data, type, itemArray, isScore } = this.moduleData;
    this.module.hide();
    mmodule.showGuiModule(ModuleName.RecruitResultModule, { data, type, itemArray, isScore });
  }
}
