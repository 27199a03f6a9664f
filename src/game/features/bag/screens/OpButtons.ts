/*
 * Spreads an item's operations over a fixed set of buttons. `updateBtnGroup` stores the rows, sets
 * titles and visibility, and closes the fold; the click handlers, bound once in the constructor,
 * look the row up in `rows` at the click and pass it to `run`. The last row belongs to the main
 * button, the ones before it to the fold.
 */
import type { Row } from '#src/game/config/GameCfg';
import type { BagItemDetailUIGui } from '#src/gen/gui/Bag';
import type { UiButton } from '#src/uikit';

type ButtonRow = Row<'button_label'>;

/** The fold's ground with one button, and what each further one adds. */
const FOLD_HEIGHT = 105;
const FOLD_STEP = 72;

/** An item's operations: one button alone, or the last as the main button and the others under "更多". */
export class OpButtons {
  private readonly folded: UiButton[];
  private rows: readonly ButtonRow[] = [];

  constructor(
    private readonly view: BagItemDetailUIGui,
    run: (row: ButtonRow) => void,
  ) {
    const { m_btnOp0, m_btnOp1, m_btnOp2, m_btnOp3, m_btnOp4, m_btnOp5, m_btnOp6, m_btnOp7 } = view;
    this.folded = [m_btnOp3, m_btnOp4, m_btnOp5, m_btnOp6, m_btnOp7];
    // Both main buttons run the last row; which one shows depends on whether it is alone.
    for (const main of [m_btnOp0, m_btnOp1]) main.onClick(() => run(this.rows.at(-1)!));
    this.folded.forEach((button, i) => button.onClick(() => run(this.rows[i]!)));
    m_btnOp2.onClick(() => this.unfold(!view.m_btnBg.visible));
  }

  updateBtnGroup(rows: readonly ButtonRow[]): void {
    const { m_btnOp0, m_btnOp1, m_btnOp2, m_btnBg, m_icon_arrow } = this.view;
    this.rows = rows;
    m_btnOp0.visible = rows.length === 1;
    m_btnOp1.visible = m_btnOp2.visible = m_icon_arrow.visible = rows.length > 1;
    m_btnOp0.title = m_btnOp1.title = rows.at(-1)?.ButtonDes ?? '';
    this.folded.forEach((button, i) => (button.title = rows[i]?.ButtonDes ?? ''));
    // The bottom edge is kept so that the fold grows upwards. At y 500 and height 105 the foot is
    // 605; with a new height of 249 y becomes 356.
    const foot = m_btnBg.y + m_btnBg.height;
    // One of the rows is on the main button and one is in the base height. Two rows give 105, four
    // give 105 + 72 * 2 = 249.
    m_btnBg.height = FOLD_HEIGHT + FOLD_STEP * Math.max(0, rows.length - 2);
    m_btnBg.y = foot - m_btnBg.height;
    this.unfold(false);
  }

  private unfold(open: boolean): void {
    this.view.m_btnBg.visible = open;
    this.view.m_icon_arrow.setScale(1, open ? 1 : -1);
    // Leaves out the last row. Five buttons fold, so up to six rows have a place.
    this.folded.forEach((button, i) => (button.visible = open && i < this.rows.length - 1));
  }
}
