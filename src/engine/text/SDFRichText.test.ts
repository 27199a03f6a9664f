/*
 * Checks how marked-up text is split into child nodes, mostly by listing each child's text and
 * place. The helper builds a rich text under `root` and lays it out at once; later changes need
 * another forced layout or a read of `textWidth`. Pieces come from a pool shared by all rich
 * texts, so it is emptied after each test along with the engine and fonts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  Color,
  engine,
  fonts,
  JsonAsset,
  SceneNode,
  type SDFFontJson,
  SDFLabel,
  SDFRichText,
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
  SDFRichText.newPool();
  fonts.clear();
  textSource.picture = (_, done) => done(null);
});

function rich(text: string, set: Partial<SDFRichText> = {}): SDFRichText {
  const node = new SceneNode();
  node.setAnchor(0, 0);
  const it = node.addComponent(SDFRichText);
  Object.assign(it, { fontSize: 20, lineHeight: 25, ...set, string: text });
  root.addChild(node);
  it.forceLayout();
  return it;
}

/**
 * A child without a label is a picture and is listed as "▣". Places are those of the left bottom
 * corner, except for pictures, whose y is that of their anchor.
 */
const pieces = (it: SDFRichText) => it.node.children.map(c => [c.getComponent(SDFLabel)?.string ?? '▣', c.x, c.y]);

test('each style on each line is a piece of its own', () => {
  const it = rich('一二<color=#ff0000>三</color>\n四<br/>五');
  expect(pieces(it)).toEqual([
    ['一二', 0, 50],
    ['三', 40, 50],
    ['四', 0, 25],
    ['五', 0, 0],
  ]);
  expect([it.node.width, it.node.height]).toEqual([60, 75]);
  expect(it.node.children.map(c => c.color.packed)).toEqual(
    [Color.WHITE, Color.hex('#ff0000'), Color.WHITE, Color.WHITE].map(c => c.packed),
  );
  // The pieces of the former text must leave the node, not merely become empty.
  it.string = '';
  it.forceLayout();
  expect(pieces(it)).toEqual([]);
});

test('an outline of the whole text gives way to those of the markup', () => {
  const it = rich('一<outline width=2 color=#ff0000>二</outline>');
  it.setOutline(Color.BLACK, 4);
  it.forceLayout();
  const colors = () => it.node.children.map(c => c.view.parts.map(part => part.tint));
  expect(colors()).toEqual([
    [Color.BLACK.packed, null],
    [Color.hex('#ff0000').packed, null],
  ]);
  it.hideOutline();
  it.forceLayout();
  expect(colors()[0]).toEqual([null]);
});

test('a font of its own measures and draws all pieces, and leaves none of it in the pool', () => {
  const face = fonts.get('text')!;
  // The same letters described as twice as large, so at font size 20 each is 10 wide instead of
  // 20.
  const font = Object.assign(new JsonAsset<SDFFontJson>('half'), { json: { ...face.json, size: 40 } });
  const it = rich('一<u>二</u>', { font, textures: [face.getTexture(0)], verticalAlign: 'bottom' });
  expect(pieces(it)).toEqual([
    ['一', 0, 0],
    ['二', 10, 0],
  ]);
  for (const piece of it.node.children)
    expect(piece.getComponent(SDFLabel)).toMatchObject({ bmfontOriginalSize: 40, verticalAlign: 'bottom' });
  it.node.destroy();
  // These pieces come from the pool, where they last used the other font; a width of 40 shows that
  // they took the face's font again.
  expect(rich('一<u>二</u>').textWidth).toBe(40);
});

test('lines break between words, at the width that is left', () => {
  // 100 wide, then 120 and a space, then 150
  const it = rich(`一二三四五<u>${'a'.repeat(12)} ${'b'.repeat(15)}</u>`, { maxWidth: 300, horizontalAlign: 'right' });
  // The first line counts 220, without its trailing space, so it is indented by 80. The second is
  // 150 wide and starts at 150.
  expect(pieces(it)).toEqual([
    ['一二三四五', 80, 25],
    ['aaaaaaaaaaaa ', 180, 25],
    ['bbbbbbbbbbbbbbb', 150, 0],
  ]);
  expect(pieces(rich('abcdefgh一二，三', { maxWidth: 50 })).map(([text]) => text)).toEqual([
    'abcde',
    'fgh一',
    '二，',
    '三',
  ]);
  // Without `maxWidth` nothing breaks, however long the line.
  expect(pieces(rich('一'.repeat(50))).length).toBe(1);
});

