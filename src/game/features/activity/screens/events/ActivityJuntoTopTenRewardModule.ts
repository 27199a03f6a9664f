/*
 * Lists the prizes of a config table, one row for each entry in table order. The table is read
 * once in initViews and drawPrize fills each row from its entry, so the binder keeps no fields and
 * listens to no events.
 */
import { fClass, FViewBinder } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { ActivityJuntoTopTenRewardUIGui, type JuntoRankRewardsItemGui } from '#src/gen/gui/Activity';
import { ActivityCfg } from '../../ActivityCfg';
import { mactivityConst } from '../../ActivityConst';
import { ActivityLogic } from '../../ActivityLogic';

const MEDALS = 3;

/** What the members of the ten best guilds get, by rank and post. */
@fClass('ActivityJuntoTopTenRewardModule')
export class ActivityJuntoTopTenRewardModule extends CompPanelUIBase<ActivityJuntoTopTenRewardUIGui> {
  override guiCls = ActivityJuntoTopTenRewardUIGui;
  override binderCls = ActivityJuntoTopTenRewardBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('ActivityJuntoTopTenRewardBinder')
class ActivityJuntoTopTenRewardBinder extends FViewBinder<ActivityJuntoTopTenRewardModule> {
  override initViews(): void {
    const { m_list } = this.guiComp;
    // A missing table gives an empty list.
    const prizes = ActivityCfg.getActivityJuntoTopTenCfg() ?? [];
    m_list.itemRenderer = (i, row) => drawPrize(i, prizes[i]!, row);
    m_list.setVirtual();
    m_list.numItems = prizes.length;
  }
}

function drawPrize(position: number, prize: Row<'activity_cluborder'>, row: JuntoRankRewardsItemGui): void {
  // The medal goes by position and not by OrderRank, so the table has to start with the best rank.
  // Positions 0 to 2 get an icon; position 3 is the first with the number alone.
  row.m_showRankIcon.selectedPage = yesNo(position < MEDALS);
  if (position < MEDALS) row.m_rank.selectedIndex = position;
  row.m_lblRank.text = String(prize.OrderRank);
  const pairs = [prize.RwardId1, prize.RwardId2, prize.RwardId3];
  [row.m_reward0, row.m_reward1, row.m_reward2].forEach((cell, i) => {
    // An entry without a second or third prize yields an empty pair, which hides that cell.
    const [itemId, num] = pairs[i] ?? [];
    cell.visible = !!itemId;
    if (itemId) mitemUtil.setItemInfo(cell, itemId, num);
  });
}
