/*
 * Shows six sample rows and lets the player swap two of them by dragging one onto the other. The
 * module holds only settings; its binder builds the rows and follows a drag in three steps: lift
 * brings the row to the front, aim enlarges the row under its middle, and drop swaps the pair. The
 * binder's own array decides the order, and the list's children and y positions are set from it.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { BattleMFOrderUIGui } from '#src/gen/gui/Battle';
import { UI_EVENT, type UiObject } from '#src/uikit';

const ROWS = 6;
const SAMPLE_POWER = 84848;
const TARGET_SCALE = 1.2;

/** Six rows that can be dragged into another order. It reads and saves nothing. */
@fClass('BattleQueueOrderModule')
export class BattleQueueOrderModule extends CompFullUIBase<BattleMFOrderUIGui> {
  override guiCls = BattleMFOrderUIGui;
  override binderCls = BattleQueueOrderBinder;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('BattleQueueOrderBinder')
class BattleQueueOrderBinder extends FViewBinder<BattleQueueOrderModule> {
  /** From top to bottom; the list's own order changes while a row is dragged. */
  private rows: UiObject[] = [];
  /** From one row's top to the next one's. */
  private pitch = 0;
  private target: UiObject | undefined;

  override initViews(): void {
    const { m_listFormation: list, m_lblDesc } = this.guiComp;
    const { DRAG_DESC, IDX_NAME } = this.mLang.FORMATION;
    const gap = list.plan.gapAlong;
    // Six rows have only five gaps between them, so one gap is added before dividing: a height of
    // 590 with a gap of 10 gives a pitch of 100 and rows 90 high.
    this.pitch = (list.height + gap) / ROWS;
    this.guiComp.m_ground.visible = true;
    m_lblDesc.text = DRAG_DESC;
    list.scrollPane.touchEffect = false;
    list.itemRenderer = (i, row) => {
      row.m_lblTit.text = mstring.replaceString(IDX_NAME, i + 1, SAMPLE_POWER);
      row.m_groupPower.visible = false;
      row.height = this.pitch - gap;
      row.setPivot(0.5, 0.5);
      row.draggable = true;
      row.dragBounds = { x: 0, y: 0, width: row.width, height: list.height };
    };
    list.numItems = ROWS;
    // A copy taken once the rows exist; addEvents needs it filled to attach the drag handlers.
    this.rows = [...list.children];
  }

  override addEvents(): void {
    const { m_btnSure, m_btnCancel } = this.guiComp;
    for (const button of [m_btnSure, m_btnCancel]) this.module.leaveBy(button);
    for (const row of this.rows) {
      row.on(UI_EVENT.DRAG_START, () => this.lift(row));
      // The middle of the dragged row picks the target: with pitch 100 and height 90, y 160 gives
      // 205 / 100, so index 2. An index outside the array gives undefined and aims at nothing.
      row.on(UI_EVENT.DRAG_MOVE, () => this.aim(this.rows[Math.floor((row.y + row.height / 2) / this.pitch)]));
      row.on(UI_EVENT.DRAG_END, () => this.drop(row));
    }
  }

  private lift(row: UiObject): void {
    this.guiComp.m_listFormation.setChildIndex(row, ROWS - 1);
    this.rows.forEach((one, i) => (one.y = i * this.pitch));
  }

  private aim(target: UiObject | undefined): void {
    this.target?.setScale(1);
    this.target = target;
    target?.setScale(TARGET_SCALE);
  }

  private drop(row: UiObject): void {
    // Without a target the row is swapped with itself, which keeps the order. The target has to be
    // read before aim clears it.
    const { rows, target = row } = this;
    const [from, to] = [rows.indexOf(row), rows.indexOf(target)];
    [rows[from], rows[to]] = [target, row];
    this.aim(undefined);
    rows.forEach((one, i) => this.guiComp.m_listFormation.setChildIndex(one, i));
    rows.forEach((one, i) => (one.y = i * this.pitch));
  }
}
