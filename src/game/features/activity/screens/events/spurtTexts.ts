import { mstring } from '#src/framework';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { ActivityCfg } from '../../ActivityCfg';

/** Its scores are nodes of the road. */
const TRAVEL_SPRINT = 1;

/** Where the player stands: the travel sprint shows the node being played, whatever the score. */
export const standingText = (sprintId: number, score: number): string =>
  sprintId === TRAVEL_SPRINT ? TravelLogic.instance.getProgressText() : mstring.numFormat(score);

export const scoreText = (sprintId: number, score: number): string =>
  sprintId === TRAVEL_SPRINT ? TravelLogic.instance.getProgressText(score) : mstring.numFormat(score);

/** The sprint's sentence about a target. */
export const targetText = (sprintId: number, current: string, rate: number): string =>
  mstring.replaceString(ActivityCfg.getSpurtTargetDesc(sprintId)?.RateDesc ?? '', current, scoreText(sprintId, rate));
