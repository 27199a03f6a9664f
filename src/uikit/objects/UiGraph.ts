import { Graph } from '#src/engine';
import type { ChildData } from '../packages/PackageData';
import { UiObject } from './UiObject';

/** A rectangle filled with the object's colour. */
export class UiGraph extends UiObject {
  /** For round corners and a line around it. */
  readonly graph = this.node.addComponent(Graph);

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    this.graph.radius = data.round ?? 0;
  }
}
