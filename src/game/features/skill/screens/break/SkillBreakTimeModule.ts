/*
 * Spends time items from the bag to shorten a running break. The binder keeps a sorted list of
 * stacks and the chosen one; opening, tapping a stack and changes in the bag all pass through
 * redraw, which rebuilds both together. Using an item sends a request, and the new end time is
 * read from the skill's info in the logic.
 */
import { fClass, FViewBinder, mtime, type OpenData } from '#src/framework';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightSkillBreakTimeUIGui, type KnightTimeItemGui } from '#src/gen/gui/Knight';
import { KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import { KnightSkillLogic } from '../../KnightSkillLogic';
import { mknightSkillProto, skillAddress } from '../../KnightSkillProto';

/** Spending items on a timed break. */
@fClass('SkillBreakTimeModule')
export class SkillBreakTimeModule extends CompPanelUIBase<KnightSkillBreakTimeUIGui, OpenData<'SkillBreakTimeModule'>> {
  override guiCls = KnightSkillBreakTimeUIGui;
  override binderCls = SkillBreakTimeBinder;
  override depLogic = KnightSkillLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SkillBreakTimeBinder')
class SkillBreakTimeBinder extends FViewBinder<SkillBreakTimeModule> {
  private stacks: BagStack[] = [];
  /**
   * Undefined only when no time item is held; onClickUse then shows a toast.
   */
  private chosen: BagStack | undefined;

  override initViews(): void {
    const { m_timeItemList } = this.guiComp;
    m_timeItemList.itemRenderer = (i, cell) => this.drawStack(cell, this.stacks[i]!);
    m_timeItemList.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_timeItemList.onClickItem(i => this.redraw(this.stacks[i]!.itemId));
    this.guiComp.m_btnUse.onClick(this.onClickUse, this);
    // Passes the id and not the stack, so the choice survives even if the bag now holds other
    // stack objects.
    followGoods(this, () => this.redraw(this.chosen?.itemId));
  }

  override update(): void {
    this.guiComp.m_timeItemList.reset();
    this.redraw();
  }

  /** Where that item is used up, the first is chosen. */
  private redraw(itemId?: number): void {
    const { m_timeItemList, m_istipsNode, m_title, m_content } = this.guiComp;
    // Sorts a copy, since sorting in place would reorder the array the bag handed out.
    this.stacks = [...BagLogic.instance.goodListBack(ITEM_TYPE.TIME_CONSUME)].sort((a, b) => a.itemId - b.itemId);
    this.chosen = this.stacks.find(stack => stack.itemId === itemId) ?? this.stacks[0];
    m_istipsNode.selectedPage = yesNo(!this.chosen);
    m_title.text = this.chosen?.cfg.ItemName ?? '';
    m_content.text = this.chosen?.cfg.ItemDesc ?? '';
    // Set last, as drawStack compares its stack with the choice made above.
    m_timeItemList.numItems = this.stacks.length;
  }

  private drawStack(cell: KnightTimeItemGui, stack: BagStack): void {
    mitemUtil.setItemQualityBg(cell.m_qualityBg, stack.ItemQuality);
    mitemUtil.setItemIcon(stack.itemId, cell.m_itemIcon);
    cell.m_nums.text = String(stack.num);
    cell.selected = stack === this.chosen;
  }

  /**
   * Asks first if the item would be partly wasted. The request is built before the question, so a
   * later change of choice does not alter which item is used.
   */
  private onClickUse(): void {
    if (!this.chosen) return mpopupUtil.toast(this.mLang.SKILL_BREAK.PROP_LESS);
    const { roleUId, skillId } = this.moduleData;
    const request = { ...skillAddress(this.moduleData), itemId: this.chosen.itemId };
    // A function, because the answer may change while the question is open; use asks again just
    // before acting.
    const isFree = () => KnightSkillBreakUtil.isEndFree(roleUId, skillId);
    const use = () => {
      // A break that can be ended for free costs no item, so the screen just closes. It may be
      // gone already when the question is answered, hence the optional call.
      if (isFree()) this.module?.hide();
      else mknightSkillProto.toUseItemReduceBreakCdReq(request);
    };
    // breakTime is a moment in milliseconds, and the division gives seconds, the unit Param1 is
    // compared in.
    const left = (KnightSkillLogic.instance.getSkillInfo(roleUId, skillId)!.breakTime - mtime.getTime()) / 1000;
    // With 1800 seconds left, an item of 3600 brings up the question, while one of 1800 is used at
    // once.
    if (left >= this.chosen.cfg.Param1 || isFree()) use();
    else mpopupUtil.alert({ title: '提示', msg: '使用缩短时间超过剩余时间，是否坚持使用？', yesFunc: use });
  }
}
