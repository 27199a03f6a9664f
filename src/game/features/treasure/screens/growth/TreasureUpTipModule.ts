/*
 * Shows the given lines, starts each row's movement a little after the one before, and hides the
 * panel by a delayed call. Without lines that call has no delay.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TreasureUpTipGui } from '#src/gen/gui/TreasureEquip';
import { UiTween } from '#src/uikit';
import { TreasurePanelBase } from '../TreasurePanelBase';

/** Seconds between two lines, and until the tip closes. */
const STAGGER = 0.05;
const LIFE = 1;

/** Lines that slide in one after the other and vanish. */
@fClass('TreasureUpTipModule')
export class TreasureUpTipModule extends TreasurePanelBase<TreasureUpTipGui, OpenData<'TreasureUpTipModule'>> {
  override guiCls = TreasureUpTipGui;
  override binderCls = TreasureUpTipBinder;
  override defData: PanelOptions = { opaque: false, emptyClose: true, showChatBtn: false };
}

@fClass('TreasureUpTipBinder')
class TreasureUpTipBinder extends FViewBinder<TreasureUpTipModule> {
  override update({ data: lines = [] }: OpenData<'TreasureUpTipModule'>): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, { m_richText, m_move }) => {
      m_richText.text = lines[i]!;
      // The first line starts at once and the fourth, with i = 3, after 0.15 seconds.
      m_move.play({ delay: STAGGER * i });
    };
    m_list.numItems = lines.length;
    // The tip may be updated while it is open; the closing call of the earlier lines would
    // otherwise cut the new ones short.
    UiTween.killOf(this);
    UiTween.delayedCall(lines.length ? LIFE : 0, () => this.module?.hide()).setOwner(this);
  }
}
