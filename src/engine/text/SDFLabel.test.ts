/*
 * Checks what a label shows by building it in a running engine and reading back sizes, letter
 * corners and the parts handed to its view. Every test starts from fresh test fonts and a new
 * `root`, and the helper hangs each label under that root, because letters can be read only while
 * a label is shown. Layout comes late, so a test either reads something that forces it, such as
 * `textWidth` or `getPosVertices`, or steps a frame. Most expected numbers follow from a Chinese
 * letter being as wide as the font size and a Latin one half as wide.
 */
import { Rectangle, Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  Color,
  engine,
  fonts,
  log,
  pictureFont,
  SceneNode,
  SDFFontConfig,
  SDFLabel,
  SDFUtils,
  SpriteFrame,
  textSource,
} from '#src/engine';
import { useTestFonts } from '#test/font';

let root: SceneNode;

beforeEach(() => {
  useTestFonts();
  engine.start(scene => (root = scene));
});
afterEach(() => {
  engine.stop();
  fonts.clear();
  // One test puts its own loader here; this one answers at once that there is no such font.
  textSource.font = (_, done) => done(null);
});

function label(text: string, set: Partial<SDFLabel> = {}, width = 0, height = 0): SDFLabel {
  const node = new SceneNode();
  node.setAnchor(0, 0);
  node.setSize(width, height);
  const it = node.addComponent(SDFLabel);
  // `set` overrides the default sizes, while `text` wins over any `string` in it.
  Object.assign(it, { fontSize: 20, lineHeight: 25, ...set, string: text });
  root.addChild(node);
  return it;
}

/** Texts of the lines, as the letters' places tell them. */
function lines(it: SDFLabel): string[] {
  it.forceLayout();
  // Letters of one line share the y of their left top corner, and the map keeps the order in which
  // lines appear. Letters without a quad are skipped, so spaces are absent from the result.
  const found = new Map<number, string>();
  for (let i = 0; i < it.string.length; i++) {
    const points = it.getPosVertices(i);
    if (points) found.set(points[2]!.y, (found.get(points[2]!.y) ?? '') + it.string[i]);
  }
  return [...found.values()];
}

test('a text has its size as soon as it is asked for, and its box follows where it may', () => {
  const free = label('一二ab');
  expect([free.textWidth, free.textHeight]).toEqual([60, 25]);
  expect([free.node.width, free.node.height]).toEqual([60, 25]);

  // Five letters of 20 need 100, so they take two lines of 25; the given height of 10 does not
  // count.
  const tall = label('一二三四五', { overflow: 'height' }, 60, 10);
  expect([tall.textWidth, tall.node.width, tall.node.height]).toEqual([60, 60, 50]);
  tall.string = '一';
  tall.forceLayout();
  expect(tall.node.height).toBe(25);
});

// Each letter is 10 or 20 wide. "（" would still fit on its line at 60 but may not end it, so it
// moves down; "三" goes down with the comma that may not begin a line. As "é" ends a word, "cd"
// stays beside "ab" instead of moving down with "ef".
test.each([
  ['words go over to the next line whole', 'ab cdef gh', 60, 'ab|cdef|gh'],
  ['Chinese breaks anywhere', '一二三四五', 60, '一二三|四五'],
  ['a word longer than the line is cut', 'abcdefgh', 50, 'abcde|fgh'],
  ['a letter wider than the line has one to itself', 'a一二', 15, 'a|一|二'],
  ['marks do not begin a line', '一二三，四', 60, '一二|三，四'],
  ['brackets do not end one', '一二（三）', 60, '一二|（三）'],
  ['a word ends at a letter that the font lacks', 'ab cdéef', 50, 'abcd|ef'],
  ['a break of the text stays', '一\n二', 100, '一|二'],
])('%s', (_, text, width, wanted) => {
  expect(lines(label(text, { overflow: 'clamp' }, width, 500)).join('|')).toBe(wanted);
});

test('whoever hears of a new size may lay out other texts', () => {
  const one = label('一二', { horizontalAlign: 'right' });
  const other = label('');
  // The box is resized from within the layout, so this listener lays out another label while the
  // first is still being worked on. Its lines must not get mixed into the first one's.
  one.node.on('size', () => {
    other.string = '三四\n五';
    other.forceLayout();
  });
  one.string = '一\n二三';
  // The box is 40 by 50: the first line, 20 wide, starts at 20 on the right, and a letter of 20
  // has 2.5 below it in its line of 25.
  expect(one.getPosVertices(0)![0]).toEqual({ x: 20, y: 27.5 });
});

