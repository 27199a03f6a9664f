/*
 * Plays back the result of a fast pass over a given view: show starts a timer that adds one event
 * per tick, and leave closes the panel and hands the rewards to the reward popup. The timer is
 * also the state: while it is set the reveal is running and clicks on the mask do nothing. The
 * owner must call leave when it hides, or the rewards would go unshown.
 */
import type { FViewModule, JTimer } from '#src/framework';
import { toNumbers } from '#src/game/config/ItemNum';
import type { ResInstanceQuickBattleResultGui } from '#src/gen/gui/World';
import type { ItemListInfo } from '#src/gen/messages';
import { SoundId } from '#src/game/config/SoundConst';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { type ItemCell, mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { WorldResInstanceLogic } from '../../WorldResInstanceLogic';

const REVEAL_SECONDS = 0.3;

export function drawErrandReward(cell: ItemCell, affairId: number): void {
  // The icon column holds the item id and the count as its first two numbers.
  const [itemId, count] = toNumbers(WorldResInstanceLogic.instance.getResEventById(affairId)!.AffairIcon);
  mitemUtil.updateItemInfo(cell, itemId, count, undefined, undefined, true);
}

/** Reveals the events of a fast pass one by one, the newest on top. Closing it shows their rewards. */
export class FastPassPanel {
  private revealed: number[] = [];
  private rewards: ItemListInfo[] = [];
  /** Runs until the last event is revealed. */
  private timer: JTimer | null = null;

  constructor(
    private readonly view: ResInstanceQuickBattleResultGui,
    private readonly screen: Pick<FViewModule, 'timer'>,
  ) {
    view.m_btnMask.onClick(this.onClose, this);
    view.m_listResult.itemRenderer = (i, row) => {
      row.m_txtTitle.text = TravelCfg.getAffairCfg(this.revealed[i]!)!.AffairName;
      drawErrandReward(row.m_rewardIcon, this.revealed[i]!);
    };
    // Starts hidden and empty, whatever state the view was designed in.
    this.hide();
  }

  show(affairIds: readonly number[], rewards: ItemListInfo[]): void {
    const { view } = this;
    this.leave(); // the rewards of a pass just before are shown too
    this.rewards = rewards;
    view.visible = true;
    this.timer = this.screen.timer.schedule(this, REVEAL_SECONDS, () => {
      // Takes one event more than before and turns the copy round, leaving affairIds untouched:
      // for [1, 2, 3] the ticks show [1], then [2, 1], then [3, 2, 1]. An empty pass ends on the
      // first tick.
      this.revealed = affairIds.slice(0, this.revealed.length + 1).reverse();
      view.m_listResult.numItems = this.revealed.length;
      AudioLogic.instance.playById(SoundId.GET_REWARD);
      if (this.revealed.length < affairIds.length) return;
      this.stop();
      view.m_txtBlank.visible = true;
    });
  }

  private hide(): void {
    this.stop();
    this.revealed = [];
    this.view.m_listResult.numItems = 0;
    this.view.visible = this.view.m_txtBlank.visible = false;
  }

  private stop(): void {
    this.timer?.stop();
    this.timer = null;
  }

  private onClose(): void {
    if (!this.timer) this.leave();
  }

  /** Also before all has been revealed. */
  leave(): void {
    // Visibility marks a pass whose rewards are still due, so a second call does not show them
    // twice.
    if (!this.view.visible) return;
    this.hide();
    muiUtil.showReward(this.rewards);
  }
}
