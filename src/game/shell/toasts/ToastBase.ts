/*
 * Gives toast screens a shared base: a screen laid over the others, and a binder that manages its
 * lines. addLine takes a line from the pool or creates one, fills and animates it, and puts it
 * back at the end. Lines are independent, so several can be on show together.
 */
import { FViewBinder } from '#src/framework';
import { ToastUIGui } from '#src/gen/gui/Common';
import type { Transition, UiComponent } from '#src/uikit';
import { CompPanelUIBase, OVERLAY, type PanelOptions } from '../CompPanelUIBase';

/** A transparent screen that shows toast lines and takes no touches. */
export class ToastScreen<Data extends object> extends CompPanelUIBase<ToastUIGui, Data> {
  override guiCls = ToastUIGui;
  override defData: PanelOptions = { ...OVERLAY };

  override isAddOpenIng(): boolean {
    return false;
  }
}

/** Animates each line once, then returns it to the pool. */
export abstract class ToastLines<
  Line extends UiComponent & { m_toastAni: Transition },
  Module extends ToastScreen<object>,
> extends FViewBinder<Module> {
  private pool: Line[] = [];

  protected abstract createLine(): Line;

  protected addLine(fill: (line: Line) => void, done?: () => void): void {
    const { m_ctx } = this.guiComp;
    const line = this.pool.pop() ?? this.createLine();
    line.touchable = false;
    m_ctx.addChild(line);
    // Before centring, since filling may change the line's size.
    fill(line);
    line.center();
    this.animate(line, () => {
      // Back in the pool first, so that a line added by the callback can already reuse it.
      this.putBack(line);
      done?.();
    });
  }

  protected animate(line: Line, done: () => void): void {
    line.m_toastAni.play({ done });
  }

  private putBack(line: Line): void {
    for (const transition of line.transitions) transition.stop();
    line.removeFromParent();
    this.pool.push(line);
  }

  override onHide(): void {
    // Works on a copy, because putBack takes each line out of the very list being walked.
    for (const line of this.guiComp.m_ctx.children.slice() as UiComponent[]) this.putBack(line as Line);
  }

  override onDispose(): void {
    // Empties the pool while handing out its lines, so none can be reused once disposed.
    for (const line of this.pool.splice(0)) line.dispose();
  }
}
