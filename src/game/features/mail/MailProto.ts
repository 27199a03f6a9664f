import type { MailDetailInfoSC, MailListSC, PushMailInfoSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { MailLogic } from './MailLogic';

export const mmailProto = {
  mailListRes: ({ mailList }: MailListSC): void => MailLogic.instance.setMailListInfo(mailList),
  mailDetailRes: (message: MailDetailInfoSC): void => MailLogic.instance.setMailDetail(message),
  mailPushRes: ({ mailIdInfo }: PushMailInfoSC): void => MailLogic.instance.addNewMail(mailIdInfo),
};

mprotoUtil.bind(mmailProto, {
  [PacketID.WS_MSG_GET_MAIL_LIST]: mmailProto.mailListRes,
  [PacketID.WS_MSG_GET_MAIL_DETAIL]: mmailProto.mailDetailRes,
  [PacketID.WS_MSG_MAIL_PUSH]: mmailProto.mailPushRes,
});
