/** A persistent key-value store of strings. */
export interface TextStore {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
  clear(): void;
}

class MemoryStore implements TextStore {
  private map = new Map<string, string>();

  getItem(key: string): string | null {
    return this.map.get(key) ?? null;
  }
  setItem(key: string, value: string): void {
    this.map.set(key, value);
  }
  removeItem(key: string): void {
    this.map.delete(key);
  }
  clear(): void {
    this.map.clear();
  }
}

function pageStore(): TextStore {
  try {
    return globalThis.localStorage ?? new MemoryStore();
  } catch {
    return new MemoryStore(); // without storage permission the game still runs, but nothing is saved
  }
}

let store: TextStore | null = null;

/** Hosts without a DOM replace this with their own store. */
export const localStore = {
  get current(): TextStore {
    return (store ??= pageStore());
  },
  set current(value: TextStore) {
    store = value;
  },
};
