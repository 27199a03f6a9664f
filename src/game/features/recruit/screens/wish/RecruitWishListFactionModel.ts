/*
 * Shows one camp's wish slots and handles their selection and removal. The contents live in
 * RecruitLogic; the model itself keeps the slot count, the selected index and whether it is lit.
 * Each change ends in updateItem, which writes the row count and so has drawSlot read everything
 * afresh, while the two callbacks tell the owner about clicks and removals.
 */
import { fClass, mtrace } from '#src/framework';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { RecruitWishHeadAniItemGui, RecruitWishListFactionItemGui } from '#src/gen/gui/Recruit';
import { mrecruitConst } from '../../RecruitConst';
import { RecruitLogic } from '../../RecruitLogic';
import { drawDoneTag } from './wishMarks';

const { ITEM_NO, ITEM_SELECTED } = mrecruitConst.ITEM_SELECTED_TYPE;
const { WISH_ROLE_NO_PEOPLE } = mrecruitConst.WISH;

/** The slots of one camp's wish list, drawn from the working copy. */
@fClass('RecruitWishListFactionModel')
export class RecruitWishListFactionModel {
  campType: number = mrecruitConst.RECRUIT_CAMP_TYPE.JUSTICE;
  private _clickIndex = -1;
  /** The other list's click puts the highlight out and leaves the index. */
  private isLit = false;

  /**
   * With the default count of 0 hasSlot rejects every index, so updateItem must bring a count
   * before a slot can be selected.
   */
  constructor(
    private readonly view: RecruitWishListFactionItemGui,
    private readonly onSlotClick: (slot: number, camp: number) => void,
    private readonly onRemove: (roleId: number, camp: number) => void,
    private count = 0,
  ) {
    view.m_list.itemRenderer = (slot, item) => this.drawSlot(item, slot);
    view.m_list.onClickItem(slot => this.selectIndex(slot));
    view.m_list.setVirtual();
  }

  /** The highlighted slot; -1 for none. */
  get clickIndex(): number {
    return this._clickIndex;
  }
  /**
   * An index outside the list is ignored, -1 included, which is why updateEmptyIndex writes the
   * field directly.
   */
  set clickIndex(slot: number) {
    if (!this.hasSlot(slot)) return;
    this._clickIndex = slot;
    this.isLit = true;
    this.updateItem();
  }

  /**
   * Called without a count it assigns the old one again, just to redraw the slots.
   */
  updateItem(count = -1): void {
    if (count !== -1) this.count = count;
    this.view.m_list.numItems = this.count;
  }

  selectIndex(slot: number): void {
    if (!this.hasSlot(slot)) return;
    // The highlight is set first, so the owner's callback already finds the new clickIndex.
    this.clickIndex = slot;
    this.onSlotClick(slot, this.campType);
  }

  /** Selects the first empty slot, or none. */
  updateEmptyIndex(): void {
    const slot = RecruitLogic.instance.getWishRoleInfoEmptyIndex(this.campType);
    if (slot >= 0) return this.selectIndex(slot);
    this._clickIndex = -1;
    this._colseItemAin();
  }

  ItemRemove(slot: number, roleId: number): void {
    if (this.hasSlot(slot)) {
      // Emptied before the setter below, whose redraw then shows the free slot as the selected
      // one.
      RecruitLogic.instance.setWishRoleInfoByIndex(slot, this.campType, WISH_ROLE_NO_PEOPLE);
      this.clickIndex = slot;
    } else mtrace.warn(`RecruitWishListFactionModel removeRole error invalid index:[${slot}]`);
    // Reported even when the slot was invalid and nothing was emptied here.
    this.onRemove(roleId, this.campType);
  }

  _colseItemAin(): void {
    this.isLit = false;
    this.updateItem();
  }

  private hasSlot(slot: number): boolean {
    return slot >= 0 && slot < this.count;
  }

  private drawSlot(item: RecruitWishHeadAniItemGui, slot: number): void {
    const cell = item.m_headCell;
    const head = cell.m_head.m_compHead;
    const roleId = RecruitLogic.instance.getWishRoleInfoByIndex(slot, this.campType) ?? WISH_ROLE_NO_PEOPLE;
    if (roleId) mroleUtil.setRoleHeadInfo(head, roleId, -1);
    head.m_groupLevel.visible = false;
    // Both conditions count: after _colseItemAin the index may still be 2, yet slot 2 is drawn
    // without highlight.
    item.m_clickState.selectedPage = yesNo(this.isLit && slot === this._clickIndex);
    cell.m_head.m_inQueue.selectedPage = ITEM_NO;
    cell.m_removeState.selectedPage = yesNo(roleId);
    cell.m_selectState.selectedPage = roleId ? ITEM_SELECTED : ITEM_NO;
    drawDoneTag(cell, roleId);
    // Set on each drawing, since the handler captures this slot and the hero in it.
    cell.m_removeFlag.setClick(event => {
      event.stop(); // not a click on the slot
      this.ItemRemove(slot, roleId);
    });
  }
}
