/*
 * Lists the player's mails by tab and opens a mail once its details arrive. Each showing requests
 * the list; its arrival makes the binder select a tab, while later lists only renew the rows of
 * that tab. A tap on a row sends a request as well, and the module opens the detail screen on the
 * reply. Mails and red dots are read from `MailLogic` at each redraw, so the binder itself keeps
 * just the selected tab and the sorted rows.
 */
import { fClass, FViewBinder, mstring, mtime } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { showAnswer } from '#src/game/shell/showAnswer';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type MailBtnPageGui, type MailItemGui, MailUIGui } from '#src/gen/gui/Mail';
import type { MailDetailInfoSC, MailInfo } from '#src/gen/messages';
import { MAIL_TABS, mmailConst } from '../MailConst';
import { mmailEvent } from '../MailEvent';
import { isPending, MailLogic } from '../MailLogic';
import { mmailProto } from '../MailProto';

const { MAIL_MOLD, MAIL_STATE, MAIL_TAG, TIME_DAY, TIME_HOUR, TIME_HOURS } = mmailConst;

/** The mailbox: two tabs of mails, with claim-all and delete-all on the general one. */
@fClass('MailModule')
export class MailModule extends CompPanelUIBase<MailUIGui> {
  override guiCls = MailUIGui;
  override binderCls = MailBinder;
  override depLogic = MailLogic;
  override langKey = 'MAIL' as const;
  override defData: PanelOptions = { showBack: true };

  protected override addLogicEvents(): void {
    this.listen(MailLogic.instance, mmailEvent.MAIL_DETAIL_EVENT.MAIL_DETAIL_SC, this.openDetail);
  }

  protected override beforeShow(): void {
    super.beforeShow();
    mmailProto.mailListReq();
  }

  private openDetail(detail: MailDetailInfoSC): void {
    // Rows and tab are drawn anew before the detail screen covers them, as opening a mail may
    // change its status and red dot. The mail has to be known to `MailLogic`, which supplies its
    // tab.
    this.binder?.updateMailList();
    this.binder?.updateMoldState(MailLogic.instance.getMailInfo(detail.mailId)!.mailMold);
    showAnswer(ModuleName.MailDetailModule, { detail });
  }
}

@fClass('MailBinder')
class MailBinder extends FViewBinder<MailModule> {
  /** The selected tab; none until the list of this opening arrives. */
  private mold: number | null = null;
  /**
   * The rows of the selected tab in the order shown; renderer and tap handler both index into it.
   */
  private mails: MailInfo[] = [];

  override initViews(): void {
    const { m_listPage, m_listItem, m_btnDel, m_btnGet } = this.guiComp;
    m_listPage.itemRenderer = (i, tab) => this.drawTab(tab, MAIL_TABS[i]!);
    m_listItem.itemRenderer = (i, row) => this.drawMail(row, this.mails[i]!);
    m_listItem.setVirtual();
    // Hidden until `selectTab` knows whether the tab is the general one.
    m_btnDel.visible = m_btnGet.visible = false;
  }

  override addEvents(): void {
    const { m_listPage, m_listItem, m_btnDel, m_btnGet } = this.guiComp;
    m_listPage.onClickItem(i => {
      AudioLogic.instance.playPageSound();
      // A tap on the open tab makes the sound but doesn't let its rows slide in again.
      if (MAIL_TABS[i] !== this.mold) this.selectTab(i);
    });
    m_listItem.onClickItem(i => mmailProto.mailDetailReq(this.mails[i]!.mailId));
    m_btnDel.onClick(() => MailLogic.instance.doDelAllReaded());
    m_btnGet.onClick(() => MailLogic.instance.doGetAllReward());
    this.listen(MailLogic.instance, mmailEvent.MAIL_EVENT.MAIL_LIST_SC, this.onGetMailList);
  }

  override updateLang(): void {
    const { m_title, m_emptyTip, m_listPage } = this.guiComp;
    m_title.text = this.mLang.TIT;
    m_emptyTip.m_rich.text = this.mLang.EMPTY;
    // Setting the count draws the tabs. It is done here because their titles come from the
    // language table.
    m_listPage.numItems = MAIL_TABS.length;
  }

  override beforeShow(): void {
    // Makes the next list choose a tab again, even if the screen was shown before.
    this.mold = null;
  }

