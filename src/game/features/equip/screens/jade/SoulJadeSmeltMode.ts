/*
 * Runs the smelting page of the furnace screen, where bag jades are gathered for melting. The
 * jades of the chosen type fill the list, and the selection fills a fixed row of furnace slots.
 * Clicks on cells, the reduce button, the slots and the quality popup all change the selection and
 * then call refreshListInfo, which redraws both. The smelt button only opens a preview with the
 * chosen uuids, and the request is sent from there.
 */
import { fClass, mlang, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { KnightSoulJadePropItemGui, KnightSoulJadeSmeltUIGui } from '#src/gen/gui/Knight';
import type { UiEvent } from '#src/uikit';
import { ANY_TYPE, MOST_SMELTED, type QualityTicks } from '../../KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { KnightSoulJadeUtil } from '../../KnightSoulJadeUtil';
import { drawJade } from './jadeDrawing';

/**
 * A function, so the texts are looked up at each use and not once when the module loads.
 */
const texts = () => mlang.text('KNIGHT').SOUL_JADE;

/** The page on which jades from the bag go into the furnace. */
@fClass('SoulJadeSmeltMode')
export class SoulJadeSmeltMode {
  private type = ANY_TYPE;
  private jades: BagStack[] = [];
  /** One entry for each jade, so a stack may stand here more than once. */
  private selection: BagStack[] = [];

  constructor(private readonly view: KnightSoulJadeSmeltUIGui) {
    view.m_listItemSmelt.itemRenderer = (i, { m_stateItemShow, m_btnItem }) => {
      // Undefined for slots past the end of the selection, which are then drawn as empty.
      const jade = this.selection[i];
      m_stateItemShow.selectedPage = yesNo(jade);
      m_btnItem.closeItemPreview();
      if (jade) drawJade(m_btnItem, jade);
    };
    view.m_listItemSmelt.onClickItem(i => this.takeOut(i));
    view.m_btnOneKeySelect.onClick(() =>
      mmodule.showGuiModule(ModuleName.SoulJadeSmeltSelectModule, { selectCallback: ticks => this.selectAll(ticks) }),
    );
    // A uuid is repeated for each piece taken from its stack: two out of a stack of five pass the
    // same uuid twice.
    view.m_btnSmelt.onClick(() =>
      mmodule.showGuiModule(ModuleName.SoulJadeSmeltRebackModule, {
        selectSoulJadeUuidArray: this.selection.map(({ uuid }) => uuid),
      }),
    );
  }

  /**
   * Empties the furnace before drawing. A change of type goes straight to updateSmeltInfoByType,
   * so jades already chosen stay in.
   */
  showSmeltInfo(type: number): void {
    this.selection = [];
    this.updateSmeltInfoByType(type);
  }

  /** The least first. */
  updateSmeltInfoByType(type: number): void {
    this.type = type;
    this.jades = KnightSoulJadeLogic.instance.getBagSoulJadeArrayByType(type, 0, true).reverse();
    this.refreshListInfo();
  }

  refreshListInfo(): void {
    const { m_list_ItemInfo, m_listItemSmelt, m_emptyTip } = this.view;
    m_emptyTip.visible = !this.jades.length;
    m_list_ItemInfo.numItems = this.jades.length;
    // The slot count is constant, so setting it serves to redraw the slots, empty ones included.
    m_listItemSmelt.numItems = MOST_SMELTED;
  }

  drawCell(index: number, cell: KnightSoulJadePropItemGui): void {
    const jade = this.jades[index]!;
    const chosen = this.countOf(jade);
    KnightSoulJadeUtil.resetSoulJadeItem(cell);
    // Two chosen from a stack of five read 2/5; an untouched stack shows just 5.
    drawJade(cell.m_btnItem, jade, chosen ? `${chosen}/${jade.num}` : jade.num);
    cell.m_btnReduce.visible = chosen > 0;
    cell.m_btnReduce.setClick((event: UiEvent) => {
      // Keeps the click from reaching the cell as well, whose own handler would put the jade
      // straight back in.
      event.stop();
      // Removes the copy added last, so the earlier slots keep their places.
      this.takeOut(this.selection.findLastIndex(({ uuid }) => uuid === jade.uuid));
    });
  }

  onClickCell(index: number): void {
    const jade = this.jades[index]!;
    // The limit counts pieces over all stacks and is tested first, so a full furnace shows the
    // toast even for a stack that is used up.
    if (this.selection.length >= MOST_SMELTED) return mpopupUtil.toast(texts().MAX_SELECT_TIP);
    // A stack can't give more pieces than it holds.
    if (this.countOf(jade) >= jade.num) return;
    this.selection.push(jade);
    this.refreshListInfo();
  }

  private countOf(jade: BagStack): number {
    return this.selection.filter(({ uuid }) => uuid === jade.uuid).length;
  }

  private takeOut(index: number): void {
    this.selection = this.selection.filter((_, i) => i !== index);
    this.refreshListInfo();
  }

  private selectAll(ticks: QualityTicks): void {
    // Replaces the old selection. Integer keys are walked in ascending order, so lower qualities
    // fill the furnace first. Each stack is spread into single pieces and the whole is cut to the
    // limit: with a limit of 10, stacks of 7 and 6 would give 7 and 3. Only jades of the current
    // type are taken.
    this.selection = Object.keys(ticks)
      .map(Number)
      .flatMap(quality =>
        ticks[quality] ? KnightSoulJadeLogic.instance.getBagSoulJadeArrayByTypeAndQuality(this.type, quality) : [],
      )
      .flatMap(jade => Array.from({ length: Math.min(jade.num, MOST_SMELTED) }, () => jade))
      .slice(0, MOST_SMELTED);
    if (!this.selection.length) mpopupUtil.toast(texts().SMELT_NO_PROP);
    this.refreshListInfo();
  }
}
