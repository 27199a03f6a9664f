/*
 * Lists the levels of the guild's store, each row with a title and a nested list of goods. The
 * renderers are set once in `initViews`; each opening then resets the outer list and sets its
 * length, and the rows read the configuration by index.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { GangStoreHelpUIGui } from '#src/gen/gui/Store';
import { JuntoCfg } from '../../JuntoCfg';

const levels = () => JuntoCfg.getStoreJuntoCfg() ?? [];

/** The goods that each level of the guild's store adds. */
@fClass('GangStoreHelpModule')
export class GangStoreHelpModule extends CompPanelUIBase<GangStoreHelpUIGui, OpenData<'GangStoreHelpModule'>> {
  override guiCls = GangStoreHelpUIGui;
  override binderCls = GangStoreHelpBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('GangStoreHelpBinder')
class GangStoreHelpBinder extends FViewBinder<GangStoreHelpModule> {
  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => {
      // The index is in range because `beforeShow` takes `numItems` from the same table.
      const { Level, Commodity } = levels()[i]!;
      row.title = mstring.replaceString(mlang.text('STORE').STORE_JUNTO_ITEM_TITLE, Level);
      row.m_ItemList.itemRenderer = (k, cell) => mitemUtil.setItemInfo(cell, Commodity[k]!, 0, false, true);
      // Set after the inner renderer, which closes over this row's `Commodity`; a reused row must
      // get both anew.
      row.m_ItemList.numItems = Commodity.length;
    };
    m_list.setVirtual();
  }

  override beforeShow(): void {
    this.guiComp.m_list.reset();
    this.guiComp.m_list.numItems = levels().length;
  }
}
