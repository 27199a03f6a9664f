/*
 * Shows a level's star targets in a list that folds and unfolds at a button, and marks those that
 * the current line-up meets. Heroes are read through a callback at each update, so the owner calls
 * the update after the line-up changes. Whether the list is open is stored nowhere but in the
 * vertical scale of the button. Both directions of folding go through one height tween.
 */
import { type UiList, UiTween } from '#src/uikit';
import { targetText } from '#src/game/features/wuji/levelViews';
import { filterRoleListByLimit } from '#src/game/features/wuji/starRule';
import { WujiCfg } from '#src/game/features/wuji/WujiCfg';
import { muser } from '#src/game/player/UserData';
import type { HeroItem } from '#src/game/widgets/heroes/heroLimits';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { BattleMainUIGui, BattleWujiConditionItemGui } from '#src/gen/gui/Battle';

const FOLD_SECONDS = 0.2;
/** Added to the height of the rows when the list is open. */
const LIST_MARGIN = 20;

/** The folding list of a star challenge's targets, each marked as met or not by the line-up. */
export class StarTargets {
  private readonly targets: readonly number[];
  /**
   * Ids of the targets met at the last update; the row renderer reads this and does no checking
   * itself.
   */
  private met: number[] = [];

  constructor(
    private readonly view: BattleMainUIGui,
    levelId: number,
    private readonly heroes: () => HeroItem[],
  ) {
    // A level without a config row gives an empty list.
    this.targets = WujiCfg.getLevelCfg(levelId)?.Target ?? [];
    // The renderer must be in place before the count is set, and the rows must exist before the
    // update refreshes them.
    this.list.itemRenderer = (index, item) => this.onConditionItem(this.targets[index]!, item);
    view.m_btnWujiLimit.onClick(() => this.setOpen(!this.isOpen));
    this.list.numItems = this.targets.length;
    this.updateWujiLimit();
    // Starting from zero height lets the opening call unfold the list.
    this.list.height = 0;
    this.setOpen(true);
  }

  private get list(): UiList<BattleWujiConditionItemGui> {
    return this.view.m_conditionList;
  }

  /** The button's arrow is turned over while the list is folded. */
  private get isOpen(): boolean {
    return this.view.m_btnWujiLimit.scaleY > 0;
  }

  /** Rows are redrawn in place, since a new count would stop the list while it folds. */
  updateWujiLimit(): void {
    this.met = this.selectLimitRole();
    for (const index of this.targets.keys()) this.list.refresh(index);
  }

  shrinkWujiLimit(): void {
    if (this.isOpen) this.setOpen(false);
  }

  private selectLimitRole(): number[] {
    // The heroes are grouped once and the groups are then tested against each target's limit. A
    // target without a limit row counts as not met.
    const groups = mroleUtil.classifyRoleByC_F_L_L(this.heroes());
    return this.targets.filter(id => {
      const limit = WujiCfg.getStarLimitCfg(id);
      return limit && filterRoleListByLimit(limit, groups, muser.myData.isHonest);
    });
  }

  private onConditionItem(limitId: number, item: BattleWujiConditionItemGui): void {
    item.m_satisfyState.selectedPage = yesNo(this.met.includes(limitId));
    item.m_conditionDesc.text = targetText(limitId);
  }

  private setOpen(open: boolean): void {
    // The scale flips before the tween starts, so a tap in mid-fold already sees the new state and
    // reverses it.
    this.view.m_btnWujiLimit.setScale(1, open ? 1 : -1);
    if (open) this.expandType();
    else this.shrinkType();
  }

  private expandType(): void {
    const { list } = this;
    list.visible = true;
    // Rows of 120 in total give a height of 140. Touch returns only when the list is fully open.
    this.foldTo(list.scrollPane.contentHeight + LIST_MARGIN, () => {
      list.touchable = true;
      mlist.setListScrollByCtxOutView(list, true, LIST_MARGIN);
    });
  }

  private shrinkType(): void {
    // The list stays visible until the fold has ended, or the movement would not be seen.
    this.foldTo(0, () => (this.list.visible = false));
  }

  private foldTo(height: number, done: () => void): void {
    const { list } = this;
    list.touchable = false;
    // A fold still running would write the same height as the new one. The new tween starts from
    // the height reached so far, so a reversal does not jump.
    UiTween.killOf(list);
    UiTween.to(list.height, height, FOLD_SECONDS).setEase('quadInOut').setTarget(list, 'height').onComplete(done);
  }
}
