/*
 * Compares the idle rates of the node passed before with those of the node passed now, and shows
 * each pair in a floating tip on the given screen. The logic's flag isShowRewardChange starts a
 * round, and isTellingRates stays set until the round has ended or been stopped.
 */
import type { FViewModule, JTimer } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { PopupLogic } from '#src/game/shell/alerts/PopupLogic';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TravelTipViewGui } from '#src/gen/gui/Travel';
import { TravelLogic } from '../TravelLogic';

/** Tells, one rate each second, how a passed node has changed the idle income. */
export class RateTips {
  /** The last node passed, as of the last progress update. */
  private passed = 0;
  private _rewardTimer: JTimer | null = null;
  private tip: TravelTipViewGui | null = null;

  constructor(private readonly screen: FViewModule) {}

  updateRewardChange(): void {
    const logic = TravelLogic.instance;
    const { overTravelId } = logic.getTravelProgress();
    // Both are read before the field moves on, which happens on every update, told or not.
    const [before, now] = [this.passed, overTravelId].map(node => logic.getIdleRates(node));
    this.passed = overTravelId;
    if (this.tip) this.tip.visible = logic.isShowRewardChange;
    if (!logic.isShowRewardChange) return;
    logic.isShowRewardChange = false;
    // Ends a round still running. It also resets isTellingRates, so it has to come before that
    // flag is set.
    this.stop();
    // Without rates on either side, or with all of them equal, there is nothing to tell.
    if (!before || !now || now.every((rate, i) => rate.num === before[i]!.num)) return;
    let next = 0;
    logic.isTellingRates = true;
    this._rewardTimer = this.screen.timer.schedule(this, 1, () => {
      // A chapter's end brings its chest first, and what that holds.
      if (TravelLogic.instance.mazeData.rewardBoxList.length || PopupLogic.instance.isPresenting) return;
      // Checked one tick after the last rate, so that its tip gets its second before stop()
      // removes it.
      if (next === now.length) return this.stop();
      this.createRewardChangeNode(before[next]!.num, now[next]!);
      next++;
    });
  }

  stop(): void {
    this._rewardTimer?.stop();
    this._rewardTimer = null;
    this.removeTip();
    TravelLogic.instance.isTellingRates = false;
  }

  private createRewardChangeNode(before: number, { itemId, num }: ItemNum): void {
    this.removeTip();
    const tip = (this.tip = this.screen.guiComp.addChild(TravelTipViewGui.createInstance()));
    const body = tip.m_ani;
    body.m_oldLabel.text = `${before}/分`;
    body.m_newLabel.text = `${num}/分`;
    mitemUtil.setItemIcon(itemId, body.m_icon2);
    body.setScale(0);
    body.alpha = 0;
    body.m_ani.play();
    tip.name = 'transitionNode';
    tip.touchable = false;
    tip.center();
    // The tip goes when its animation ends, or sooner if the next rate replaces it.
    tip.m_floatAni.play({ done: () => this.removeTip() });
  }

  private removeTip(): void {
    this.tip?.dispose();
    this.tip = null;
  }
}