  /** Opens on the first tab with a red dot, or else on the general one. A list that comes later leaves the tab alone. */
  onGetMailList(): void {
    this.guiComp.m_listPage.refresh();
    if (this.mold !== null) return this.updateMailList();
    const firstRed = MAIL_TABS.findIndex(mold => MailLogic.instance.showRed(mold));
    // Without a red dot `findIndex` gives -1, which becomes 0, the first tab; with one on the
    // second tab alone it gives 1.
    this.selectTab(Math.max(firstRed, 0));
  }

  private selectTab(index: number): void {
    const { m_listPage, m_listItem, m_btnDel, m_btnGet } = this.guiComp;
    this.mold = MAIL_TABS[index]!;
    m_listPage.selectedIndex = index;
    // A slide that still runs for the previous tab ends before its rows are exchanged.
    mtweenUtil.killTweenAndResetVListItem(m_listItem);
    this.updateMailList();
    const { Y_START_OFFSET, Y_END_OFFSET } = mtweenUtil;
    mtweenUtil.tweenVListItem(m_listItem, Y_START_OFFSET, Y_END_OFFSET, () => m_listItem.scrollToView(0));
    m_btnDel.visible = m_btnGet.visible = this.mold === MAIL_MOLD.GENERAL;
  }

  updateMailList(): void {
    if (this.mold === null) return;
    const { m_listItem, m_hasMailState } = this.guiComp;
    // Rows that are still sliding in take no touches, nor does a list that began empty.
    if (!m_listItem.touchable) mtweenUtil.killTweenAndResetVListItem(m_listItem);
    // Lower statuses come first. The sort is stable, so mails of equal status keep the order in
    // which `MailLogic` gave them.
    this.mails = MailLogic.instance.getMailListByMold(this.mold).sort((a, b) => a.status - b.status);
    // The ids in row order, such as '7,9': the string changes when a mail comes, goes or moves,
    // but not when a status alone changes. It is set before the rows are renewed.
    m_listItem.stake = this.mails.map(({ mailId }) => mailId).join();
    m_listItem.renew(this.mails.length);
    m_hasMailState.selectedPage = yesNo(this.mails.length);
  }

  updateMoldState(mold: number): void {
    this.guiComp.m_listPage.refresh(MAIL_TABS.findIndex(tab => tab === mold));
  }

  private drawTab(tab: MailBtnPageGui, mold: (typeof MAIL_TABS)[number]): void {
    tab.title = this.mLang.PAGE[mold];
    tab.m_imgRed.visible = MailLogic.instance.showRed(mold);
  }

  private drawMail(row: MailItemGui, mail: MailInfo): void {
    const isUnread = mail.status === MAIL_STATE.UNREAD;
    const isClaimed = mail.status === MAIL_STATE.READED_RECEIVED;
    row.m_lblTit.text = mail.title;
    row.m_lblTime.text = mtime.timeToYMD(mail.createTime);
    row.m_lblExpire.text = this.expiryText(mail);
    row.m_readedState.selectedPage = isUnread ? 'no' : 'yes';
    // The attachment mark goes once the goods are claimed, although `rewardTag` still says that
    // there are some.
    row.m_hasAttachState.selectedPage = yesNo(mail.rewardTag === MAIL_TAG.EXIST && !isClaimed);
    row.m_imgRed.visible = isPending(mail);
    const { m_bg, m_loader_icon } = row.m_icon;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, isClaimed ? 'T_icon_db_green' : 'T_icon_db_orange', m_bg);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Mail, isUnread ? 'Y_yj_wk' : 'Y_yj_yk', m_loader_icon);
  }

  private expiryText({ validTime, isForever }: MailInfo): string {
    const { PERMANENT, OUT_DATE } = this.mLang;
    // Has to come first: a `validTime` of 0 would otherwise pass as less than an hour and read as
    // about to expire.
    if (validTime === 0 || isForever === 1) return PERMANENT;
    // Whole days, rounded down. A time of exactly `TIME_HOURS` isn't above the limit and is still
    // given in hours.
    if (validTime > TIME_HOURS) return mstring.replaceString(OUT_DATE.DATE, Math.floor(validTime / TIME_DAY));
    // Tested before the hours, where rounding down would give 0.
    if (validTime < TIME_HOUR) return OUT_DATE.SOON;
    return mstring.replaceString(OUT_DATE.HOUR, Math.floor(validTime / TIME_HOUR));
  }
}
