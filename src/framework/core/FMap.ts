import { fClass } from './decorators';

/** Values by key, and in the order their keys were added. */
@fClass('FMap')
export class FMap<V> {
  private map: Record<string, V> = Object.create(null);
  private list: V[] = [];

  get count(): number {
    return this.keys.length;
  }
  get array(): V[] {
    return this.list;
  }
  /** Whole numbers first, ascending; then the others as they were added. */
  get keys(): string[] {
    return Object.keys(this.map);
  }

  /** The value's index, or -1 where the key exists. */
  add(key: string, value: V): number {
    if (this.has(key)) return -1;
    this.map[key] = value;
    return this.list.push(value) - 1;
  }

  get(key: string): V | undefined {
    return this.map[key];
  }
  has(key: string): boolean {
    return key in this.map;
  }
  getIdxV(index: number): V | undefined {
    return this.list[index];
  }
  index(value: V): number {
    return this.list.indexOf(value);
  }

  remove(key: string): V | undefined {
    if (!this.has(key)) return undefined;
    const value = this.map[key]!;
    delete this.map[key];
    this.list.splice(this.list.indexOf(value), 1);
    return value;
  }

  find(test: (value: V, key: string) => boolean): V | undefined {
    const key = this.keys.find(k => test(this.map[k]!, k));
    return key === undefined ? undefined : this.map[key];
  }

  forEach(fn: (value: V, key: string) => void): void {
    for (const key of this.keys) fn(this.map[key]!, key);
  }

  clear(): void {
    if (!this.list.length) return;
    this.map = Object.create(null);
    this.list = [];
  }

  destroy(): void {
    this.clear();
  }
}
