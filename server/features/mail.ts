// The mailbox. Other features fill it with `sendMail`.
import { MAIL_TABS, mmailConst } from '#src/game/features/mail/MailConst';
import { PacketID } from '#src/game/net/PacketID';
import type { MailInfo } from '#src/gen/fields';
import { type Mail, sendMail } from '../base/mail';
import type { Feature } from '../core/Feature';
import { merged } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { freeId, PlayerState } from '../core/State';
import { tables } from '../core/Tables';

const { MAIL_STATE, MAIL_TAG, MAIL_TYPE, TIME_DAY, TIME_HOUR } = mmailConst;
const WELCOME_MAIL = 1001;

/**
 * What a mail gains on reaching a mailbox. `sentAt` is also the start of its validity, so moving
 * it moves the expiry.
 */
interface Letter extends Mail {
  id: number;
  sentAt: number;
  status: number;
}

export const mailbox = new PlayerState(
  'mail',
  () => ({ nextId: 1, letters: [] as Letter[] }),
  (saved, _player, sift) => {
    // Saved goods are tested against the item table, so that attachments the tables no longer know
    // can be sorted out on loading.
    for (const { goods } of saved.letters) sift(goods, ({ itemId }) => !!tables.find('item', 'ItemID', itemId));
    // The counter is settled with all saved ids in view before the loop below hands out new ones
    // to letters that have none.
    saved.nextId = freeId(
      saved.nextId,
      saved.letters.map(({ id }) => id),
    );
    for (const letter of saved.letters) {
      letter.id ||= saved.nextId++;
      // A letter whose `mold` matches no tab would be shown under none, so it moves to the general
      // one.
      if (!MAIL_TABS.some(mold => mold === letter.mold)) letter.mold = mmailConst.MAIL_MOLD.GENERAL;
    }
  },
);

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GET_MAIL_LIST]: player => ({ mailList: lettersOf(player).map(letter => infoOf(player, letter)) }),

    [PacketID.WS_MSG_GET_MAIL_DETAIL]: (player, { mailId }) => {
      const letter = lettersOf(player).find(({ id }) => id === mailId) ?? refuse('这封信已经不在了');
      // Opening comes before the status is read, so the reply already carries the new one.
      open(letter);
      const { title, content, sender, sentAt, goods, status } = letter;
      return { mailId, title, content, sender, sendTime: sentAt, rewardList: goods, status };
    },

    [PacketID.WS_MSG_GET_MAIL_REWARD]: (player, { mailIdList }) => {
      // Ids that are unknown, expired, empty or already claimed are passed over; the request is
      // refused only if nothing is left. Of ids 3, 4 and 5 with 4 already claimed, 3 and 5 are
      // paid out and returned.
      const letters = lettersOf(player).filter(letter => mailIdList.includes(letter.id) && isClaimable(letter));
      if (!letters.length) refuse('附件已经领过，或是过期了');
      const rewardList = player.give(letters.flatMap(letter => letter.goods));
      // This status makes `isClaimable` false, which keeps the goods from being given a second
      // time.
      for (const letter of letters) letter.status = MAIL_STATE.READED_RECEIVED;
      return { mailIdList: letters.map(({ id }) => id), status: MAIL_STATE.READED_RECEIVED, rewardList };
    },

    // The client lists the whole tab. Unread and unclaimed mails stay.
    [PacketID.WS_MSG_DELETE_MAIL]: (player, { mailIdList }) => {
      const letters = lettersOf(player);
      // This relies on the order of the status values: those below `READED` are the ones that must
      // stay. If nothing could be removed, the player is told why.
      const kept = letters.filter(letter => !mailIdList.includes(letter.id) || letter.status < MAIL_STATE.READED);
      if (kept.length === letters.length) refuse('剩下的信还没读，或是附件没领');
      mailbox.of(player).letters = kept;
      return { retCode: 0 };
    },
  },

  on: {
    mailSent(player, mail) {
      // A mail that joins is added to an unread one from the same sender, if there is one. A new
      // letter starts without goods, so the next line adds them exactly once in both cases.
      const letter = (mail.joins && unreadOf(player, mail.sender)) || newLetter(player, mail);
      letter.goods = merged([...letter.goods, ...mail.goods]);
      // A joined letter counts as sent now, so its validity starts over.
      letter.sentAt = player.game.clock.now();
      player.push(PacketID.WS_MSG_MAIL_PUSH, { mailIdInfo: infoOf(player, letter) });
    },
  },

  newcomer(player) {
    sendMail(player, WELCOME_MAIL);
    const content = '掌柜的，屋顶漏了三处，我放了四个盆。\n多的那个是给你接钱的。';
    // With `validDays` 0 this letter never expires.
    sendMail(player, { title: '柜台底下找到的', content, sender: '阿盏', validDays: 0 });
  },

  veteran(player) {
    const { UNREAD, REEDAD_UNRECEIVED, READED, READED_RECEIVED } = MAIL_STATE;
    // Each entry gives a template, its age in hours, a status and the values for the text.
    const history: [template: number, hoursAgo: number, status: number, ...values: number[]][] = [
      [4106, 3, UNREAD],
      [1302, 30, UNREAD, 3],
      [1002, 52, REEDAD_UNRECEIVED],
      [4105, 160, REEDAD_UNRECEIVED],
      [1009, 100, READED, 3],
      [1306, 200, READED_RECEIVED, 42],
      [1003, 20, UNREAD],
      [1305, 300, READED_RECEIVED, 8],
    ];
    for (const [template, hoursAgo, status, ...values] of history) {
      sendMail(player, template, { values });
      // The mail just sent is expected at the end of the box, so each of these must arrive as a
      // letter of its own for the right one to be aged.
      const letter = mailbox.of(player).letters.at(-1)!;
      letter.sentAt -= hoursAgo * TIME_HOUR;
      letter.status = status;
    }
  },
};

