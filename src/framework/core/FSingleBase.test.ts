/*
 * Steps the engine's frames by hand to check how singletons are made, ended and made anew, and how
 * timers count frame time. Two small singletons carry the Single tag, so the bulk destroy reaches
 * them through their static `destroy`. Instances live in module state, so one that a test leaves
 * behind is still there for the next.
 */
import { expect, test } from 'vitest';
import { engine } from '#src/engine';
import { fClass, fSingle, FSingleBase, JTimer, mclass, mtrace } from '#src/framework';

@fSingle
@fClass('Kettle')
class Kettle extends FSingleBase {
  boiled = 0;
  static override get instance(): Kettle {
    return this.single();
  }
  boil(): void {
    this.boiled++;
  }
}

test('a singleton is made on first use, and anew after the bulk destroy; its timers go with it', () => {
  const kettle = Kettle.instance;
  expect(Kettle.instance).toBe(kettle);
  kettle.timer.schedule(kettle, 1, kettle.boil);
  // The first frame only arms the timer, so 12 of the 13 count: 12 × 0.25 = 3 seconds, which makes
  // 3 boils at an interval of 1.
  for (let i = 0; i < 13; i++) engine.frame.step(0.25);
  expect(kettle.boiled).toBe(3);
  mclass.runOnTagCls('Single', [{ propName: 'destroy', type: 'function' }]);
  for (let i = 0; i < 13; i++) engine.frame.step(0.25);
  expect(kettle.boiled).toBe(3);
  expect(kettle.isValid).toBe(false);
  expect(Kettle.instance).not.toBe(kettle);
  Kettle.destroy();
});

@fSingle
@fClass('Cup')
class Cup extends FSingleBase {
  static override get instance(): Cup {
    return this.single();
  }
}

test('a singleton whose disposal fails is forgotten too, and keeps no other from ending', () => {
  const cup = Cup.instance; // its class comes after the kettle's
  // An own property hides the class's `dispose`; `destroy` has to catch the error and still forget
  // the kettle.
  Kettle.instance.dispose = () => {
    throw new Error('cracked');
  };
  mclass.runOnTagCls('Single', [{ propName: 'destroy', type: 'function' }]);
  expect(mtrace.takeFaults().join()).toContain('cracked');
  expect([Kettle.instanceJustGet(), cup.isValid]).toEqual([null, false]);
});

test.each([
  { name: 'once', repeat: 0, delay: 0, fired: [2] },
  { name: 'three times', repeat: 3, delay: 0, fired: [2, 4, 6] },
  { name: 'after a delay', repeat: 1, delay: 3, fired: [5] },
])('a timer of two seconds fires $name', ({ repeat, delay, fired }) => {
  const kettle = Kettle.instance;
  const seen: number[] = [];
  let now = -1; // the first frame arms the timer
  // With a delay of 3, second 3 uses up the delay and leaves 0 elapsed, so the interval of 2 is
  // full at second 5.
  JTimer.schedule(kettle, 2, () => seen.push(now), repeat, delay);
  while (now < 12) {
    now++;
    engine.frame.step(1);
  }
  expect(seen).toEqual(fired);
});

test('stopping is final', () => {
  const timer = JTimer.scheduleOnce(Kettle.instance, () => {});
  timer.stop();
  timer.start();
  expect(mtrace.takeFaults().join()).toContain('timer has stoped!!!');
});

test.each([
  { name: 'a one-shot', repeat: 0, fired: 1 },
  { name: 'a repeating timer', repeat: -1, fired: 3 },
])('$name whose tick throws keeps its count and pace', ({ repeat, fired }) => {
  const timer = JTimer.schedule(
    Kettle.instance,
    1,
    () => {
      throw new Error('boiled over');
    },
    repeat,
  );
  // The one-shot ends with its first throw; the repeating timer throws at seconds 1, 2 and 3.
  for (let i = 0; i < 13; i++) engine.frame.step(0.25);
  timer.stop();
  expect(mtrace.takeFaults()).toHaveLength(fired);
});
