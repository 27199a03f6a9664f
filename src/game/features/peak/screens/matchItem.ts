import { mlang, mstring } from '#src/framework';
import type { CompPeakEasyItemGui, CompPeakItemGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { type MatchStatus, mpeakConst } from '../PeakConst';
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
  const { attacking, defending, win } = battle;
  const { HAS_BETS, FEEDBACK_BETS } = mlang.text(mpeakConst.LANG_KEY);
  const status = mpeakUtils.toMatchStatus(schedule);
  const isMissing = !defending || battle.status === BATTLE_STATUS.BYE;
  const winner = win === 0 ? MATCH_RESULT.ATK : MATCH_RESULT.DEF;
  // A row can be drawn after the stage's end from a record that came before it, and that names no winner yet.
  const isDecided = status === MATCH_STATUS.AFTER && battle.status === BATTLE_STATUS.ENDED;
  const result = isMissing ? MATCH_RESULT.MISSING : isDecided ? winner : MATCH_RESULT.NONE;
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

function titleOf({ groupId, index }: PeakBattleInfo, { scheduleId }: PeakScheduleInfo): string {
  const { DETAIL_TITLE, DETAIL_TITLE_WIN, DETAIL_TITLE_LOSE } = mlang.text(mpeakConst.LANG_KEY);
  if (scheduleId !== FINAL_SCHEDULE_ID) return mstring.replaceString(DETAIL_TITLE, index);
  const group = PeakCfg.getGroupCfgByGroup(groupId);
  const isForThird = group?.LoserFinal === 1 && index === LOSER_FINAL_INDEX;
  return mstring.replaceString(isForThird ? DETAIL_TITLE_LOSE : DETAIL_TITLE_WIN, group?.Name ?? '');
}
