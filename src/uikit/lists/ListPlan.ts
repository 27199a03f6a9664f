import type { Size } from '#src/engine';
import type { ListData } from '../packages/PackageData';
import type { UiObject } from '../objects/UiObject';

/**
 * How the rows of a list lie: in lines that follow one another down, or sideways. "Along" is the way the lines
 * follow, "across" the way in which the rows of one line do.
 */
export class ListPlan {
  data: ListData = { item: '' };

  get sideways(): boolean {
    return this.data.flow === 'right';
  }
  /** Rows in a line. */
  get lanes(): number {
    return Math.max(1, this.data.columns ?? 1);
  }
  get gapAlong(): number {
    return this.data.gap?.[this.sideways ? 0 : 1] ?? 0;
  }
  get gapAcross(): number {
    return this.data.gap?.[this.sideways ? 1 : 0] ?? 0;
  }
  /** Room before the first line. */
  get start(): number {
    return this.pad[this.sideways ? 3 : 0];
  }

  along(size: Size): number {
    return this.sideways ? size.width : size.height;
  }
  across(size: Size): number {
    return this.sideways ? size.height : size.width;
  }

  place(row: UiObject, along: number, across: number): void {
    const [top, , , left] = this.pad;
    const x = left + (this.sideways ? along : across) + (row.pivotAsAnchor ? row.pivotX * row.width : 0);
    const y = top + (this.sideways ? across : along) + (row.pivotAsAnchor ? row.pivotY * row.height : 0);
    row.setXY(x, y);
  }

  /** Size of everything, written into `size`; an empty list has none. */
  measure(size: Size, along: number, across: number): Size {
    const [top, right, bottom, left] = this.pad;
    const empty = along <= 0 && across <= 0;
    size.width = empty ? 0 : left + right + (this.sideways ? along : across);
    size.height = empty ? 0 : top + bottom + (this.sideways ? across : along);
    return size;
  }

  private get pad(): NonNullable<ListData['pad']> {
    return this.data.pad ?? [0, 0, 0, 0];
  }
}
