/*
 * Tests the package registry and both ways of building, at once and over frames, against small
 * made-up packages. The registry belongs to the module, so it is reset after each test; otherwise
 * adding a known id would return the old package. Frames are stepped by hand to let waiting work
 * go on.
 */
import { afterEach, expect, test } from 'vitest';
import { type Bundle, engine, log } from '#src/engine';
import {
  type ChildData,
  type ComponentData,
  UiButton,
  UiComponent,
  UiPackage,
  type UiController,
  type UiObject,
} from '#src/uikit';

const component = (children: ChildData[], more: Partial<ComponentData> = {}): ComponentData => ({
  w: 100,
  h: 50,
  children,
  ...more,
});

function packages(): void {
  UiPackage.add({
    id: 'shopshop',
    name: 'Shop',
    items: [
      {
        id: 'row1',
        name: 'Row',
        component: component(
          [
            { kind: 'image' },
            { kind: 'text', name: 'lock', field: 'lock_2', text: 'closed', show: [[0, 2]] },
            { kind: 'component', name: 'btnBuy', src: 'ui://partpartbtn1', x: 60, title: 'buy', pages: { red: 'yes' } },
          ],
          { pages: [['lock', 'no', 'yes']] },
        ),
      },
      { id: 'loop', name: 'Loop', component: component([{ kind: 'component', src: 'ui://shopshoploop' }]) },
      {
        id: 'hole',
        name: 'Hole',
        component: component([
          { kind: 'component', src: 'ui://nowherex' },
          { kind: 'text', name: 'after' },
        ]),
      },
      {
        id: 'many',
        name: 'Many',
        component: component(Array.from({ length: 80 }, () => ({ kind: 'component', src: 'ui://Shop/Row' }) as const)),
      },
    ],
  });
  UiPackage.add({
    id: 'partpart',
    name: 'Part',
    items: [
      {
        id: 'btn1',
        name: 'Btn',
        component: component([{ kind: 'text', name: 'title' }], {
          kind: 'button',
          pages: [
            ['button', 'up'],
            ['red', 'no', 'yes'],
          ],
        }),
      },
    ],
  });
}

afterEach(() => {
  UiPackage.reset();
  engine.frame.clear();
});

/**
 * Catches only what is logged before `action` returns, not what a later frame logs.
 */
function errors(action: () => void): string {
  const lines: unknown[] = [];
  const { error } = log;
  log.error = (...values) => void lines.push(values.join(' '));
  action();
  log.error = error;
  return lines.join('\n');
}

test('builds a component with members named after its controllers and children', () => {
  packages();
  class Buy extends UiButton {
    declare m_red: UiController<'no' | 'yes'>;
    /**
     * The initializer sets 0 during construction, so the 1 expected below shows that onConstruct
     * ran afterwards, with the title already in place.
     */
    seen = 0;
    protected override onConstruct(): void {
      this.seen = this.numChildren;
    }
  }
  UiPackage.extend('ui://partpartbtn1', Buy);
  const row = UiPackage.create('ui://Shop/Row') as UiComponent & {
    m_lock: UiController;
    m_lock_2: UiObject;
    m_btnBuy: Buy;
  };
  // The controller starts on its first page. The text's condition [0, 2] has only bit 1 set, for
  // page "yes", so it does not hold here, yet the member exists.
  expect(row.m_lock.selectedPage).toBe('no');
  expect(row.m_lock_2.text).toBe('closed');
  expect(row.m_btnBuy).toBeInstanceOf(Buy);
  expect(row.m_btnBuy.seen).toBe(1);
  expect([row.m_btnBuy.title, row.m_btnBuy.m_red.selectedPage, row.m_btnBuy.node.name]).toEqual([
    'buy',
    'yes',
    'btnBuy',
  ]);
  expect(row.m_btnBuy).not.toHaveProperty('m_title');
  expect([row.node.name, row.url, UiPackage.normalizeUrl('ui://Shop/Row')]).toEqual([
    'Row',
    'ui://shopshoprow1',
    'ui://shopshoprow1',
  ]);
  row.dispose();
});

test('what cannot be built is logged and leaves an empty object in its place', () => {
  packages();
  const list: (UiObject | null)[] = [];
  expect(errors(() => list.push(UiPackage.create('ui://Shop/Nothing')))).toContain('ui://Shop/Nothing');
  expect(errors(() => list.push(UiPackage.create('ui://Shop/Loop')))).toContain('Loop > Loop');
  expect(errors(() => list.push(UiPackage.create('ui://Shop/Hole')))).toContain('ui://nowherex');
  // A missing root gives null, hence undefined; a failed child still takes its place, so Hole
  // counts 2 with the text after it.
  expect(list.map(o => (o as UiComponent | null)?.numChildren)).toEqual([undefined, 1, 2]);
  list.forEach(o => o?.dispose());
});

test('building over frames gives the same object, in a later frame, and a reset ends it', () => {
  packages();
  const made: (UiObject | null)[] = [];
  UiPackage.createAsync('ui://Shop/Many', o => made.push(o));
  let frames = 0;
  for (; !made.length && frames < 100; frames++) engine.frame.step(0.016);
  // A button costs 2 of the 60 per tick and its row 4, so ten rows fit in one; 80 rows take eight
  // ticks and Many itself a ninth.
  expect(frames).toBeGreaterThan(2);
  const many = made[0] as UiComponent;
  expect(many.children.map(c => (c as UiComponent).getChild('btnBuy')?.text)).toEqual(Array(80).fill('buy'));
  many.dispose();
  // The job plans its steps in its constructor, so the address is followed inside this call,
  // before any frame.
  errors(() => UiPackage.createAsync('ui://Shop/Loop', o => made.push(o)));
  engine.frame.step(0.016);
  expect((made[1] as UiComponent).numChildren).toBe(1);
  UiPackage.createAsync('ui://Shop/Many', o => made.push(o));
  engine.frame.step(0.016);
  // The job is only partly built here; cancelling drops it without its callback, so `made` stays
  // at two.
  UiPackage.reset();
  for (let i = 0; i < 100; i++) engine.frame.step(0.016);
  expect(made).toHaveLength(2);
});

test('whoever waits for pictures hears when none is on its way, also where one is missing or does not come', () => {
  const loads: ((error: Error | null, frame: null) => void)[] = [];
  const bundle = {
    load: (_path: string, _type: unknown, done: (typeof loads)[0]) => loads.push(done),
  } as unknown as Bundle;
  UiPackage.add({ id: 'picspics', name: 'Pics', items: ['a', 'b'].map(id => ({ id, name: id, frame: id })) }, bundle);
  const heard: string[] = [];
  UiPackage.whenPictured(() => heard.push('at once'));
  UiPackage.create('ui://Pics/a');
  UiPackage.create('ui://Pics/b');
  UiPackage.whenPictured(() => heard.push('later'));
  // Fails the oldest open load, then steps a frame, since those waiting look at the count only on
  // a tick.
  const lose = () => {
    errors(() => loads.shift()!(new Error('lost'), null));
    engine.frame.step(0.1);
    return heard.length;
  };
  expect([lose(), lose()]).toEqual([1, 2]);

  // A failed picture is not kept, so this asks the bundle again.
  UiPackage.create('ui://Pics/a');
  UiPackage.whenPictured(() => heard.push('without'));
  // Six seconds exceed the limit of five, so the callback comes with the load still open.
  // Answering it afterwards adds no second call, and brings the count of coming pictures, which a
  // reset leaves alone, back to zero.
  engine.frame.step(6);
  expect([heard.length, lose()]).toEqual([3, 3]);
});
