import { fClass, fSingle, FSingleBase } from '#src/framework';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mlevelPriConst } from './LevelPrivilegeConst';
import { VipCfg } from './VipCfg';

/** What the player's level as a customer allows, by kind of privilege. */
@fSingle
@fClass('LevelPrivilegeLogic')
export class LevelPrivilegeLogic extends FSingleBase {
  private readonly values = new Map<number, number>();

  constructor() {
    super();
    for (const { FunctionID, PrivilegeInitial } of Object.values(VipCfg.getVipPrivilegeFunctionCfg() ?? {}))
      this.updateValueFormKey(FunctionID, PrivilegeInitial);
  }

  static override get instance(): LevelPrivilegeLogic {
    return this.single();
  }

  updateLevelPrivilege(ids: readonly number[]): void {
    for (const id of ids) {
      const row = VipCfg.getVipPrivilegeCfg(id);
      const kind = row && VipCfg.getVipPrivilegeFunctionCfg(row.FunctionID);
      if (kind) this.updateValueFormKey(kind.FunctionID, kind.PrivilegeInitial + row.Param);
    }
  }

  getValueFormFunctionId(type: number): number {
    return this.values.get(type) ?? 0;
  }

  checkPrivilegeUnLock(type: number): boolean {
    return this.getValueFormFunctionId(type) === 1;
  }

  /** Some are kept in hundredths. */
  private updateValueFormKey(type: number, value: number): void {
    this.values.set(type, VipCfg.getVipPrivilegeFunctionCfg(type)?.unit ? value / 100 : value);
    if (type === mlevelPriConst.LVEL_PRIVILEGE_TYPE.HANGUP_TIME)
      TravelLogic.instance.updateRewardTime(this.getValueFormFunctionId(type));
  }
}