/** Drops what has expired. */
function lettersOf(player: Player): Letter[] {
  const box = mailbox.of(player);
  // Expired letters go whenever the box is read through here, not by a timer. A letter valid for 7
  // days is dropped once exactly 7 days have passed; one with `validDays` 0 stays.
  box.letters = box.letters.filter(letter => !letter.validDays || timeLeft(player, letter) > 0);
  return box.letters;
}

/**
 * Looks through `lettersOf`, so goods are not added to a letter that has expired. An opened letter
 * is not joined either.
 */
const unreadOf = (player: Player, sender: string): Letter | undefined =>
  lettersOf(player).find(one => one.joins && one.sender === sender && one.status === MAIL_STATE.UNREAD);

/** As yet without its goods. */
function newLetter(player: Player, mail: Mail): Letter {
  const box = mailbox.of(player);
  // The empty list stands after the spread so that it replaces the mail's goods, which `mailSent`
  // then adds. The counter only rises, so the id of a deleted letter is not given out again.
  const letter = { ...mail, goods: [], id: box.nextId++, sentAt: player.game.clock.now(), status: MAIL_STATE.UNREAD };
  box.letters.push(letter);
  return letter;
}

/**
 * Zero or less means expired. It has no meaning for a letter with `validDays` 0, so callers test
 * that first.
 */
const timeLeft = (player: Player, { sentAt, validDays }: Letter): number =>
  sentAt + validDays * TIME_DAY - player.game.clock.now();

/**
 * An unread letter can be claimed too, without being opened first.
 */
const isClaimable = ({ goods, status }: Letter): boolean => goods.length > 0 && status !== MAIL_STATE.READED_RECEIVED;

function open(letter: Letter): void {
  // Without this, opening a claimed letter again would set it back to unclaimed, and its goods
  // could be taken once more.
  if (letter.status !== MAIL_STATE.UNREAD) return;
  letter.status = letter.goods.length ? MAIL_STATE.REEDAD_UNRECEIVED : MAIL_STATE.READED;
}

/**
 * `validTime` is the time that remains, not the moment of expiry; for a letter that lasts for good
 * it is 0 and `isForever` is 1.
 */
const infoOf = (player: Player, letter: Letter): MailInfo => ({
  mailId: letter.id,
  title: letter.title,
  createTime: letter.sentAt,
  status: letter.status,
  mailType: MAIL_TYPE.STSTEM_MAIL,
  mailMold: letter.mold,
  isSave: 0,
  isForever: letter.validDays ? 0 : 1,
  validTime: letter.validDays ? timeLeft(player, letter) : 0,
  rewardTag: letter.goods.length ? MAIL_TAG.EXIST : MAIL_TAG.NONE,
});
