import { engine, log } from '#src/engine';
import { type ChildData, type ComponentData, type UiComponent, UiPackage, UiRoot } from '#src/uikit';

export const data = (children: ChildData[], more: Partial<ComponentData> = {}): ComponentData => ({
  w: 100,
  h: 100,
  children,
  ...more,
});

/** A running engine with the toolkit's root and one package, "Test", of the given components. */
export class Stage {
  readonly root: UiRoot;

  constructor(components: Record<string, ComponentData> = {}) {
    engine.screen.resize(750, 1334);
    engine.start(() => {});
    this.root = new UiRoot();
    UiPackage.add({
      id: 'testtest',
      name: 'Test',
      items: Object.entries(components).map(([name, component]) => ({ id: name, name, component })),
    });
  }

  /** Builds a component of the package and puts it on the root. */
  // oxlint-disable-next-line typescript/no-explicit-any -- members are named by each test's own data
  show(name: string): UiComponent & Record<string, any> {
    return this.root.addChild(UiPackage.create(`ui://Test/${name}`) as UiComponent);
  }

  /** Places count from the upper left corner of the stage. */
  down(x: number, y: number, id = 0): void {
    engine.input.begin(id, x, engine.screen.size.height - y);
  }
  move(x: number, y: number, id = 0): void {
    engine.input.move(id, x, engine.screen.size.height - y);
  }
  up(id = 0): void {
    engine.input.end(id);
  }
  tap(x: number, y: number): void {
    this.down(x, y);
    this.up();
  }

  run(seconds: number): void {
    for (let left = seconds; left > 1e-6; left -= 0.1) engine.frame.step(Math.min(left, 0.1));
  }

  close(): void {
    this.root.dispose();
    UiPackage.reset();
    engine.stop();
  }
}

/** What is logged as an error meanwhile. */
export function errorsOf(action: () => void): string[] {
  const lines: string[] = [];
  const { error } = log;
  log.error = (...values) => void lines.push(values.join(' '));
  try {
    action();
  } finally {
    log.error = error;
  }
  return lines;
}
