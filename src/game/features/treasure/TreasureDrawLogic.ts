import { fClass, fSingle, FSingleBase, type JTimer } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { TreasureEquipCfg } from './TreasureEquipCfg';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureEquipLogic } from './TreasureEquipLogic';

export const NO_POOL = -1;

const exchangeOf = (drawType: number) => TreasureEquipCfg.getDrawExchageCfg(drawType)!;

/** What the draw screens share: the lock against a second draw, the chosen pool, and the state of the exchanges. */
@fSingle
@fClass('TreasureDrawLogic')
export class TreasureDrawLogic extends FSingleBase {
  /** Milliseconds for which the lock holds at most. */
  readonly nDrawTimeOut = 2000;

  private lock: JTimer | null = null;
  private callback: (() => void) | null = null;
  private selIndex = NO_POOL;
  /** By draw type, the draws not yet spent on the exchange. */
  private readonly drawScores = new Map<number, number>();

  static override get instance(): TreasureDrawLogic {
    return this.single();
  }

  get canDraw(): boolean {
    return !this.lock;
  }
  /** Takes the lock. `callback` runs only if it times out. */
  start(callback: () => void): void {
    this.reset();
    this.callback = callback;
    this.lock = this.timer.timeOut(this, this.nDrawTimeOut / 1000, () => {
      this.lock = null;
      this.invokeCallback();
    });
  }
  reset(): void {
    this.lock?.stop();
    this.lock = null;
  }
  invokeCallback(): void {
    const { callback } = this;
    this.callback = null;
    callback?.();
  }
  drawAgain(count: number): void {
    const { DRAW_ONE_MORE, DRAW_TEN_MORE } = mtreasureEquipEvent.DRAW;
    this.dispatchEventWith(count === 1 ? DRAW_ONE_MORE : DRAW_TEN_MORE);
  }

  setSelIndex(pool: number): void {
    this.selIndex = pool;
  }
  getSelIndex(): number {
    return this.selIndex;
  }

  setDrawScore(drawType: number, count: number): void {
    this.drawScores.set(drawType, count);
  }
  getDrawScore(drawType: number): number | undefined {
    return this.drawScores.get(drawType);
  }
  /** Both exchanges open together. */
  checkScoreDrawUnlock(drawType: number): boolean {
    return TreasureEquipLogic.instance.getDrawTotal(drawType) !== undefined && this.getLeftScoreDraw(drawType) <= 0;
  }
  /** The draws still missing before the exchanges open. */
  getLeftScoreDraw(drawType: number): number {
    return exchangeOf(drawType).UnlockDrawNum - (TreasureEquipLogic.instance.getDrawTotal(drawType) ?? 0);
  }
  integrateRedDot(drawType: number): boolean {
    const [itemId, need] = exchangeOf(drawType).Cost;
    return this.checkScoreDrawUnlock(drawType) && BagLogic.instance.getItemNumById(itemId!) >= need!;
  }
  exchangeRedDot(drawType: number): boolean {
    return this.checkScoreDrawUnlock(drawType) && (this.getDrawScore(drawType) ?? 0) >= exchangeOf(drawType).DrawNum;
  }
}