test('shrinks to the largest size that fits', () => {
  const one = label('一二三四', { overflow: 'shrink', enableWrapText: false }, 40, 30);
  one.forceLayout();
  expect(one.actualFontSize).toBe(10);
  expect(one.textWidth).toBe(40);

  // Two lines of two fit at full size, though two line heights would be 50: the fit does not count
  // both in full.
  const wrapped = label('一二三四', { overflow: 'shrink' }, 40, 45);
  wrapped.forceLayout();
  expect(wrapped.actualFontSize).toBe(20);

  wrapped.node.setSize(40, 20); // one line of four at 10, or two of two at under 9
  wrapped.forceLayout();
  expect(wrapped.actualFontSize).toBe(10);
});

// Five letters would need size 8, so the text is set at 10 and cut: three letters and the mark
// make 40. In the last case the space before the mark goes too, which leaves 30. `shown` serves
// only the test's name, and `string` keeps the whole text.
test.each([
  { text: '一二', shown: '一二', width: 40, size: 20 },
  { text: '一二三四', shown: '一二三四', width: 40, size: 10 },
  { text: '一二三四五', shown: '一二三…', width: 40, size: 10 },
  { text: '一二 三四五', shown: '一二…', width: 30, size: 10 },
])('a text that is cut below 10 shows $shown for $text', ({ text, width, size }) => {
  const one = label(text, { overflow: 'shrink', enableWrapText: false, cutBelow: 10 }, 40, 30);
  expect([one.textWidth, one.actualFontSize, one.string]).toEqual([width, size, text]);
});

test('letters stand in the middle of their line, and lines where the alignment puts them', () => {
  const it = label('一二', { overflow: 'clamp', horizontalAlign: 'center', verticalAlign: 'middle' }, 100, 60);
  // The text is 40 wide in 100, so it starts at 30. Its line of 25 in 60 starts at 17.5, and the
  // letter 2.5 above that.
  expect(it.getPosVertices(0)).toEqual([
    { x: 30, y: 20 },
    { x: 50, y: 20 },
    { x: 30, y: 40 },
    { x: 50, y: 40 },
  ]);
  it.horizontalAlign = 'right';
  it.verticalAlign = 'bottom';
  expect(it.getPosVertices(1)![0]).toEqual({ x: 80, y: 2.5 });
  // Corners are relative to the node's anchor, so they move by half the box, 50 and 30.
  it.node.setAnchor(0.5, 0.5);
  expect(it.getPosVertices(1)![0]).toEqual({ x: 30, y: -27.5 });
});

test('clamped letters keep the part inside the box', () => {
  // Two lines of 20 hang from the top of a box of 30, so the second reaches from -10 to 10 and
  // loses its lower half. Index 1 is the line break, which has no quad.
  const it = label('一\n二', { overflow: 'clamp', lineHeight: 20 }, 40, 30);
  expect(it.getPosVertices(1)).toBeNull();
  const [low, , high] = it.getPosVertices(2)!;
  expect([low!.y, high!.y]).toEqual([0, 10]);
});

test('slants italics by 15 degrees, and lifts letters by the padding of their font', () => {
  const json = fonts.get('text')!.json;
  fonts.set('lifted', new SDFFontConfig({ ...json, padding: [2, 2, 2, 2] }, [fonts.get('text')!.getTexture(0)]));
  const it = label('一', { face: 'lifted', fontSize: 24, lineHeight: 24, enableItalic: true });
  const [lb, rb, lt] = it.getPosVertices(0)!;
  // Twice the padding of 2, scaled by 24 / 20 from the font's own size. The slant turns the
  // upright half of the letter, 12, by 15 degrees: 12 · sin is 3.106 sideways, and 12 − 12 · cos
  // is 0.409 in height.
  const lift = 2 * 2 * 1.2;
  expect(lb!.x).toBeCloseTo(-3.106, 3);
  expect(rb!.x).toBeCloseTo(24 - 3.106, 3);
  expect(lt!.x).toBeCloseTo(3.106, 3);
  expect(lb!.y).toBeCloseTo(0.409 + lift, 3);
  expect(lt!.y).toBeCloseTo(24 - 0.409 + lift, 3);
});

