import { withData } from '#src/framework';
import type * as msg from '#src/gen/messages';

/** Fired on `SwordLogic`. */
export const mswordEvent = {
  SIGN_BEGUN: 'SIGN_BEGUN',
  SIGN_OVER: 'SIGN_OVER',
  SWORD_SCENCE_INFO_UPDATE: 'SWORD_SCENCE_INFO_UPDATE',
  SWORD_SIGN_COMPLETE: withData<msg.HuaShanSwordFightGroupApplySC>('SWORD_SIGN_COMPLETE'),
  SWORD_TASK_INFO: 'SWORD_TASK_INFO',
  SWORD_FIGHT_MATCH: withData<msg.HuaShanSwordFightMatchSC>('SWORD_FIGHT_MATCH'),
  SWORD_FIGHT_RESP: withData<msg.HuaShanSwordFightSC>('SWORD_FIGHT_RESP'),
  SWORD_AD_RECORD: withData<msg.HuaShanSwordFightRecordSC>('SWORD_AD'),
  SWORD_AD_REC_DATA: withData<msg.HuaShanSwordFightStatisticsSC>('SWORD_AD_DATA'),
  SWORD_AD_FIGHT_DATA: withData<msg.HuaShanSwordFightBackSC>('SWORD_AD_FIGHT_DATA'),
  SWORD_AD_REVENGE_DATA: withData<msg.HuaShanSwordFightRevengeSC>('SWORD_AD_REVENGE_DATA'),
  SWORD_AD_REVENGE_TARGET: withData<msg.HuaShanSwordFightRevengeTargetSC>('SWORD_AD_REVENGE_TARGET'),
} as const;

/** After these the red dot on the way to the tournament may have changed. */
export const SWORD_DOT_EVENTS = [
  mswordEvent.SIGN_BEGUN,
  mswordEvent.SIGN_OVER,
  mswordEvent.SWORD_SCENCE_INFO_UPDATE,
  mswordEvent.SWORD_SIGN_COMPLETE,
  mswordEvent.SWORD_TASK_INFO,
] as const;
