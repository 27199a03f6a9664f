import type { BagStack } from './BagConst';

export interface StackEntry {
  readonly uuids: string[];
  /** In order of arrival, like `uuids`. */
  readonly list: BagStack[];
}

/** Stacks by a number: their item id or their type. An entry stays when its last stack goes. */
export class StackIndex extends Map<number, StackEntry> {
  put(key: number, stack: BagStack): void {
    const entry = this.get(key) ?? { uuids: [], list: [] };
    this.set(key, entry);
    const found = entry.uuids.indexOf(stack.uuid);
    const at = found < 0 ? entry.uuids.length : found;
    entry.uuids[at] = stack.uuid;
    entry.list[at] = stack;
  }

  drop(key: number, uuid: string): void {
    const entry = this.get(key);
    const at = entry?.uuids.indexOf(uuid) ?? -1;
    if (!entry || at < 0) return;
    entry.uuids.splice(at, 1);
    entry.list.splice(at, 1);
  }

  /** A copy, which the caller may sort. */
  stacks(key: number): BagStack[] {
    return [...(this.get(key)?.list ?? [])];
  }
}
