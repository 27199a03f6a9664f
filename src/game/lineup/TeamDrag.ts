import type { Point } from '#src/engine';
import { UI_EVENT, type UiEvent, type UiObject } from '#src/uikit';

/** The finger travels this share of the distance by which the list scrolls. */
const SCROLL_RATIO = 0.7;
const PARKED_X = -1000;

interface Host<Panel> {
  /** The list in which two teams change places. */
  teams(): unknown[];
  /** Draws the floating panel with that team, and the team's own panel as taken away. */
  lift(index: number, panel: Panel): void;
  hover?(isOverOther: boolean): void;
  /** Draws all teams again; calls `reset` and `add`. */
  redraw(): void;
}

/** Exchanges two teams of a list when the panel of one is dragged onto that of the other. */
export class TeamDrag<Panel extends UiObject> {
  private readonly panels = new Map<number, Panel>();
  /** `offset` leads from the finger to the panel's corner. */
  private drag: { index: number; touchId: number; offset: Point; startY: number; startPosY: number } | null = null;

  constructor(
    private readonly floating: UiObject,
    private readonly scroll: { posY: number },
    private readonly host: Host<Panel>,
  ) {
    floating.on(UI_EVENT.TOUCH_MOVE, this._onTouchMove, this);
    floating.on(UI_EVENT.TOUCH_END, this._onTouchEnd, this);
  }

  /** Ends a drag and forgets the panels. */
  reset(): void {
    for (const panel of this.panels.values()) panel.off(UI_EVENT.TOUCH_BEGIN);
    this.panels.clear();
    this.drag = null;
    this.floating.x = PARKED_X;
    this.floating.visible = false;
  }

  add(index: number, panel: Panel): void {
    this.panels.set(index, panel);
    panel.off(UI_EVENT.TOUCH_BEGIN).on(UI_EVENT.TOUCH_BEGIN, (event: UiEvent) => this._onTouchBegin(index, event));
  }

  private _onTouchBegin(index: number, event: UiEvent): void {
    event.stop();
    if (this.drag) this.host.redraw();
    event.capture(this.floating);
    const panel = this.panels.get(index)!;
    const corner = panel.localToGlobal();
    const offset = { x: corner.x - event.x, y: corner.y - event.y };
    this.drag = { index, touchId: event.touchId, offset, startY: event.y, startPosY: this.scroll.posY };
    this.floating.visible = true;
    this.host.lift(index, panel);
    this._onTouchMove(event);
  }

  private _onTouchMove(event: UiEvent): void {
    if (this.drag?.touchId !== event.touchId) return;
    const { index, offset, startY, startPosY } = this.drag;
    const { x, y } = this.floating.parent!.globalToLocal(event.x + offset.x, event.y + offset.y);
    this.floating.setXY(x, y);
    this.scroll.posY = startPosY - (startY - event.y) / SCROLL_RATIO;
    this.host.hover?.((this.indexAt(event) ?? index) !== index);
  }

  private _onTouchEnd(event: UiEvent): void {
    if (this.drag?.touchId !== event.touchId) return;
    const teams = this.host.teams();
    const from = this.drag.index;
    const to = this.indexAt(event) ?? from;
    [teams[from], teams[to]] = [teams[to], teams[from]];
    this.host.redraw();
  }

  private indexAt({ x, y }: Point): number | undefined {
    return [...this.panels].find(([, panel]) => {
      const at = panel.globalToLocal(x, y);
      return at.x >= 0 && at.x <= panel.width && at.y >= 0 && at.y <= panel.height;
    })?.[0];
  }
}
