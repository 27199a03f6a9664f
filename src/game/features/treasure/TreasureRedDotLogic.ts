/*
 * Remembers for each treasure which steps can be paid for, and dispatches events when that
 * changes. The public update and check methods only schedule work; the scheduled part asks
 * `TreasureEquipLogic` and passes the answers to `setFlags`, the one place that writes flags.
 * Treasure, area and root dots are read from the stored flags and so show the last evaluation,
 * whereas the dots of draws are worked out from the bag at each question.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TreasureEquipCfg } from './TreasureEquipCfg';
import { mtreasureEquipConst } from './TreasureEquipConst';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureEquipLogic } from './TreasureEquipLogic';

const { DRAW_TYPE } = mtreasureEquipConst;
const { EQUIP_DRAW, EXQUISITE_DRAW } = mfunctionUnlockConst.FUNC_ID;
/** The functions of the draws that open later than their screen. */
export const DRAW_FUNCTION: Readonly<Record<number, number>> = {
  [DRAW_TYPE.EQUIP]: EQUIP_DRAW,
  [DRAW_TYPE.EXQUISITE]: EXQUISITE_DRAW,
};
const { TREASURE_RED_DOT_UPADTE, TREASURE_RED_DOT_UPADTE_SINGLE } = mtreasureEquipEvent.TREASURE_EQUIP_EVENT;

/** The steps that the bag can pay for one treasure. */
export class RedState {
  /** The activation. */
  merge = false;
  level = false;
  star = false;
  awake = false;

  all(): boolean {
    return this.merge || this.level || this.star || this.awake;
  }
}

/**
 * A caller names just the flags it has worked out; the others keep their values.
 */
type Flags = Partial<Omit<RedState, 'all'>>;

/**
 * The item id in the first entry of the cost, or 0 when the draw has no row or no cost.
 */
const ticketOf = (drawType: number): number => TreasureEquipCfg.getDrawBaseConfig(drawType)?.Cast[0]?.[0] ?? 0;

/** Which treasures something can be done for. Evaluations wait until the handler that caused them has finished. */
@fSingle
@fClass('TreasureRedDotLogic')
export class TreasureRedDotLogic extends FSingleBase {
  /** By area, then by treasure. */
  readonly redDotMap = new Map<number, Map<number, RedState>>();
  /** The treasures whose next level or star takes an item. */
  private readonly relations = new Map<number, Set<number>>();

  constructor() {
    super();
    this.addRelationLogic(BagLogic.instance);
    // Draw dots are not stored in `redDotMap`, so a change of tickets is passed on as an event,
    // upon which `getDrawRed` can be asked again.
    for (const drawType of Object.values(DRAW_TYPE))
      BagLogic.instance.addItemChangeFunc(
        ticketOf(drawType),
        item => this.dispatchEventWith(mtreasureEquipEvent.DRAW.TICKETS_UPADTE, item),
        this,
      );
  }

  static override get instance(): TreasureRedDotLogic {
    return this.single();
  }

  override dispose(): void {
    super.dispose();
    this.redDotMap.clear();
  }

  getItemRed(treasureId: number): RedState {
    const area = TreasureEquipLogic.instance.getTreasureType(treasureId);
    // Before its first evaluation a treasure gets a fresh state that is not in the map, so
    // changing it would be lost. Otherwise this is the stored object itself.
    return this.redDotMap.get(area)?.get(treasureId) ?? new RedState();
  }
  getAreaDot(area: number): boolean {
    return [...(this.redDotMap.get(area)?.values() ?? [])].some(state => state.all());
  }
  hasRootDot(): boolean {
    return [...this.redDotMap.keys()].some(area => this.getAreaDot(area));
  }
  /** The draw is open, and there are tickets for one, or for ten. */
  getDrawRed(drawType: number, ten = false): boolean {
    const functionId = DRAW_FUNCTION[drawType];
    // A draw type without an entry in `DRAW_FUNCTION` skips this test, and its tickets alone
    // decide.
    if (functionId && !UnlockLogic.instance.isUnlockByFunctionId(functionId)) return false;
    return BagLogic.instance.getItemNumById(ticketOf(drawType)) >= (ten ? 10 : 1);
  }

