/*
 * Offers quick wins, free or paid, on one page and lists the levels with stars left to earn on the
 * other. update picks the page by whether quick wins are available. A quick win only sends a
 * request; the page is redrawn when WujiLogic reports a new count or the player's goods change.
 * Choosing a level closes the panel and passes the choice to WujiLogic.
 */
import { fClass, FViewBinder } from '#src/framework';
import { showClearRewards } from '#src/game/bases/clearRecords';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { costColor } from '#src/game/widgets/costColor';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { type WujizhenAddStarItemGui, type WujizhenCompleteItemGui, WujizhenQuickWinsUIGui } from '#src/gen/gui/Wuji';
import { UiTween } from '#src/uikit';
import { WujiCfg } from '../WujiCfg';
import { CHAPTER_STARS } from '../WujiConst';
import { mwujiEvent } from '../WujiEvent';
import { type AddStarLevel, WujiLogic } from '../WujiLogic';
import { mwujiProto } from '../WujiProto';
import { WujiPanelBase } from './WujiPanelBase';
import { chapterPercent, sureItems } from './wujiViews';

const FOLD_SECONDS = 0.2;

/** Rewards without a fight, and the levels that still have stars to give. */
@fClass('WujiQuickWinsModule')
export class WujiQuickWinsModule extends WujiPanelBase<WujizhenQuickWinsUIGui> {
  override guiCls = WujizhenQuickWinsUIGui;
  override binderCls = WujiQuickWinsBinder;
}

@fClass('WujiQuickWinsBinder')
class WujiQuickWinsBinder extends FViewBinder<WujiQuickWinsModule> {
  override addEvents(): void {
    const { m_btnQuickWins, m_btnQuickWinsPage, m_btnAddStarPage } = this.guiComp;
    m_btnQuickWins.onClick(() => this.onQuickWin());
    m_btnQuickWinsPage.onClick(() => {
      // Without quick wins update shows the other page, so the toast tells the player why the tab
      // did not open.
      this.update();
      if (!WujiLogic.instance.hasQuickWins()) mpopupUtil.toast(this.mLang.QUICK_WINS_TIP);
    });
    m_btnAddStarPage.onClick(() => this.drawAddStarPage());
    const redraw = () => {
      // drawQuickWinsPage switches to its own page, so without this check a change in goods would
      // pull the player off the star list.
      if (this.guiComp.m_pageState.selectedPage === 'quickWins') this.drawQuickWinsPage();
    };
    this.listen(WujiLogic.instance, mwujiEvent.UPDATE_QUICK_WINS_COUNT, redraw);
    followGoods(this, redraw);
  }

  override update(): void {
    if (WujiLogic.instance.hasQuickWins()) this.drawQuickWinsPage();
    else this.drawAddStarPage();
  }

  private drawQuickWinsPage(): void {
    const view = this.guiComp;
    const logic = WujiLogic.instance;
    const [state, left, price] = logic.getQuickWinsStateAndPrice();
    view.m_pageState.selectedPage = 'quickWins';
    showClearRewards(view.m_quickWinsList, sureItems(logic.getQuickWinsReward()));
    view.m_quickWinsState.selectedPage = state;
    view.m_quickWinsCount.text = left;
    view.m_btnQuickWins.title = state === 'free' ? this.mLang.FREE_QUICK_WIN : this.mLang.QUICK_WIN;
    const { x, width } = view.m_btnQuickWins;
    // Centres the three labels under the button's middle: x 100 and width 200 give 200. It comes
    // after the count's text is set, as that text changes the width to lay out.
    sideBySide([view.m_countBefore, view.m_quickWinsCount, view.m_countAfter], x + width / 2);
    // The price, its colour and the icon are filled in for the 'pay' state alone.
    if (state !== 'pay') return;
    view.m_payLabel.text = price;
    // The price comes as text for the label, hence the conversion before comparing.
    const canPay = BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= Number(price);
    view.m_payLabel.color = costColor('paper', canPay);
    mitemUtil.setItemIcon(ITEM_ID.INGOT, view.m_itemIcon);
  }

  private onQuickWin(): void {
    // Read again at the click, so the state and price are the present ones and not those last
    // drawn.
    const [state, , price] = WujiLogic.instance.getQuickWinsStateAndPrice();
    const send = () => mwujiProto.onWujiQuickWinsReq();
    if (state !== 'pay') return send();
    // The request goes out from the success callback, so nothing is sent if the payment is not
    // completed.
    mbagUtil.costOrConvert({ itemArray: [{ itemId: ITEM_ID.INGOT, num: Number(price) }], succCb: send });
  }

  private drawAddStarPage(): void {
    const { m_pageState, m_chapterList, m_emptyTip } = this.guiComp;
    const groups = WujiLogic.instance.getAddStarList();
    m_pageState.selectedPage = 'addStar';
    m_chapterList.reset();
    // The renderer holds this call's groups and must be in place before numItems asks for rows.
    m_chapterList.itemRenderer = (i, row) => this.drawGroup(groups[i]!, row);
    m_chapterList.numItems = groups.length;
    m_emptyTip.m_rich.text = groups.length ? '' : this.mLang.NO_STAR_TO_ADD;
    m_emptyTip.visible = !groups.length;
  }

  private drawGroup(levels: readonly AddStarLevel[], row: WujizhenCompleteItemGui): void {
    // Expects each group to have at least one level, all of the same chapter; the first one stands
    // for the group.
    const { chapterId, star } = WujiLogic.instance.getChaterInfoById(levels[0]!.chapterId)!;
    row.m_tilte.text = `[第${chapterId}章]`;
    row.m_progress.value = chapterPercent(star);
    row.m_lblCount.text = `${star}/${CHAPTER_STARS}`;
    row.m_list.itemRenderer = (i, item) => this.drawLevel(levels[i]!, item);
    row.m_list.numItems = levels.length;
    // Kept per row by the closure, so drawing the page again starts with every chapter folded.
    let isOpen = false;
    row.setClick(() => unfold(row, (isOpen = !isOpen), true));
    unfold(row, false, false);
  }

  private drawLevel({ chapterId, levelId, star }: AddStarLevel, row: WujizhenAddStarItemGui): void {
    row.m_lblLevel.text = WujiCfg.getLevelCfg(levelId)!.LevelHeading;
    row.m_starCount.m_starNum.selectedIndex = star;
    row.m_compBtn.setClick(() => {
      this.module.hide();
      WujiLogic.instance.selectLevel(chapterId, levelId);
    });
  }
}

/** Opens or closes a chapter's levels. The list hangs on the row's lower edge, so the row's height drives it. */
function unfold(row: WujizhenCompleteItemGui, open: boolean, animated: boolean): void {
  const { m_list: list, m_btnOpen: arrow } = row;
  // Closed, the row ends where its list begins. With the list at 90 and 300 of content, the height
  // is 90 closed and 390 open.
  const height = list.y + (open ? list.scrollPane.contentHeight : 0);
  const settle = () => {
    row.height = height;
    list.visible = list.touchable = open;
    // Runs once the row has its final height, so the scrolling works with the real size.
    if (open) mlist.setListScrollByCtxOutView(list, true);
  };
  arrow.setScale(1, open ? 1 : -1);
  // Stops a fold still under way, so that a quick second click does not leave two tweens driving
  // the same height.
  UiTween.killOf(row);
  if (!animated) return settle();
  // The list stays visible while it moves, even when closing, and takes no touches until settle
  // has run.
  list.visible = true;
  list.touchable = false;
  UiTween.to(row.height, height, FOLD_SECONDS).setEase('quadInOut').setTarget(row, 'height').onComplete(settle);
}
