import { PacketID } from '#src/game/net/PacketID';
import type { MailDetailInfoSC, MailInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import { Refusal } from '../core/Refusal';
import { PlayerState } from '../core/State';

interface Letter {
  info: MailInfo;
  detail: MailDetailInfoSC;
}
const UNREAD = 0;
const READ = 2;

/** By their ids; one lies there when the player comes. */
export const letters = new PlayerState<Record<number, Letter>>('mail', ({ data: { since } }) => {
  const mailId = 1;
  const title = '柜台底下找到的';
  const content = '掌柜的，屋顶漏了三处，我放了四个盆。多的那个是给你接钱的。';
  return {
    [mailId]: {
      info: {
        mailId,
        title,
        createTime: since,
        status: UNREAD,
        mailType: 1,
        mailMold: 1,
        isSave: 0,
        isForever: 1,
        validTime: 0,
        rewardTag: 0,
      },
      detail: { mailId, title, content, sender: '阿盏', sendTime: since, rewardList: [], status: READ },
    },
  };
});

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GET_MAIL_LIST]: player => ({
      mailList: Object.values(letters.of(player)).map(({ info }) => info),
    }),
    [PacketID.WS_MSG_GET_MAIL_DETAIL]: (player, { mailId }) => {
      const letter = letters.of(player)[mailId];
      if (!letter) throw new Refusal('这封信不在了');
      letter.info.status = letter.detail.status;
      return letter.detail;
    },
  },
};
