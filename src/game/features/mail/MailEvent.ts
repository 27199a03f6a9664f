import { withData } from '#src/framework';
import type { MailDetailInfoSC } from '#src/gen/messages';

export const mmailEvent = {
  MAIL_EVENT: { MAIL_LIST_SC: 'MAIL_LIST_SC' },
  MAIL_DETAIL_EVENT: { MAIL_DETAIL_SC: withData<MailDetailInfoSC>('MAIL_DETAIL_SC') },
} as const;
