import { mtime } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from './UserData';

const MINUTE = 60_000;

/** The keys in the player's own store, and the settings under which the server keeps the same to the minute. */
const SETTINGS = {
  LAST_HERE: 101,
  showNoticeView: 102,
  SwordSignNoticeTime: 103,
  SwordMatchNoticeTime: 104,
  loginGift: 105,
  TOP3_NOT_OPEN_AGAIN: 106,
};
/** From here on, one for each timed event. */
const FIRST_EVENT_SETTING = 1000;

/** `event101` is for event 101: its invitation was answered, or the player was there. */
export type LastTime = keyof typeof SETTINGS | `event${number}`;

const settingOf = (what: LastTime): number =>
  what in SETTINGS ? SETTINGS[what as keyof typeof SETTINGS] : FIRST_EVENT_SETTING + Number(what.slice('event'.length));

/**
 * When the player was last here, or last saw what greets him once a day: on this device or on another. 0 for never.
 * `key` is for a time that this device keeps under another name.
 */
export const lastTimes = {
  get(what: LastTime, key: string = what): number {
    const { localStorage } = muser.myData;
    return Math.max(Number(localStorage?.getItem(key, 0)), muser.myData.getSetByOptId(settingOf(what)) * MINUTE);
  },

  note(what: LastTime, key: string = what): void {
    const now = mtime.getTime();
    muser.myData.localStorage?.setItem(key, now);
    GameProxy.sendMessage(PacketID.WS_MSG_PLAY_SETTING, { optId: settingOf(what), value: Math.floor(now / MINUTE) });
  },
};