test('italics widen and lower the box once, however often the text is laid out, and break lines as before', () => {
  // The width grows by 80 · sin 15° = 20.706 and the height becomes 80 · cos 15° = 77.274. A
  // second layout must start from the given 100 by 80 again, or the box would grow each time; that
  // width also decides the breaks, five letters to a line.
  const it = label('一二三四五六', { overflow: 'clamp', enableItalic: true }, 100, 80);
  for (const text of ['一', '一二三四五六']) {
    it.string = text;
    it.forceLayout();
    expect(it.node.width).toBeCloseTo(120.706, 2);
    expect(it.node.height).toBeCloseTo(77.274, 2);
  }
  expect(lines(it)).toEqual(['一二三四五', '六']);
  it.enableItalic = false;
  it.forceLayout();
  expect([it.node.width, it.node.height]).toEqual([100, 80]);
});

test('bars run under each line in up to three pieces', () => {
  const quads = (it: SDFLabel) => {
    it.forceLayout();
    const { positions } = it.node.view.parts[0]!;
    // A quad has four points, thus eight numbers; the difference is the length of its lower edge.
    // Quads without width draw nothing and are left out.
    return Array.from({ length: positions.length / 8 }, (_, i) => positions[i * 8 + 2]! - positions[i * 8]!).filter(
      w => w > 0,
    );
  };
  expect(quads(label('一 二', { enableUnderline: true }))).toHaveLength(2 + 3);
  // Six letters, and three lines with two bars of three pieces each.
  expect(quads(label('一二\n三四\n五六', { enableUnderline: true, enableStrikethrough: true }))).toHaveLength(6 + 18);
  expect(quads(label('  ', { enableUnderline: true }))).toHaveLength(0);
});

test('single letters can be hidden, coloured and moved until the next layout', () => {
  const it = label('一 二');
  it.setVisible(0, false);
  expect(it.isVisible(0)).toBe(false);
  expect(it.getColorExtraVertices(0)![0]!.a).toBe(0);
  // Index 1 is the space, which has nothing to show.
  expect(it.isVisible(1)).toBe(false);
  it.setPosVertices(
    2,
    it.getPosVertices(2)!.map(p => ({ x: p.x, y: p.y + 5 })),
  );
  expect(it.getPosVertices(2)![0]!.y).toBe(7.5);
  const red = new Color(255, 0, 0);
  // Colours are applied without a new layout, so the hidden letter keeps its alpha of 0 and the
  // moved one its place.
  Object.assign(it, { colorGradient: true, colorLB: red });
  expect([0, 2].map(i => it.getColorExtraVertices(i)![0])).toEqual([red.withAlpha(0), red]);
  expect(it.getPosVertices(2)![0]!.y).toBe(7.5);
  it.colorGradient = false;
  expect(it.getColorExtraVertices(2)![0]).toEqual(Color.WHITE);
  it.string = '一 三';
  expect(it.isVisible(0)).toBe(true);
  it.node.active = false;
  expect(it.getPosVertices(0)).toBeNull();
});

test('changing digits or colour leaves the batch as it is', () => {
  const it = label('1234');
  it.forceLayout();
  const { view } = it.node;
  const { parts } = view;
  // Reset by hand, so that only what follows can set it. Five digits and an empty text fit in the
  // room made for four; twenty letters do not.
  view.partsChanged = false;
  it.string = '99999';
  it.node.color = new Color(255, 0, 0);
  it.forceLayout();
  it.string = '';
  it.forceLayout();
  expect(view.partsChanged).toBe(false);
  expect(view.parts).toBe(parts);
  it.string = '一'.repeat(20);
  it.forceLayout();
  expect(view.partsChanged).toBe(true);
});

test('a label made before its font is laid out when the font arrives', () => {
  const font = fonts.get('text')!;
  // Without a font the layout reports failure and the label stays waiting, so a later frame tries
  // again.
  fonts.clear();
  const it = label('一二');
  engine.frame.step(0.1);
  expect(it.node.width).toBe(0);
  fonts.set('text', font);
  engine.frame.step(0.1);
  expect(it.node.width).toBe(40);
});

