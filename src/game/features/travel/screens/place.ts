import type { UiComponent, UiObject } from '#src/uikit';

/** Adds a figure or building to a layer. Its position is then the middle of its lower edge. */
export function stand<T extends UiObject>(object: T, name: string, layer: UiComponent, x: number, y: number): T {
  object.name = name;
  object.touchable = false;
  object.setPivot(0.5, 1, true);
  object.setXY(x, y);
  return layer.addChild(object);
}
