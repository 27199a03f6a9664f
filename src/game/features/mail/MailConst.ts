import type { MailDetailInfoSC } from '#src/gen/messages';

export const mmailConst = {
  /** `REEDAD_UNRECEIVED` is opened with attachments to claim, `READED` opened with none. */
  MAIL_STATE: { UNREAD: 0, REEDAD_UNRECEIVED: 1, READED: 2, READED_RECEIVED: 3 },
  /** Whether the mail has attachments. */
  MAIL_TAG: { NONE: 0, EXIST: 1 },
  /** The tab of a mail. `ALL` is only for queries and means both tabs. */
  MAIL_MOLD: { ALL: -1, GENERAL: 1, IMPORTANCE: 2 },
  MAIL_TYPE: { NONE: 0, STSTEM_MAIL: 1, PLAYER_MAIL: 2, BACKGROUND_MAIL: 3 },
  TIME_DAY: 86_400_000,
  TIME_HOUR: 3_600_000,
  /** Up to this many milliseconds the remaining time is shown in hours, above it in days. */
  TIME_HOURS: 86_400_000,
} as const;

/** The molds that have a tab, from left to right. */
export const MAIL_TABS = [mmailConst.MAIL_MOLD.GENERAL, mmailConst.MAIL_MOLD.IMPORTANCE] as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    MailDetailModule: { detail: MailDetailInfoSC };
  }
}
