/*
 * Checks that tracing does nothing without a document and that, with one, it prints calls while
 * results and `this` stay intact.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('in a browser, traced methods print their calls and still do their work', () => {
  const printed: unknown[] = [];
  for (const method of ['log', 'groupCollapsed'] as const)
    vi.spyOn(console, method).mockImplementation((first: unknown) => void printed.push(first));
  vi.spyOn(console, 'groupEnd').mockImplementation(() => {});
  const elsewhere = { ring: () => 1 };
  // There is no document yet, so `ring` stays unwrapped and its call below prints nothing.
  mtrace.traceObject(elsewhere);

  vi.stubGlobal('document', {});
  class Purse {
    coins = 1;
    add(coins: number): number {
      return (this.coins += coins);
    }
    update(): void {}
    peek(): void {}
  }
  mtrace.traceClass({ stack: false, ignores: ['peek'] })(Purse);
  const bell = { ring: () => 2 };
  mtrace.traceObject(bell, { stack: false, tag: 'bell' });

  const purse = new Purse();
  purse.update();
  purse.peek();
  expect([elsewhere.ring(), purse.add(4), bell.ring()]).toEqual([1, 5, 2]);
  // `update` is skipped by default and `peek` by the options. `add(4)` opens a group and logs its
  // argument; `ring()` has neither arguments nor stack, so its header is one plain line.
  expect(printed).toEqual(['%c - [Purse] add ', 4, '%c - [bell] ring ']);
});
