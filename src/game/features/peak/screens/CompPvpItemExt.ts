/*
 * Draws two opponents and the state of their match from plain data. updateUI sets the status and
 * the result first, then the sides that are present. The status and the result also have public
 * methods of their own, so a caller can change one without drawing the players again.
 */
import { fClass, mstring } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { CompPvpItemGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakPlayerInfo } from '#src/gen/messages';
import { type MatchResult, type MatchStatus, mpeakConst } from '../PeakConst';
import { drawEntrant } from './entrant';

const { MATCH_STATUS, RESULT_2_CTRL, STATUS_2_CTRL } = mpeakConst;

/**
 * Status and result come from the caller and not from the match, so a result can be shown with an
 * unrelated status, as the battle's result screen does with BEFORE.
 */
export interface PvpItemData extends Pick<PeakBattleInfo, 'attacking' | 'defending'> {
  status: MatchStatus;
  result: MatchResult;
}

/** The two players of a match, face to face. */
@fClass('CompPvpItemExt')
export class CompPvpItemExt extends CompPvpItemGui {
  updateUI({ status, result, attacking, defending }: PvpItemData): void {
    this.updateMatchStatus(status);
    this.updateMatchResult(result);
    if (attacking) this.drawSide('atk', attacking.playerInfo);
    if (defending) this.drawSide('def', defending.playerInfo);
  }

  updateMatchStatus(status: MatchStatus): void {
    this.m_status.selectedPage = STATUS_2_CTRL[status];
    if (status !== MATCH_STATUS.PROCESS) return;
    // Taken before the effect sizes the holder, which its relations would answer by moving it.
    this.m_pking3d.srcPos ??= { x: this.m_pking3d.x, y: this.m_pking3d.y };
    mspineUtil.setSpine(BundleName.Common, 'Ani/ui_bsxq_duizhan/ui_bsxq_duizhan', this.m_pking3d, 'play1');
  }

  updateMatchResult(result: MatchResult): void {
    this.m_result.selectedPage = RESULT_2_CTRL[result];
  }

  /**
   * The side is spliced into the widget names, so 'atk' reaches m_atk_name and m_atk_head. Widgets
   * of the two sides must keep names that differ in this part alone.
   */
  private drawSide(side: 'atk' | 'def', player: PeakPlayerInfo): void {
    this[`m_${side}_name`].text = player.name;
    this[`m_${side}_fight_power`].title = mstring.numFormat(player.fightValue);
    drawEntrant(player, this[`m_${side}_head`], this[`m_${side}_title`]);
    showIcon(mcommonConst.CAMP_ICON2[player.camp], this[`m_${side}_bar_or_good`]);
  }
}
