import { muser } from './UserData';

/** What the player's own store keeps as JSON under the key; nothing where there is none, or it can't be read. */
export function keptJson(key: string): unknown {
  try {
    return JSON.parse(String(muser.myData.localStorage?.getItem(key, 'null')));
  } catch {
    return null;
  }
}
