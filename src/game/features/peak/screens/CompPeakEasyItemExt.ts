import { fClass } from '#src/framework';
import { CompPeakEasyItemGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakScheduleInfo } from '#src/gen/messages';
import { drawMatch } from './matchItem';

/** A match without buttons, at the top of the bet panel. */
@fClass('CompPeakEasyItemExt')
export class CompPeakEasyItemExt extends CompPeakEasyItemGui {
  updateUI(battle: PeakBattleInfo, schedule: PeakScheduleInfo): void {
    this.m_betType.selectedPage = drawMatch(this, battle, schedule).backed ?? 'none';
  }
}
