/** Texts by key that outlive the run. */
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
    return new MemoryStore(); // a page without storage rights still plays, it only forgets
  }
}

let store: TextStore | null = null;

/** The platform's store; hosts without a page put theirs in its place. */
export const localStore = {
  get current(): TextStore {
    return (store ??= pageStore());
  },
  set current(value: TextStore) {
    store = value;
  },
};
