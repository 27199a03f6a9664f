/*
 * Shows the stored announcements as a list of titles beside the text of the selected one. Both
 * renderers read NoticeLogic when they run, and the content list has a single item that follows
 * the selection of the title list. Opening starts at the first notice, and a click on a title
 * redraws the content.
 */
import { fClass, FViewBinder } from '#src/framework';
import { NoticeMainGui } from '#src/gen/gui/Notice';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { NoticeLogic } from '../NoticeLogic';

/** The announcements of the account service. */
@fClass('NoticeMainModule')
export class NoticeMainModule extends CompPanelUIBase<NoticeMainGui> {
  override guiCls = NoticeMainGui;
  override binderCls = NoticeMainBinder;
  override langKey = 'NOTICE' as const;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('NoticeMainBinder')
class NoticeMainBinder extends FViewBinder<NoticeMainModule> {
  override initViews(): void {
    const { m_listPage, m_listCtx } = this.guiComp;
    // A function, because setNotice replaces the array; a captured one would go stale.
    const notices = () => NoticeLogic.instance.noticeList;
    m_listPage.setVirtual();
    m_listPage.itemRenderer = (i, page) => (page.title = notices()[i]!.title);
    // The item's own index is ignored: what it shows depends on the selected title.
    m_listCtx.itemRenderer = (_, item) => {
      item.m_richCtx.text = notices()[m_listPage.selectedIndex]!.content;
      // The item grows to the height of its text, which gives the list its scrolling range.
      item.height = item.m_richCtx.textHeight;
    };
  }

  override addEvents(): void {
    this.guiComp.m_listPage.onClickItem(() => this.showContent());
  }

  /** From its top: the list may still be scrolled from the previous notice. */
  private showContent(): void {
    this.guiComp.m_listCtx.reset();
    // With no notices the content list stays empty, so its renderer does not reach for an entry
    // that is not there.
    this.guiComp.m_listCtx.numItems = NoticeLogic.instance.noticeList.length ? 1 : 0;
  }

  override updateLang(): void {
    this.guiComp.m_title.text = this.mLang.TITLE;
  }

  override update(): void {
    const { m_listPage } = this.guiComp;
    m_listPage.reset();
    m_listPage.numItems = NoticeLogic.instance.noticeList.length;
    // Selected before showContent, whose renderer looks up the text by this index.
    m_listPage.selectedIndex = 0;
    this.showContent();
    mthinkUtil.gameNotice();
  }
}
