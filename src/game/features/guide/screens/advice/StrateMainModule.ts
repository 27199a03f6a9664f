/*
 * Shows one of three card lists, chosen by a row of tabs. One index ties everything together: it
 * picks the row of the tab table, the list at the same position and, through SurfaceName, the
 * config table whose size sets the number of cards. Choosing a tab stores the index first and then
 * redraws the tabs and the list, whose cards are drawn by the functions in strategyCards.
 */
import { fClass, FViewBinder } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { StrateMainUIGui } from '#src/gen/gui/Strate';
import { UiPackage } from '#src/uikit';
import { StrateCfg, type StrategyTable } from '../../StrateCfg';
import { drawLineup, drawQuestion, drawResource } from './strategyCards';

/** Advice in three tabs: line-ups, where resources come from, and questions. */
@fClass('StrateMainModule')
export class StrateMainModule extends CompPanelUIBase<StrateMainUIGui> {
  override guiCls = StrateMainUIGui;
  override binderCls = StrateMainBinder;
  override defData: PanelOptions = { emptyClose: true, showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('StrateMainBinder')
class StrateMainBinder extends FViewBinder<StrateMainModule> {
  /**
   * The rows must stand in the order of `lists`: each list's renderer reads its own fixed table,
   * while the card count comes from the row's SurfaceName.
   */
  private readonly TotalCfg = StrateCfg.getStrategyTotal() ?? [];
  /** The selected tab. */
  private strateTypeNum = 0;

  private get lists() {
    const { m_msList1, m_msList2, m_msList3 } = this.guiComp;
    return [m_msList1, m_msList2, m_msList3];
  }

  override initViews(): void {
    const { m_list, m_msList1, m_msList2, m_msList3 } = this.guiComp;
    m_list.itemRenderer = (i, tab) => {
      const isChosen = i === this.strateTypeNum;
      // Button holds two icons, the first for the chosen tab and the second for the others.
      const icon = this.TotalCfg[i]!.Button[isChosen ? 0 : 1]!;
      tab.m_chosen.selectedPage = yesNo(isChosen);
      tab.icon = UiPackage.get(PkgBundleName.Icon)?.item(icon)?.url ?? '';
    };
    m_list.setVirtual();
    // Rows are keyed from 1 and cards from 0, so card 0 shows row 1. The keys must have no gaps:
    // with rows 1, 2 and 4 the count is 3, and the last card would look for row 3.
    m_msList1.itemRenderer = (i, card) => drawLineup(card, StrateCfg.getStrategyCfg('strategy_lineup')![i + 1]!);
    m_msList2.itemRenderer = (i, card) => drawResource(card, StrateCfg.getStrategyCfg('strategy_resource')![i + 1]!);
    m_msList3.itemRenderer = (i, card) => drawQuestion(card, StrateCfg.getStrategyCfg('strategy_qa')![i + 1]!);
  }

  override addEvents(): void {
    this.guiComp.m_list.onClickItem(i => {
      AudioLogic.instance.playPageSound();
      this.updateText(i);
    });
  }

  /** Only an opening resets the screen; it stays as it is under the screens that it opens. */
  override update(): void {
    for (const list of this.lists) list.scrollPane.scrollTop();
    this.updateText(0);
  }

  /** Selects a tab, with all its cards folded. */
  private updateText(tab: number): void {
    this.strateTypeNum = tab;
    // The length stays the same, but setting it draws the tabs again, so the old and the new tab
    // change icons.
    this.guiComp.m_list.numItems = this.TotalCfg.length;
    this.lists.forEach((list, i) => (list.visible = i === tab));
    const rows = StrateCfg.getStrategyCfg(this.TotalCfg[tab]!.SurfaceName as StrategyTable);
    this.lists[tab]!.numItems = Object.keys(rows ?? {}).length;
  }
}
