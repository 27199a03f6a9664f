/*
 * Draws the hero picker's cells for a bounty and passes taps and long presses on to a `PartyHost`.
 * The choice itself lives with the host, which is asked about each hero as its cell is drawn, so
 * the cells must be drawn again after a change.
 */
import { fClass, mlang, mstring, mtime } from '#src/framework';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { OfferHeroItemGui } from '#src/gen/gui/Junto';
import type { UiObject } from '#src/uikit';
import { isBusy, type OfferHero } from '../../JuntoOfferLogic';
import { HELPING_MARK } from './bountyViews';

/** The screen that uses the picker. */
export interface PartyHost {
  isChosen(hero: OfferHero): boolean;
  toggle(hero: OfferHero): void;
  hold(hero: OfferHero): void;
}

/** The heroes that may fill a place on a bounty. */
@fClass('JuntoOfferRewardModel')
export class JuntoOfferRewardModel extends CommonFilterRole<OfferHero> {
  host: PartyHost | null = null;

  override initCellInfo(cell: UiObject, hero: OfferHero): void {
    const { m_cell, m_lblOwner } = cell as OfferHeroItemGui;
    const { m_maskState, m_imgTit } = m_cell;
    super.initCellInfo(m_cell, hero);
    m_lblOwner.text = hero.playerName ?? '';
    showIcon(HELPING_MARK, m_imgTit);
    // Being busy outranks being chosen, and a tap on a busy hero shows a toast instead of reaching
    // `toggle`.
    m_maskState.selectedPage = isBusy(hero) ? 'yes' : this.host?.isChosen(hero) ? 'mask' : 'no';
    cell.onLongPress(() => this.host?.hold(hero));
  }

  override onClickHeadCell(_cell: UiObject, hero: OfferHero): void {
    if (!isBusy(hero)) return this.host?.toggle(hero);
    // `helpTime` is an end time in milliseconds: with 90 000 to go, 90 seconds are formatted.
    const left = mtime.timeLeft((hero.helpTime! - mtime.getTime()) / 1000, mtime.ZHM);
    mpopupUtil.toast(mstring.replaceString(mlang.text('JUNTO').OFFER_REWARD.ROLE_HELP_OCCUPY, left));
  }
}
