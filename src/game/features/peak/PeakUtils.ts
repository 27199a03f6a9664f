import { mtime } from '#src/framework';
import type { PeakScheduleInfo } from '#src/gen/messages';
import { type MatchStatus, mpeakConst } from './PeakConst';

export const mpeakUtils = {
  toMatchStatus({ cheerTime, endTime }: Pick<PeakScheduleInfo, 'cheerTime' | 'endTime'>): MatchStatus {
    const { BEFORE, PROCESS, AFTER } = mpeakConst.MATCH_STATUS;
    const now = mtime.getTime();
    return now < cheerTime ? BEFORE : now < endTime ? PROCESS : AFTER;
  },
};
