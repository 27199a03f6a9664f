import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { CompBtnItemWithSubGui } from '#src/gen/gui/Common';
import { TreasureEquipUpSelectUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { yesNo } from '../drawing';
import { TreasurePanelBase } from '../TreasurePanelBase';

/** Picks the generic fragments for one slot of the growth panel, and hands them over as it closes. */
@fClass('TreasureEquipUpSelectModule')
export class TreasureEquipUpSelectModule extends TreasurePanelBase<
  TreasureEquipUpSelectUIGui,
  OpenData<'TreasureEquipUpSelectModule'>
> {
  override guiCls = TreasureEquipUpSelectUIGui;
  override binderCls = TreasureEquipUpSelectBinder;
}

@fClass('TreasureEquipUpSelectBinder')
class TreasureEquipUpSelectBinder extends FViewBinder<TreasureEquipUpSelectModule> {
  private _aFragments: BagStack[] = [];
  /** Pieces by item id. */
  private readonly _aSelectItems = new Map<number, number>();

  private get picked(): number {
    return TreasureEquipLogic.instance.countMap(this._aSelectItems);
  }

  override initViews(): void {
    const { m_costList } = this.guiComp;
    m_costList.itemRenderer = (i, row) => this.drawRow(row, this._aFragments[i]!);
    m_costList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_allSelectBtn.onClick(() => {
      for (const stack of this._aFragments) this.change(stack, Infinity);
      this.module.hide();
    });
  }

  override update({ itemQuality }: OpenData<'TreasureEquipUpSelectModule'>): void {
    const { m_istips, m_emptyTip, m_eqName, m_costList } = this.guiComp;
    const { SELECT } = this.mLang;
    this._aSelectItems.clear();
    this._aFragments = TreasureEquipLogic.instance.getItemsByQuality(itemQuality);
    m_eqName.text = SELECT[`TITLE_${itemQuality}` as keyof typeof SELECT];
    m_istips.selectedPage = yesNo(!this._aFragments.length);
    m_emptyTip.m_rich.text = SELECT.EMPTY;
    m_costList.reset();
    m_costList.numItems = this._aFragments.length;
    this.drawCount();
  }

  override onHide(): void {
    const { callback, itemQuality, type, clickIndex } = this.moduleData;
    callback?.(itemQuality, this._aSelectItems, type, clickIndex);
  }

  private drawCount(): void {
    this.guiComp.m_title.text = mstring.replaceString(
      this.mLang.SELECT.TIP,
      `${this.picked}/${this.moduleData.itemNums}`,
    );
  }

  private drawRow({ m_item, m_reduce, m_btnReduce }: CompBtnItemWithSubGui, stack: BagStack): void {
    const count = this._aSelectItems.get(stack.itemId) ?? 0;
    m_item.closeItemPreview();
    mitemUtil.setItemInfo(m_item, stack.itemId, stack.num, false, false, stack.extData);
    m_item.m_lbl_title.text = `${count}/${mstring.numFormat(stack.num)}`;
    m_reduce.selectedPage = yesNo(count);
    m_item.clearClick();
    m_item.onClick(() => this.change(stack, 1));
    m_btnReduce.clearClick();
    m_btnReduce.onClick(() => this.change(stack, -1));
  }

  /** Never beyond the stack's count or the need. */
  private change(stack: BagStack, by: number): void {
    const step = Math.min(by, this.moduleData.itemNums - this.picked);
    const count = Math.min(stack.num, (this._aSelectItems.get(stack.itemId) ?? 0) + step);
    if (count > 0) this._aSelectItems.set(stack.itemId, count);
    else this._aSelectItems.delete(stack.itemId);
    this.drawCount();
    this.guiComp.m_costList.refresh(this._aFragments.indexOf(stack));
  }
}
