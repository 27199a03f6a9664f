import { mtime } from '../../framework';
import { mcommonConst } from '../config/CommonConst';

const NIGHT = mcommonConst.DATA_UPDATE_TIME * mtime.ONE_HOUR_MILLSECS;

export const mcommonUtil = {
  /** Whether the game's day, which begins in the morning, has changed between two times. */
  isTimeDayReset: (a: number, b: number): boolean => mtime.isDiffDay(a - NIGHT, b - NIGHT),
};
