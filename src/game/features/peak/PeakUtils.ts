import { mtime } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import type { PeakBattleInfo, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from './PeakCfg';
import { type MatchStatus, mpeakConst } from './PeakConst';

export const mpeakUtils = {
  toMatchStatus({ cheerTime, endTime }: Pick<PeakScheduleInfo, 'cheerTime' | 'endTime'>): MatchStatus {
    const { BEFORE, PROCESS, AFTER } = mpeakConst.MATCH_STATUS;
    const now = mtime.getTime();
    return now < cheerTime ? BEFORE : now < endTime ? PROCESS : AFTER;
  },
};

/** Whether spectators may cheer in this group at this stage; in the final they always may. */
export const takesCheers = (groupId: number, scheduleId: number): boolean =>
  scheduleId === mpeakConst.FINAL_SCHEDULE_ID || PeakCfg.getGroupCfgByGroup(groupId)?.IfCanStake === 1;

/** Whether a match belongs to a group's stage. The finals of all groups are one stage. */
export const isOf = (
  match: { groupId: number; scheduleId: number },
  { groupId, scheduleId }: { groupId: number; scheduleId: number },
): boolean =>
  match.scheduleId === scheduleId && (scheduleId === mpeakConst.FINAL_SCHEDULE_ID || match.groupId === groupId);

/** Whether the end of a replayed match is shown as a victory: the player's own in either place, or else the attacker's. */
export const isVictory = (hasAttackerWon: boolean, match?: Pick<PeakBattleInfo, 'defending'>): boolean =>
  hasAttackerWon !== (match?.defending?.playerInfo.playerId === muser.myData.attrInfo.playerId);
