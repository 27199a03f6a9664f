import { withData } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import type { ComprehendBaseInfo, PushComprehendSingleSC } from '#src/gen/messages';
import type { RoomAddress } from './UniqueConst';

export const muniqueEvent = {
  UNIQUE_EVENT_ID: {
    // Fired on the event bus.
    UPDATE_UNIQUE_CAMPREHEND: 'UPDATE_UNIQUE_CAMPREHEND',
    UPDATE_UNIQUE_REDUCETIME: 'UPDATE_UNIQUE_REDUCETIME',
    /** With the room that was claimed. */
    UPDATE_UNIQUE_REWARD: withData<RoomAddress>('UPDATE_UNIQUE_REWARD'),
    /** With the auxiliary materials that are being chosen. */
    UPDATE_ATTRIBUTE: withData<ItemNum[]>('UPDATE_ATTRIBUTE'),

    // Fired on `UniqueLogic`.
    UPDATE_RECORD: withData<ComprehendBaseInfo>('UPDATE_RECORD'),
    UPDATE_ALL_ROOMS: 'UPDATE_ALL_ROOMS',
    UPDATE_ONE_ROOM: withData<PushComprehendSingleSC>('UPDATE_ONE_ROOM'),
  },
} as const;
