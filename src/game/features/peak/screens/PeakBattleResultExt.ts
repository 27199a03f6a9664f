/*
 * Shows the outcome of a replayed match: both players, the winning side and a title animation. The
 * match travels in extData of the battle's result, which updateUI casts to PeakBattleInfo without
 * a check, so whoever starts the replay has to put one there.
 */
import { fClass } from '#src/framework';
import type { BattleResultData } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { PeakBattleResultGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo } from '#src/gen/messages';
import { mpeakConst } from '../PeakConst';
import { isVictory } from '../PeakUtils';

const { MATCH_RESULT, MATCH_STATUS } = mpeakConst;

/** Who won a replayed match. The battle's result screen builds it, and closes it. */
@fClass('PeakBattleResultExt')
export class PeakBattleResultExt extends PeakBattleResultGui {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_btnRecord.onClick(this._onClickRecord, this);
  }

  updateUI({ win, extData }: BattleResultData): void {
    const { attacking, defending } = extData as PeakBattleInfo;
    const result = win ? MATCH_RESULT.ATK : MATCH_RESULT.DEF;
    // BEFORE keeps the fight effect from being set up, which PROCESS would do; the winner is shown
    // through result alone.
    this.m_item.updateUI({ status: MATCH_STATUS.BEFORE, result, attacking, defending });
    this.showTitSpineAni(isVictory(win, { defending }));
  }

  showTitSpineAni(win = true): void {
    mbattleRecUIUtil.playResultTitle(this.m_titleAni, win);
  }

  private _onClickRecord(): void {
    BattleLogic.instance.showRecord();
  }
}
