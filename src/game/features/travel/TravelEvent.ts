import { withData } from '#src/framework';
import type { MeetAffairInfoSC } from '#src/gen/messages';

export const mtravelEvent = {
  TRAVEL_EVENT_ID: {
    // Fired on `TravelLogic`.
    UPDATE_TRAVEL_PROGREE: 'UPDATE_TRAVEL_PROGREE',
    UPDATE_HANGUP_INFO: 'UPDATE_HANGUP_INFO',
    /** A quick hang-up changed the counts. */
    UPDATE_TRAVEL_SUR: 'UPDATE_TRAVEL_SUR',
    /** The idle income or the counts changed. */
    UPDATE_TRAVEL_REDDOT: 'UPDATE_TRAVEL_REDDOT',
    /** The chapter box of this node was opened. */
    UPDATE_TRAVEL_BOX: withData<number>('UPDATE_TRAVEL_BOX'),
    /** The rewards of a chapter box have been shown. */
    UPDATE_TRAVEL_MAP: 'UPDATE_TRAVEL_MAP',

    // Fired on the bus.
    UPDATE_TRAVEL_REWARD_ITEM: 'UPDATE_TRAVEL_REWARD_ITEM',
    UPDATE_TRAVEL_REWARD_HREO: 'UPDATE_TRAVEL_REWARD_HREO',
    /** The list of chance meetings was replaced. */
    UPDATE_COMEACROES: withData<MeetAffairInfoSC>('UPDATE_COMEACROES'),
    UPDATE_COMEACROES_RED_DOT: 'UPDATE_COMEACROES_RED_DOT',
    /** The clues were replaced, or one of them changed. */
    UPDATE_MEET_CLUEDATA: 'UPDATE_MEET_CLUEDATA',
    /** A step of a story event is over. */
    SHOW_MAZE_REWAVE: 'SHOW_MAZE_REWAVE',
  },
} as const;
