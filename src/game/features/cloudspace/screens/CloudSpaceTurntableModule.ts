/*
 * Shows a prize wheel whose outcome is known before it turns: `moduleData` brings both the prizes
 * on display and those won. The button starts the spin and, pressed again, cuts it short;
 * otherwise a timer ends it. Either way `stop` halts the wheel and hides the screen after a short
 * pause, and hiding is what shows the reward.
 */
import { fClass, FViewBinder, type JTimer, type OpenData } from '#src/framework';
import { PrizeWheel } from '#src/game/bases/PrizeWheel';
import type { ItemNum } from '#src/game/config/ItemNum';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { CompItemInfoGui } from '#src/gen/gui/Common';
import { CloudSpaceTurntableUIGui } from '#src/gen/gui/CloudSpace';
import type { ItemListInfo } from '#src/gen/messages';
import { CloudSpaceCfg } from '../CloudSpaceCfg';

const SLOTS = [0, 1, 2, 3, 4, 5, 6, 7] as const;
const TURNS = 5;
const SECONDS = { SPIN: 5, UNTIL_REST: 5.25, ON_PRIZE: 0.5 };

const prizeOf = ({ itemId }: ItemListInfo): ItemNum => CloudSpaceCfg.getWheelPrize(itemId);

/** The wheel of a cell. The server has drawn and given the prize before it turns. */
@fClass('CloudSpaceTurntableModule')
export class CloudSpaceTurntableModule extends CompPanelUIBase<
  CloudSpaceTurntableUIGui,
  OpenData<'CloudSpaceTurntableModule'>
> {
  override guiCls = CloudSpaceTurntableUIGui;
  override binderCls = CloudSpaceTurntableBinder;
}

@fClass('CloudSpaceTurntableBinder')
class CloudSpaceTurntableBinder extends FViewBinder<CloudSpaceTurntableModule> {
  /**
   * Moves only forward while the screen is open, and `beforeShow` sets it back. Once it is
   * 'stopped', further taps on the button do nothing.
   */
  private phase: 'waiting' | 'spinning' | 'stopped' = 'waiting';
  private won: ItemNum[] = [];
  private wheel!: PrizeWheel<CompItemInfoGui>;
  private restTimer: JTimer | null = null;

  override initViews(): void {
    const gui = this.guiComp;
    this.wheel = new PrizeWheel(
      gui.m_arrowSp,
      SLOTS.map(n => gui[`m_item${n}`]),
    );
  }

  override addEvents(): void {
    this.guiComp.m_roratyBtn.onClick(() => {
      if (this.phase === 'waiting') this.spin();
      else if (this.phase === 'spinning') this.stop();
    });
  }

  override beforeShow(): void {
    const { rewards, getRewards } = this.moduleData;
    this.won = getRewards.map(prizeOf);
    this.phase = 'waiting';
    this.wheel.show(rewards.map(prizeOf), (cell, i) => {
      const light = cell.m_btnItem.getChild('itemLight');
      if (light && !CloudSpaceCfg.getSingleoutTurntableCfgById(rewards[i]!.itemId)?.IsShow) light.visible = false;
    });
  }

  private spin(): void {
    this.phase = 'spinning';
    this.wheel.spinTo(this.won[0], TURNS, SECONDS.SPIN);
    // The timer outlasts the spin by a quarter of a second (5.25 against 5), so an undisturbed
    // wheel has finished turning when `stop` runs.
    this.restTimer = this.module.timer.timeOut(this, SECONDS.UNTIL_REST, () => this.stop());
  }

  private stop(): void {
    this.phase = 'stopped';
    // After a tap has stopped the wheel, the timer would otherwise call `stop` a second time and
    // schedule another hide.
    this.restTimer?.stop();
    this.wheel.stop();
    this.module.timer.timeOut(this, SECONDS.ON_PRIZE, () => this.module.hide());
  }

  /** A lost line may end it before the wheel has stopped, or turned. */
  override onHide(): void {
    // `won` is filled in `beforeShow`, so the reward can be shown even if the wheel was never
    // spun.
    muiUtil.showReward(this.won);
  }
}
