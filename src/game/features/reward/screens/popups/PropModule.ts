/*
 * Shows a list of gains in a grid, after the heroes among them have been presented, and hands the
 * same list to the collecting animation when it closes. Drawing can start from updateUIData or
 * from the callback in beforeShow, and the presenting field decides which: while it is set,
 * updateUIData leaves the grid alone. A first opening plays the entrance and then pops the cells
 * in one by one. When the popup was already open, isGrowing is set and the new list appears at
 * once.
 */
import { fClass, type OpenData } from '#src/framework';
import type { CompBtnItemWithNameGui } from '#src/gen/gui/Common';
import { RewardViewUIGui } from '#src/gen/gui/Prop';
import { UiTween } from '#src/uikit';
import { SoundId } from '#src/game/config/SoundConst';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { hasHero } from '../../joinRewards';
import type { RewardItem } from '../../RewardConst';
import { drawRewardCell, sizeRewardGrid } from '../rewardGrid';
import { DEFAULT_TITLE, RewardPanelBase } from './RewardPanelBase';

/** Three rows and half of the next, which shows that the list scrolls. */
const ROOM = { width: 730, height: 630 };
/** The frame's height without the list, and the line of the hero hint. */
const HEIGHT = { FRAME: 270, HERO_HINT: 32 };

/** Lists what the player gained. */
@fClass('PropModule')
export class PropModule extends RewardPanelBase<RewardViewUIGui, OpenData<'PropModule'>> {
  override guiCls = RewardViewUIGui;
  override soundId = SoundId.OPEN_REWARD;

  private dataArray: RewardItem[] = [];
  /** The list is up, and more has joined it. */
  private isGrowing = false;

  override show(...args: Parameters<RewardPanelBase<RewardViewUIGui, OpenData<'PropModule'>>['show']>): void {
    // Taken before super.show, so it tells whether the popup was open when this call came and not
    // what the call made of it.
    this.isGrowing = this.isOpened;
    super.show(...args);
  }

  /**
   * A growing list skips the entrance but still runs the completion hook, so what depends on that
   * hook happens as after a played one.
   */
  protected override playShowAnimation(): void {
    if (!this.isGrowing) return super.playShowAnimation();
    this.skipShowAnimation();
    this.onShowAnimationComplete();
  }

  protected override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, cell) => this.renderListItem(i, cell);
    m_list.setVirtual();
  }

  protected override updateUIData(): void {
    super.updateUIData();
    if (!this.presenting) this._updateView();
  }

  protected override beforeShow(): void {
    const { list, isNotShowRole } = this.moduleData;
    // Tells whether the callback came during presentHeroes or later. If later, updateUIData may
    // have passed without drawing, so the callback has to draw. If at once, presenting is null
    // again and updateUIData draws as usual. An empty list takes the same path when isNotShowRole
    // is 1.
    let waited = false;
    this.presentHeroes(isNotShowRole === 1 ? [] : list, () => {
      if (waited) this._updateView();
      super.beforeShow();
    });
    waited = true;
    if (this.presenting) this.stopEffects();
  }

  private _updateView(): void {
    const { m_titleImg, m_lblRoleTips, m_emptyTip, m_list, m_centerNode, m_transBg } = this.guiComp;
    const { list, isSort, titleImg } = this.moduleData;
    const hasHint = hasHero(list);
    this.stopEffects();
    // The sort works on a copy, so the order of the opener's list is kept. With isSort set, the
    // list is taken in the order given.
    this.dataArray = isSort ? list : mcommonUtil.sortRewards([...list]);
    m_titleImg.src = titleImg || DEFAULT_TITLE;
    m_lblRoleTips.visible = hasHint;
    m_emptyTip.visible = false;
    // Has to come before the centring, which reads the list's new height. At most that makes 270 +
    // 630 + 32 = 932 with the hero hint.
    sizeRewardGrid(m_list, list.length, ROOM);
    muiUtil.popCenterNodeMiddle(m_centerNode, HEIGHT.FRAME + m_list.height + (hasHint ? HEIGHT.HERO_HINT : 0));
    if (this.isGrowing) this.showAll();
    else m_transBg.play({ done: () => this.initRewardList() });
  }

  private initRewardList(): void {
    const { m_list: list, m_effectCtx: effectCtx, m_emptyTip } = this.guiComp;
    // The closing tip waits for the callback, after the cells have popped in.
    mlistEffectUtil.playItemListScaleWithSpine({ list, effectCtx }, this.dataArray.length, () => {
      m_emptyTip.visible = true;
      m_emptyTip.m_transTxt.play();
    });
  }

  private renderListItem(index: number, cell: CompBtnItemWithNameGui): void {
    drawRewardCell(cell, this.dataArray[index]!);
  }

  private stopEffects(): void {
    const { m_transBg, m_effectCtx, m_list } = this.guiComp;
    m_transBg.stop();
    m_effectCtx.removeChildren(true);
    UiTween.killOf(m_list);
  }

  protected override onDisable(): void {
    super.onDisable();
    if (!this.isDispose && this.guiComp) this.stopEffects();
  }

  /** A full screen may have cut the entrance short. */
  protected override onBeVisible(): void {
    super.onBeVisible();
    // Running effects are stopped first, so that they cannot go on changing the list that showAll
    // puts into its final state.
    this.stopEffects();
    this.showAll();
  }

  private showAll(): void {
    const { m_list, m_emptyTip } = this.guiComp;
    mlistEffectUtil.listToStartAndRemoveChildren(m_list);
    m_list.numItems = this.dataArray.length;
    m_list.touchable = m_emptyTip.visible = true;
  }

  /**
   * The check at the top makes a second call do nothing, so one closing starts one collecting
   * animation. The list is read before super.hide, so the flight does not depend on moduleData
   * outliving the close.
   */
  override hide(skipCloseCb = false): void {
    if (this.isCloseOrDispose) return;
    const { list } = this.moduleData;
    super.hide(skipCloseCb);
    muiUtil.showPropCollectAnimView({ list });
  }
}
