/*
 * Keeps a group of values in memory and writes them through `mstorage` as one JSON text. The
 * constructor loads what an earlier run saved, and a change rewrites the whole text unless the
 * caller passes `save = false`.
 */
import { fClass } from '../core/decorators';
import { mtrace } from '../log/mtrace';
import { mstorage } from './mstorage';

/**
 * The newest instance for each name, used to warn of duplicates; a replaced instance goes on
 * working with its own `kv`.
 */
const open = new Map<string, LocalStorage>();

/** Many keys kept as one JSON text under the store's name. */
@fClass('LocalStorage')
export class LocalStorage {
  private kv: Record<string, unknown> = {};

  constructor(private name: string) {
    if (!name) mtrace.error('name should not be null or empty string');
    if (open.has(name)) mtrace.warn('has exist instance of name will replace ###', name);
    open.set(name, this);
    const text = mstorage.getItem(name);
    // The shortest JSON object, `{}`, has two characters.
    if (typeof text !== 'string' || text.length < 2) return;
    try {
      const kv: unknown = JSON.parse(text);
      // An array or a bare value such as `5` is ignored, so the store starts empty.
      if (kv && typeof kv === 'object' && !Array.isArray(kv)) this.kv = kv as Record<string, unknown>;
    } catch (error) {
      mtrace.error('stored text is not JSON', name, error);
    }
  }

  static emptyExistName(): void {
    open.clear();
  }

  get rootKey(): string {
    return this.name;
  }

  syncSaveLocal(): void {
    mstorage.setItem(this.name, JSON.stringify(this.kv));
  }

  /**
   * Null and undefined are ignored rather than stored; use `removeItem` to drop a value. With
   * `save = false` the change stays in memory until the next save.
   */
  setItem(key: string, value: unknown, save = true): void {
    if (!key || value === null || value === undefined) return;
    this.kv[key] = value;
    if (save) this.syncSaveLocal();
  }

  /** The value when it is a number or a text, else the default. */
  getItem(key: string): string | number | undefined;
  getItem<D>(key: string, fallback: D): string | number | D;
  getItem<D>(key: string, fallback?: D): string | number | D | undefined {
    const value = key ? this.kv[key] : undefined;
    // Booleans, objects and removed keys give the fallback; an empty key gives undefined even when
    // there is a fallback.
    return typeof value === 'number' || typeof value === 'string' ? value : key ? fallback : undefined;
  }

  removeItem(key: string, save = true): void {
    if (!key) return;
    this.kv[key] = null;
    if (save) this.syncSaveLocal();
  }

  /**
   * Without `alsoStored` the saved text stays, and a new store of this name loads it again.
   */
  clear(alsoStored = false): void {
    mtrace.log('clear storage###', this.name);
    this.kv = {};
    if (alsoStored) mstorage.removeItem(this.name);
  }

  destroy(): void {
    // A replaced instance must not unregister its successor. Unsaved changes are lost here.
    if (open.get(this.name) === this) open.delete(this.name);
    this.kv = {};
    this.name = '';
  }
}
