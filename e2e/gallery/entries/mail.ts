/*
 * Lists the gallery pictures of the mailbox and of a single letter. The arranging helpers change
 * the player's letters on the server side, and the steps then find a letter by its title or by its
 * place in the list.
 */
import { sendMail } from '#server/base/mail';
import type { Player } from '#server/core/Player';
import { mailbox } from '#server/features/mail';
import { picture } from '../GalleryEntry';

const clear = (player: Player) => void (mailbox.of(player).letters = []);
/**
 * The box gets a filtered copy of its letters: letters that share the title stay together, and a
 * title that matches none leaves the box empty.
 */
const keepOnly = (title: string) => (player: Player) =>
  void (mailbox.of(player).letters = mailbox.of(player).letters.filter(letter => letter.title === title));

/** The longest subject and sender, a text that scrolls, more attachments than fit. */
function sendLongMail(player: Player): void {
  // Emptying the box first makes the long letter its only one, so the later tap on list item 0
  // lands on it.
  clear(player);
  const content = '掌柜的，上个月的账我对了三遍。\n米少了半袋，碗多了两只。\n猫也多了一只，没人认。\n'.repeat(4);
  const goods = [3010001, 3010002, 3010031, 3010054, 3070001, 3070003, 3080002].map(itemId => ({ itemId, num: 9999 }));
  sendMail(player, { title: '关于上月客栈账目的一点说明', content, sender: '半山客栈账房阿盏', goods });
}

export const entries = [
  picture('MailModule'),
  picture('MailModule tall', { tall: true }),
  picture('MailModule important', { steps: ['MailModule', '重要'] }),
  picture('MailModule empty', { arrange: clear }),
  picture('MailDetailModule', { as: 'newcomer', steps: ['MailModule', '客栈开门了'] }),
  picture('MailDetailModule plain', { as: 'newcomer', steps: ['MailModule', '柜台底下找到的'] }),
  picture('MailDetailModule claimed', { arrange: keepOnly('论剑名次'), steps: ['MailModule', '论剑名次'] }),
  picture('MailDetailModule long', {
    arrange: sendLongMail,
    steps: ['MailModule', 'MailModule.m_listItem.0'],
    tall: true,
  }),
];
