/*
 * Lists the places where an item can be had and lets the player go to those that are open.
 * `update` turns the source ids of `moduleData` into config rows, and the list draws each of them
 * with either a go button or the reason why it is closed. The count in the head starts from the
 * number the opener passed and later follows the bag.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type BagItemSourceItemGui, BagItemSourceUIGui } from '#src/gen/gui/Bag';
import { BagLogic } from '../BagLogic';
import { followGoods } from '../followGoods';
import { ItemCfg } from '../ItemCfg';
import { goToSource, whyClosed } from '../itemSources';
import { drawHead, fitSheetToList } from './itemSheet';

type Source = Row<'itemsource'>;

/**
 * Bounds handed to `fitSheetToList` for the height of the list.
 */
const LIST_HEIGHT = { LEAST: 96, MOST: 570 };

/** Where to get an item, with a way to each place that is open. */
@fClass('BagItemSourceModule')
export class BagItemSourceModule extends CompPanelUIBase<BagItemSourceUIGui, OpenData<'BagItemSourceModule'>> {
  override guiCls = BagItemSourceUIGui;
  override binderCls = BagItemSourceBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagItemSourceBinder')
class BagItemSourceBinder extends FViewBinder<BagItemSourceModule> {
  private sources: Source[] = [];

  override initViews(): void {
    // The renderer looks rows up in `sources`, so that array must be replaced before `numItems` is
    // set.
    this.guiComp.m_listSource.itemRenderer = (i, row) => this.drawSource(row, this.sources[i]!);
  }

  /** A purchase at the place that the panel led to changes the count below it. */
  override addEvents(): void {
    followGoods(this, () => this.drawCount(BagLogic.instance.getItemNumById(this.moduleData.itemId)));
  }

  private drawCount(num: number): void {
    drawHead(this.guiComp, ItemCfg.getItemCfgById(this.moduleData.itemId)!, mstring.numFormat(num));
  }

  override update(): void {
    const { m_centerNode, m_listSource, m_lblEmpty } = this.guiComp;
    const { num, source } = this.moduleData;
    this.drawCount(num);
    // An id without a config row drops out: three ids of which one is unknown give two rows. If
    // none is left, the empty label shows.
    this.sources = source.flatMap(id => ItemCfg.getItemSource(id) ?? []);
    m_listSource.reset();
    m_listSource.numItems = this.sources.length;
    m_lblEmpty.visible = !this.sources.length;
    fitSheetToList(m_centerNode, m_listSource, LIST_HEIGHT.MOST, LIST_HEIGHT.LEAST);
  }

  /** What was done at one place may have opened another. */
  override onBeVisible(): void {
    this.guiComp.m_listSource.refresh();
  }

  private drawSource(row: BagItemSourceItemGui, source: Source): void {
    // Only `null` means open; any text, even an empty one, hides the go button.
    const reason = whyClosed(source);
    row.m_txtSource.text = source.ButtonDes;
    row.m_txtCondition.text = reason ?? '';
    row.m_btnGo.visible = reason === null;
    // Set at each draw, because a row can be drawn again for another source.
    row.m_btnGo.setClick(() => goToSource(source));
  }
}
