/*
 * Lists the possible rewards of a hand-in with their chances, from the table rows of the reward id
 * that the opener passes. An update swaps the rows and then sets the list's length, upon which the
 * renderer draws them by index.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type CrossServerHelpItemGui, CrossServerHelpUIGui } from '#src/gen/gui/CrossServer';
import { CrossServerCfg } from '../CrossServerCfg';

/** What a hand-in can yield, and how likely each is. */
@fClass('CrossServerHelpModule')
export class CrossServerHelpModule extends CompPanelUIBase<CrossServerHelpUIGui, OpenData<'CrossServerHelpModule'>> {
  override guiCls = CrossServerHelpUIGui;
  override binderCls = CrossServerHelpBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CrossServerHelpBinder')
class CrossServerHelpBinder extends FViewBinder<CrossServerHelpModule> {
  private rows: readonly Row<'handin_show'>[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, row) => this.drawChance(row, this.rows[i]!);
    m_mlist.setVirtual();
  }

  override update({ rewardId }: OpenData<'CrossServerHelpModule'>): void {
    // An id without rows gives an empty list, not an error.
    this.rows = CrossServerCfg.getHandInShowCfg(rewardId) ?? [];
    this.guiComp.m_mlist.reset();
    this.guiComp.m_mlist.numItems = this.rows.length;
  }

  private drawChance(row: CrossServerHelpItemGui, { Reward, probability }: Row<'handin_show'>): void {
    const [itemId, count] = Reward as [number, number];
    // Counts up to 999 are shown as they are; 1000 and more become "999+".
    mitemUtil.setItemInfo(row.m_CompBtn, itemId, count > 999 ? '999+' : count, false, count === 1);
    row.m_nameLabel.text = ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
    // The table holds hundredths of a percent: 1250 is shown as 12.50% and 5 as 0.05%.
    row.m_numLabel.text = `${(probability / 100).toFixed(2)}%`;
  }
}
