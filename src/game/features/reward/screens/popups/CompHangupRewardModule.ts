/*
 * Shows a list of rewards and moves a level bar up to the player's present points. beforeShow()
 * hands the list to presentHeroes() and does everything else in the callback: it sorts a copy,
 * sets up the bar, then sizes the list and starts the opening transition. initView() works out the
 * level before the gain and picks a plain fill or a fill through a level-up. hide() and dispose()
 * both pass through endAni(), which stops the bar's tween and brings the old level up to date.
 */
import { fClass, mtime, type OpenData } from '#src/framework';
import { CompHangUpRewardUIGui } from '#src/gen/gui/Prop';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { UiTween } from '#src/uikit';
import type { RewardItem } from '../../RewardConst';
import { drawRewardCell, sizeRewardGrid } from '../rewardGrid';
import { RewardPanelBase } from './RewardPanelBase';

/** Percent a second. */
const FILL_SPEED = 60;
const FULL = 100;
const ROOM = { width: 730, height: 454 };
/** Without the list. */
const FRAME_HEIGHT = 446;

function percentOfLevel(points: number, level: number): number {
  // With 200 needed, 50 points give 25 and 250 points are capped at 100. A missing or zero
  // requirement counts as full, which also avoids dividing by zero.
  const needed = FactionCfg.getFactionCfg(level)?.ExpNum;
  return needed ? Math.min(FULL, (points / needed) * FULL) : FULL;
}

/** Lists idle income, and runs the reputation bar up by what it brought. */
@fClass('CompHangupRewardModule')
export class CompHangupRewardModule extends RewardPanelBase<CompHangUpRewardUIGui, OpenData<'CompHangupRewardModule'>> {
  override guiCls = CompHangUpRewardUIGui;
  override langKey = 'COMMON' as const;

  private dataArray: RewardItem[] = [];
  /** Where the bar stops, in percent. */
  private currentProgress = 0;

  protected override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, cell) => drawRewardCell(cell, this.dataArray[i]!);
    m_list.setVirtual();
  }

  protected override beforeShow(): void {
    this.presentHeroes(this.moduleData.list, () => {
      // A copy is sorted, so the list in the open data, which hide() uses again, keeps its order.
      this.dataArray = mcommonUtil.sortRewards([...this.moduleData.list]);
      super.beforeShow();
      this.initView();
      this.showBgAni();
    });
  }

  private showBgAni(): void {
    const { m_list, m_centerNode, m_transBg } = this.guiComp;
    sizeRewardGrid(m_list, this.dataArray.length, ROOM);
    // The list has to be sized first, because its height is part of the frame's height.
    muiUtil.popCenterNodeMiddle(m_centerNode, FRAME_HEIGHT + m_list.height);
    m_transBg.play({ done: () => mlistEffectUtil.playItemListScaleAni(m_list, this.dataArray.length) });
  }

  private initView(): void {
    const { m_levelProgressBar, m_tipNode, m_timeLabel, m_head } = this.guiComp;
    const { sunTime } = this.moduleData;
    const user = muser.myData;
    const { level } = user.attrInfo;
    const points = user.getPlayerAttrByItemId(ITEM_ID.POPULARITY);
    const gained = this.moduleData.list.find(({ itemId }) => itemId === ITEM_ID.POPULARITY)?.num ?? 0;
    // A level begins at 0 points. One that was reached before has been celebrated.
    const before = points < gained ? user.attrOldInfo.level || 1 : level;
    // With 30 points now and 50 gained, a level must have been passed, so before is the old level,
    // or 1 if none is recorded. With 80 points and 50 gained, before is the present level. The old
    // points are measured against the level chosen this way.
    m_levelProgressBar.value = percentOfLevel(user.getPlayerOldAttrByItemId(ITEM_ID.POPULARITY), before);
    this.currentProgress = percentOfLevel(points, level);
    m_tipNode.visible = !!sunTime;
    if (sunTime) m_timeLabel.text = mtime.secFormat(sunTime / 1000, mtime.ZHM);
    // On a level-up the label starts at the old level, and fillThrough() changes it halfway. The
    // minimum keeps it from ever starting above the present level.
    this.updateLevel(Math.min(level, before));
    mplayerUtil.setCircleHeadbyPersonal(m_head);
    if (level > before) this.fillThrough();
    else this.fillTo(this.currentProgress);
  }

  private updateLevel(level: number): void {
    this.guiComp.m_levelLabel.text = `${this.mLang.LEVEL}：${level}`;
  }

  /** To the end first, and from the start again. */
  private fillThrough(): void {
    const { m_levelProgressBar: bar, m_ani } = this.guiComp;
    this.fillTo(FULL, () => {
      // The reset has to come before the next fillTo(), which takes both its start and its
      // duration from bar.value. A rise of several levels still makes a single pass through the
      // full bar.
      bar.value = 0;
      this.updateLevel(muser.myData.attrInfo.level);
      m_ani.play();
      this.fillTo(this.currentProgress);
    });
  }

  private fillTo(percent: number, done?: () => void): void {
    const { m_levelProgressBar: bar } = this.guiComp;
    // The duration follows the distance, so the speed stays the same: from 40 to 100 takes 60 / 60
    // = 1 second. A target below the present value gives 0 seconds instead of a negative time.
    const seconds = Math.max(0, percent - bar.value) / FILL_SPEED;
    mtweenUtil.showGuiTweenTo(bar, 'value', bar.value, percent, seconds, done);
  }

  /** The next bar starts from the level that this one reached. */
  private endAni(): void {
    // dispose() comes here as well as hide(), so the gui and the user data are both treated as
    // possibly absent.
    UiTween.killOf(this.guiComp?.m_levelProgressBar);
    if (muser.myData?.attrInfo) muser.myData.updateOldLevel();
  }

  override hide(skipCloseCb = false): void {
    // A repeated call stops here, so the collect animation is not started again for a panel that
    // is already closed.
    if (this.isCloseOrDispose) return;
    muiUtil.showPropCollectAnimView({ list: this.moduleData.list });
    this.endAni();
    super.hide(skipCloseCb);
  }

  override dispose(): void {
    this.endAni();
    super.dispose();
  }
}
