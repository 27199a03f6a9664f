import { fClass, fSingle, FSingleBase } from '#src/framework';

/** An announcement of the account service. */
export interface Notice {
  title: string;
  content: string;
}

@fSingle
@fClass('NoticeLogic')
export class NoticeLogic extends FSingleBase {
  noticeList: Notice[] = [];
  private shownByItself = false;

  static override get instance(): NoticeLogic {
    return this.single();
  }

  /** Whether the announcements have opened by themselves since the account's login. */
  get hasAutoTipNotice(): boolean {
    return this.shownByItself;
  }
  setHasAutoTipNotice(flag: boolean): void {
    this.shownByItself = flag;
  }

  setNotice(list: Notice[]): void {
    this.noticeList = list;
  }
}
