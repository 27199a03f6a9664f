/*
 * Shows the celebration as a full screen with three tabs, each switching to its own panel. The
 * module only declares what the screen is built from, and the binder does the work: it wraps the
 * panels, wires the tabs and selects the first panel on first show. Tabs, panels and controller
 * pages share one index, so their orders must agree.
 */
import { fClass, FViewBinder } from '#src/framework';
import { WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { MysteryCelebrationUIGui } from '#src/gen/gui/MysteryCelebration';
import { mmysteryCelebrationConst } from '../MysteryCelebrationConst';
import { type CelebrationPanel, McCelebrationMoudle, McExchangeMoudle, McGiftMoudle } from './celebrationPanels';

const { NULL, CELEBRATION, GIFT } = mmysteryCelebrationConst.PANEL_INDEX;

/** The celebration's board, exchange and gifts. None of them can be played. */
@fClass('MysteryCelebrationModule')
export class MysteryCelebrationModule extends CompFullUIBase<MysteryCelebrationUIGui> {
  override guiCls = MysteryCelebrationUIGui;
  override binderCls = MysteryCelebrationBinder;
  override depLogic = ActivityBattlePassLogic;
  override langKey = 'MYSTERY_CELEBRATION' as const;
  override defData = WITH_TOP_BAR;
}

@fClass('MysteryCelebrationBinder')
class MysteryCelebrationBinder extends FViewBinder<MysteryCelebrationModule> {
  /**
   * Starts at -1, which equals no tab, so the first selection is not dismissed as a repeat.
   */
  private _currPanelIndex: number = NULL;
  /** By `PANEL_INDEX`, like the tabs. */
  private panels: CelebrationPanel[] = [];

  private get tabs() {
    return [this.guiComp.m_btnCelebration, this.guiComp.m_btnExchange, this.guiComp.m_btnGift];
  }

  override initViews(): void {
    const { m_CelebrationPanel, m_ExchangePanel, m_GiftPanel } = this.guiComp;
    // The order must follow PANEL_INDEX: celebration, exchange, gift.
    this.panels = [
      new McCelebrationMoudle(m_CelebrationPanel),
      new McExchangeMoudle(m_ExchangePanel),
      new McGiftMoudle(m_GiftPanel),
    ];
  }

  override addEvents(): void {
    this.tabs.forEach((tab, index) => tab.onClick(() => this.selectPanel(index)));
  }

  override beforeShow(): void {
    this.guiComp.m_showAnim.play();
    // If this binder is shown again, the panel chosen earlier stays selected and is not refreshed.
    if (this._currPanelIndex === NULL) this.selectPanel(CELEBRATION);
  }

  private selectPanel(index: number): void {
    // Tapping the current tab changes nothing and does not refresh its panel.
    if (index === this._currPanelIndex) return;
    this._currPanelIndex = this.guiComp.m_panelInex.selectedIndex = index;
    this.tabs.forEach((tab, i) => (tab.selected = i === index));
    // The top bar belongs to the gift panel alone and is hidden on the other two.
    if (this.module.compTop) this.module.compTop.visible = index === GIFT;
    // The board has no refresh, hence the optional call.
    this.panels[index]!.refresh?.();
  }
}
