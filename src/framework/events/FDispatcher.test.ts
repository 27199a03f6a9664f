/*
 * Checks that an exception in one handler neither stops the next handler nor leaves the dispatcher
 * believing that the event is still running.
 */
import { expect, test } from 'vitest';
import { fClass, FDispatcher, mtrace } from '#src/framework';

@fClass('Guest')
class Guest {
  heard = 0;
  hear(): void {
    this.heard++;
  }
  choke(): void {
    throw new Error('choked');
  }
}

test('a handler that fails keeps the event neither from the others nor from being left', () => {
  const bell = new FDispatcher();
  const [bad, good] = [new Guest(), new Guest()];
  bell.addEvent(bad, 'DINNER', bad.choke);
  bell.addEvent(good, 'DINNER', good.hear);
  bell.dispatchEventWith('DINNER');
  expect(mtrace.takeFaults().join()).toContain('choked');
  // Were the event still marked as running, this removal would be queued and the next `addEvent`
  // reported as a duplicate.
  bell.removeEvent(good, 'DINNER');
  bell.addEvent(good, 'DINNER', good.hear); // refused while the old one still stands
  expect([good.heard, mtrace.takeFaults()]).toEqual([1, []]);
});
