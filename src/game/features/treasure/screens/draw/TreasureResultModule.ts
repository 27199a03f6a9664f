/*
 * Shows the finds of a draw in three centred rows and offers to draw again at the cost shown. The
 * length of the list alone decides between the layout for one and the layout for ten. The opening
 * data passes through update, which sets the pages, the cost and the rows, while the two buttons
 * hand a new draw to TreasureDrawLogic and close the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { ItemNum } from '#src/game/config/ItemNum';
import { SoundId } from '#src/game/config/SoundConst';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { showItemLight } from '#src/game/widgets/items/itemLight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { type CompEffBtnItemGui, TreasureDrawResultUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureDrawLogic } from '../../TreasureDrawLogic';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { drawCost } from '../drawing';
import { TreasurePanelBase } from '../TreasurePanelBase';

/** What a draw has brought, and the offer to draw again. */
@fClass('TreasureResultModule')
export class TreasureResultModule extends TreasurePanelBase<TreasureDrawResultUIGui, OpenData<'TreasureResultModule'>> {
  override guiCls = TreasureDrawResultUIGui;
  override binderCls = TreasureResultBinder;
  override isMoment = true;
  override soundId = SoundId.OPEN_REWARD;
}

@fClass('TreasureResultBinder')
class TreasureResultBinder extends FViewBinder<TreasureResultModule> {
  override addEvents(): void {
    // Makes the click handler for a given count; the draw is asked for before the panel hides.
    const again = (count: number) => () => {
      TreasureDrawLogic.instance.drawAgain(count);
      this.module.hide();
    };
    this.guiComp.m_btnDrawOne.onClick(again(1));
    this.guiComp.m_btnDrawTen.onClick(again(10));
  }

  override update({ drawType, list, isScoreDraw }: OpenData<'TreasureResultModule'>): void {
    const view = this.guiComp;
    // Any length other than 1 is treated as a draw of ten, for the price as well as for the
    // layout.
    const isOne = list.length === 1;
    const cost = TreasureEquipLogic.instance.getDrawIngotCost(drawType, isOne ? 1 : 10);
    view.m_drawType.selectedPage = isOne ? 'one' : 'ten';
    view.m_craft.selectedIndex = drawType - 1;
    view.m_groupOne.visible = !isScoreDraw;
    if (isOne) drawCost(view.m_imgCostOne, view.m_lblCostOne, cost, 'ink');
    else drawCost(view.m_imgCostTen, view.m_lblCostTen, cost, 'ink');
    // A single find sits alone in the middle row, and ten are split 3, 4, 3. Empty rows are still
    // passed on below, so that their count is set to 0.
    const rows = isOne ? [[], list, []] : [list.slice(0, 3), list.slice(3, 7), list.slice(7, 10)];
    [view.m_list0, view.m_list1, view.m_list2].forEach(({ m_list }, i) => {
      // The renderer reads the rows of this very call, so it has to be replaced at each update,
      // before the list is given its count.
      m_list.itemRenderer = (j, entry) => drawFind(entry, rows[i]![j]!);
      fillCentred(m_list, rows[i]!.length);
    });
    view.m_imgTitle.visible = false;
    playHeading(view.m_aniNode, view.m_imgTitle);
  }
}

/**
 * An item without a config counts as quality 0 and gets no glow.
 */
function drawFind({ m_item }: CompEffBtnItemGui, { itemId, num }: ItemNum): void {
  mitemUtil.setItemNameInfo(m_item, itemId, num);
  m_item.m_transScale.play();
  // Here every quality from yellow up has the yellow glow, not only those that have one everywhere.
  if ((ItemCfg.getItemCfgById(itemId)?.ItemQuality ?? 0) >= mcommonConst.QUALITY.YELLOW)
    showItemLight(m_item.m_btnItem.m_bg, mcommonConst.QUALITY.YELLOW);
}
