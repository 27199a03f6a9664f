/*
 * Shows the items found in one maze as a list padded with empty cells. beforeShow stores the items
 * in the binder and then starts the fill, and the renderer set in initViews looks them up there by
 * index, so the field must be assigned before any cell is drawn.
 */
import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import { WorldMazeBagUIGui } from '#src/gen/gui/World';
import type { ItemListInfo } from '#src/gen/messages';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldMazeLogic } from '../WorldMazeLogic';

const MIN_CELLS = 100;
const SPARE_CELLS = 20;

/** What was found in the maze up to the moment of opening. */
@fClass('WorldMazeBagModule')
export class WorldMazeBagModule extends CompPanelUIBase<WorldMazeBagUIGui, OpenData<'WorldMazeBagModule'>> {
  override guiCls = WorldMazeBagUIGui;
  override binderCls = MazeBagBinder;
  override defData: PanelOptions = { emptyClose: true };
  override soundId = SoundId.OPEN_BAG;
}

@fClass('MazeBagBinder')
class MazeBagBinder extends FViewBinder<WorldMazeBagModule> {
  private items: readonly ItemListInfo[] = [];

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, cell) => {
      const item = this.items[i];
      // Past the end of items this is undefined: the cell takes its empty page and gets no item
      // info.
      cell.m_hasItemState.selectedPage = yesNo(item);
      cell.m_btnItem.alpha = 1;
      if (item) mitemUtil.setItemInfo(cell.m_btnItem, item.itemId, item.num, false, item.num <= 1);
    };
    m_list.setVirtual();
  }

  override beforeShow(): void {
    const { m_lblTit, m_list } = this.guiComp;
    const { length } = (this.items = WorldMazeLogic.instance.getBagItemsByMazeId(this.moduleData.mazeId) ?? []);
    m_lblTit.text = mlang.text('WORLD').MAZE.MAIN_BAG;
    // 30 or 99 items ask for 100 cells, 100 items for 120.
    mitemUtil.playItemListAlphaAni(this.module, m_list, length, length < MIN_CELLS ? MIN_CELLS : length + SPARE_CELLS);
  }
}
