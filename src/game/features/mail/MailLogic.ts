import { fClass, fSingle, FSingleBase, FutureTimeManager, mlang, mtime, mtrace } from '#src/framework';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { MailDetailInfoSC, MailInfo } from '#src/gen/messages';
import { askAt } from '#src/game/net/askAt';
import { MAIL_TABS, mmailConst } from './MailConst';
import { mmailEvent } from './MailEvent';
import { mmailProto } from './MailProto';

const { MAIL_MOLD, MAIL_STATE, MAIL_TAG } = mmailConst;

const tabsOf = (mold: number): number[] => MAIL_TABS.filter(tab => mold === tab || mold === MAIL_MOLD.ALL);

/** Not opened yet, or opened and not claimed. */
export const isPending = ({ status }: MailInfo): boolean =>
  status === MAIL_STATE.UNREAD || status === MAIL_STATE.REEDAD_UNRECEIVED;

/** The player's mails as the server last listed them. */
@fSingle
@fClass('MailLogic')
export class MailLogic extends FSingleBase {
  private readonly mails = new Map<number, MailInfo>();
  private readonly details = new Map<number, MailDetailInfoSC>();
  /** Mail ids by mold, newest first. */
  private readonly tabs = new Map<number, { unReadOrAttach: number[]; readed: number[] }>();

  static override get instance(): MailLogic {
    return this.single();
  }

  // ---- from the server ----

  setMailListInfo(mailList: readonly MailInfo[]): void {
    this.mails.clear();
    this.details.clear();
    for (const mail of mailList) this._addByMailInfo(mail);
    this.watchExpiry();
    this.sortMailList(MAIL_MOLD.ALL);
    this.dispatchEventWith(mmailEvent.MAIL_EVENT.MAIL_LIST_SC);
  }

  /** The server drops expired mails from the list. */
  private watchExpiry(): void {
    const left = [...this.mails.values()].flatMap(mail => (mail.isForever ? [] : mail.validTime || []));
    FutureTimeManager.stopByTarget(this);
    if (left.length) askAt(this, mtime.getTime() + Math.min(...left), mmailProto.mailListReq);
  }

  addNewMail(mailInfo: MailInfo): void {
    this._addByMailInfo(mailInfo);
    this.sortMailList(MAIL_MOLD.ALL); // a replaced mail may have changed its tab
    this.dispatchEventWith(mmailEvent.MAIL_EVENT.MAIL_LIST_SC);
  }

  setMailDetail(detail: MailDetailInfoSC): void {
    const mail = this.mails.get(detail.mailId);
    if (!mail) return;
    mail.status = detail.status;
    this.details.set(detail.mailId, detail);
    this.sortMailList(mail.mailMold);
    this.dispatchEventWith(mmailEvent.MAIL_DETAIL_EVENT.MAIL_DETAIL_SC, detail);
  }

  private _addByMailInfo(mail: MailInfo): void {
    if (!mail.mailId || !mail.mailMold) return mtrace.error('mailInfo error!!!', mail);
    if (!tabsOf(mail.mailMold).length) mtrace.error('_addByMailInfo should not occur this!!!', mail.mailMold);
    this.mails.set(mail.mailId, mail);
  }

  sortMailList(mold: number): void {
    const newestFirst = [...this.mails.values()].sort((a, b) => b.createTime - a.createTime);
    for (const tab of tabsOf(mold)) {
      const mails = newestFirst.filter(mail => mail.mailMold === tab);
      this.tabs.set(tab, {
        unReadOrAttach: mails.filter(isPending).map(mail => mail.mailId),
        readed: mails.filter(mail => !isPending(mail)).map(mail => mail.mailId),
      });
    }
  }

  // ---- queries ----

  getMailInfo(mailId: number): MailInfo | undefined {
    return this.mails.get(mailId);
  }

  /** Only of a mail that was opened since the last list. */
  getMailDetail(mailId: number): MailDetailInfoSC | undefined {
    return this.details.get(mailId);
  }

  /** The pending mails of a tab, then the others. */
  getMailListByMold(mold: number): MailInfo[] {
    const tab = this.tabs.get(mold);
    return tab ? [...tab.unReadOrAttach, ...tab.readed].map(id => this.mails.get(id)!) : [];
  }

  /** The red dot of a tab, or with `MAIL_MOLD.ALL` of the mailbox. */
  showRed(mold: number): boolean {
    return tabsOf(mold)
      .flatMap(tab => this.getMailListByMold(tab))
      .some(mail => mail.status === MAIL_STATE.UNREAD || (isPending(mail) && mail.rewardTag === MAIL_TAG.EXIST));
  }

  // ---- actions on the whole general tab ----

  doGetAllReward(showToast = true): void {
    const mails = this.getMailListByMold(MAIL_MOLD.GENERAL);
    const ids = mails
      .filter(
        mail => mail.status === MAIL_STATE.REEDAD_UNRECEIVED || (isPending(mail) && mail.rewardTag === MAIL_TAG.EXIST),
      )
      .map(mail => mail.mailId);
    if (ids.length) mmailProto.mailRewardReq(ids);
    else if (mails.length && showToast) mpopupUtil.toast(mlang.text('MAIL').NO_ATTACH);
  }

  /** Sends every id of the tab; the server decides which mails may go. */
  doDelAllReaded(confirm = true): void {
    const ids = this.getMailListByMold(MAIL_MOLD.GENERAL).map(mail => mail.mailId);
    const send = () => mmailProto.mailDeleteReq(ids);
    if (!confirm) send();
    else if (ids.length) mpopupUtil.alert({ msg: mlang.text('MAIL').DEL_ALL_TIP, yesFunc: send });
    else mpopupUtil.toast(mlang.text('MAIL').DEL_EMPTY);
  }
}
