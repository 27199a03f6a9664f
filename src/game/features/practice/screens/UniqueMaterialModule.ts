/*
 * Lets the player pick either a main material from the bag or a hero for a series and layer,
 * depending on the `type` in the opening data. `update` fills one of two arrays and empties the
 * other, and the cell renderers and the click handler look their entries up there by index. A
 * click hands the chosen entry to the opener's `callback`, moves the guide on and then hides the
 * panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { UniqueMaterialUIGui } from '#src/gen/gui/Unique';
import type { UiList, UiObject } from '#src/uikit';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { KnightFetterLogic } from '#src/game/features/knight/KnightFetterLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muniqueConst, type UniqueKnight } from '../UniqueConst';
import { UniqueLogic } from '../UniqueLogic';
import { muniqueUIUtil } from '../UniqueUIUtil';

const { MATERIAL } = muniqueConst.UNIQUE_TYPE;

/** Chooses the main material, or a hero who fits it. */
@fClass('UniqueMaterialModule')
export class UniqueMaterialModule extends CompPanelUIBase<UniqueMaterialUIGui, OpenData<'UniqueMaterialModule'>> {
  override guiCls = UniqueMaterialUIGui;
  override binderCls = UniqueMaterialBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('UniqueMaterialBinder')
class UniqueMaterialBinder extends FViewBinder<UniqueMaterialModule> {
  private stacks: BagStack[] = [];
  private knights: UniqueKnight[] = [];

  override initViews(): void {
    const { m_materiallist, m_knightlist } = this.guiComp;
    // The array is read when a cell is drawn, so `update` can replace it without setting the
    // renderer again.
    m_materiallist.itemRenderer = (i, cell) => {
      const { itemId, num } = this.stacks[i]!;
      muniqueUIUtil.updateMaterialCell(cell, itemId, num, i, itemId === this.moduleData.itemId);
    };
    m_knightlist.itemRenderer = (i, cell) => {
      const knight = this.knights[i]!;
      cell.m_uiType.selectedPage = knight.hero.roleUId === this.moduleData.itemId ? 'haveBg' : 'notBg';
      muniqueUIUtil.updateKnightView(cell, knight);
    };
    m_materiallist.setVirtual();
    m_knightlist.setVirtual();
  }

  override addEvents(): void {
    const { m_materiallist, m_knightlist } = this.guiComp;
    // Redraws the hero cells only; the array behind them is not fetched or sorted again.
    this.listen(KnightFetterLogic.instance, mknightEvent.FETTER_EVENT.GET_FETTER_LIST, () => m_knightlist.refresh());
    m_materiallist.onClickItem(i => this.choose(m_materiallist, i));
    m_knightlist.onClickItem(i => this.choose(m_knightlist, i));
  }

  override update(data: OpenData<'UniqueMaterialModule'>): void {
    const { m_titleLabel, m_notDataTip, m_UIStatus, m_materiallist, m_knightlist } = this.guiComp;
    const isMaterial = data.type === MATERIAL;
    // Copied first, because `sort` works in place and would otherwise reorder the array the bag
    // returned. The highest quality comes first.
    this.stacks = isMaterial
      ? [...BagLogic.instance.goodListBack(ITEM_TYPE.MATERIAL)].sort((a, b) => b.ItemQuality - a.ItemQuality)
      : [];
    // Heroes run from the lowest quality up, the reverse of the materials: qualities 5, 3, 4 are
    // listed as 3, 4, 5.
    this.knights = isMaterial
      ? []
      : UniqueLogic.instance.getKnightData(data.seriesID, data.layer).sort((a, b) => a.hero.quality - b.hero.quality);
    m_titleLabel.text = isMaterial ? '请选择主材' : '请选择侠客';
    m_notDataTip.m_rich.text = isMaterial ? '暂无主材' : '暂无匹配侠客';
    // At least one array is empty by now, so the order of the tests cannot hide a filled list; if
    // both are empty, the page with the tip is shown.
    m_UIStatus.selectedPage = this.stacks.length ? 'showMaterial' : this.knights.length ? 'showKnight' : 'notData';
    m_materiallist.reset();
    m_knightlist.reset();
    m_materiallist.numItems = this.stacks.length;
    m_knightlist.numItems = this.knights.length;
  }

  /**
   * Serves both lists; `type` tells which array the index belongs to. A virtual list has cells
   * only for rows in or near view, so the item index is turned into a child index to reach the
   * clicked cell.
   */
  private choose<Cell extends UiObject>(list: UiList<Cell>, index: number): void {
    const data = this.moduleData;
    if (data.type === MATERIAL) data.callback(this.stacks[index]!.itemId);
    else data.callback(this.knights[index]!);
    GuideLogic.instance.touchNextGuide(list.getChildAt(list.itemIndexToChildIndex(index)));
    this.module.hide();
  }
}
