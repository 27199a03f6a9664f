/*
 * Checks that controllers and what depends on them stay in agreement: page events, visibility,
 * properties set by pages, and tab buttons. Each test describes small components as data, shows
 * one on a stage and changes pages by index, name or tap. Controllers and children are reached as
 * `m_` plus their name. Conditions pair a controller's index with a bit mask of pages, the lowest
 * bit being page 0.
 */
import { afterEach, expect, test } from 'vitest';
import { type ChildData, UI_EVENT, type UiButton } from '#src/uikit';
import { data, errorsOf, Stage } from '#test/stage';

let stage: Stage;
afterEach(() => stage.close());

const box = (name: string, more: Partial<ChildData> = {}): ChildData => ({
  kind: 'graph',
  name,
  w: 10,
  h: 10,
  ...more,
});

test('pages change by index and by name, inside the call, and only when they differ', () => {
  // The first entry names the controller and the rest are its pages, so 'yes' has index 1.
  stage = new Stage({ Row: data([], { pages: [['state', 'no', 'yes', 'done']] }) });
  const { m_state: state } = stage.show('Row');
  const told: string[] = [];
  state.on(UI_EVENT.STATUS_CHANGED, () => told.push(`${state.previousIndex}>${state.selectedPage}`));
  state.selectedIndex = 0;
  state.selectedIndex = 1;
  state.selectedPage = 'yes';
  state.selectedPage = 'done';
  state.selectedIndex = -1;
  // Selecting the current page fires nothing, whether by index or by name. Page -1 has an empty
  // name, hence '2>'.
  expect(told).toEqual(['0>yes', '1>done', '2>']);
  const errors = errorsOf(() => {
    state.selectedPage = 'maybe';
    state.selectedPage = 'maybe';
    state.selectedIndex = 3;
  });
  // The repeated 'maybe' is reported once and index 3 separately, which makes two errors, and a
  // refused page leaves the selection at -1.
  expect([state.selectedIndex, told.length, errors.length]).toEqual([-1, 3, 2]);
});

test('what several pages ask for must all hold, and code may hide an object as well', () => {
  const child = box('red', {
    show: [
      [0, 0b10],
      [1, 0b101],
    ],
  });
  stage = new Stage({
    Row: data([child], {
      pages: [
        ['lock', 'no', 'yes'],
        ['kind', 'a', 'b', 'c'],
      ],
    }),
  });
  const { m_red: red, m_lock: lock, m_kind: kind } = stage.show('Row');
  const shown = [red.onStage];
  for (const [a, b] of [
    [1, 0],
    [1, 1],
    [1, 2],
    [-1, 2],
  ]) {
    lock.selectedIndex = a;
    kind.selectedIndex = b;
    shown.push(red.onStage);
  }
  expect(shown).toEqual([false, true, false, true, false]);
  red.visible = false;
  lock.selectedIndex = 1;
  expect(red.onStage).toBe(false);
  red.visible = true;
  expect(red.onStage).toBe(true);
});

test('a page writes only what it wants otherwise than the one before it', () => {
  const when: ChildData['when'] = [
    { if: [[0, 0b10]], set: { x: 50, text: 'two', alpha: 0.5 } },
    { if: [[0, 0b100]], set: { x: 80, text: 'three' } },
  ];
  stage = new Stage({
    Row: data([{ kind: 'text', name: 'tip', x: 5, y: 5, w: 40, h: 20, text: 'one', when }], {
      pages: [['page', 'a', 'b', 'c']],
    }),
  });
  const { m_tip: tip, m_page: page } = stage.show('Row');
  const look = () => [tip.x, tip.text, tip.alpha];
  tip.y = 33;
  page.selectedIndex = 1;
  expect(look()).toEqual([50, 'two', 0.5]);
  tip.text = 'by code';
  tip.alpha = 0.7;
  page.selectedIndex = 2;
  // Alpha returns to 1 because the page before had set 0.5 and this one does not set it, so the
  // 0.7 from code is overwritten.
  expect(look()).toEqual([80, 'three', 1]);
  tip.alpha = 0.2;
  page.selectedIndex = 0;
  // Both pages leave alpha at 1, so nothing is written and 0.2 stays. No page mentions y, so 33
  // stays too.
  expect([...look(), tip.y]).toEqual([5, 'one', 0.2, 33]);
});

test('places of pages move along with what relations have done', () => {
  const child = box('seal', { x: 80, ties: [[-1, 'right-right']], when: [{ if: [[0, 0b10]], set: { x: 60 } }] });
  stage = new Stage({ Row: data([child], { pages: [['page', 'a', 'b']] }) });
  const row = stage.show('Row');
  row.width = 200;
  expect(row.m_seal.x).toBe(180);
  row.m_page.selectedIndex = 1;
  // The relation has moved the seal by 100, and that offset is added to the page's own 60.
  expect(row.m_seal.x).toBe(160);
  row.m_page.selectedIndex = 0;
  expect(row.m_seal.x).toBe(180);
});

test('tabs and their pages keep step, whoever changes them', () => {
  const tab = (i: number): ChildData => ({
    kind: 'component',
    name: `tab${i}`,
    src: 'ui://Test/Tab',
    x: i * 100,
    w: 100,
    h: 100,
    sets: [0, i],
  });
  const state: [string, ...string[]] = ['button', 'up', 'down', 'on', 'onDown'];
  stage = new Stage({
    Tab: data([box('light', { show: [[0, 0b1100]] })], { kind: 'button', button: { mode: 'tab' }, pages: [state] }),
    Bar: data([tab(0), tab(1), tab(2)], { w: 300, pages: [['tab', 'a', 'b', 'c']] }),
  });
  const bar = stage.show('Bar');
  // `visible` stays true while a page hides the light, so this also proves that pages leave that
  // flag alone; `onStage` tells what really shows.
  const on = () => bar.children.map(c => (c as UiButton).selected && bar.m_tab0.m_light.visible);
  const changes: unknown[] = [];
  for (const c of bar.children) c.on(UI_EVENT.STATUS_CHANGED, () => changes.push(c.name));
  expect(on()).toEqual([true, false, false]);
  stage.tap(150, 50);
  stage.tap(150, 50);
  // The second tap on the selected tab neither deselects it nor fires again.
  expect([on(), bar.m_tab.selectedPage, changes]).toEqual([[false, true, false], 'b', ['tab1']]);
  bar.m_tab.selectedPage = 'c';
  expect([on(), bar.m_tab2.m_light.onStage, bar.m_tab1.m_light.onStage]).toEqual([[false, false, true], true, false]);
  bar.m_tab0.selected = true;
  // Selecting a tab by code moves the controller as well, but the buttons fire only for the tap,
  // so `changes` still holds one name.
  expect([on(), bar.m_tab.selectedIndex, changes]).toEqual([[true, false, false], 0, ['tab1']]);
});
