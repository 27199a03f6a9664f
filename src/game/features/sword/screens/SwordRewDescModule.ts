/*
 * Lists every tournament group with its emblem and rewards. The groups are read from the
 * configuration once, when the binder is created, and the renderer draws each row by its index in
 * that array. Showing the panel merely sets the number of rows.
 */
import { fClass, FViewBinder } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { SwordRewDescUIGui } from '#src/gen/gui/Sword';
import { SwordCfg } from '../SwordCfg';
import { mswordConst } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { mswordUIUtil } from './SwordUIUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

/** The rewards of all groups, the highest first. */
@fClass('SwordRewDescModule')
export class SwordRewDescModule extends CompPanelUIBase<SwordRewDescUIGui> {
  override guiCls = SwordRewDescUIGui;
  override binderCls = SwordRewDescBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SwordRewDescBinder')
class SwordRewDescBinder extends FViewBinder<SwordRewDescModule> {
  /**
   * Copied before it is turned round, because `reverse` works in place and would change the order
   * of the configuration's own array.
   */
  private readonly groups = [...SwordCfg.getSwordFightGroupCfg()].reverse();

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => {
      // `ItemID1` is a single item drawn as an icon, while `ItemID2` holds items with their
      // numbers and fills a list.
      const { GroupID, ItemID1, ItemID2 } = this.groups[i]!;
      mswordUIUtil.setSwordGroupIcon(row.m_GroupIcon, GroupID, false);
      mitemUtil.setItemIcon(ItemID1, row.m_icon);
      listSmallItems(row.m_list, toItemNums(ItemID2));
    };
    m_list.setVirtual();
  }

  override beforeShow(): void {
    // The groups don't change while the binder lives, so the count is all that has to be set.
    this.guiComp.m_list.numItems = this.groups.length;
  }
}