  addMeterialRelation(itemId: number, treasureId: number): void {
    this.relations.set(itemId, (this.relations.get(itemId) ?? new Set<number>()).add(treasureId));
  }

  /** Of one treasure, or of all. */
  updateRedData(treasureId?: number): void {
    this.defer(() => {
      if (treasureId === undefined) return this.checkAll();
      this.checkGrowth(treasureId);
      this.checkMerge(treasureId);
      this.checkGenericUsers(treasureId);
    });
  }

  /**
   * An item that is no treasure's fragment changes nothing. A fragment can matter to the
   * activation, to the growth, and at full star to other treasures, hence three checks.
   */
  checkFragmentsMerge(itemId: number): void {
    this.defer(() => {
      const treasureId = TreasureEquipCfg.fragId2TreasureId(itemId);
      if (!treasureId) return;
      this.checkMerge(treasureId);
      this.checkGrowth(treasureId);
      this.checkGenericUsers(treasureId);
    });
  }

  checkUpMeterials(itemId: number, isStar = false): void {
    this.defer(() => {
      for (const id of this.relations.get(itemId) ?? []) {
        // Set apart from `checkGrowth`, which leaves a treasure without equip data untouched.
        if (isStar) this.setFlags(id, { star: TreasureEquipLogic.instance.checkStarMeterialsEnough(id) });
        this.checkGrowth(id);
      }
    });
  }

  private defer(evaluate: () => void): void {
    // Bag and treasures are read when the closure runs, not when the change was reported.
    this.timer.scheduleOnce(this, evaluate);
  }

  private checkAll(): void {
    const logic = TreasureEquipLogic.instance;
    // Clearing makes the flags start from false, so a flag that was true and no longer holds
    // causes no single event. Listeners learn of it from the event for all at the end.
    this.redDotMap.clear();
    for (const rows of logic.mTreasureEquipCfg.values()) for (const id of rows.keys()) this.checkMerge(id);
    for (const { modelId } of logic.getAllActiveTreasures()) this.checkGrowth(modelId);
    this.dispatchEventWith(TREASURE_RED_DOT_UPADTE);
  }

  private checkMerge(treasureId: number): void {
    this.setFlags(treasureId, { merge: TreasureEquipLogic.instance.canActivate(treasureId) });
  }

  private checkGrowth(treasureId: number): void {
    const logic = TreasureEquipLogic.instance;
    if (!logic.getTreasureEquipData(treasureId)) return;
    this.setFlags(treasureId, {
      level: logic.checkLevelMeterialsEnough(treasureId),
      star: logic.checkStarMeterialsEnough(treasureId),
      awake: logic.checkAwakeMeterialsEnough(treasureId),
    });
  }

  /** The fragments of a treasure at its full star pay for the others. */
  private checkGenericUsers(treasureId: number): void {
    const logic = TreasureEquipLogic.instance;
    if (logic.isFullStar(treasureId))
      for (const { modelId } of logic.getAllActiveTreasures()) this.checkGrowth(modelId);
  }

  private setFlags(treasureId: number, flags: Flags): void {
    const area = TreasureEquipLogic.instance.getTreasureType(treasureId);
    const redState = this.getItemRed(treasureId);
    // Stored before the comparison, so that a treasure with nothing to do gets its entry too.
    this.redDotMap.set(area, (this.redDotMap.get(area) ?? new Map<number, RedState>()).set(treasureId, redState));
    // Evaluations repeat often, and without this each would send an event. `merge: true` on a
    // state that has it already ends here.
    if (Object.entries(flags).every(([flag, value]) => redState[flag as keyof Flags] === value)) return;
    // Comes before the event, so that a listener asking for the area's dot sees the new flags.
    Object.assign(redState, flags);
    this.dispatchEventWith(TREASURE_RED_DOT_UPADTE_SINGLE, { itemId: treasureId, redState });
  }
}
