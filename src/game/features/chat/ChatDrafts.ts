import { keptJson } from '#src/game/player/keptJson';
import { muser } from '#src/game/player/UserData';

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

const KEY = 'ChatDrafts';
const BLANK: Draft = { text: '' };

/**
 * What the player has written and nobody has heard yet, by channel. It is kept on the device, because a lost connection
 * ends every screen and logic.
 */
export class ChatDrafts {
  private readonly drafts = { ...(keptJson(KEY) as Partial<Record<number, Draft>> | undefined) };
  /** The channels whose drafts are on their way, in the order in which they will be answered. */
  private sending: number[] = [];

  /** Blank while the line is on its way. */
  of(channel: number): Draft {
    return (!this.sending.includes(channel) && this.drafts[channel]) || BLANK;
  }

  keep(channel: number, draft: Draft): void {
    this.sending = this.sending.filter(one => one !== channel);
    this.drafts[channel] = draft;
    muser.myData.localStorage?.setItem(KEY, JSON.stringify(this.drafts));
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
