import { EventManager, fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import type { PlayerVipGiftInfo, PlayerVipLevelSC, PlayerVipSC } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { mbattleUIUtil } from '#src/game/features/battle/BattleUIUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { VipCfg } from './VipCfg';
import { mvipEvent } from './VipEvent';

/** In ingots; 0 is free. */
export const giftPrice = (level: number): number => VipCfg.getVipLevelCfg(level)?.GiftCost[0]?.[1] ?? 0;

/** The player's VIP level, and the level gifts taken. */
@fSingle
@fClass('VipLogic')
export class VipLogic extends FSingleBase {
  private _oVipInfo: PlayerVipSC | null = null;
  private oldVipLevel = 0;
  /** The level-up popup waits for the end of a fight. */
  private checkShow = false;

  constructor() {
    super();
    this.listen(EventManager.instance, mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, this.checkShowTips);
  }

  static override get instance(): VipLogic {
    return this.single();
  }

  setVipInfo(message: PlayerVipSC): void {
    this.checkShow = false;
    this._oVipInfo = message;
    this.oldVipLevel = message.level;
    this.dispatchEventWith(mvipEvent.VIP_EXP);
  }

  updataVipLevel({ level }: PlayerVipLevelSC): void {
    this.oldVipLevel = this.vipLevel;
    (this._oVipInfo ??= { level, gifts: [] }).level = level;
    this.dispatchEventWith(mvipEvent.VIP_EXP);
    this.checkShow = mbattleUIUtil.isBattleModuleShow();
    if (!this.checkShow) mmodule.showGuiModule(ModuleName.VipTipsModule);
  }

  updataVipGift(gift: PlayerVipGiftInfo): void {
    if (this._oVipInfo) this._oVipInfo.gifts = [...this.vipGifts, gift];
    this.dispatchEventWith(mvipEvent.BUY_GIFT);
  }

  checkShowTips(): void {
    if (!this.checkShow) return;
    this.checkShow = false;
    // Queued, because the way back from a fight closes whatever is open.
    mpopupUtil.showPop(ModuleName.VipTipsModule);
  }

  /** 0 before it arrives. */
  get vipLevel(): number {
    return this._oVipInfo?.level ?? 0;
  }

  /** The level before the last change. */
  get oldVip(): number {
    return this.oldVipLevel;
  }

  get vipGifts(): readonly PlayerVipGiftInfo[] {
    return this._oVipInfo?.gifts ?? [];
  }

  isGiftTaken(level: number): boolean {
    return this.vipGifts.some(gift => gift.level === level);
  }

  /** A free gift waits: that of one level or, without one, of any up to the present. */
  cheakRed(level?: number): boolean {
    if (!this._oVipInfo) return false;
    if (level !== undefined) return level <= this.vipLevel && !this.isGiftTaken(level) && !giftPrice(level);
    if (!this.vipLevel) return !this.vipGifts.length || this.cheakRed(0);
    return [0, ...(VipCfg.getOrignVipLevelCfg() ?? []).map(row => row.Level)].some(reached => this.cheakRed(reached));
  }
}