test('a wait for a component stands still while that is hidden, and ends with it', async () => {
  const said: string[] = [];
  const [one, other] = [label('一'), label('二')];
  void SDFUtils.waitCmpt(one, 1).then(() => said.push('one'));
  void SDFUtils.waitCmpt(other, 1).then(() => said.push('other'));
  // Awaiting the returned promise lets the callbacks of finished waits run before the next check.
  const step = (seconds: number) => (engine.frame.step(seconds), Promise.resolve());
  one.node.active = false;
  await step(0.6);
  one.node.active = true;
  other.destroy();
  // Only 0.6 of the second has counted here; with the hidden time it would be 1.2 and the wait
  // would be over.
  await step(0.6);
  expect(said).toEqual([]);
  await step(0.6);
  expect(said).toEqual(['one']);
});

test('hidden labels wait until they are shown or read', () => {
  const it = label('一');
  it.node.active = false;
  it.string = '一二';
  engine.frame.step(0.1);
  expect(it.node.width).toBe(0);
  // Reading the width lays out even a hidden label.
  expect(it.textWidth).toBe(40);
  it.string = '一二三';
  it.node.active = true;
  engine.frame.step(0.1);
  expect(it.node.width).toBe(60);
});

test('a letter missing in the brush face comes from the text face; one missing in both draws nothing and is told once', () => {
  const said: unknown[] = [];
  const error = log.error;
  log.error = (...values) => said.push(values[0]);
  const it = label('一7ㅋ𠮷', { face: 'brush' });
  expect(it.textWidth).toBe(30);
  // The same two letters again, which must not be reported twice. "𠮷" takes two units of the
  // string but counts as one letter.
  it.string = '𠮷ㅋ一';
  expect(it.textWidth).toBe(20);
  log.error = error;
  expect(said).toEqual(['no letter for "ㅋ" in the font', 'no letter for "𠮷" in the font']);
});

test('outline and shadow lie below all faces', () => {
  const it = label('一二');
  it.setOutline(new Color(20, 17, 13), 2);
  it.forceLayout();
  const [under, face] = it.node.view.parts;
  expect(under!.tint).toBe(new Color(20, 17, 13).packed);
  expect(face!.tint).toBeNull();
  expect(under!.edge).toBeCloseTo((4 - 2) / 6);
  // Both parts use the same quads; the outline differs in its tint and edge, and comes first to
  // lie below.
  expect(under!.positions).toEqual(face!.positions);
  it.hideOutline();
  it.forceLayout();
  expect(it.node.view.parts).toHaveLength(1);
});

// The thickness is a tenth of the width and stops growing at 4. Even a width of 0 switches the
// outline on.
test.each([
  [0, 0],
  [3, 0.3],
  [4, 0.4],
  [10, 0.4],
])('an outline %i wide is on, with the thickness %d', (width, thickness) => {
  const it = label('一');
  it.setOutline(Color.BLACK, width);
  expect(it.sdfUniform).toMatchObject({ enableOutline: true, outlineThickness: thickness });
});

test('numbers may be pictures, which come when their font does', () => {
  const { source } = fonts.get('text')!.getTexture(0)!.texture;
  const digit = (x: number, width: number) =>
    Object.assign(new SpriteFrame(`digit${x}`), {
      texture: new Texture({ source, frame: new Rectangle(x, 0, width, 80) }),
      width: width / 2,
      height: 40,
      scale: 2,
    });
  let arrive = () => {};
  // Holds the answer back until the test calls `arrive`. The digits are 10 and 30 wide at this
  // font size.
  textSource.font = (_, done) => (arrive = () => done(pictureFont({ 1: digit(0, 20), 7: digit(20, 60) })));
  const it = label('17', { face: 'ui://Battle/damage', fontSize: 40 });
  it.setOutline(Color.BLACK, 4);
  expect(it.textWidth).toBe(0);
  arrive();
  expect(it.textWidth).toBe(40);
  // Pictures get no layer for the outline, and a range of 0. The second quad starts at pixel 20 of
  // a texture 512 wide.
  const [part, ...others] = it.node.view.parts;
  expect(others).toHaveLength(0);
  expect([part!.range, ...part!.uvs.slice(8, 10)]).toEqual([0, 20 / 512, 0]);
});
