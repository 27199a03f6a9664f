import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { SummonScoreExchangeInfoSC, SummonScoreExchangeUpdateSC } from '#src/gen/messages';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ITEM_ID } from '#src/game/config/ItemId';
import { RecruitCfg } from './RecruitCfg';
import { mrecruitConst } from './RecruitConst';

const PRIVILEGE_PRICE = 0.9;

/** What draws cost, and how many of the item the player has. */
export interface DrawCost {
  itemId: number;
  num: number;
  consumeNum: number;
}

/** The inn's guests: where new heroes come from. */
@fSingle
@fClass('RecruitLogic')
export class RecruitLogic extends FSingleBase {
  /** The draw counters; `moneyConsume` is the ingots spent on famous heroes. */
  bdData: { moneyConsume: number } | null = null;
  /** Draws since the last reward for them, by pool. */
  private recruitScore: Record<number, number> = {};

  static override get instance(): RecruitLogic {
    return this.single();
  }

  setRecruitScore({ times }: SummonScoreExchangeInfoSC): void {
    this.recruitScore = times;
  }
  updateRecruitScore({ type, times }: SummonScoreExchangeUpdateSC): void {
    this.recruitScore = { ...this.recruitScore, [type]: times };
  }

  /** For one draw and for ten: the first price that can be paid or, where none can, the last. */
  getRecruitData(poolType: number): { once: DrawCost; ten: DrawCost } {
    const costs = RecruitCfg.getSummonBaseCfg(poolType)?.Cast ?? [];
    const pick = (draws: number): DrawCost => {
      const options = costs.map(([itemId, price]) => ({
        itemId,
        num: BagLogic.instance.getItemNumById(itemId),
        consumeNum:
          price * draws * (draws > 1 && itemId === ITEM_ID.INGOT && this.isCheaper(poolType) ? PRIVILEGE_PRICE : 1),
      }));
      return (
        options.find(({ num, consumeNum }) => num >= consumeNum) ??
        options.at(-1) ?? { itemId: 0, num: 0, consumeNum: 0 }
      );
    };
    return { once: pick(1), ten: pick(10) };
  }

  private isCheaper(poolType: number): boolean {
    const { RECRUIT } = mactivityConst.PRIVILEGE_GIFT_TYPE;
    return (
      poolType === mrecruitConst.RECRUIT_TYPE.RECRUIT_XK &&
      ActivityPrivilegeGiftLogic.instance.getPrivilegeGiftDataByPrivilegeId(RECRUIT)?.status === 1
    );
  }

  /** The pool's score pays for a hero, or the draws for a gift. */
  integrateAndExchangeRedDot(poolType: number): boolean {
    const row = RecruitCfg.getScoreExchangeCfg(poolType);
    if (!row) return false;
    const [itemId = 0, num = 0] = row.CostScore;
    const canDraw = row.RechargeNum > 0 && ActivityGoldShopLogic.instance.getChargeData() >= row.RechargeNum;
    return (
      (canDraw && BagLogic.instance.checkItemEnough(itemId, num)) ||
      (row.SummonNum > 0 && (this.recruitScore[poolType] ?? 0) >= row.SummonNum)
    );
  }
}
