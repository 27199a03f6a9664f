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
};

export type LastTime = keyof typeof SETTINGS;

/**
 * When the player was last here, or last saw what greets him once a day: on this device or on another. 0 for never.
 * `key` is for a time that this device keeps under another name.
 */
export const lastTimes = {
  get(what: LastTime, key: string = what): number {
    const { localStorage } = muser.myData;
    return Math.max(Number(localStorage?.getItem(key, 0)), muser.myData.getSetByOptId(SETTINGS[what]) * MINUTE);
  },

  note(what: LastTime, key: string = what): void {
    const now = mtime.getTime();
    muser.myData.localStorage?.setItem(key, now);
    GameProxy.sendMessage(PacketID.WS_MSG_PLAY_SETTING, { optId: SETTINGS[what], value: Math.floor(now / MINUTE) });
  },
};
