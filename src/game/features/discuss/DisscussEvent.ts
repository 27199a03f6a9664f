import { withData } from '#src/framework';
import type { AuditInfo, CommentLikeSC, CommentListSC } from '#src/gen/messages';

/** Fired on `DisscussLogic`. */
export const mdisscussEvent = {
  DISSCUSS_EVENT_ID: {
    UPDATE_LIST: withData<CommentListSC>('UPDATE_LIST'),
    /** The server took a comment or a reply, which now waits for its audit. */
    UPDATE_DISSCUSS: withData<AuditInfo>('UPDATE_DISSCUSS'),
    UPDATE_DISSCUSS_LIKE: withData<CommentLikeSC>('UPDATE_DISSCUSS_LIKE'),
  },
} as const;
