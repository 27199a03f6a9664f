/*
 * Lists the explanation texts of the practice rooms in a pop-up that closes on a tap outside.
 */
import { fClass, FViewBinder } from '#src/framework';
import { UniqueHelperUIGui } from '#src/gen/gui/Unique';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { UniqueCfg } from '../UniqueCfg';
import { muniqueConst } from '../UniqueConst';

@fClass('UniqueHelperModule')
export class UniqueHelperModule extends CompPanelUIBase<UniqueHelperUIGui> {
  override guiCls = UniqueHelperUIGui;
  override binderCls = UniqueHelperBinder;
  override langKey = muniqueConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('UniqueHelperBinder')
class UniqueHelperBinder extends FViewBinder<UniqueHelperModule> {
  override update(): void {
    const { m_mlist } = this.guiComp;
    // Without a table the fallback leaves an empty list instead of an error.
    const rows = Object.values(UniqueCfg.getUniqueHelperCfg() ?? {});
    // The renderer closes over rows and has to be in place before numItems asks for cells.
    m_mlist.itemRenderer = (i, row) => void (row.m_titleLabel.text = rows[i]!.ExplainDes);
    m_mlist.numItems = rows.length;
  }
}
