/*
 * Sends the mail requests and hands the replies to `MailLogic`, which stores them and tells the
 * screens. The call to `bind` at the end ties each reply id to its handler when the module loads.
 * `MailLogic` and this module import each other, which works because both use the other only
 * inside functions, after loading.
 */
import { SoundId } from '#src/game/config/SoundConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { DeleteMailSC, MailDetailInfoSC, MailListSC, OpttMaillSC, PushMailInfoSC } from '#src/gen/messages';
import { mmailConst } from './MailConst';
import { mmailEvent } from './MailEvent';
import { MailLogic } from './MailLogic';

/** Claims and deletes do not change the stored mails: the list is requested again after each. */
export const mmailProto = {
  mailListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_MAIL_LIST),
  mailListRes: ({ mailList }: MailListSC): void => MailLogic.instance.setMailListInfo(mailList),

  mailDetailReq: (mailId: number): void => GameProxy.ask(PacketID.WS_MSG_GET_MAIL_DETAIL, { mailId }),
  mailDetailRes: (reply: MailDetailInfoSC): void => MailLogic.instance.setMailDetail(reply),

  mailRewardReq: (mailIdList: number[]): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_MAIL_REWARD, { mailIdList }),
  mailRewardRes(reply: OpttMaillSC): void {
    // The reply changes no stored status, so until the new list arrives the mails still count as
    // unclaimed while the listeners and the reward screen already run.
    mmailProto.mailListReq();
    MailLogic.instance.dispatchEventWith(mmailEvent.MAIL_EVENT.MAIL_REWARD_SC, reply);
    muiUtil.showReward(reply.rewardList);
  },

  mailDeleteReq: (mailIdList: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_DELETE_MAIL, { mailType: mmailConst.MAIL_TYPE.NONE, mailIdList }),
  mailDeleteRes({ retCode }: DeleteMailSC): void {
    // Any other code ends here without toast, sound or new list, so the stored mails stay as they
    // are.
    if (retCode !== 0) return;
    mpopupUtil.toast('删除成功');
    AudioLogic.instance.playById(SoundId.DELETE_MAIL);
    mmailProto.mailListReq();
  },

  // A push carries the whole mail, so it is stored directly without asking for the list; a mail
  // with the same id is replaced.
  mailPushRes: ({ mailIdInfo }: PushMailInfoSC): void => MailLogic.instance.addNewMail(mailIdInfo),
};

mprotoUtil.bind(mmailProto, {
  [PacketID.WS_MSG_GET_MAIL_LIST]: mmailProto.mailListRes,
  [PacketID.WS_MSG_GET_MAIL_DETAIL]: mmailProto.mailDetailRes,
  [PacketID.WS_MSG_GET_MAIL_REWARD]: mmailProto.mailRewardRes,
  [PacketID.WS_MSG_DELETE_MAIL]: mmailProto.mailDeleteRes,
  [PacketID.WS_MSG_MAIL_PUSH]: mmailProto.mailPushRes,
});
