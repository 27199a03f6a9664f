/*
 * Shows the wish rules as a list with one row for each line of the config text. The binder's
 * update splits the text into `lines` and then sets the row count, and the renderer reads from
 * that array.
 */
import { fClass, FViewBinder } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { RecruitWishHelperUIGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../../RecruitCfg';
import { RecruitLogic } from '../../RecruitLogic';

/** The rules of the wish list, in the words of the player's camp. */
@fClass('RecruitWishHelpModule')
export class RecruitWishHelpModule extends CompPanelUIBase<RecruitWishHelperUIGui> {
  override guiCls = RecruitWishHelperUIGui;
  override binderCls = RecruitWishHelpBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RecruitWishHelpBinder')
class RecruitWishHelpBinder extends FViewBinder<RecruitWishHelpModule> {
  private lines: string[] = [];

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => {
      row.m_content.text = this.lines[i]!;
      // Read after the text is set, so a wrapped line gets a taller row.
      row.height = row.m_content.height;
    };
    m_list.setVirtual();
  }

  override update(): void {
    const text = RecruitCfg.getWishCfg(RecruitLogic.instance.getWishRoleDefaultCamp())?.CampText;
    // A missing text gives an empty list, not one blank row.
    this.lines = text ? text.split(/\r?\n/) : [];
    this.guiComp.m_list.numItems = this.lines.length;
  }
}
