/*
 * Plays through the UI elements, from buttons and bars to loaders, combo boxes and figures, on a
 * stage whose touches and time the tests control. Each test builds its own stage from small
 * layouts, acts as the player or as calling code, and then compares what is shown with what
 * listeners heard. Many expected numbers follow from the layout's sizes and can be worked out by
 * hand. A rule that returns in several tests is that a change made by code stays silent, while one
 * made by the player is told.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Bundle, Color, engine, fonts, SkeletonAsset, SpriteFrame } from '#src/engine';
import { type ChildData, UI_EVENT, type UiInput, UiLoader, UiPackage, UiSkeleton, UiText } from '#src/uikit';
import { useTestFonts } from '#test/font';
import { data, errorsOf, Stage } from '#test/stage';

let stage: Stage;
beforeEach(useTestFonts);
// The stage variable is shared, so a test has to assign it before it ends; the fonts go too,
// because they are set up anew before each test.
afterEach(() => {
  stage.close();
  fonts.clear();
});

/**
 * The first word names the group and the pages follow, so "up" is page 0 and "down" page 1.
 */
const STATES: [string, ...string[]] = ['button', 'up', 'down'];
/**
 * The pages on which it shows are given as bits: page 0 is 1, page 1 is 2, page 2 is 4. The name
 * tells which page a light stands for.
 */
const light = (page: number): ChildData => ({ kind: 'graph', name: `is${page}`, show: [[0, 2 ** page]] });
const title: ChildData = { kind: 'text', name: 'title', w: 100, h: 20, text: 'go' };

test('a button shows its state, shrinks while pressed, and lets go when the finger leaves; one that passes over it presses nothing', () => {
  stage = new Stage({
    Btn: data([title, light(0), light(1)], {
      kind: 'button',
      button: { press: 0.9 },
      pages: [STATES, ['red', 'no', 'yes']],
    }),
  });
  const button = stage.show('Btn');
  const state = () => [button.m_is0.visible && button.m_is0.onStage, button.m_is1.onStage, button.container.scaleX];
  // Each triple holds the light for "up", the light for "down" and the scale of the container.
  const [up, down] = [
    [true, false, 1],
    [false, true, 0.9],
  ];
  let clicks = 0;
  button.onClick(() => clicks++);
  stage.down(50, 50);
  expect(state()).toEqual(down);
  stage.move(150, 50);
  expect(state()).toEqual(up);
  stage.move(60, 50);
  expect(state()).toEqual(down);
  // Hiding the button in the middle of a press must bring it back to its upper state, though the
  // finger is still down. The release after that still counts as a click.
  button.visible = false;
  button.visible = true;
  expect(state()).toEqual(up);
  stage.up();
  expect(clicks).toBe(1);
  // This press begins beside the button, so moving onto it must not push it down.
  stage.down(150, 50);
  stage.move(50, 50);
  expect(state()).toEqual(up);
});

// Only the digits differ between "go for 10" and "go for 20", and the second tap counts at once.
// With other words it is dropped after 0.2 seconds but counts after 0.5, so the limit must lie
// between the two.
test.each([
  { name: 'a new price', title: 'go for 20', after: 0.2, clicks: 2 },
  { name: 'other words', title: 'stop', after: 0.2, clicks: 1 },
  { name: 'other words for a while', title: 'stop', after: 0.5, clicks: 2 },
])('a quick second tap on a button that shows $name', ({ title: next, after, clicks }) => {
  stage = new Stage({ Btn: data([{ ...title, text: 'go for 10' }], { kind: 'button' }) });
  const button = stage.show('Btn');
  const heard = vi.fn();
  // Listens on the root, which a click reaches only by rising from the button; a tap that is held
  // back must therefore be missing here too.
  stage.root.onClick(heard);
  stage.run(1);
  stage.tap(50, 50);
  button.title = next;
  stage.run(after);
  stage.tap(50, 50);
  expect(heard).toHaveBeenCalledTimes(clicks);
});

