import type { SceneNode } from '#src/engine';
import { fClass } from '../core/decorators';
import { mevent } from '../events/EventManager';
import { Listeners } from '../events/Listeners';
import { mtrace } from '../log/mtrace';
import type { FViewModule } from './FViewModule';
import { mmodule } from './mmodule';

/**
 * What a screen does: a subclass fills the component's members, answers its buttons and draws the open data.
 * The types of the component, the open data and the texts come from the module class.
 * The hooks are empty here and need no `super`. In the order of a screen's life: `initViews`, `addEvents`; at each show `update`, `beforeShow`, `onShow`;
 * `onBeHide` and `onBeVisible` when a full screen covers it and goes; `beforeHide`, `onHide`; `onDispose`.
 */
@fClass('FViewBinder')
export class FViewBinder<Module extends FViewModule = FViewModule> {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  /** Unset before binding, and again by the time `onDispose` runs. */
  module!: Module;
  /** The screen pauses them while it is closed. */
  readonly listeners = new Listeners(this);
  /** Listens to a logic while the screen is shown, covered or not. Call it in `addEvents`. */
  protected readonly listen = this.listeners.listen;
  private mapEventNodes = new Set<SceneNode>();

  /** The built component, its members typed; none once the screen has gone. */
  get guiComp(): Module['guiComp'] {
    return this.module?.guiComp;
  }
  get moduleData(): Module['moduleData'] {
    return this.module?.moduleData;
  }
  /** The screen's section of the language table. */
  get mLang(): Module['mLang'] {
    return this.module?.mLang;
  }

  /** Whether no other screen lies over it. What a late answer opens must not cover what the player has gone on to. */
  protected get isOnTop(): boolean {
    return mmodule.isModuleTop(this.module.moduleName, this.module.instanceName);
  }

  updateLang(): void {}
  onHide(): void {}
  onDispose(): void {}
  onShow(): void {}
  onBeVisible(): void {}
  onBeHide(): void {}
  update(_moduleData: Module['moduleData']): void {}
  initViews(): void {}
  beforeShow(): void {}
  beforeHide(): void {}
  addEvents(): void {}

  bindView(module: Module): void {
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
    this.listeners.clear();
    this.removeEvents();
    this.module = undefined!;
  }
}
