/*
 * Lets the player pick item stacks of one quality, up to the number that the opener asks for. Each
 * update() seeds the picker with the earlier picks and then shows what the logic returns for that
 * quality. There is no confirm step: whatever is picked when the panel hides goes to the opener's
 * callback, and the select-all button merely picks and hides in one go.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { StackPicker } from '#src/game/bases/StackPicker';
import { yesNo } from '#src/game/widgets/yesNo';
import { TreasureEquipUpSelectUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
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
  private picker!: StackPicker<number>;

  override initViews(): void {
    this.picker = new StackPicker(this.guiComp.m_costList, {
      keyOf: ({ itemId }) => itemId,
      // A function, so the limit follows the current moduleData instead of the one from when the
      // picker was made.
      limit: () => this.moduleData.itemNums,
      onChange: () => this.drawCount(),
    });
  }

  override addEvents(): void {
    this.guiComp.m_allSelectBtn.onClick(() => {
      // Must come before hide(), as onHide() hands over what is picked by then.
      this.picker.pickAll();
      this.module.hide();
    });
  }

  override update({ itemQuality, picked }: OpenData<'TreasureEquipUpSelectModule'>): void {
    const { m_istips, m_emptyTip, m_eqName } = this.guiComp;
    const { SELECT } = this.mLang;
    // Refills the picker's own map, so the opener's `picked` is not changed while the player
    // picks.
    this.picker.picked.clear();
    for (const [itemId, num] of picked ?? []) this.picker.picked.set(itemId, num);
    const fragments = TreasureEquipLogic.instance.getItemsByQuality(itemQuality);
    m_eqName.text = SELECT[`TITLE_${itemQuality}` as keyof typeof SELECT];
    m_istips.selectedPage = yesNo(!fragments.length);
    m_emptyTip.m_rich.text = SELECT.EMPTY;
    this.picker.show(fragments);
  }

  override onHide(): void {
    const { callback, itemQuality, type, clickIndex } = this.moduleData;
    // This is the picker's live map, which the next update() clears; a receiver that keeps the
    // picks has to copy them, as the growth panel does.
    callback?.(itemQuality, this.picker.picked, type, clickIndex);
  }

  private drawCount(): void {
    this.guiComp.m_title.text = mstring.replaceString(
      this.mLang.SELECT.TIP,
      `${this.picker.count}/${this.moduleData.itemNums}`,
    );
  }
}
