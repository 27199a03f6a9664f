/*
 * Lists what a pool can give with the chance of each entry. On every update the binder fetches the
 * rows for the given pool and sets the length of a virtual list, whose renderer then draws single
 * rows on demand through drawChance.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type RecruitHelpItemGui, RecruitHelpUIGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../RecruitCfg';
import { type Chance, RecruitLogic } from '../RecruitLogic';

const MAX_SHOWN_COUNT = 999;

/** What a pool gives, and how likely. */
@fClass('RecruitHelpModule')
export class RecruitHelpModule extends CompPanelUIBase<RecruitHelpUIGui, OpenData<'RecruitHelpModule'>> {
  override guiCls = RecruitHelpUIGui;
  override binderCls = RecruitHelpBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('RecruitHelpBinder')
class RecruitHelpBinder extends FViewBinder<RecruitHelpModule> {
  private rows: readonly Chance[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    // Looks the row up at the time of drawing, so it follows whatever update has stored last.
    m_mlist.itemRenderer = (i, item) => drawChance(item, this.rows[i]!);
    m_mlist.setVirtual();
  }

  override update({ type }: OpenData<'RecruitHelpModule'>): void {
    const { m_mlist, m_tipLabel } = this.guiComp;
    // The rows must be in place before numItems is set, since the renderer indexes into them.
    this.rows = RecruitLogic.instance.getChances(type);
    m_tipLabel.text = RecruitCfg.getSummonBaseCfg(type)?.Draw_Explain ?? '';
    m_mlist.numItems = this.rows.length;
    // Another pool's list would otherwise open at the place where the last one was left.
    m_mlist.scrollPane.scrollTop();
  }
}

function drawChance(item: RecruitHelpItemGui, { itemId, num, probability }: Chance): void {
  const cell = item.m_CompBtn;
  mitemUtil.setItemInfo(cell, itemId, num, false, num === 1);
  cell.m_numBgState.selectedPage = num === 1 ? 'no' : 'yes';
  // 999 is still written out, 1000 becomes "999+".
  cell.m_lbl_title.text = num > MAX_SHOWN_COUNT ? `${MAX_SHOWN_COUNT}+` : String(num);
  item.m_nameLabel.text = ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
  // Parts of 10,000 become a percentage: 125 is shown as "1.25%".
  item.m_numLabel.text = `${(probability / 100).toFixed(2)}%`;
}
