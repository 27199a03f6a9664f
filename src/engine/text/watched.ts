interface Watcher {
  /** One of the watched fields has a new value. */
  changed(): void;
}

/** For an accessor whose new values must be followed by something. */
export function watched<T extends Watcher, V>({ get, set }: ClassAccessorDecoratorTarget<T, V>, _context: ClassAccessorDecoratorContext<T, V>): ClassAccessorDecoratorResult<T, V> {
  return {
    get,
    set(value) {
      if (value === get.call(this)) return;
      set.call(this, value);
      this.changed();
    },
  };
}
