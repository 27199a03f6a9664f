// Sending mail. The mail feature listens to the deed, keeps the letter and tells the client.
import { HtmlTextParser } from '#src/engine/text/HtmlTextParser';
import { type Goods, merged, toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { tables } from '../core/Tables';

export interface Mail {
  title: string;
  content: string;
  sender: string;
  /** 1 general, 2 important, 3 special. */
  mold: number;
  /** 0: it never expires. */
  validDays: number;
  goods: Goods[];
  /** Joins an unread one of the same sender, so that an absent player finds no heap of them. */
  joins?: boolean;
}

type Draft = Pick<Mail, 'title' | 'content' | 'sender'> & Partial<Mail>;

declare module '../core/Feature' {
  interface Deeds {
    mailSent: Mail;
  }
}

/**
 * Sends a row of the table `mail`, or a text of the caller's. `values` fill {0}, {1} and so on, and are never read as
 * markup; `goods` come on top of the row's own. Bots get no mail.
 */
export function sendMail(
  player: Player,
  letter: number | Draft,
  { values = [], goods = [] }: { values?: readonly (string | number)[]; goods?: readonly Goods[] } = {},
): void {
  const mail = typeof letter === 'number' ? template(letter) : { mold: 1, validDays: 30, goods: [], ...letter };
  const texts = values.map(String);
  player.did('mailSent', {
    ...mail,
    title: fill(mail.title, texts),
    content: fill(mail.content, texts.map(HtmlTextParser.escape)), // only the content is rich text
    goods: merged([...mail.goods, ...goods]),
  });
}

/** What was earned and not claimed when a day, a week, a season or a round ended. */
export function sendLeftOvers(player: Player, sender: string, goods: readonly Goods[]): void {
  const [title, content] = ['没领的奖励', '时候到了，桌子得收。\n你没来得及领的，都在这儿。'];
  if (goods.length) sendMail(player, { title, content, sender, joins: true }, { goods });
}

const fill = (text: string, values: readonly string[]): string =>
  text.replace(/\{(\d+)\}/g, (whole, i: string) => values[Number(i)] ?? whole);

function template(mailId: number): Mail {
  const { Title, Content, Sender, MailMold, ValidDays, Item } = tables.row('mail', 'MailID', mailId);
  return { title: Title, content: Content, sender: Sender, mold: MailMold, validDays: ValidDays, goods: toGoods(Item) };
}
