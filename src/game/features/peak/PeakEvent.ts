import { withData } from '#src/framework';
import type {
  PeakCheerSC,
  PeakCompetitionSC,
  PeakEnrollSC,
  PeakFightProgressSC,
  PeakHistoryRankSC,
  PeakInfoSC,
} from '#src/gen/messages';

/** Fired on `PeakLogic`. */
export const mpeakEvent = {
  UPDATE_EVENT: { UPDATE_PEAK_INFO: withData<PeakInfoSC>('UPDATE_PEAK_INFO') },
  PEAK_ENROLL: withData<PeakEnrollSC>('PEAK_ENROLL'),
  PEAK_HISTORY: withData<PeakHistoryRankSC>('PEAK_HISTORY'),
  PEAK_DETAIL: withData<PeakCompetitionSC>('PEAK_DETAIL'),
  PEAK_BETS_SUCCESS: withData<PeakCheerSC>('PEAK_BETS_SUCCESS'),
  /** The list of matches is out of date. */
  PEAK_DETAIL_REFRESH: 'PEAK_DETAIL_REFRESH',
  /** A replay has started. */
  PEAK_DETAIL_REPORT: withData<PeakFightProgressSC>('PEAK_DETAIL_REPORT'),
} as const;
