/*
 * Lists the configured tiers in reverse order with their score, win reward, daily rewards and
 * season reward. An update looks up the player's battle info, fills the virtual list and scrolls
 * to the player's own tier. Rows are drawn on demand from the tier table and that battle info, so
 * both must be in place before the list gets its length.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { MailCfg } from '#src/game/features/mail/MailCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { CompRankRewardsGui, type CompRewardItemGui, type RewardCellGui } from '#src/gen/gui/Arena';
import type { ArenaBattleSC } from '#src/gen/messages';
import type { UiList } from '#src/uikit';
import { ArenaCfg } from '../ArenaCfg';
import { marenaConst } from '../ArenaConst';
import { ArenaLogic } from '../ArenaLogic';

/** So many of the highest tiers carry the leaderboard's sign. */
const TOP_TIERS = 2;

/** What each tier needs and pays, the highest first. */
@fClass('CombatRankRewardsModule')
export class CombatRankRewardsModule extends CompPanelUIBase<CompRankRewardsGui, OpenData<'CombatRankRewardsModule'>> {
  override guiCls = CompRankRewardsGui;
  override binderCls = CombatRankRewardsBinder;
  override langKey = marenaConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('CombatRankRewardsBinder')
class CombatRankRewardsBinder extends FViewBinder<CombatRankRewardsModule> {
  /**
   * Spreading makes a new array, so reversing it leaves the configuration alone. Highest first
   * holds as long as the configuration runs from low to high, and the sign for the top tiers rests
   * on that too.
   */
  private readonly _allRanks = [...ArenaCfg.getAllRankCfgs().values()].reverse();
  private _myRankInfo: ArenaBattleSC | undefined;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this._updateItem(row, this._allRanks[i]!, i);
    m_list.setVirtual();
  }

  override update({ rankType = marenaConst.RankType.Combat }: OpenData<'CombatRankRewardsModule'>): void {
    const { m_list } = this.guiComp;
    // Read by the renderer to mark the player's row, hence set before numItems.
    this._myRankInfo = ArenaLogic.instance.getBattleInfo(rankType);
    m_list.reset();
    m_list.numItems = this._allRanks.length;
    // With tiers 10 down to 1 and the player in 8, this scrolls to index 2. Without battle info
    // findIndex gives -1, which is raised to 0, the top of the list.
    m_list.scrollToView(
      Math.max(
        0,
        this._allRanks.findIndex(({ RankID }) => RankID === this._myRankInfo?.rankId),
      ),
    );
  }

  private _updateItem(row: CompRewardItemGui, tier: Row<'arena_rank'>, index: number): void {
    // A tier whose mail is not configured yields an empty list, not an error.
    const itemsOf = (mailId: number) => MailCfg.getMailCfg(mailId)?.Item ?? [];
    const [win] = tier.WinScore;
    // The first daily item has a cell of its own and the rest go to m_dailyMore: three items split
    // into one and two.
    const [daily, ...more] = itemsOf(tier.DayMialID);
    row.m_isMyState.selectedIndex = Number(tier.RankID === this._myRankInfo?.rankId);
    row.m_lblRank.title = String(tier.RankID);
    // Goes by position, not by tier number: indexes 0 and 1 count as top.
    this._renderScoreItem(row, tier, index < TOP_TIERS);
    if (win) mitemUtil.setItemInfo(row.m_winReward, win[0]!, win[1]);
    if (daily) mitemUtil.setItemInfo(row.m_dailyReward, daily[0]!, daily[1]);
    fillRewards(row.m_dailyMore, more);
    fillRewards(row.m_seasonReward, itemsOf(tier.SeasonMialID));
  }

  private _renderScoreItem({ m_lblScore }: CompRewardItemGui, tier: Row<'arena_rank'>, isTop: boolean): void {
    // The logic's value comes before the configured one. Because of ??, a score of 0 from the
    // logic is kept.
    const score = ArenaLogic.instance.rankCfg.get(tier.RankID)?.[1] ?? tier.RankScore;
    const icon = isTop ? 'T_icon_paihangb' : String(marenaConst.HonorScoreID);
    m_lblScore.icon = `ui://${PkgBundleName.Icon}/${icon}`;
    m_lblScore.title = `${isTop ? '  ' : ' '}${score}`;
  }
}

function fillRewards(list: UiList<RewardCellGui>, items: readonly (readonly [number, number])[]): void {
  // The renderer holds on to this call's items, so it is replaced each time and before the length
  // is set. A reused row with no items gets length 0 and shows nothing left over.
  list.itemRenderer = (i, { m_smalItem }) => mitemUtil.setItemInfo(m_smalItem, ...items[i]!);
  list.numItems = items.length;
}