test('a tap on a link calls its handler with its parameter', () => {
  const it = rich('看<color=#b06413 click=func_3 param=9>这里</color>');
  const handler = vi.fn();
  it.handlers.set('func_3', handler);
  // The link covers x from 20 to 60, after one letter of 20, so 10 misses it and 30 hits.
  const tap = (x: number) => {
    engine.input.begin(1, x, 10);
    engine.input.end(1);
  };
  tap(10);
  expect(handler).not.toHaveBeenCalled();
  tap(30);
  expect(handler).toHaveBeenCalledExactlyOnceWith('9');
  // The same pieces are used again, now without a link, so the old handler must no longer be
  // reached.
  it.string = '看<color=#b06413>这里</color>';
  it.forceLayout();
  tap(30);
  expect(handler).toHaveBeenCalledTimes(1);
});

test('pictures stand in the line, moved by whole numbers only', () => {
  const frame = Object.assign(new SpriteFrame('face'), { width: 40, height: 50 });
  frame.texture = fonts.get('text')!.getTexture(0)!.texture;
  const at = (offset: string) =>
    pieces(rich(`一<img src='face' align=bottom offset=${offset} />二`, { imageAtlas: { face: frame } }));
  // The picture is 40 by 50 but may be only as high as the line, 25, which makes it 20 wide.
  expect(at('0')).toEqual([
    ['一', 0, 0],
    ['▣', 20, 0],
    ['二', 40, 0],
  ]);
  expect(at('3,4')[1]).toEqual(['▣', 23, 4]);
  expect(at('1.5')[1]).toEqual(['▣', 20, 0]);
});

test('a picture that comes late makes room for itself', () => {
  const frame = Object.assign(new SpriteFrame('07'), { width: 25, height: 25 });
  frame.texture = fonts.get('text')!.getTexture(0)!.texture;
  let arrive = (): void => {};
  let here: SpriteFrame | null = null;
  // The first request stays open. When `arrive` answers it, no layout is running, so the text only
  // marks itself changed; the next layout asks again and must get the frame at once, which is why
  // `here` is set before `done` runs.
  textSource.picture = (_, done) => (here ? done(here) : (arrive = () => done((here = frame))));
  const it = rich("一<img src='ui://Chat/07'/>二");
  expect(it.textWidth).toBe(40);
  arrive();
  expect(it.textWidth).toBe(65);
});

test('typing letter by letter keeps the pieces that are there', () => {
  const it = rich('');
  const type = (text: string) => {
    it.updateRichByHtmlArray([
      { text: '一', style: {} },
      { text, style: { color: '#ff0000' } },
    ]);
    it.forceLayout();
  };
  type('二');
  // Labels are reused by their order in the text, so a longer run changes the string of its piece
  // and needs no new node.
  const children = [...it.node.children];
  type('二三');
  expect(it.node.children).toEqual(children);
  expect(pieces(it)).toEqual([
    ['一', 0, 0],
    ['二三', 20, 0],
  ]);
});

test('pieces go back to the pool, and a pool that is given up leaves no nodes', () => {
  const alive = SceneNode.alive;
  const it = rich('一<u>二</u>');
  it.node.destroy();
  // The text's own node is gone, while its two pieces wait in the pool.
  expect(SceneNode.alive).toBe(alive + 2);
  const next = rich('三');
  // The pool hands out the piece returned last, which is the underlined one, so its style must be
  // reset.
  expect(next.node.children[0]!.getComponent(SDFLabel)!.enableUnderline).toBe(false);
  next.node.destroy();
  SDFRichText.newPool();
  expect(SceneNode.alive).toBe(alive);
});
