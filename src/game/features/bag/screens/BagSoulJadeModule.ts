/*
 * Shows a soul jade with its attributes at its own level and, when it is on sale, a count picker
 * with the total price. `update` draws the head, description and attributes, then resets the
 * picker if buying, and stacks the groups once their heights are settled. The count lives in the
 * picker: its callback redraws the price, and `onPay` checks and reports the same number. The cost
 * is worked out afresh from it at each reading.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { KnightSoulJadeCfg } from '#src/game/features/equip/KnightSoulJadeCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { BagSoulJadeDetailUIGui } from '#src/gen/gui/Bag';
import { mbagConst } from '../BagConst';
import { BagLogic } from '../BagLogic';
import { ItemCfg } from '../ItemCfg';
import { CountPicker } from '#src/game/widgets/components/CountPicker';
import { countText, drawDescription, drawHead, isBuying, rewardItemRender, stackSheet } from './itemSheet';
import { closeWithDay, totalCost } from './purchase';

/** A soul jade in the bag or on sale. */
@fClass('BagSoulJadeModule')
export class BagSoulJadeModule extends CompPanelUIBase<BagSoulJadeDetailUIGui, OpenData<'BagSoulJadeModule'>> {
  override guiCls = BagSoulJadeDetailUIGui;
  override binderCls = BagSoulJadeBinder;
  override depLogic = BagLogic;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagSoulJadeBinder')
class BagSoulJadeBinder extends FViewBinder<BagSoulJadeModule> {
  /**
   * Filled by `drawAttributes` just before it sets `numItems`, since the renderer reads the lines
   * by index.
   */
  private attrLines: string[] = [];
  private count!: CountPicker;

  private get cost(): ItemNum {
    return totalCost(this.moduleData, this.count.currentNum);
  }

  override initViews(): void {
    const { m_sliderView, m_rewardList, m_listAttrUp } = this.guiComp;
    this.count = new CountPicker(m_sliderView, 1, () => this.updatePro());
    m_rewardList.itemRenderer = (_, cell) => rewardItemRender(cell, this.cost);
    m_listAttrUp.itemRenderer = (i, row) => (row.m_richAttr.text = this.attrLines[i]!);
  }

  override addEvents(): void {
    this.guiComp.m_playBtn.onClick(() => this.onPay());
    closeWithDay(this);
  }

  override update(): void {
    const { m_centerNode, m_groupHead, m_groupAttr, m_groupDesc, m_groupBuy, m_playBtn } = this.guiComp;
    const { itemId, num, extData, payMaxNum = 0 } = this.moduleData;
    const cfg = ItemCfg.getItemCfgById(itemId)!;
    // No `slv`, or one that is zero or not a number, counts as level 1.
    const slv = Number(extData?.slv) || 1;
    // A `num` of 0 from the opener is kept; the bag is asked only when `num` is absent.
    drawHead(this.guiComp, cfg, num ?? BagLogic.instance.getItemNumById(itemId), { slv });
    drawDescription(m_groupDesc, this.guiComp, cfg);
    // Changes the height of `m_groupAttr`, so it has to run before `stackSheet`.
    this.drawAttributes(slv);
    m_groupBuy.visible = isBuying(this.moduleData);
    // Without a `payMaxNum` the upper end is 0. When not buying, the picker is left as it was,
    // because its group is hidden.
    if (m_groupBuy.visible) this.count.reset(1, payMaxNum);
    stackSheet(
      m_centerNode,
      [m_groupHead, m_groupAttr, m_groupDesc],
      m_groupBuy.visible ? m_groupBuy : null,
      m_playBtn,
    );
  }

  private drawAttributes(level: number): void {
    const { m_fight, m_listAttrUp, m_groupAttr } = this.guiComp;
    const { FIGHT } = mknightConst.ATTR_ID;
    // Each attribute is a tuple with the id first and the value third. A level without config
    // gives an empty list, hence a fight value of 0 and no lines.
    const attributes = KnightSoulJadeCfg.getSoulJadeCurLevelAttr(this.moduleData.itemId, level) ?? [];
    m_fight.title = String(attributes.find(([id]) => id === FIGHT)?.[2] ?? 0);
    // The fight value has its own label, so it is left out of the lines.
    this.attrLines = attributes
      .filter(([id]) => id !== FIGHT)
      .map(([id, , value]) => {
        const shown = RoleCfg.getRoleFightPowerPropertyShowText(id, value);
        return mstring.replaceString(this.mLang.DETAIL.ATTR, RoleCfg.getRoleFightPower(id)?.PropertyName, shown);
      });
    m_listAttrUp.numItems = this.attrLines.length;
    // Content 160 high in a list 100 high makes the group 60 higher; content lower than the list
    // makes it shrink.
    m_groupAttr.height += m_listAttrUp.scrollPane.contentHeight - m_listAttrUp.height;
  }

  private updatePro(): void {
    const { m_sliderView, m_rewardList } = this.guiComp;
    m_sliderView.m_lblPro.text = countText(this.count.currentNum, this.count.maxNum);
    // A cost of zero shows no price cell at all.
    m_rewardList.numItems = this.cost.num ? 1 : 0;
  }

  /** Unlike the other buy dialogs it offers no conversion, and stays open when the player can't pay. */
  private onPay(): void {
    const { itemId, num } = this.cost;
    // The check is against the total for the chosen count, not the price of one.
    if (!BagLogic.instance.checkItemEnough(itemId, num))
      return mpopupUtil.toast(`【${ItemCfg.getItemCfgById(itemId)?.ItemName}】${mlang.text('STORE').PROP_NOT}`);
    // The buyer's callback gets the count, and the panel closes after it; without a callback it
    // just closes.
    this.moduleData.clickCallback?.(this.count.currentNum);
    this.module.hide();
  }
}
