/*
 * Lists the rewards for the places on a leaderboard, from the reward table that the opener names.
 * An update loads the rows and then sets the list's length; every drawn place fills a small list
 * of its own with items.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type CrossServerRankRewardsItemGui, CrossServerRewardUIGui } from '#src/gen/gui/CrossServer';
import { CrossServerCfg } from '../CrossServerCfg';
import { mCrossServerConst } from '../CrossServerConst';

/**
 * How many places at the top get an icon in addition to the number.
 */
const MEDALS = 3;

/** What the places on a stage's leaderboard earn. */
@fClass('CrossServerRewardModule')
export class CrossServerRewardModule extends CompPanelUIBase<
  CrossServerRewardUIGui,
  OpenData<'CrossServerRewardModule'>
> {
  override guiCls = CrossServerRewardUIGui;
  override binderCls = CrossServerRewardBinder;
  override langKey = mCrossServerConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CrossServerRewardBinder')
class CrossServerRewardBinder extends FViewBinder<CrossServerRewardModule> {
  private rows: readonly Row<'crossrank1'>[] = [];

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawPlace(row, i);
    m_list.setVirtual();
  }

  override update({ reward }: OpenData<'CrossServerRewardModule'>): void {
    // Loaded before the length is set, because the renderer looks its row up by index.
    this.rows = CrossServerCfg.getCrossServerRankRewardCfgByName(reward);
    this.guiComp.m_list.reset();
    this.guiComp.m_list.numItems = this.rows.length;
  }

  private drawPlace(row: CrossServerRankRewardsItemGui, index: number): void {
    const { OrderRank, RwardId } = this.rows[index]!;
    // Decided by position in the list and not by `OrderRank`, so the table has to be in order of
    // place.
    row.m_showRankIcon.selectedPage = yesNo(index < MEDALS);
    // Indexes 0 to 2 pick the icon; from 3 on the selector is left alone, as the icon is switched
    // off.
    if (index < MEDALS) row.m_rank.selectedIndex = index;
    row.m_lblRank.text = String(OrderRank);
    // Set at each draw, since the virtual list reuses rows and an old renderer would show another
    // place's items. Each entry is a pair of item id and count.
    row.m_rewardList.itemRenderer = (i, cell) =>
      mitemUtil.setItemInfo(cell.m_smalItem, RwardId[i]![0]!, RwardId[i]![1]);
    row.m_rewardList.numItems = RwardId.length;
  }
}
