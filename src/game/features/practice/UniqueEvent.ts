import { withData } from '#src/framework';
import type { PushComprehendSingleSC } from '#src/gen/messages';

export const muniqueEvent = {
  UNIQUE_EVENT_ID: {
    UPDATE_ALL_ROOMS: 'UPDATE_ALL_ROOMS',
    UPDATE_ONE_ROOM: withData<PushComprehendSingleSC>('UPDATE_ONE_ROOM'),
  },
} as const;
