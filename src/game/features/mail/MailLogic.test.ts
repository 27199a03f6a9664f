/*
 * Tests `MailLogic` without a server: lists, pushes and details are handed straight to its
 * setters, and the order of the tabs, the red dots and the claimed ids are read back. The
 * singleton is destroyed after each test, so no mails pass from one to the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { mmailConst } from '#src/game/features/mail/MailConst';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { mmailProto } from '#src/game/features/mail/MailProto';
import type { MailDetailInfoSC, MailInfo } from '#src/gen/messages';

const { ALL, GENERAL, IMPORTANCE } = mmailConst.MAIL_MOLD;

/**
 * `createTime` equals the id, so a higher id means a newer mail.
 */
const mail = (mailId: number, fields: Partial<MailInfo> = {}) =>
  ({ mailId, createTime: mailId, status: 0, mailMold: GENERAL, rewardTag: 0, ...fields }) as MailInfo;
const idsOf = (mold: number) => MailLogic.instance.getMailListByMold(mold).map(({ mailId }) => mailId);

afterEach(() => {
  MailLogic.destroy();
  vi.restoreAllMocks();
});

test.each([
  { status: 0, rewardTag: 0, red: true, claimed: false },
  { status: 0, rewardTag: 1, red: true, claimed: true },
  { status: 1, rewardTag: 0, red: false, claimed: true },
  { status: 1, rewardTag: 1, red: true, claimed: true },
  { status: 2, rewardTag: 1, red: false, claimed: false },
  { status: 3, rewardTag: 1, red: false, claimed: false },
])('status $status, tag $rewardTag: red dot $red, in claim-all $claimed', ({ status, rewardTag, red, claimed }) => {
  const claim = vi.spyOn(mmailProto, 'mailRewardReq').mockReturnValue();
  const logic = MailLogic.instance;
  logic.setMailListInfo([mail(1, { status, rewardTag })]);
  logic.doGetAllReward(false);
  expect([GENERAL, ALL, IMPORTANCE].map(mold => logic.showRed(mold))).toEqual([red, red, false]);
  // The brackets are the list of calls, the arguments of one call, and the id list that is its
  // only argument.
  expect(claim.mock.calls).toEqual(claimed ? [[[1]]] : []);
});

test('a tab lists pending mails first, newest first, through pushes, details and new lists', () => {
  const logic = MailLogic.instance;
  logic.setMailListInfo([mail(1), mail(4, { status: 3 }), mail(2, { status: 1 }), mail(3, { mailMold: IMPORTANCE })]);
  // Mails 1 and 2 are pending and stand newest first; 4 is the newest but already claimed, so it
  // comes last.
  expect(idsOf(GENERAL)).toEqual([2, 1, 4]);

  logic.setMailDetail({ mailId: 2, status: 2 } as MailDetailInfoSC);
  // No mail has the id 99, so this detail must leave no trace.
  logic.setMailDetail({ mailId: 99, status: 2 } as MailDetailInfoSC);
  expect(idsOf(GENERAL)).toEqual([1, 4, 2]);
  expect([logic.getMailDetail(2)?.status, logic.getMailDetail(99)]).toEqual([2, undefined]);

  // Mail 3 was in the other tab; the push replaces it and moves it here.
  logic.addNewMail(mail(3));
  expect([idsOf(GENERAL), idsOf(IMPORTANCE)]).toEqual([[3, 1, 4, 2], []]);

  logic.setMailListInfo([mail(2)]);
  expect([idsOf(GENERAL), logic.getMailDetail(2)]).toEqual([[2], undefined]);
});

test('records without an id, a mold or a tab are reported and stay out of the tabs', () => {
  const logic = MailLogic.instance;
  logic.setMailListInfo([mail(0), mail(1, { mailMold: 0 }), mail(2, { mailMold: 3 }), mail(3, { status: 2 })]);
  // The first two are not stored at all. Mail 2 is reported but stored, so it can be found by id,
  // yet its unread status lights no dot.
  expect(mtrace.takeFaults()).toHaveLength(3);
  expect([idsOf(GENERAL), logic.getMailInfo(2)?.mailMold, logic.showRed(ALL)]).toEqual([[3], 3, false]);
});
