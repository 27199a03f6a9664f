import { mdrafts } from '#src/game/player/drafts';

/** A picked hero or item, which stands in the typed text as its bracketed name. */
export interface InputShareInfo {
  /** The marker: "[" + name + "]". */
  str: string;
  /** The item's or the hero's config id. */
  id: number;
  type: number;
  num: number;
  len: number;
  startIdx: number;
}

/** What stands in a channel's field. */
export interface Draft {
  text: string;
  share?: InputShareInfo;
}

const NAME = 'chat';
const BLANK: Draft = { text: '' };

/** What the player has written and nobody has heard yet, by channel. */
export class ChatDrafts {
  private readonly drafts = { ...mdrafts.get<Partial<Record<number, Draft>>>(NAME) };
  /** The channels whose drafts are on their way, in the order in which they will be answered. */
  private sending: number[] = [];

  /** Blank while the line is on its way. */
  of(channel: number): Draft {
    return (!this.sending.includes(channel) && this.drafts[channel]) || BLANK;
  }

  keep(channel: number, draft: Draft): void {
    this.sending = this.sending.filter(one => one !== channel);
    this.drafts[channel] = draft;
    mdrafts.keep(NAME, this.drafts);
  }

  /** Until the player's own line is heard, it can come back. */
  send(channel: number): void {
    this.sending.push(channel);
  }
  heard(channel: number): void {
    if (this.sending.includes(channel)) this.keep(channel, BLANK);
  }
  refused(): void {
    this.sending.shift();
  }
}
