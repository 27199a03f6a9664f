import { withData } from '#src/framework';
import type * as msg from '#src/gen/messages';

/** Fired on `SwordLogic`. */
export const mswordEvent = {
  /** Every second. */
  SIGN_OVER: 'SIGN_OVER',
  SWORD_SCENCE_INFO_UPDATE: 'SWORD_SCENCE_INFO_UPDATE',
  SWORD_SIGN_COMPLETE: withData<msg.HuaShanSwordFightGroupApplySC>('SWORD_SIGN_COMPLETE'),
  /** A reward has been claimed. */
  SWORD_TASK_INFO: 'SWORD_TASK_INFO',
  SWORD_FIGHT_MATCH: withData<msg.HuaShanSwordFightMatchSC>('SWORD_FIGHT_MATCH'),
  SWORD_FIGHT_RESP: withData<msg.HuaShanSwordFightSC>('SWORD_FIGHT_RESP'),
  SWORD_AD_RECORD: withData<msg.HuaShanSwordFightRecordSC>('SWORD_AD'),
  SWORD_AD_REC_DATA: withData<msg.HuaShanSwordFightStatisticsSC>('SWORD_AD_DATA'),
  SWORD_AD_FIGHT_DATA: withData<msg.HuaShanSwordFightBackSC>('SWORD_AD_FIGHT_DATA'),
  SWORD_AD_REVENGE_DATA: withData<msg.HuaShanSwordFightRevengeSC>('SWORD_AD_REVENGE_DATA'),
  SWORD_AD_REVENGE_TARGET: withData<msg.HuaShanSwordFightRevengeTargetSC>('SWORD_AD_REVENGE_TARGET'),
} as const;
