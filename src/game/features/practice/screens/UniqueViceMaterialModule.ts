/*
 * Lets the player set how many of each auxiliary material to use, limited by `supplyNum` in total
 * and by the number owned of each. `update` builds the entries from the bag and the amounts picked
 * earlier, and `count` then changes them in place and announces the new picks after a change.
 * Confirming hands the picks to `callback`; cancelling calls `cancelCallback` instead.
 */
import { fClass, FViewBinder, mevent, type OpenData } from '#src/framework';
import { UniqueViceMaterialUIGui } from '#src/gen/gui/Unique';
import { type Counted, drawCountedCell, pickedCount, pickedOf } from '#src/game/bases/countedCell';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { attrName } from '#src/game/widgets/heroes/attrName';
import { muniqueEvent } from '../UniqueEvent';

/** Counts auxiliary materials, while the room behind it previews the result. */
@fClass('UniqueViceMaterialModule')
export class UniqueViceMaterialModule extends CompPanelUIBase<
  UniqueViceMaterialUIGui,
  OpenData<'UniqueViceMaterialModule'>
> {
  override guiCls = UniqueViceMaterialUIGui;
  override binderCls = UniqueViceMaterialBinder;
  override defData: PanelOptions = { showMask: false, showChatBtn: false };
}

@fClass('UniqueViceMaterialBinder')
class UniqueViceMaterialBinder extends FViewBinder<UniqueViceMaterialModule> {
  private entries: Counted[] = [];

  override initViews(): void {
    const { m_mlist, m_notDataTip } = this.guiComp;
    m_mlist.itemRenderer = (i, cell) => drawCountedCell(cell, this.entries[i]!, by => this.count(i, by));
    m_mlist.setVirtual();
    m_notDataTip.m_rich.text = '暂无辅材';
  }

  override addEvents(): void {
    this.guiComp.m_defineBtn.onClick(() => {
      this.moduleData.callback(pickedOf(this.entries));
      this.module.hide();
    });
    this.module.leaveBy(this.guiComp.m_cancelBtn, () => {
      // Taken out before hiding, so that the call does not depend on the opening data once the
      // panel is closed.
      const { cancelCallback } = this.moduleData;
      this.module.hide();
      cancelCallback();
    });
  }

  override update({ supplyNum, itemList }: OpenData<'UniqueViceMaterialModule'>): void {
    const { m_mlist, m_UIStatus, m_maxLabel, m_currentLabel } = this.guiComp;
    // Earlier picks are carried over by item id, and an item without one starts at 0. A pick whose
    // item the bag does not list gets no entry and drops out.
    this.entries = BagLogic.instance.goodListBack(ITEM_TYPE.VICE_MATERIAL).map(({ cfg, num }) => {
      const value = Number(cfg.Param2);
      // The sign is written separately, hence the absolute value: -5 becomes "- 5" and not "- -5".
      const attrStr = `${attrName(cfg.Param1)} ${value < 0 ? '-' : '+'} ${Math.abs(value)}`;
      return { cfg, maxNum: num, current: itemList.find(one => one.itemId === cfg.ItemID)?.num ?? 0, attrStr };
    });
    m_UIStatus.selectedPage = this.entries.length ? 'haveData' : 'notData';
    m_maxLabel.text = `/${supplyNum}`;
    m_currentLabel.text = String(pickedCount(this.entries));
    m_mlist.reset();
    m_mlist.numItems = this.entries.length;
  }

  private count(index: number, by: number): void {
    const entry = this.entries[index]!;
    // Both limits are checked against the state before the step, so they hold for steps of one.
    // With a `supplyNum` of 10 and picks of 6 and 4, adding is refused on both rows, while taking
    // away works until a row reaches 0.
    const isFull = pickedCount(this.entries) >= this.moduleData.supplyNum || entry.current >= entry.maxNum;
    if (by > 0 ? isFull : !entry.current) return;
    entry.current += by;
    this.guiComp.m_mlist.refresh(index);
    this.guiComp.m_currentLabel.text = String(pickedCount(this.entries));
    // Sent after the entry has changed, and carries the full picks, not the difference.
    mevent.dispatchFEventWith(muniqueEvent.UNIQUE_EVENT_ID.UPDATE_ATTRIBUTE, pickedOf(this.entries));
  }
}