// The same limits as above, but with two separate buttons in one place, so the memory of the last
// tap cannot live in the button alone.
test.each([
  { name: 'another', next: 'go for 20', after: 0.2, clicks: ['go for 10', 'go for 20'] },
  { name: 'one with other words', next: 'stop', after: 0.2, clicks: ['go for 10'] },
  { name: 'one with other words for a while', next: 'stop', after: 0.5, clicks: ['go for 10', 'stop'] },
])('a quick second tap where $name has taken the place of a button', ({ next, after, clicks }) => {
  stage = new Stage({ Btn: data([title], { kind: 'button' }) });
  const heard: string[] = [];
  const show = (words: string) => {
    const button = stage.show('Btn');
    button.title = words;
    // Notes the title at the time of the click, which shows which of the two buttons was hit.
    button.onClick(() => heard.push(button.title));
    return button;
  };
  const first = show('go for 10');
  stage.run(1);
  stage.tap(50, 50);
  first.visible = false;
  show(next);
  stage.run(after);
  stage.tap(50, 50);
  expect(heard).toEqual(clicks);
});

test('a check box turns before its click is heard, and tells only what the player does', () => {
  // Page 2 is "on" in this list, so the light with bit 4 shows exactly while the box is selected
  // and not pressed.
  stage = new Stage({
    Box: data([light(2)], { kind: 'button', button: { mode: 'check' }, pages: [[...STATES, 'on', 'onDown']] }),
  });
  const box = stage.show('Box');
  const told: unknown[] = [];
  box.on(UI_EVENT.STATUS_CHANGED, () => told.push('changed'));
  box.onClick(() => told.push(box.selected));
  stage.tap(50, 50);
  expect(box.m_is2.onStage).toBe(true);
  box.selected = false;
  // Two entries only: the change and then the click, which already reads the new state. Setting
  // the box back by code has added none.
  expect([box.m_is2.onStage, told]).toEqual([false, ['changed', true]]);
});

test('a label passes title and icon to its children; a button shows another icon while selected', () => {
  const icon: ChildData = { kind: 'loader', name: 'icon', w: 10, h: 10, src: 'ui://Test/A' };
  stage = new Stage({
    A: data([]),
    B: data([]),
    Tab: data([icon, title], { kind: 'button', button: { mode: 'tab' } }),
    Page: data([{ kind: 'component', name: 'tab', src: 'ui://Test/Tab', title: 'first', selectedIcon: 'ui://Test/B' }]),
  });
  const { m_tab: tab } = stage.show('Page');
  expect([tab.title, tab.text, tab.icon]).toEqual(['first', 'first', 'ui://Test/A']);
  // Looks at the component that the icon's loader really holds, because the tab's own icon
  // property keeps naming A while B is on show.
  const shown = () => (tab.getChild('icon') as UiLoader).component?.item?.name;
  expect(shown()).toBe('A');
  tab.selected = true;
  expect([shown(), tab.icon]).toEqual(['B', 'ui://Test/A']);
  tab.titleFontSize = 30;
  tab.titleColor = Color.BLACK;
  expect([tab.getChild('title').fontSize, tab.getChild('title').color]).toEqual([30, Color.BLACK]);
});

test('a bar fills with its value and keeps its margins when it is resized', () => {
  // The tie to the parent (-1) covers both directions. The bar drops the one for width, since the
  // value decides there, and keeps the one for height.
  const fill: ChildData = { kind: 'image', name: 'bar', x: 3, y: 3, w: 194, h: 14, ties: [[-1, 'width', 'height']] };
  stage = new Stage({
    Bar: data([fill, { ...title, ties: [] }], {
      kind: 'progress',
      w: 200,
      h: 20,
      bar: { value: 100, max: 100, fill: 0 },
    }),
  });
  const bar = stage.show('Bar');
  const length = () => bar.children[0]!.rawWidth;
  expect(length()).toBe(194);
  bar.value = 25;
  // The margins are 200 - 194 = 6, and a quarter of 194 is 48.5.
  expect([length(), bar.getChild('title')!.text]).toEqual([48.5, '25/100']);
  bar.setSize(400, 40);
  // The full length is now 400 - 6 = 394, a quarter of which is 98.5; the height follows its tie
  // to 40 - 6 = 34.
  expect([length(), bar.children[0]!.height]).toEqual([98.5, 34]);
  bar.value = 900;
  expect(length()).toBe(394);
  // Minimum and maximum are now both 0, so no range is left and the bar must be empty although the
  // value is still 900.
  bar.max = 0;
  expect(length()).toBe(0);
  bar.titleType = 'percent';
  expect(bar.getChild('title')!.text).toBe('0%');
});

