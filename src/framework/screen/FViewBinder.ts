import type { SceneNode } from '#src/engine';
import type { UiComponent } from '#src/uikit';
import { fClass } from '../core/decorators';
import { mevent } from '../events/EventManager';
import { mtrace } from '../log/mtrace';
import type { FViewModule } from './FViewModule';
import type { ModuleShowData } from './ScreenData';

/**
 * What a screen does: a subclass fills the component's members, answers its buttons and draws the open data.
 * Hooks in the order of a screen's life: `initViews`, `addEvents`; at each show `update`, `beforeShow`, `onShow`;
 * `onBeHide` and `onBeVisible` when a full screen covers it and goes; `beforeHide`, `onHide`; `onDispose`.
 */
@fClass('FViewBinder')
export class FViewBinder<Gui extends UiComponent = UiComponent, Data extends object = object, Lang = unknown> {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  /** None before the binding and after the disposal. */
  module!: FViewModule<Gui, Data>;
  private mapEventNodes = new Set<SceneNode>();

  /** The built component, its members typed; none once the screen has gone. */
  get guiComp(): Gui {
    return this.module?.guiComp;
  }
  get moduleData(): Data & ModuleShowData {
    return this.module?.moduleData;
  }
  /** The screen's section of the language table. */
  get mLang(): Lang {
    return this.module?.mLang as Lang;
  }

  updateLang(): void {}
  onHide(): void {}
  onDispose(): void {}
  onShow(): void {}
  onBeVisible(): void {}
  onBeHide(): void {}
  update(_moduleData: Data & ModuleShowData): void {}
  initViews(): void {}
  beforeShow(): void {}
  beforeHide(): void {}
  addEvents(): void {}

  bindView(module: FViewModule<Gui, Data>): void {
    if (this.module) return mtrace.error('should not bind new view!!!', module.moduleName);
    this.module = module;
    this.initViews();
    this.addEvents();
  }

  /** Listens to an engine node until the screen goes; the handler gets the arguments given here, not the event. */
  addNodeEvent<Args extends unknown[]>(
    node: SceneNode,
    eventName: string,
    handler: (...args: Args) => void,
    ...args: Args
  ): void {
    node.on(eventName, () => handler.apply(this, args), this);
    this.mapEventNodes.add(node);
  }

  clearNodeEvents(): void {
    for (const node of this.mapEventNodes) node.offAll(this);
    this.mapEventNodes.clear();
  }

  removeEvents(): void {
    mevent.removeEvent(this);
  }

  dispose(): void {
    this.clearNodeEvents();
    this.removeEvents();
  }
}
