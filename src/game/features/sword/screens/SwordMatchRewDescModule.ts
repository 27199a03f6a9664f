/*
 * Lists the rewards for the final places of one group. Each update looks up the group's rows,
 * stores them and sets the length of the list, whose renderer then draws each row from the stored
 * array. A row covers either one place or a range of places.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type SwordMatcRewDescItemGui, SwordMatchRewDescUIGui } from '#src/gen/gui/Sword';
import { SwordCfg } from '../SwordCfg';
import { mswordConst } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

/** So many places have a medal; the controller's next page is that of a range. */
const MEDALS = 3;

/** What each final place of a group earns. */
@fClass('SwordMatchRewDescModule')
export class SwordMatchRewDescModule extends CompPanelUIBase<
  SwordMatchRewDescUIGui,
  OpenData<'SwordMatchRewDescModule'>
> {
  override guiCls = SwordMatchRewDescUIGui;
  override binderCls = SwordMatchRewDescBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SwordMatchRewDescBinder')
class SwordMatchRewDescBinder extends FViewBinder<SwordMatchRewDescModule> {
  private rows: readonly Row<'swordfight_rankreward'>[] = [];

  override initViews(): void {
    const { m_list } = this.guiComp;
    // The renderer reads `rows` at the time of drawing, so `update` has to replace the array
    // before it sets the count.
    m_list.itemRenderer = (i, item) => drawPlaces(this.rows[i]!, item);
    m_list.setVirtual();
  }

  override update({ groupID }: OpenData<'SwordMatchRewDescModule'>): void {
    const { m_list } = this.guiComp;
    // Without a group, or with 0, the first group is shown; a group without rows gives an empty
    // list.
    this.rows = SwordCfg.getSwordRankRewardCfg(groupID || mswordConst.FIRST_GROUP) ?? [];
    m_list.reset();
    m_list.numItems = this.rows.length;
  }
}

/**
 * A row from 2 to 2 gets page 1 and no text, one from 4 to 4 gets page 3 and "4", and one from 11
 * to 20 gets page 3 and "11-20".
 */
function drawPlaces(row: Row<'swordfight_rankreward'>, item: SwordMatcRewDescItemGui): void {
  const { RankStart, RankEnd, RewardItem } = row;
  const hasMedal = RankStart === RankEnd && RankStart <= MEDALS;
  const range = RankStart === RankEnd ? String(RankStart) : `${RankStart}-${RankEnd}`;
  item.m_rank.selectedIndex = hasMedal ? RankStart - 1 : MEDALS;
  // A row whose start lies beyond its end has no range to print and gets the fixed text.
  item.m_num.text = hasMedal ? '' : RankStart > RankEnd ? '>500' : range;
  listSmallItems(item.m_list, toItemNums(RewardItem));
}
