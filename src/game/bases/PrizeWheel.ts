import type { ItemNum } from '#src/game/config/ItemNum';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { type ItemCell, mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type UiObject, UiTween } from '#src/uikit';

const SOUND = 1291;

/** A wheel of prizes whose arrow turns to the one that the server has drawn. */
export class PrizeWheel<Cell extends ItemCell> {
  private prizes: readonly ItemNum[] = [];
  /** Where the arrow comes to rest, in degrees, counting all turns. */
  private restAngle = 0;

  constructor(
    private readonly arrow: UiObject,
    private readonly cells: readonly Cell[],
  ) {}

  /** `finish` completes the cell of each prize. */
  show(prizes: readonly ItemNum[], finish: (cell: Cell, index: number) => void): void {
    this.prizes = prizes.slice(0, this.cells.length);
    this.restAngle = 0;
    this.stop();
    this.cells.forEach((cell, i) => {
      const prize = prizes[i];
      cell.visible = !!prize;
      if (!prize) return;
      mitemUtil.updateItemInfo(cell, prize.itemId, prize.num, i, undefined, true);
      finish(cell, i);
    });
  }

  /** Turns on to the prize, by this many whole turns and more. */
  spinTo(prize: ItemNum | undefined, turns: number, seconds: number): void {
    const slot = this.prizes.findLastIndex(({ itemId, num }) => itemId === prize?.itemId && num === prize.num);
    this.restAngle += 360 * (turns + Math.max(0, slot) / this.cells.length) - (this.restAngle % 360);
    AudioLogic.instance.playById(SOUND);
    UiTween.killOf(this.arrow);
    UiTween.to(this.arrow.rotation, this.restAngle, seconds).setTarget(this.arrow, 'rotation').setEase('cubicOut');
  }

  /** The arrow is at rest at once. */
  stop(): void {
    UiTween.killOf(this.arrow);
    this.arrow.rotation = this.restAngle % 360;
  }
}
