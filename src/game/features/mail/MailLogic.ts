import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import type { MailDetailInfoSC, MailInfo } from '#src/gen/messages';
import { mmailConst } from './MailConst';
import { mmailEvent } from './MailEvent';

const { MAIL_MOLD, MAIL_STATE, MAIL_TAG } = mmailConst;
const TABS: readonly number[] = [MAIL_MOLD.GENERAL, MAIL_MOLD.IMPORTANCE];

/** The player's mail. */
@fSingle
@fClass('MailLogic')
export class MailLogic extends FSingleBase {
  private mails = new Map<number, MailInfo>();
  private details = new Map<number, MailDetailInfoSC>();

  static override get instance(): MailLogic {
    return this.single();
  }

  setMailListInfo(mailList: readonly MailInfo[]): void {
    this.mails.clear();
    this.details.clear();
    for (const mail of mailList) this.add(mail);
    this.dispatchEventWith(mmailEvent.MAIL_EVENT.MAIL_LIST_SC);
  }

  addNewMail(mail: MailInfo): void {
    this.add(mail);
    this.dispatchEventWith(mmailEvent.MAIL_EVENT.MAIL_LIST_SC);
  }

  /** Opening a mail changes its state. */
  setMailDetail(detail: MailDetailInfoSC): void {
    const mail = this.mails.get(detail.mailId);
    if (mail) mail.status = detail.status;
    this.details.set(detail.mailId, detail);
    this.dispatchEventWith(mmailEvent.MAIL_DETAIL_EVENT.MAIL_DETAIL_SC, detail);
  }

  getMailInfo(mailId: number): MailInfo | undefined {
    return this.mails.get(mailId);
  }
  /** Where the mail has been opened since the list came. */
  getMailDetail(mailId: number): MailDetailInfoSC | undefined {
    return this.details.get(mailId);
  }

  /** Under one tab, or under both: something is unread or not taken yet. */
  showRed(mold: number): boolean {
    const tabs = mold === MAIL_MOLD.ALL ? TABS : [mold];
    const { UNREAD, REEDAD_UNRECEIVED } = MAIL_STATE;
    return [...this.mails.values()].some(
      ({ mailMold, status, rewardTag }) =>
        tabs.includes(mailMold) &&
        (status === UNREAD || (status === REEDAD_UNRECEIVED && rewardTag === MAIL_TAG.EXIST)),
    );
  }

  private add(mail: MailInfo): void {
    if (!mail.mailId || !mail.mailMold) return mtrace.error('mailInfo error!!!', mail);
    if (!TABS.includes(mail.mailMold)) mtrace.error('_addByMailInfo should not occur this!!!', mail.mailMold);
    this.mails.set(mail.mailId, mail);
  }
}
