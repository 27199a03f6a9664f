import { fClass, fSingle, FSingleBase } from '../../framework';

export const mvipEvent = { VIP_EXP: 'VIP_EXP' } as const;

/** The player's standing as a customer. */
@fSingle
@fClass('VipLogic')
export class VipLogic extends FSingleBase {
  private vipInfo: { level: number } | null = null;

  static override get instance(): VipLogic {
    return this.single();
  }

  /** 0 before it arrives. */
  get vipLevel(): number {
    return this.vipInfo?.level ?? 0;
  }
}
