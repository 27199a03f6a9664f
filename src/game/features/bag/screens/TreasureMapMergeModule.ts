/*
 * Shows the materials of a recipe on a ring around the item they make, and lets the player pick
 * how many to make. The recipe is looked up anew at each use, so a change of goods needs only a
 * redraw of the amounts and a check of the possible maximum. The button passes the picked count to
 * `confirmCompose`, and the compose event closes the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { Pairs } from '#src/game/config/ItemNum';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TreasureMapMergeUIGui } from '#src/gen/gui/Bag';
import { mbagConst } from '../BagConst';
import { BAG_EVENT } from '../BagEvent';
import { BagLogic } from '../BagLogic';
import { followGoods } from '../followGoods';
import { ItemCfg } from '../ItemCfg';
import { confirmCompose, followMostMakes, makesText, resetToMostMakes } from './composing';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { fillSlot, RING_HELP, showRingHelp, SlotRing } from './SlotRing';

const SLOTS = 4;
const RADIUS = 215;

/** Makes an item, such as the high treasure map, of up to four materials on a ring. */
@fClass('TreasureMapMergeModule')
export class TreasureMapMergeModule extends CompPanelUIBase<TreasureMapMergeUIGui, OpenData<'TreasureMapMergeModule'>> {
  override guiCls = TreasureMapMergeUIGui;
  override binderCls = TreasureMapMergeBinder;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TreasureMapMergeBinder')
class TreasureMapMergeBinder extends FViewBinder<TreasureMapMergeModule> {
  private count!: CountPicker;
  private ring!: SlotRing;

  private get cost(): Pairs {
    // An item without a recipe gives an empty list, for which the count starts at 0 and the button
    // only toasts.
    return ItemCfg.getMergeItemCfg(this.moduleData.toItemId)?.Cost.slice(0, SLOTS) ?? [];
  }

  override initViews(): void {
    const { m_slierView, m_mergetTarget1 } = this.guiComp;
    this.count = new CountPicker(m_slierView, 0, () => this._updateProgress());
    this.ring = new SlotRing(this.guiComp, m_mergetTarget1, RADIUS);
  }

  override addEvents(): void {
    const { m_btnYes, m_btn_sigh } = this.guiComp;
    m_btnYes.onClick(() => confirmCompose(this.moduleData.toItemId, this.count));
    m_btn_sigh.onClick(() => showRingHelp(RING_HELP.MAP));
    this.listen(BagLogic.instance, BAG_EVENT.COMPOSE_ITEM, () => this.module.hide());
    followGoods(this, () => {
      this.drawMaterials();
      followMostMakes(this.count, this.cost);
    });
  }

  override update(): void {
    fillSlot(this.guiComp.m_mergetTarget1, this.moduleData.toItemId);
    // Must come before `drawMaterials`, which indexes the slots. A recipe with fewer than four
    // materials leaves the remaining slots untouched.
    this.ring.layOut(SLOTS);
    this.drawMaterials();
    // Holding 7 where 3 are needed and 10 where 2 are needed allows 2 and 5 makes, so the count
    // starts at 2 of 2.
    resetToMostMakes(this.count, this.cost);
  }

  private drawMaterials(): void {
    this.cost.forEach(([itemId, need], i) => {
      const slot = this.ring.slots[i]!;
      slot.m_CompBtn.openItemPreview();
      fillSlot(slot, itemId, `${BagLogic.instance.getItemNumById(itemId)}/${need}`);
    });
  }

  private _updateProgress(): void {
    this.guiComp.m_slierView.m_lblPro.text = makesText(this.count);
  }
}
