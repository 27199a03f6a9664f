/*
 * Lists a chapter's reward boxes and lets the player collect one that is waiting or go on to play
 * for one not yet earned. The chapter comes from moduleData and the boxes from WujiLogic.
 * Collecting only sends the request; the rows change when UPDATE_GET_BOX_DATA runs update again.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { yesNo } from '#src/game/widgets/yesNo';
import { type WujizhenChapterRewardItemGui, WujizhenChapterRewardUIGui } from '#src/gen/gui/Wuji';
import { mwujiConst } from '../WujiConst';
import { mwujiEvent } from '../WujiEvent';
import { type ChapterBox, WujiLogic } from '../WujiLogic';
import { mwujiProto } from '../WujiProto';
import { WujiPanelBase } from './WujiPanelBase';
import { sureItems } from './wujiViews';
import { listItems } from '#src/game/widgets/items/listItems';

const { NOT_GET, WAIT_GET } = mwujiConst.REWARD_STATUS;

/** The boxes of one chapter. */
@fClass('WujiChapterRewardModule')
export class WujiChapterRewardModule extends WujiPanelBase<
  WujizhenChapterRewardUIGui,
  OpenData<'WujiChapterRewardModule'>
> {
  override guiCls = WujizhenChapterRewardUIGui;
  override binderCls = WujiChapterRewardBinder;
}

@fClass('WujiChapterRewardBinder')
class WujiChapterRewardBinder extends FViewBinder<WujiChapterRewardModule> {
  private boxes: ChapterBox[] = [];

  override initViews(): void {
    const { m_rewardList } = this.guiComp;
    // Reads the field at drawing time, so update has to replace boxes before it sets numItems.
    m_rewardList.itemRenderer = (i, row) => this.drawRow(this.boxes[i]!, row);
    m_rewardList.setVirtual();
  }

  override addEvents(): void {
    this.listen(WujiLogic.instance, mwujiEvent.UPDATE_GET_BOX_DATA, this.update);
  }

  override update(): void {
    // Higher state values come first, so the order of the rows hangs on the numbers in
    // REWARD_STATUS.
    this.boxes = WujiLogic.instance.getChapterBoxes(this.moduleData.chapterId).sort((a, b) => b.getState - a.getState);
    this.guiComp.m_rewardList.numItems = this.boxes.length;
  }

  private drawRow(box: ChapterBox, row: WujizhenChapterRewardItemGui): void {
    row.m_contentLabel.text = mstring.replaceString(this.mLang.CHAPTER_REWARD, box.needStar, box.star, box.needStar);
    row.m_rewardState.selectedIndex = box.getState;
    row.m_receiveBtn.m_claim.selectedPage = yesNo(box.getState === WAIT_GET);
    row.m_receiveBtn.title = box.getState === WAIT_GET ? this.mLang.GET : this.mLang.GO;
    listItems(row.m_mlist, sureItems(box.rewardId), cell => cell);
    // Bound at each draw, since the virtual list reuses rows for other boxes.
    row.m_receiveBtn.setClick(() => this.onReceive(box));
  }

  /**
   * A waiting box is requested and the panel stays open. One not yet earned closes the panel and
   * leads to the chapter's current level. In a remaining state the click does nothing.
   */
  private onReceive({ getState, rewardId }: ChapterBox): void {
    const { chapterId } = this.moduleData;
    if (getState === WAIT_GET) mwujiProto.onWujiGetRewardBoxReq({ chapterId, rewardId });
    if (getState !== NOT_GET) return;
    const logic = WujiLogic.instance;
    this.module.hide();
    // Relies on the chapter being in WujiLogic's data; the star icon on the main screen checks
    // that before it shows this panel.
    logic.selectLevel(chapterId, logic.getChaterInfoById(chapterId)!.curLevelId);
  }
}
