/*
 * Lets the player fill one series cost from the stacks in the bag. It works directly on the cost
 * entry handed over by the break screen: a tap on a stack adds one item, and the cell's own
 * callback takes one back. Totals, chosen stacks and title are kept in step after either, so
 * closing needs no transfer of data.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { KnightSkillBreakSelectUIGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import type { BreakCostCandidate } from '../../SkillConst';
import { drawChoice } from '../drawing';
import { NOTHING_FITS, placesFor } from './breakCosts';

/** Choosing the items of one series cost. Both buttons keep the choice. */
@fClass('SkillBreakSelectModule')
export class SkillBreakSelectModule extends CompPanelUIBase<
  KnightSkillBreakSelectUIGui,
  OpenData<'SkillBreakSelectModule'>
> {
  override guiCls = KnightSkillBreakSelectUIGui;
  override binderCls = SkillBreakSelectBinder;
  override langKey = 'KNIGHT' as const;
}

@fClass('SkillBreakSelectBinder')
class SkillBreakSelectBinder extends FViewBinder<SkillBreakSelectModule> {
  private candidates: BreakCostCandidate[] = [];

  override initViews(): void {
    const { m_goodsList } = this.guiComp;
    // The callback looks its candidate up when it is called, so it follows the list as last filled
    // by update.
    m_goodsList.itemRenderer = (i, cell) =>
      drawChoice(cell, this.candidates[i]!, () => this.changeSelCostItem(this.candidates[i]!.uuid, true));
    // A virtual list reuses its cells, so the renderer has to set all that a cell shows.
    m_goodsList.setVirtual();
  }

  override updateLang(): void {
    this.guiComp.m_sureBtn.title = mlang.text('ALERT').YES;
    this.guiComp.m_cancleBtn.title = mlang.text('ALERT').NO;
  }

  override addEvents(): void {
    const { m_goodsList, m_sureBtn, m_cancleBtn } = this.guiComp;
    m_goodsList.onClickItem(i => this.changeSelCostItem(this.candidates[i]!.uuid, false));
    for (const button of [m_sureBtn, m_cancleBtn]) this.module.leaveBy(button);
  }

  override update(): void {
    const { m_goodsList, m_emptyTip } = this.guiComp;
    // The array follows the map's insertion order, which is also how idx is numbered.
    // changeSelCostItem relies on this when it refreshes a single cell.
    this.candidates = [...this.moduleData.itemTQS.selInfo.map.values()];
    m_emptyTip.visible = !this.candidates.length;
    m_emptyTip.m_rich.text = `${NOTHING_FITS}，来处：\n${placesFor(this.moduleData.itemTQS)}`;
    m_goodsList.reset();
    m_goodsList.numItems = this.candidates.length;
    this.drawTitle();
  }

  private drawTitle(): void {
    const { COST_SELECT, COST_SEL_LESS, COST_SEL_ENOUGH } = this.mLang.SKILL_BREAK;
    const { selTot, needTot, itemQuality, seriesId } = this.moduleData.itemTQS;
    const count = mstring.replaceString(selTot < needTot ? COST_SEL_LESS : COST_SEL_ENOUGH, selTot, needTot);
    const name = KnightSkillCfg.getSkillCommonstCfg(itemQuality, seriesId)?.Describe ?? '';
    this.guiComp.m_richTit.text = mstring.replaceString(COST_SELECT, count, name);
  }

  /**
   * Moves the choice by one item and keeps three things in agreement: the stack's sel, the cost's
   * selTot as their sum, and selUuids as the stacks with a sel above zero.
   */
  private changeSelCostItem(uuid: string, reduce: boolean): void {
    const cost = this.moduleData.itemTQS;
    const { map, selUuids } = cost.selInfo;
    const candidate = map.get(uuid)!;
    const step = reduce ? -1 : 1;
    // sel stays between 0 and the number held; a step beyond either end is ignored without a
    // message.
    if (candidate.sel + step < 0 || candidate.sel + step > candidate.num) return;
    // Can stop only an added item: with 3 of 3 chosen a fourth is refused, while taking one back
    // passes.
    if (cost.selTot + step > cost.needTot) return mpopupUtil.toast('材料已满');
    candidate.sel += step;
    cost.selTot += step;
    if (candidate.sel) {
      // The break screen uses this id to show a source when the cost is still short.
      cost.itemId = candidate.itemId;
      selUuids.add(uuid);
    } else selUuids.delete(uuid);
    this.guiComp.m_goodsList.refresh(candidate.idx);
    this.drawTitle();
  }
}
