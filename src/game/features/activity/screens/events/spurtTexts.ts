import { mstring } from '#src/framework';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { ActivityCfg } from '../../ActivityCfg';

/** Its scores are nodes of the road: the last that was passed, not the one being played. */
const TRAVEL_SPRINT = 1;

export const scoreText = (sprintId: number, score: number): string =>
  sprintId === TRAVEL_SPRINT ? TravelLogic.instance.getProgressText(score) : mstring.numFormat(score);

/** The sprint's sentence about a target. */
export const targetText = (sprintId: number, score: number, rate: number): string => {
  const sentence = ActivityCfg.getSpurtTargetDesc(sprintId)?.RateDesc ?? '';
  return mstring.replaceString(sentence, scoreText(sprintId, score), scoreText(sprintId, rate));
};
