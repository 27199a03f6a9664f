import { withData } from '#src/framework';
import type { MailDetailInfoSC, OpttMaillSC } from '#src/gen/messages';

/** Fired on `MailLogic`. */
export const mmailEvent = {
  MAIL_EVENT: {
    /** A list was stored, or a pushed mail was added. */
    MAIL_LIST_SC: 'MAIL_LIST_SC',
    MAIL_REWARD_SC: withData<OpttMaillSC>('MAIL_REWARD_SC'),
  },
  MAIL_DETAIL_EVENT: { MAIL_DETAIL_SC: withData<MailDetailInfoSC>('MAIL_DETAIL_SC') },
} as const;