test('a slider follows the finger and tells it; code changes it silently', () => {
  const fill: ChildData = { kind: 'image', name: 'bar', x: 0, w: 200, h: 20 };
  const grip: ChildData = { kind: 'graph', name: 'grip', x: 190, w: 20, h: 20 };
  stage = new Stage({
    Slider: data([fill, grip], { kind: 'slider', w: 200, h: 20, bar: { value: 50, max: 100, fill: 0, grip: 1 } }),
  });
  const slider = stage.show('Slider');
  const told: number[] = [];
  slider.on(UI_EVENT.STATUS_CHANGED, () => told.push(Math.round(slider.value)));
  expect(slider.children[1]!.x).toBe(90);
  // The grip reaches from 90 to 110, so this touch is on it and changes nothing yet. The end of
  // the fill is at 100, 5 before the finger, and that distance is kept: the move to 125 gives 120
  // of 200, hence 60.
  stage.down(105, 10);
  stage.move(125, 10);
  stage.move(900, 10);
  stage.up();
  // Beside the grip, which the last move has taken to the far end, so the value jumps straight to
  // 20 of 200, hence 10.
  stage.tap(20, 10);
  slider.value = 70;
  // The 70 set by code is not among the values told, yet the grip has moved to 140 - 10 = 130.
  expect([told, slider.children[1]!.x]).toEqual([[60, 100, 10], 130]);
  slider.touchable = false;
  stage.tap(20, 10);
  expect(slider.value).toBe(70);
});

test('a text has its right size inside the call that sets it, shown or not, and others follow', () => {
  const text: ChildData = { kind: 'text', name: 'text', size: 20, text: 'ab', font: { fit: 'both' } };
  const next: ChildData = { kind: 'graph', name: 'next', x: 25, w: 10, h: 10, ties: [[0, 'left-right']] };
  stage = new Stage({ Row: data([text, next]) });
  const row = stage.show('Row');
  expect([row.m_text.width, row.m_next.x]).toEqual([20, 25]);
  row.m_text.text = 'abcd';
  expect([row.m_text.width, row.m_text.height, row.m_next.x]).toEqual([40, 25, 45]);
  const hidden = new UiText();
  hidden.fontSize = 20;
  hidden.text = '三个字';
  expect([hidden.width, hidden.textWidth]).toEqual([60, 60]);
  // At a width of 45 two characters of 20 fit on a line, so the third wraps and the height becomes
  // 2 * 25.
  hidden.fit = 'height';
  hidden.width = 45;
  expect(hidden.height).toBe(50);
  hidden.dispose();
});

// At half scale a size of 24 would appear as 12, below the least size of 20, so the text has to
// make up for the scale of its parents.
test.each([
  { name: 'at its own size', scale: 1, shown: 24 },
  { name: 'in a small component', scale: 0.5, shown: 20 },
])('a text with a least size $name', ({ scale, shown }) => {
  const count: ChildData = { kind: 'text', name: 'count', x: 40, y: 70, w: 50, h: 30, text: '7', size: 24 };
  stage = new Stage({
    Cell: data([{ ...count, font: { fit: 'one', align: 'right', least: 20 } }]),
    Row: data([{ kind: 'component', name: 'cell', src: 'ui://Test/Cell', scale }]),
  });
  const row = stage.show('Row');
  const { m_count: text } = row.m_cell;
  // The scale is tiny when the row appears and grows only afterwards; the text must end up fitted
  // to the final scale, not to the one it was first shown at.
  row.visible = false;
  row.setScale(0.1); // as at the start of an animation
  row.visible = true;
  row.setScale(1);
  const { x, y, width, height } = text.rectTo(stage.root);
  expect(text.fontSize * text.scaleX * scale).toBeCloseTo(shown);
  // The text's lower right corner is at 40 + 50 = 90 and 70 + 30 = 100 within the cell. Enlarging
  // the text must leave that corner in place.
  expect([x + width, y + height]).toEqual([90 * scale, 100 * scale]);
});

test('a tap on a link calls back with its parameter, and is none on what lies around', () => {
  const rich: ChildData = {
    kind: 'rich',
    name: 'words',
    w: 100,
    size: 20,
    text: 'see [color=#ff0000 click=go param=7]you[/color] there',
    font: { fit: 'height' },
  };
  stage = new Stage({ Row: data([rich]) });
  const row = stage.show('Row');
  const told: string[] = [];
  row.onClick(() => told.push('row'));
  // Thirteen letters need 130, more than the width of 100, so there are two lines of 25.
  expect([row.m_words.width, row.m_words.height]).toEqual([100, 50]);
  row.m_words.setLink('go', () => told.push('replaced'));
  // A second callback under the same name takes the place of the first, so "replaced" must never
  // be heard.
  row.m_words.setLink('go', (param: string) => told.push(param));
  // Four letters of 10 come before the link, which therefore spans 40 to 70: 55 hits it and 10
  // does not. The row hears only the second tap.
  stage.tap(55, 10);
  stage.tap(10, 10);
  expect(told).toEqual(['7', 'row']);
  row.m_words.text = '[size=40]a[/size]';
  expect(row.m_words.textWidth).toBe(20);
});

