import type { FViewModule, JTimer } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { TravelTipViewGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../TravelCfg';
import { TravelLogic } from '../TravelLogic';

const RATES = ['Reward1', 'Reward2', 'Reward3'] as const;

/** Tells, one rate each second, how a passed node has changed the idle income. */
export class RateTips {
  /** The node at the last progress update. */
  private oldTravelId = 0;
  private _rewardTimer: JTimer | null = null;
  private tip: TravelTipViewGui | null = null;

  constructor(private readonly screen: FViewModule) {}

  updateRewardChange(): void {
    const logic = TravelLogic.instance;
    const { traveId } = logic.mazeData;
    const [before, now] = [this.oldTravelId, traveId].map(id => TravelCfg.getTravelReward()?.[id]);
    this.oldTravelId = traveId;
    if (this.tip) this.tip.visible = logic.isShowRewardChange;
    if (!logic.isShowRewardChange) return;
    logic.isShowRewardChange = false;
    this.stop();
    if (!before || !now || RATES.every(rate => before[rate][1] === now[rate][1])) return;
    const left = [...RATES];
    this._rewardTimer = this.screen.timer.schedule(
      this,
      1,
      () => this.createRewardChangeNode(left.shift()!, before, now),
      RATES.length,
    );
  }

  stop(): void {
    this._rewardTimer?.stop();
    this._rewardTimer = null;
    this.removeTip();
  }

  private createRewardChangeNode(
    rate: (typeof RATES)[number],
    before: Row<'afk_reward'>,
    now: Row<'afk_reward'>,
  ): void {
    this.removeTip();
    const tip = (this.tip = this.screen.guiComp.addChild(TravelTipViewGui.createInstance()));
    const body = tip.m_ani;
    body.m_oldLabel.text = `${before[rate][1] ?? 0}/分`;
    body.m_newLabel.text = `${now[rate][1]}/分`;
    mitemUtil.setItemIcon(now[rate][0]!, body.m_icon2);
    body.setScale(0);
    body.alpha = 0;
    body.m_ani.play();
    tip.name = 'transitionNode';
    tip.touchable = false;
    tip.center();
    tip.m_floatAni.play({ done: () => this.removeTip() });
  }

  private removeTip(): void {
    this.tip?.dispose();
    this.tip = null;
  }
}
