import { localStore } from '#src/engine';
import { mtrace } from '../log/mtrace';
import { mcrypto } from '../utils/mcrypto';

type Value = string | number | null;

const cache = new Map<string, Value>();
let scrambled = false;

const hide = (text: string) => (scrambled && text ? mcrypto.customEncrypt(text) : text);

function setItem(key: string, value: Value | undefined): void {
  if (!key || value === null || value === undefined) return;
  cache.set(key, value);
  try {
    localStore.current.setItem(hide(key), hide(String(value)));
  } catch (error) {
    mtrace.error('local storage is full or closed', key, error); // the cached value stays in use for this run
  }
}

function getItem(key: string, fallback?: Value): Value | undefined {
  if (!key) return undefined;
  const known = cache.get(key);
  if (known !== undefined && known !== null) return known;
  const stored = localStore.current.getItem(hide(key));
  const value = stored === null ? fallback : scrambled && stored ? mcrypto.customDecrypt(stored) : stored;
  if (value !== undefined) cache.set(key, value);
  return value;
}

function removeItem(key: string): void {
  if (!key) return;
  cache.set(key, null);
  localStore.current.removeItem(hide(key));
}

/** The device's store with a cache before it; from `init` on keys and values are scrambled. */
export const mstorage = {
  init: () => void (scrambled = true),
  setItem,
  getItem,
  removeItem,
  clear(): void {
    mtrace.warn('clear local storage###');
    cache.clear();
    localStore.current.clear();
  },
  /** Reads the device again, as a new run does. */
  forget: () => cache.clear(),
};
