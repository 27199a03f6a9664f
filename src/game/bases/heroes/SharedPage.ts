import { mtrace, mview } from '#src/framework';
import type { UiComponent } from '#src/uikit';

/** A page of a hero's screen that is built when it is first shown. */
export abstract class SharedPage<Gui extends UiComponent> {
  protected gui!: Gui;

  constructor(private readonly guiCls: { createInstance(): Gui }) {}

  initUI(parent: UiComponent, onReady: () => void): void {
    if (!this.gui) {
      if (parent.disposed) return mtrace.warn('parent is not valid###');
      this.gui = parent.addChild(this.guiCls.createInstance());
      mview.setSizeByParent(this.gui);
      this.initViews();
    }
    onReady();
  }

  protected abstract initViews(): void;
}
