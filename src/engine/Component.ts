import type { SceneNode } from './SceneNode';

/**
 * Behaviour or picture of a node. `onLoad` runs inside the call that adds the component, `start` once before
 * its first frame; `onEnable` and `onDisable` follow the component's own switch and the visibility of its node.
 */
export abstract class Component {
  node!: SceneNode;
  /** Enabled, and its node active together with all ancestors. */
  running = false;
  started = false;
  destroyed = false;
  private on = true;

  onLoad?(): void;
  start?(): void;
  onEnable?(): void;
  onDisable?(): void;
  update?(dt: number): void;
  /** After tweens and layout, just before drawing. */
  lateUpdate?(dt: number): void;
  /** Called when the node's size or anchor changes. */
  onRect?(): void;
  onDestroy?(): void;

  get enabled(): boolean {
    return this.on;
  }

  set enabled(value: boolean) {
    if (this.on === value) return;
    this.on = value;
    this.node?.refreshComponent(this);
  }

  destroy(): void {
    this.node.removeComponent(this);
  }
}

export type ComponentClass<T extends Component = Component> = new () => T;

const named = new Map<string, ComponentClass>();

/** Lets code in another script bundle add a component by name. */
export function registerComponent(name: string, cls: ComponentClass): void {
  named.set(name, cls);
}

export function componentByName(name: string): ComponentClass | undefined {
  return named.get(name);
}
