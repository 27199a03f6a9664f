import { withData } from '#src/framework';
import type { MeetAffairInfoSC } from '#src/gen/messages';

export const mtravelEvent = {
  TRAVEL_EVENT_ID: {
    UPDATE_TRAVEL_PROGREE: 'UPDATE_TRAVEL_PROGREE',
    UPDATE_HANGUP_INFO: 'UPDATE_HANGUP_INFO',
    /** Idle income is another. */
    UPDATE_TRAVEL_REDDOT: 'UPDATE_TRAVEL_REDDOT',
    /** bus: chance meetings. */
    UPDATE_COMEACROES: withData<MeetAffairInfoSC>('UPDATE_COMEACROES'),
    /** bus */
    UPDATE_COMEACROES_RED_DOT: 'UPDATE_COMEACROES_RED_DOT',
    /** bus: what was heard of further meetings. */
    UPDATE_MEET_CLUEDATA: 'UPDATE_MEET_CLUEDATA',
    /** bus: a step of a story event is over. */
    SHOW_MAZE_REWAVE: 'SHOW_MAZE_REWAVE',
  },
} as const;
