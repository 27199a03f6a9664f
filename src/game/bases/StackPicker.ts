/*
 * Lets the player pick pieces from bag stacks shown in a virtual list, within each stack's count
 * and a common limit. Taps on a row and pickAll() go through the same change step, which clamps
 * the number, stores it by key, tells the owner and redraws the row.
 */
import { mstring } from '#src/framework';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompBtnItemWithSubGui } from '#src/gen/gui/Common';
import type { UiList } from '#src/uikit';

interface PickerRules<Key> {
  /** What pieces are counted by. */
  keyOf(stack: BagStack): Key;
  /** How many pieces may be picked in all. */
  limit(): number;
  /**
   * Runs after show() and after each attempted change, even if the clamped number stayed the same.
   */
  onChange(): void;
}

/** A list of bag stacks from which the player picks pieces. */
export class StackPicker<Key> {
  stacks: readonly BagStack[] = [];
  /**
   * Holds no zero entries. show() does not clear it, so picks outlive a change of the shown
   * stacks.
   */
  readonly picked = new Map<Key, number>();

  constructor(
    private readonly list: UiList<CompBtnItemWithSubGui>,
    private readonly rules: PickerRules<Key>,
  ) {
    list.itemRenderer = (i, row) => this.drawRow(row, this.stacks[i]!);
    list.setVirtual();
  }

  get count(): number {
    return [...this.picked.values()].reduce((sum, num) => sum + num, 0);
  }

  show(stacks: readonly BagStack[]): void {
    this.stacks = stacks;
    this.list.reset();
    this.list.numItems = stacks.length;
    this.rules.onChange();
  }

  /**
   * Earlier stacks are filled first, until the limit is used up.
   */
  pickAll(): void {
    for (const stack of this.stacks) this.change(stack, Infinity);
  }

  private drawRow({ m_item, m_reduce, m_btnReduce }: CompBtnItemWithSubGui, stack: BagStack): void {
    const picked = this.picked.get(this.rules.keyOf(stack)) ?? 0;
    m_item.closeItemPreview();
    mitemUtil.setItemInfo(m_item, stack.itemId, stack.num, false, false, stack.extData);
    m_item.m_lbl_title.text = `${picked}/${mstring.numFormat(stack.num)}`;
    m_reduce.selectedPage = yesNo(picked);
    m_item.setClick(() => this.change(stack, 1));
    m_btnReduce.setClick(() => this.change(stack, -1));
  }

  /** Never beyond the stack's count or the limit. */
  private change(stack: BagStack, by: number): void {
    const { picked, rules } = this;
    const key = rules.keyOf(stack);
    // With 10 in the stack, 4 of them picked, a limit of 20 and 18 picked in all, adding Infinity
    // gives min(10, 4 + 2) = 6.
    const num = Math.min(stack.num, (picked.get(key) ?? 0) + Math.min(by, rules.limit() - this.count));
    if (num > 0) picked.set(key, num);
    else picked.delete(key);
    rules.onChange();
    // The row is found by identity, so the stack must be the very object in `stacks`.
    this.list.refresh(this.stacks.indexOf(stack));
  }
}
