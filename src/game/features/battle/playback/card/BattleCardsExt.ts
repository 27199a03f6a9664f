import { fClass } from '#src/framework';
import type { UiObject } from '#src/uikit';
import { CompBattleCardsGui } from '#src/gen/gui/Battle';

/** How the package laid a child out. */
export interface ChildInfo {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  zIdx: number;
  child: UiObject;
}

/** The battlefield: fourteen cards of five layers, the fight buttons and the overlays. One pooled object serves every fight. */
@fClass('BattleCardsExt')
export class BattleCardsExt extends CompBattleCardsGui {
  private layout: ChildInfo[] | null = null;
  /** The field's size when the layout was recorded. */
  private laid = { width: 0, height: 0 };
  /** The child index that each child has at rest during a fight. */
  private readonly zIdx = new Map<UiObject, number>();

  /** The first call records the layout, every later one restores it. */
  initByEnterPrepare(): void {
    const { width, height } = this;
    if (this.layout) {
      // The places are those of the stage as it was then; relations take them to its size of today.
      this.setSize(this.laid.width, this.laid.height);
      for (const { x, y, scaleX, scaleY, zIdx, child } of this.layout) {
        child.visible = true;
        child.setXY(x, y);
        child.setScale(scaleX, scaleY);
        this.setChildIndex(child, zIdx);
      }
      this.setSize(width, height);
    }
    this.laid = { width, height };
    this.layout = this.children.map((child, zIdx) => {
      const { x, y, scaleX, scaleY } = child;
      this.zIdx.set(child, zIdx);
      return { x, y, scaleX, scaleY, zIdx, child };
    });
  }

  /** Of a card: all of them keep their distance from the field's middle when the window changes. */
  getChildInfo(name: string): ChildInfo | undefined {
    const info = this.layout?.find(({ child }) => child.name === name);
    const { laid, width, height } = this;
    return info && { ...info, x: info.x + (width - laid.width) / 2, y: info.y + (height - laid.height) / 2 };
  }

  setZIdx(child: UiObject, index: number): void {
    this.zIdx.set(child, index);
    this.setChildIndex(child, index);
  }

  restoreZIdx(child: UiObject): void {
    this.setChildIndex(child, this.zIdx.get(child)!);
  }

  /** Restores the fight's drawing order, also after a skill step that was cut short. */
  sortByZIdx(): void {
    this.children.sort((a, b) => this.zIdx.get(a)! - this.zIdx.get(b)!);
    this.rebuildOrder();
  }
}
