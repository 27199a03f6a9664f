import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { ItemListInfo } from '#src/gen/messages';
import { BAG_EVENT } from '#src/game/features/bag/BagEvent';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { TreasureEquipCfg } from './TreasureEquipCfg';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureEquipLogic } from './TreasureEquipLogic';

const { TREASURE_RED_DOT_UPADTE, TREASURE_RED_DOT_UPADTE_SINGLE } = mtreasureEquipEvent.TREASURE_EQUIP_EVENT;

/** Which treasures something can be done for. */
@fSingle
@fClass('TreasureRedDotLogic')
export class TreasureRedDotLogic extends FSingleBase {
  private readonly red = new Set<number>();
  private waiting = false;

  constructor() {
    super();
    this.listen(BagLogic.instance, [BAG_EVENT.UPDATE_PACKAGE_ITEM, BAG_EVENT.DELETE_PACKAGE_ITEM], this.onBagChange);
  }

  static override get instance(): TreasureRedDotLogic {
    return this.single();
  }

  hasRootDot(): boolean {
    return this.red.size > 0;
  }

  /** There are tickets for one draw, or for ten. */
  getDrawRed(drawType: number, ten = false): boolean {
    const ticket = ticketOf(drawType);
    return ticket !== undefined && BagLogic.instance.getItemNumById(ticket) >= (ten ? 10 : 1);
  }

  /** In the next frame, once for all that changes in this one. */
  updateRedData(): void {
    if (this.waiting) return;
    this.waiting = true;
    this.timer.scheduleOnce(this, () => {
      this.waiting = false;
      for (const id of Object.keys(TreasureEquipCfg.getBaseConfig() ?? {})) this.update(Number(id));
      this.dispatchEventWith(TREASURE_RED_DOT_UPADTE);
    });
  }

  private update(treasureId: number): void {
    const own = TreasureEquipLogic.instance;
    const isRed =
      own.canActivate(treasureId) ||
      own.checkLevelMeterialsEnough(treasureId) ||
      own.checkStarMeterialsEnough(treasureId) ||
      own.checkAwakeMeterialsEnough(treasureId);
    if (isRed === this.red.has(treasureId)) return;
    if (isRed) this.red.add(treasureId);
    else this.red.delete(treasureId);
    this.dispatchEventWith(TREASURE_RED_DOT_UPADTE_SINGLE, { itemId: treasureId });
  }

  private onBagChange(stacks: readonly Pick<ItemListInfo, 'itemId' | 'type'>[]): void {
    const tickets = Object.keys(TreasureEquipCfg.getDrawBaseConfig() ?? {}).map(ticketOf);
    for (const stack of stacks)
      if (tickets.includes(stack.itemId)) this.dispatchEventWith(mtreasureEquipEvent.DRAW.TICKETS_UPADTE, stack);
    this.updateRedData();
  }
}

const ticketOf = (drawType: number | string): number | undefined =>
  TreasureEquipCfg.getDrawBaseConfig(drawType)?.Cast[0]?.[0];
