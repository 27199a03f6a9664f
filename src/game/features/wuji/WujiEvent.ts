/*
 * Names the events by which WujiLogic tells the screens of changes; those made with withData carry
 * the level they concern.
 */
import { withData } from '#src/framework';

export const mwujiEvent = {
  CHALLENGE_LEVEL: withData<{ chapterId: number; levelId: number }>('RECHALLENGE_NOW_LEVEL'),
  SELECT_NEXT_LEVEL: withData<{ chapterId: number; levelId: number; index: number }>('CHALLENGE_NEXT_LEVEL'),
  UPDATE_REWARD_RED_DOT: 'UPDATE_REWARD_RED_DOT',
  UPDATE_GET_BOX_DATA: 'UPDATE_GET_BOX_DATA',
  UPDATE_QUICK_WINS_COUNT: 'UPDATE_QUICK_WINS_COUNT',
} as const;
