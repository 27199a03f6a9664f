import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { PlayerVipGiftInfo, PlayerVipSC } from '#src/gen/messages';
import { VipCfg } from './VipCfg';
import { mvipEvent } from './VipEvent';

/** The player's standing as a customer. */
@fSingle
@fClass('VipLogic')
export class VipLogic extends FSingleBase {
  private vipInfo: PlayerVipSC | null = null;

  static override get instance(): VipLogic {
    return this.single();
  }

  setVipInfo(message: PlayerVipSC): void {
    this.vipInfo = message;
    this.dispatchEventWith(mvipEvent.VIP_EXP);
  }
  updataVipLevel(level: number): void {
    (this.vipInfo ??= { level, gifts: [] }).level = level;
    this.dispatchEventWith(mvipEvent.VIP_EXP);
  }
  updataVipGift(gift: PlayerVipGiftInfo): void {
    if (this.vipInfo) this.vipInfo.gifts = [...this.vipInfo.gifts, gift];
    this.dispatchEventWith(mvipEvent.BUY_GIFT);
  }

  /** 0 before it arrives. */
  get vipLevel(): number {
    return this.vipInfo?.level ?? 0;
  }

  /** A free gift waits: that of one level or, without one, of any level below the present. */
  cheakRed(level?: number): boolean {
    if (!this.vipInfo) return false;
    if (level !== undefined) return level <= this.vipLevel && this.isFree(level);
    return Array.from({ length: Math.max(1, this.vipLevel) }, (_, i) => i).some(below => this.isFree(below));
  }
  private isFree(level: number): boolean {
    return !this.vipInfo!.gifts.some(gift => gift.level === level) && !VipCfg.getVipUpgradeCfg(level)?.GiftCost[0]?.[1];
  }
}