test('a field keeps to its length, hides passwords, and tells only what the player types', () => {
  const field: ChildData = {
    kind: 'input',
    name: 'field',
    w: 200,
    h: 30,
    size: 20,
    input: { prompt: 'name', max: 4, password: 1 },
  };
  stage = new Stage({ Form: data([field], { w: 300 }) });
  const input = stage.show('Form').m_field as UiInput;
  const told: string[] = [];
  input.on(UI_EVENT.TEXT_CHANGED, () => {
    told.push(input.text);
    // Changing the text inside its own listener must not fire the event again, or "good" would be
    // told as well.
    if (input.text === 'bad') input.text = 'good';
  });
  expect([input.text, input.label.string]).toEqual(['', 'name']);
  stage.tap(150, 10);
  expect(input.focused).toBe(true);
  input.edit('bad');
  input.edit('good');
  // Cut to four characters this is "good" again, so nothing has changed and nothing is told.
  input.edit('good1\n2');
  input.text = '侠客行江湖';
  // Text from code is cut to four characters as well. The label masks it, whereas the prompt was
  // shown in plain letters.
  expect([told, input.text, input.label.string]).toEqual([['bad'], '侠客行江', '●●●●']);
  input.enabled = false;
  input.focus();
  expect(input.focused).toBe(false);
});

test('a loader shows what comes last, fits it, and keeps the old picture where one is missing', () => {
  stage = new Stage();
  // Holds back the answer for each path, so that the test decides in which order the pictures
  // arrive.
  const waiting = new Map<string, () => void>();
  const picture = (path: string) =>
    Object.assign(new SpriteFrame(path), { width: 40, height: 20, texture: { uvs: {} } });
  const load = (path: string, _type: unknown, done: (error: Error | null, frame: SpriteFrame | null) => void) =>
    void waiting.set(path, () => (path === 'lost' ? done(new Error('404'), null) : done(null, picture(path))));
  const items = ['slow', 'fast', 'lost'].map(name => ({ id: name, name, frame: name }));
  UiPackage.add({ id: 'iconicon', name: 'Icon', items }, { load } as unknown as Bundle);

  const loader = stage.root.addChild(new UiLoader());
  loader.setSize(100, 100);
  loader.src = 'ui://Icon/slow';
  loader.src = 'ui://Icon/fast';
  waiting.get('fast')!();
  // The earlier request answers last and must not replace the newer picture.
  waiting.get('slow')!();
  // A picture of 40 by 20 fits whole into 100 by 100 at 2.5 times its size, hence 100 by 50. To
  // cover the box it needs 5 times, hence 200 by 100, and is clipped to 100.
  expect([loader.frame?.path, loader.sprite.node.width, loader.sprite.node.height]).toEqual(['fast', 100, 50]);
  loader.fit = 'cover';
  expect([loader.sprite.node.width, loader.node.clip?.width]).toEqual([200, 100]);
  loader.src = 'ui://Icon/lost';
  expect(loader.frame).toBe(null); // late, its place is empty
  expect(errorsOf(waiting.get('lost')!).join()).toContain('lost');
  expect(errorsOf(() => (loader.src = 'ui://Icon/unknown')).join()).toContain('ui://Icon/unknown');
  expect(loader.frame?.path).toBe('fast');
  waiting.clear();
  // Its picture was not shown when it came late, but it was kept: it appears within this call,
  // with no answer given by hand.
  loader.src = 'ui://Icon/slow'; // has come meanwhile
  expect(loader.frame?.path).toBe('slow');
  loader.src = '';
  expect(loader.frame).toBe(null);
  loader.frame = picture('given');
  // The source is empty already, yet setting it again must still remove a picture that was given
  // by code.
  loader.src = '';
  expect(loader.frame).toBe(null);
});

