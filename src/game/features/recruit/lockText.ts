import { mlang } from '#src/framework';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { muser } from '#src/game/player/UserData';
import { RecruitCfg } from './RecruitCfg';
import { mrecruitConst } from './RecruitConst';

const { RECRUIT_JHL } = mrecruitConst.RECRUIT_TYPE;

/** What unlocks the pool; empty once it is open. The prayer pool also opens by VIP level. */
export function lockText(type: number): string {
  const { OpenLv = 0, UnlockProgress = 0 } = RecruitCfg.getSummonBaseCfg(type) ?? {};
  if (muser.myData.attrInfo.level >= OpenLv) return '';
  const level = `${mlang.text('COMMON').LEVEL}${OpenLv}`;
  if (type !== RECRUIT_JHL) return `${level}级解锁`;
  return VipLogic.instance.vipLevel >= Number(UnlockProgress) ? '' : `${level}级或者至尊${UnlockProgress}解锁`;
}
