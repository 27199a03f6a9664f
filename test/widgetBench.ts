import { afterAll, beforeAll, beforeEach } from 'vitest';
import { type UiObject, UiPackage, UiRoot } from '#src/uikit';
import { openShell } from './shellWorld';
import type { World } from './world';

/** One client for all tests of a file; each begins with an empty stage, on which `make` puts widgets of the package Common. */
export function widgetBench(): { readonly world: World; make<T extends UiObject>(name: string): T } {
  let world: World;
  beforeAll(async () => {
    world = await openShell();
    return () => world.close();
  });
  const made: UiObject[] = [];
  beforeEach(() => void made.splice(0).forEach(one => one.dispose()));
  afterAll(() => void made.splice(0).forEach(one => one.dispose()));
  return {
    get world() {
      return world;
    },
    make<T extends UiObject>(name: string): T {
      const widget = UiPackage.create(`ui://Common/${name}`) as T;
      made.push(widget);
      return UiRoot.inst.addChild(widget);
    },
  };
}
