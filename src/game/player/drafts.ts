import { keptJson } from './keptJson';
import { muser } from './UserData';

const KEY = 'Drafts';
/** The oldest make room. */
const MOST = 30;

/** `of` tells what the draft would change. */
type Drafts = Record<string, { of: string; value: unknown }>;

const read = () => ({ ...(keptJson(KEY) as Drafts | null) });
const write = (drafts: Drafts): void => muser.myData.localStorage?.setItem(KEY, JSON.stringify(drafts));

/**
 * What the player has made and nobody has got yet: texts, settings, line-ups. It is kept on the device, because a screen
 * forgets it when it closes, and a lost connection ends every screen and logic.
 */
export const mdrafts = {
  /** None where what it would change is no longer the same. */
  get<T>(name: string, of = ''): T | undefined {
    const draft = read()[name];
    return draft?.of === of ? (draft.value as T) : undefined;
  },

  keep(name: string, value: unknown, of = ''): void {
    const { [name]: _, ...others } = read();
    write(Object.fromEntries([...Object.entries(others), [name, { of, value }]].slice(-MOST)));
  },

  drop(name: string): void {
    const { [name]: dropped, ...others } = read();
    if (dropped) write(others);
  },
};
