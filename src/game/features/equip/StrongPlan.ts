import type { EquipInfo } from '#src/gen/messages';
import { KnightEquipCfg } from './KnightEquipCfg';

/** A stack of the cost list: `sel` of its `num` units are picked, each worth `exp`. */
export interface CostEntry {
  itemId: number;
  uuid: string;
  num: number;
  exp: number;
  sel: number;
}

/** The materials picked for strengthening one piece, and what they would bring. */
export class StrongPlan<Entry extends CostEntry = CostEntry> {
  readonly maxLv: number;

  constructor(
    private readonly piece: Pick<EquipInfo, 'equipId' | 'sLv' | 'exp'>,
    readonly aCostItemList: readonly Entry[],
  ) {
    this.maxLv = KnightEquipCfg.getEquipLvMaxCfg(piece.equipId)?.StrongLvMax ?? 0;
  }

  get isMax(): boolean {
    return this.piece.sLv >= this.maxLv;
  }

  get picked(): Entry[] {
    return this.aCostItemList.filter(({ sel }) => sel > 0);
  }

  get totExp(): number {
    return this.picked.reduce((sum, { sel, exp }) => sum + sel * exp, 0);
  }

  /** The experience that the piece can still take. */
  get room(): number {
    return Math.max(0, this.expTo(this.maxLv) - this.piece.exp);
  }

  /** The level whose attributes are previewed: the one reached, and at least the next. */
  get reachedLv(): number {
    return Math.min(this.maxLv, Math.max(this.reach().toLevel, this.piece.sLv + 1));
  }

  /** The level that the bar leads to. */
  get nToLv(): number {
    const { toLevel, totNeedExp } = this.reach();
    const hasRest = toLevel > this.piece.sLv && totNeedExp < this.totExp + this.piece.exp;
    return Math.min(this.maxLv, this.reachedLv + Number(hasRest));
  }

  /** Within the level before `nToLv`: the experience gathered earlier, the picked one, and what the level takes. */
  get progress(): { before: number; picked: number; whole: number } {
    const { nToLv, totExp, piece } = this;
    const whole = KnightEquipCfg.strongRow(piece.equipId, nToLv)?.StrengthExp ?? 0;
    if (this.isMax) return { before: whole, picked: 0, whole };
    const before = nToLv === piece.sLv + 1 ? piece.exp : 0;
    return { before, picked: totExp && totExp + piece.exp - this.expTo(nToLv - 1) - before, whole };
  }

  /** The experience that silver is paid for. */
  get chargedExp(): number {
    return Math.min(this.totExp, this.room);
  }

  /** The further units, in the list's order, that reach one level more than the picked ones do. */
  calculateSelByNeedExp(): Map<Entry, number> {
    const held = this.totExp + this.piece.exp;
    let missing = this.expTo(Math.min(this.maxLv, this.reach().toLevel + 1)) - held;
    const taken = new Map<Entry, number>();
    for (const entry of this.aCostItemList) {
      const units = entry.exp > 0 ? Math.min(entry.num - entry.sel, Math.ceil(missing / entry.exp)) : 0;
      if (units <= 0) continue;
      taken.set(entry, units);
      missing -= units * entry.exp;
    }
    return taken;
  }

  private reach(): { toLevel: number; totNeedExp: number } {
    const { equipId, sLv, exp } = this.piece;
    return KnightEquipCfg.getEquipCanToLevelByExp(equipId, sLv, this.totExp + exp);
  }

  private expTo(level: number): number {
    const { equipId, sLv } = this.piece;
    return level > sLv ? (KnightEquipCfg.getEquipStrongLvNeedExp(equipId, sLv, level) ?? 0) : 0;
  }
}
