// oxlint-disable-next-line typescript/no-explicit-any -- events of all shapes pass through here
export type Handler = (...args: any[]) => void;

interface Entry {
  fn: Handler;
  receiver: unknown;
  once: boolean;
  dead: boolean;
}

/**
 * Events by name, dispatched inside the call that causes them. Handlers may be added and removed
 * while they run: one removed before its turn is not called, one added is called from the next event on.
 */
export class Emitter {
  /** Live handlers of all emitters, for leak hunting. */
  static handlers = 0;

  private entries: Map<string, Entry[]> | null = null;

  on(type: string, fn: Handler, receiver?: unknown): this {
    return this.add(type, { fn, receiver, once: false, dead: false });
  }

  once(type: string, fn: Handler, receiver?: unknown): this {
    return this.add(type, { fn, receiver, once: true, dead: false });
  }

  /** Without a handler, removes all handlers of the event; with only a receiver, all of that receiver's. */
  off(type: string, fn?: Handler | null, receiver?: unknown): this {
    const list = this.entries?.get(type);
    if (list) this.keep(type, list, e => (!!fn && e.fn !== fn) || (receiver !== undefined && e.receiver !== receiver));
    return this;
  }

  /** Removes every handler of a receiver, or every handler there is. */
  offAll(receiver?: unknown): void {
    if (this.entries)
      for (const [type, list] of [...this.entries])
        this.keep(type, list, e => receiver !== undefined && e.receiver !== receiver);
  }

  has(type: string): boolean {
    return !!this.entries?.has(type);
  }

  emit(type: string, ...args: unknown[]): void {
    const list = this.entries?.get(type);
    if (!list) return;
    for (const e of list) {
      if (e.dead) continue;
      if (e.once) this.keep(type, this.entries!.get(type)!, other => other !== e);
      e.fn.apply(e.receiver, args);
    }
  }

  /** Called when an event gets its first handler or loses its last. */
  protected onListening(_type: string, _listening: boolean): void {}

  // Lists are copied on write, so a running emit is not affected by changes.
  private add(type: string, entry: Entry): this {
    const list = (this.entries ??= new Map()).get(type);
    this.entries.set(type, list ? [...list, entry] : [entry]);
    Emitter.handlers++;
    if (!list) this.onListening(type, true);
    return this;
  }

  private keep(type: string, list: Entry[], stays: (entry: Entry) => boolean): void {
    const left = list.filter(e => stays(e) || !(e.dead = true));
    if (left.length === list.length) return;
    Emitter.handlers -= list.length - left.length;
    if (left.length) this.entries!.set(type, left);
    else {
      this.entries!.delete(type);
      this.onListening(type, false);
    }
  }
}
