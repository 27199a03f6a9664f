import { mlang, mstring } from '#src/framework';
import type { CompPeakEasyItemGui, CompPeakItemGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { type MatchResult, type MatchStatus, mpeakConst } from '../PeakConst';
import { mpeakUtils } from '../PeakUtils';

const { BATTLE_STATUS, BETS_MUL, FINAL_SCHEDULE_ID, MATCH_RESULT, MATCH_STATUS } = mpeakConst;
const LOSER_FINAL_INDEX = 2;

export interface MatchState {
  status: MatchStatus;
  /** A bye. */
  isMissing: boolean;
  /** The side that the player has cheered for. */
  backed: 'atk' | 'def' | undefined;
}

/** Draws what the list's row and the bet panel's card share: title, cheer counts, odds and the two players. */
export function drawMatch(
  view: CompPeakItemGui | CompPeakEasyItemGui,
  battle: PeakBattleInfo,
  schedule: PeakScheduleInfo,
): MatchState {
  const { attacking, defending } = battle;
  const { HAS_BETS, FEEDBACK_BETS } = mlang.text(mpeakConst.LANG_KEY);
  const { status, result } = standingOf(battle, schedule);
  const isMissing = result === MATCH_RESULT.MISSING;
  view.m_title.text = titleOf(battle, schedule);
  for (const [key, side] of [
    ['atk', attacking],
    ['def', defending],
  ] as const) {
    view[`m_${key}_zhuwei`].text = mstring.replaceString(HAS_BETS, side?.cheerNum ?? 0);
    view[`m_${key}_times`].text = mstring.replaceString(FEEDBACK_BETS, (side?.cheerRate ?? 0) / BETS_MUL);
  }
  view.m_item.updateUI({ status, result, attacking, defending });
  return { status, isMissing, backed: attacking?.placeStatus ? 'atk' : defending?.placeStatus ? 'def' : undefined };
}

/** How far a match is, and who has won it. */
export function standingOf(
  { defending, status: state, win }: PeakBattleInfo,
  schedule: PeakScheduleInfo,
): { status: MatchStatus; result: MatchResult } {
  const status = mpeakUtils.toMatchStatus(schedule);
  if (!defending || state === BATTLE_STATUS.BYE) return { status, result: MATCH_RESULT.MISSING };
  // A record that came before the stage's end names no winner yet.
  const isDecided = status === MATCH_STATUS.AFTER && state === BATTLE_STATUS.ENDED;
  return { status, result: !isDecided ? MATCH_RESULT.NONE : win === 0 ? MATCH_RESULT.ATK : MATCH_RESULT.DEF };
}

/** Of a final also what it decides. */
export function titleOf({ groupId, index }: PeakBattleInfo, { scheduleId }: PeakScheduleInfo): string {
  const { DETAIL_TITLE, DETAIL_TITLE_WIN, DETAIL_TITLE_LOSE } = mlang.text(mpeakConst.LANG_KEY);
  if (scheduleId !== FINAL_SCHEDULE_ID) return mstring.replaceString(DETAIL_TITLE, index);
  const group = PeakCfg.getGroupCfgByGroup(groupId);
  const isForThird = group?.LoserFinal === 1 && index === LOSER_FINAL_INDEX;
  return mstring.replaceString(isForThird ? DETAIL_TITLE_LOSE : DETAIL_TITLE_WIN, group?.Name ?? '');
}
