/*
 * Fills one row of a match list from a match and its stage, and turns taps on that row into a bet
 * panel or a replay request. updateUI stores the match and the state that drawMatch returns; the
 * handlers set up in onConstruct read those fields at the time of the tap, so a row reused for
 * another match acts on the one drawn last. updateUI has to run before a tap can be answered.
 */
import { fClass, mlang, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { CompPeakItemGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakScheduleInfo } from '#src/gen/messages';
import { mpeakConst } from '../PeakConst';
import { mpeakProto } from '../PeakProto';
import { takesCheers } from '../PeakUtils';
import { drawMatch, type MatchState } from './matchItem';

const { BETS_ITEM_ID, BETS_TYPE, MATCH_STATUS } = mpeakConst;

/** A match in the list of a stage, with its cheers and its replay. */
@fClass('CompPeakItemExt')
export class CompPeakItemExt extends CompPeakItemGui {
  private battle!: PeakBattleInfo;
  private match!: MatchState;

  protected override onConstruct(): void {
    super.onConstruct();
    const bet = (betsType: number) => () =>
      mmodule.showGuiModule(ModuleName.PeakBetsModule, { data: this.battle, betsType });
    this.m_atk_bets.onClick(bet(BETS_TYPE.ATK));
    this.m_def_bets.onClick(bet(BETS_TYPE.DEF));
    this.m_item.m_vs_touch.onClick(() => this.replay());
  }

  updateUI(battle: PeakBattleInfo, schedule: PeakScheduleInfo): void {
    this.battle = battle;
    const { status, isMissing, backed } = (this.match = drawMatch(this, battle, schedule));
    const isOpen = !isMissing && takesCheers(battle.groupId, schedule.scheduleId);
    const winner = this.m_item.m_result.selectedPage;
    this.m_allowBets.selectedPage = !isOpen ? 'no' : status === MATCH_STATUS.BEFORE && !backed ? 'yes' : 'beted';
    // A backed match loses this part once it is over. An unbacked one in an open stage keeps it,
    // with m_allowBets on 'beted' from the moment the status leaves BEFORE.
    this.m_showZhuwei.selectedPage = yesNo(isOpen && !(backed && status === MATCH_STATUS.AFTER));
    this.m_result.selectedPage = winner === 'null' ? 'none' : winner;
    this.m_betState.selectedPage = backed ?? 'no';
    if (!backed) return;
    // A free cheer has a stake of 0, so the `||` below shows FREE for 0 as well as for a missing
    // stake.
    const stake = (backed === 'atk' ? battle.attacking : battle.defending)?.placeBet;
    this[`m_${backed}_bet_num`].text = String(stake || mlang.text('COMMON').FREE);
    mitemUtil.setItemIcon(BETS_ITEM_ID, this[`m_${backed}_bet_icon`]);
  }

  private replay(): void {
    const { groupId, scheduleId, battleId } = this.battle;
    if (this.match.status === MATCH_STATUS.BEFORE) return;
    if (this.match.isMissing) mpopupUtil.toast(mlang.text(mpeakConst.LANG_KEY).DETAIL_BATTLE_MISSING);
    else mpeakProto.getPeakFightProgressReq({ groupId, scheduleId, battleId });
  }
}
