/*
 * Lists the owned items a character accepts, lets the player mark units up to a limit and sends
 * them as one exchange. The marks are positions in the candidates array, so update rebuilds that
 * array and clears the marks together; changing one alone would leave marks on the wrong items.
 * Taps and the select-all button change the marks and then call drawSelection. The exchange count
 * event runs update again, which reads the bag afresh.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { type NpcDailyGiftItemGui, WorldNpcDailyGiftUIGui } from '#src/gen/gui/World';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mworldNpcProto } from '../WorldNpcProto';
import { exchangesLeft, npcRow } from './npcViews';

const { QUALITY, QUALITY_COLOR } = mcommonConst;

/** The daily exchange with a character whose favour is at the top. */
@fClass('WorldNpcDailyGiftUIModule')
export class WorldNpcDailyGiftUIModule extends CompPanelUIBase<
  WorldNpcDailyGiftUIGui,
  OpenData<'WorldNpcDailyGiftUIModule'>
> {
  override guiCls = WorldNpcDailyGiftUIGui;
  override binderCls = WorldNpcDailyGiftUIBinder;
  override depLogic = WorldLogic;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showBack: true };
}

@fClass('WorldNpcDailyGiftUIBinder')
class WorldNpcDailyGiftUIBinder extends FViewBinder<WorldNpcDailyGiftUIModule> {
  /**
   * The exchange field caps the units in one request; giving is the total shown beside the
   * exchanges left.
   */
  private readonly limits = WorldLogic.instance.npcGivingCfg;
  /** One entry for each unit owned. */
  private candidates: Row<'item'>[] = [];
  /** Positions in `candidates`. */
  private readonly selected = new Set<number>();

  private get exchangesLeft(): number {
    return exchangesLeft(this.moduleData.npcId);
  }

  override initViews(): void {
    const { m_list2 } = this.guiComp;
    // The list is virtual and reuses its cells while scrolling, so drawCandidate has to set the
    // mask for unmarked cells too, or an old mark would show on another item.
    m_list2.itemRenderer = (i, cell) => this.drawCandidate(cell, i);
    m_list2.setVirtual();
  }

  override addEvents(): void {
    const { m_list2, m_btnHelper, m_btnSelectAll, m_btnExchange } = this.guiComp;
    const textId = mworldConst.WORLD_NPC_DAILY_EXCHANGE_HELPER_CONTENT_ID;
    m_list2.onClickItem(i => {
      // Deleting returns true if the unit was marked, so that tap just unmarks it. With a limit of
      // 3 and marks 0, 4 and 7, tapping 4 leaves 0 and 7, while tapping 9 changes nothing.
      if (!this.selected.delete(i) && this.selected.size < this.limits.exchange) this.selected.add(i);
      this.drawSelection();
    });
    m_btnHelper.onClick(() =>
      mmodule.showGuiModule(ModuleName.WorldMazeTreasureHelper, { textId, isTop: true, isWorld: true }),
    );
    m_btnSelectAll.onClick(this.onSelectAll, this);
    m_btnExchange.onClick(this.onExchange, this);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_NPC_EXCHANGE_NUM, this.update);
    // Redraws the tip alone, so the marks survive new character data. A full update here would
    // clear them.
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_DATA, this.drawLeft);
  }

  override update(): void {
    const { m_list1, m_list2, m_btnCheck, m_emptyState, m_emptyTip } = this.guiComp;
    const { Exchange, ExchangeGiftShow } = npcRow(this.moduleData.npcId);
    this.selected.clear();
    // Repeats the item's row once for each unit in the bag: 3 owned give three entries, 0 give
    // none. The entries share one row object, so position is what tells the units apart.
    this.candidates = Exchange.flatMap(id =>
      Array<Row<'item'>>(BagLogic.instance.getItemNumById(id)).fill(ItemCfg.getItemCfgById(id)!),
    );
    // Ticked again on each update, so select-all starts out with the wider quality range.
    m_btnCheck.selected = true;
    m_emptyTip.m_rich.text = this.mLang.NPC_DAILY_EXCHANGE_NO_ITEMS;
    m_emptyState.selectedIndex = this.candidates.length ? 0 : 1;
    m_list1.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell.m_item, ExchangeGiftShow[i], 1);
    fillCentred(m_list1, ExchangeGiftShow.length);
    m_list2.reset();
    m_list2.numItems = this.candidates.length;
    this.drawSelection();
    this.drawLeft();
  }

  private drawLeft(): void {
    const { exchangesLeft: left, limits, mLang } = this;
    this.guiComp.m_richTip.text = mstring.replaceString(mLang.NPC_FAVOR_EXCHANGE_TIP, left, limits.giving);
  }

  private drawCandidate({ m_item, m_lblName }: NpcDailyGiftItemGui, index: number): void {
    const { ItemID, ItemName, ItemQuality } = this.candidates[index]!;
    m_item.closeItemPreview();
    mitemUtil.setItemInfo(m_item, ItemID, 0, false, true);
    m_item.m_maskState.selectedPage = this.selected.has(index) ? 'select' : 'no';
    m_lblName.text = ItemName;
    m_lblName.color = QUALITY_COLOR[ItemQuality]!;
  }

  private drawSelection(): void {
    // Runs the renderer again for the visible cells, which is how the masks follow the marks.
    this.guiComp.m_list2.refresh();
    this.guiComp.m_btnExchange.title = `兑换(${this.selected.size}/${this.limits.exchange})`;
  }

  private onSelectAll(): void {
    // With the tick, units up to blue are taken; without it, those up to white.
    const best = this.guiComp.m_btnCheck.selected ? QUALITY.BLUE : QUALITY.WHITE;
    this.candidates.forEach(({ ItemQuality }, i) => {
      // Goes through the units in list order and keeps what is already marked, whatever its
      // quality. With a limit of 5 and two marked, the first three further units that qualify are
      // added.
      if (ItemQuality <= best && this.selected.size < this.limits.exchange) this.selected.add(i);
    });
    this.drawSelection();
  }

  private onExchange(): void {
    const { npcId, optionId } = this.moduleData;
    if (!this.exchangesLeft) return mpopupUtil.toast(this.mLang.NPC_FAVOR_EXCHANGE_MAX_LIMIT);
    // A Set keeps the order of tapping, so the positions are sorted back into list order. Two
    // units of the same item go out as two entries of 1, not one entry of 2.
    const gifts = [...this.selected].sort((a, b) => a - b).map(i => ({ itemId: this.candidates[i]!.ItemID, num: 1 }));
    mworldNpcProto.exchangeNpcGiftReq(npcId, optionId, gifts);
  }
}
