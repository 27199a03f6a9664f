/*
 * Lets the player choose how many of a product to make and shows its materials with the numbers
 * owned. `update` reads the recipe, draws the product and the materials, notes the owned numbers
 * and then resets the picker. The picker's callback rewrites the texts from those noted numbers,
 * and the confirm button passes the picker on to `confirmCompose`.
 */
import { fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import type { Pairs } from '#src/game/config/ItemNum';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type MergeItemGui, PropMergeGui } from '#src/gen/gui/Bag';
import { mcommonConst } from '#src/game/config/CommonConst';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { UiLoader } from '#src/uikit';
import { mbagConst } from '../BagConst';
import { BAG_EVENT } from '../BagEvent';
import { BagLogic } from '../BagLogic';
import { ItemCfg } from '../ItemCfg';
import { confirmCompose, makesText, resetToMostMakes } from './composing';
import { CountPicker } from '#src/game/widgets/components/CountPicker';

const { MIN, MAX } = mbagConst.MERGE_UI_MIN_MAX;
/** By the number of materials, from `MIN` on. */
const PAGES = ['two', 'three', 'four', 'five'] as const;

/** Makes a product of two to five materials. */
@fClass('PropMergeModule')
export class PropMergeModule extends CompPanelUIBase<PropMergeGui, OpenData<'PropMergeModule'>> {
  override guiCls = PropMergeGui;
  override binderCls = PropMergeBinder;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('PropMergeBinder')
class PropMergeBinder extends FViewBinder<PropMergeModule> {
  /**
   * Five fixed slots; the first ones are used, in the order of the recipe's `Cost`.
   */
  private slots: MergeItemGui[] = [];
  /** Of each material, as the panel was opened. */
  private owned: number[] = [];
  private count!: CountPicker;

  override initViews(): void {
    const { m_item0, m_item1, m_item2, m_item3, m_item4 } = this.guiComp;
    this.slots = [m_item0, m_item1, m_item2, m_item3, m_item4];
    this.count = new CountPicker(this.guiComp, 0, () => this.drawTexts());
  }

  override addEvents(): void {
    this.guiComp.m_btnYes.onClick(() => confirmCompose(this.moduleData.toItemId, this.count));
    // The panel closes on the bag's compose event, not on the click, so it stays open while
    // nothing has been made.
    this.listen(BagLogic.instance, BAG_EVENT.COMPOSE_ITEM, () => this.module.hide());
  }

  override updateLang(): void {
    this.guiComp.m_lblTit.text = this.mLang.MERGE.TIT;
  }

  override update(): void {
    const { m_typeNumState, m_iconTo, m_iconToBg } = this.guiComp;
    const cost = this.readCost();
    // With `MIN` at 2, three materials give index 1, 'three'. An empty cost gives a negative index
    // and falls back to 'two', with all slots hidden.
    m_typeNumState.selectedPage = PAGES[cost.length - MIN] ?? 'two';
    drawItem(this.moduleData.toItemId, m_iconTo, m_iconToBg);
    this.slots.forEach((slot, i) => (slot.visible = i < cost.length));
    cost.forEach(([itemId], i) => drawItem(itemId, this.slots[i]!.m_icon, this.slots[i]!.m_imgBg));
    // Noted before the picker is reset, so that texts drawn by its callback use the numbers of
    // this recipe and not of the one before.
    this.owned = cost.map(([itemId]) => BagLogic.instance.getItemNumById(itemId));
    resetToMostMakes(this.count, cost);
  }

  /**
   * Gives the materials of the product, or an empty list when there is no recipe or its length is
   * out of range. Callers can thus index `slots` by material.
   */
  private readCost(): Pairs {
    const { toItemId } = this.moduleData;
    const recipe = ItemCfg.getMergeItemCfg(toItemId);
    if (!recipe) return [];
    // The bounds are inclusive. More materials than slots would break the `!` lookups in `update`
    // and `drawTexts`.
    if (recipe.Cost.length >= MIN && recipe.Cost.length <= MAX) return recipe.Cost;
    mtrace.error('merge item cfg error!!!', toItemId, recipe);
    return [];
  }

  private drawTexts(): void {
    this.guiComp.m_lblPro.text = makesText(this.count);
    // Runs over the noted materials only; unused slots may keep an old text, but they are hidden.
    this.owned.forEach((owned, i) => (this.slots[i]!.m_lblTit.text = `${this.count.currentNum}/${owned}`));
  }
}

function drawItem(itemId: number, icon: UiLoader, frame: UiLoader): void {
  // An item without config gets the white frame.
  const quality = ItemCfg.getItemCfgById(itemId)?.ItemQuality ?? mcommonConst.QUALITY.WHITE;
  mitemUtil.setItemIcon(itemId, icon);
  showIcon(mcommonConst.ITEM_QUALITY_BG[quality], frame);
}