test('a component in a loader takes touches, and what happens in it rises through the loader', () => {
  stage = new Stage({ Btn: data([title], { kind: 'button' }) });
  const loader = stage.root.addChild(new UiLoader());
  loader.setXY(100, 100);
  loader.setSize(200, 50);
  loader.src = 'ui://Test/Btn';
  const told: string[] = [];
  loader.component!.onClick(() => told.push('button'));
  loader.onClick(() => told.push('loader'));
  // The middle of the loader, where the button is: the button hears the click first, then the
  // loader. The next tap lands near the left edge, beside the button, and reaches the loader
  // alone.
  stage.tap(200, 110);
  stage.tap(110, 110);
  expect(told).toEqual(['button', 'loader', 'loader']);
});

test('a combo box drops down its rows, takes the choice, and closes at a touch elsewhere', () => {
  const list: ChildData = {
    kind: 'list',
    name: 'list',
    x: 10,
    y: 10,
    w: 80,
    h: 180,
    list: { item: 'ui://Test/Row' },
    ties: [[-1, 'width', 'height']],
  };
  stage = new Stage({
    Row: data([title], { kind: 'button', button: { mode: 'tab' }, w: 80, h: 40 }),
    Drop: data([list], { h: 200 }),
    Combo: data([title], { kind: 'combo', h: 30, combo: { items: ['red', 'green', 'blue'], popup: 'ui://Test/Drop' } }),
  });
  const combo = stage.show('Combo');
  const told: unknown[] = [];
  combo.on(UI_EVENT.STATUS_CHANGED, () => told.push(combo.selectedIndex));
  combo.selectedIndex = 1;
  expect(combo.title).toBe('green');
  // Counts the combo box and its popup, the only two children the root has while the list is down.
  const open = () => stage.root.numChildren === 2;
  stage.tap(50, 15);
  // The popup starts right below the box, at 30. Three rows of 40 and the list's margins of 10
  // above and below make 140, less than the 200 of its layout.
  expect([open(), stage.root.children[1]!.y, stage.root.children[1]!.height]).toEqual([true, 30, 140]);
  // Box height, margin, and 100 into the list, where the third row runs from 80 to 120. Only this
  // choice is told, not the index set by code before.
  stage.tap(50, 30 + 10 + 100);
  expect([open(), combo.title, told]).toEqual([false, 'blue', [2]]);
  stage.tap(50, 15);
  stage.tap(700, 1000);
  expect(open()).toBe(false);
  stage.tap(50, 15);
  // A touch on the box itself must close the list and not open it again at once.
  stage.tap(50, 15);
  expect(open()).toBe(false);
  const other = stage.show('Combo');
  other.x = 300;
  stage.tap(50, 15);
  other.visible = false; // which is none of the open one's business
  stage.tap(700, 1000);
  // The two combo boxes remain, since a hidden one is still a child; the popup is gone.
  expect(stage.root.numChildren).toBe(2);
});

test('a figure stands on the lower edge of its box; one given by code stands at the pivot', () => {
  stage = new Stage();
  const json = {
    box: [-20, 0, 40, 80],
    bones: [{ name: 'hip' }],
    slots: [],
    animations: { idle: { seconds: 1, tracks: [] } },
  };
  const monk = Object.assign(new SkeletonAsset('monk'), { json });
  const bundle = {
    load: (_path: string, _type: unknown, ready: (e: null, a: unknown) => void) => ready(null, monk),
  } as unknown as Bundle;
  // Bundle and figure both answer within the call, so the figure stands and plays as soon as the
  // properties have been applied.
  const loading = vi.spyOn(engine.assets, 'loadBundle').mockImplementation((_name, done) => done(null, bundle));
  const holder = stage.root.addChild(new UiSkeleton());
  holder.applyProps({ w: 100, h: 160, src: 'RoleAni/monk', play: 'idle' });
  const { container } = holder;
  // The scale is the smaller of 100 / 40 and 160 / 80, hence 2. The box is centred on its origin,
  // which puts the figure at x 50, and its lower edge is at -160.
  expect([container.x, container.y, container.scaleX, holder.content.animation]).toEqual([50, -160, 2, 'idle']);
  // It is the same figure, so it goes on playing, but position and scale from the layout must be
  // taken back.
  holder.figure = monk;
  expect([container.x, container.y, container.scaleX]).toEqual([0, 0, 1]);
  // Giving the figure by code has already emptied the source, so this assigns an equal value and
  // must still clear the figure.
  holder.src = '';
  expect(holder.figure).toBe(null);
  loading.mockRestore();
});
