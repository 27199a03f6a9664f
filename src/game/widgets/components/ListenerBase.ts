import type { EventFunc, FSingleBase } from '#src/framework';
import type { UiObject } from '#src/uikit';

// oxlint-disable-next-line typescript/no-explicit-any -- the language asks it of what is to be extended
type Gui = new (...args: any[]) => UiObject;

/** Lets a widget hear logics while it is on the stage, and no longer than it lives. Screens do the same by themselves. */
export function ListenerBase<T extends Gui>(gui: T) {
  return class extends gui {
    private sources = new Set<FSingleBase>();

    listen(source: FSingleBase, name: string, react: EventFunc): void {
      source.addEvent(this, name, react);
      this.sources.add(source);
    }

    enableEvt(flag: boolean): void {
      for (const source of this.sources) source.enableTarget(this, flag);
    }

    removeEvent(): void {
      for (const source of this.sources) source.removeByTarget(this);
      this.sources.clear();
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
