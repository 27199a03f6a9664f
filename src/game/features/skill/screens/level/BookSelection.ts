import type { ItemAttrInfo } from '#src/gen/messages';

export interface BookEntry {
  itemId: number;
  uuid: string;
  num: number;
  /** The mastery of one book. */
  exp: number;
  sel: number;
}

/** The books chosen to be devoured. */
export class BookSelection {
  readonly aCostItemList: BookEntry[];
  /** In the order in which they were chosen. */
  private readonly chosen = new Set<BookEntry>();

  constructor(books: readonly Omit<BookEntry, 'sel'>[]) {
    this.aCostItemList = books.map(book => ({ ...book, sel: 0 }));
  }

  get totExp(): number {
    return this.aCostItemList.reduce((sum, { sel, exp }) => sum + sel * exp, 0);
  }

  get items(): ItemAttrInfo[] {
    return [...this.chosen].map(({ itemId, sel }) => ({ itemId, itemNum: sel }));
  }

  /** False where the stack has no more to give or to take back. */
  change(entry: BookEntry, by: number): boolean {
    if (!by || entry.sel + by < 0 || entry.sel + by > entry.num) return false;
    entry.sel += by;
    if (entry.sel) this.chosen.add(entry);
    else this.chosen.delete(entry);
    return true;
  }

  /** Adds books in list order until all chosen ones cover `need`. False where none was left to add. */
  calculateSelByNeedExp(need: number): boolean {
    let hasAdded = false;
    for (const entry of this.aCostItemList) {
      const rest = need - this.totExp;
      if (rest <= 0) break;
      if (this.change(entry, Math.min(entry.num - entry.sel, Math.ceil(rest / entry.exp)))) hasAdded = true;
    }
    return hasAdded;
  }
}
