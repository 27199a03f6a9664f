import { Listeners } from '#src/framework';
import type { UiObject } from '#src/uikit';

// oxlint-disable-next-line typescript/no-explicit-any -- a mixin base must take any[]
type Gui = new (...args: any[]) => UiObject;

/** Lets a widget listen to logics while it is on the stage, until it is disposed. Screens have this built in. */
export function ListenerBase<T extends Gui>(gui: T) {
  return class extends gui {
    private readonly listeners = new Listeners(this);
    readonly listen = this.listeners.listen;
    private readonly lifelong = new Listeners(this);
    /** Also while the widget is hidden. A source is heard either this way or by `listen`, never both. */
    readonly listenAlways = this.lifelong.listen;

    enableEvt(flag: boolean): void {
      this.listeners.enable(flag);
    }

    removeEvent(): void {
      this.listeners.clear();
      this.lifelong.clear();
    }

    protected override onEnable(): void {
      super.onEnable();
      this.enableEvt(true);
    }

    protected override onDisable(): void {
      this.enableEvt(false);
      super.onDisable();
    }

    protected override onDispose(): void {
      this.removeEvent();
      super.onDispose();
    }
  };
}
