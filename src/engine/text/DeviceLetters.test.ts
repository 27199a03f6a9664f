/*
 * Tests letters taken from the device, first with fixed widths and no painter, then with a fake
 * canvas. Each test gets a fresh engine and one `DeviceLetters` shared by two fonts, so their
 * letters lie on the same page. `drawSquares` switches to the drawing path, and `place` shows
 * where a letter ended up after frames were stepped by hand.
 */
import { DOMAdapter } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cutLines, DeviceLetters, engine, fonts, SceneNode, SDFLabel } from '#src/engine';
import { useTestFonts } from '#test/font';
import type { TextBlock } from '#src/engine/text/TextBlock';

let root: SceneNode;

beforeEach(() => {
  useTestFonts();
  const text = fonts.get('text')!;
  text.device = fonts.get('brush')!.device = new DeviceLetters(text.json);
  engine.start(scene => (root = scene));
});
afterEach(() => {
  // `drawSquares` sets a painter; left in place, it would send the width tests to a canvas.
  engine.painter = null;
  engine.stop();
  fonts.clear();
  vi.restoreAllMocks();
});

function label(string: string): SDFLabel {
  const node = new SceneNode();
  root.addChild(node);
  return Object.assign(node.addComponent(SDFLabel), { fontSize: 20, string });
}

/**
 * At size 20 a wide letter takes 20 and another one 10, so two narrow ones make 20 as well.
 */
const widths: [text: string, width: number, name: string][] = [
  ['가', 20, 'as wide as a Chinese letter'],
  ['éЖ', 20, 'half as wide each'],
  ['😀', 20, 'a pair is one letter'],
  ['👨‍👩‍👧', 20, 'so is a family'],
  ['👍🏽', 20, 'or a hand with a skin'],
  ['🇨🇳🇨🇳', 40, 'two flags'],
  ['一\u200b一', 40, 'what is invisible has no width'],
];
test.each(widths)('without a canvas %s has a width: %d, %s', (text, width) => {
  expect(label(text).textWidth).toBe(width);
  expect(fonts.get('brush')!.measure(text, 20)).toBe(width);
});

test('lines do not break within a letter', () => {
  const it = label('😀😀😀');
  Object.assign(it, { overflow: 'height', lineHeight: 25 });
  it.node.setSize(30, 0);
  // Two letters need 40 and the node is 30 wide, so each stands on its own line: 3 times 25.
  expect(it.textHeight).toBe(75);
});

/** A canvas on which each letter is a full square. */
function drawSquares(): void {
  // Any painter will do: `letterOf` only asks whether there is one before it draws.
  engine.painter = {} as typeof engine.painter;
  const context = {
    measureText: () => ({ width: 20 }),
    getImageData: (_x: number, _y: number, w: number, h: number) => ({
      data: new Uint8ClampedArray(w * h * 4).fill(255),
    }),
    clearRect() {},
    fillText() {},
  };
  vi.spyOn(DOMAdapter, 'get').mockReturnValue({ createCanvas: () => ({ getContext: () => context }) } as never);
}

/** Where on the page a text's first letter lies, and whether it is drawn. */
function place(it: SDFLabel): [u: number, v: number, quad: number] {
  const { letter, quadsIndex } = (it as unknown as { assembler: { block: TextBlock } }).assembler.block.letters[0]!;
  return [letter!.u, letter!.v, quadsIndex];
}

test('a full page starts again, and texts that are shown find their letters on the new one', () => {
  drawSquares();
  const kept = label('가');
  engine.frame.step(0.02);
  const first = place(kept);
  expect(first[2]).toBe(0);
  const changing = label('');
  const { device } = fonts.get('text')!;
  // One new letter in each frame until the page starts again. The codes begin after 0xac00, which
  // is the letter of `kept`.
  for (let code = 0xac01; !device!.turn; code++) {
    changing.string = String.fromCharCode(code);
    engine.frame.step(0.02);
  }
  expect(place(kept)).not.toEqual(first);
  // Both letters are drawn again, and the next check makes sure that they do not share a place.
  expect([place(kept)[2], place(changing)[2]]).toEqual([0, 0]);
  expect(place(kept)).not.toEqual(place(changing));
});

test('more letters at once than a page holds do not start it again in every frame', () => {
  drawSquares();
  const kept = label('龘');
  // 3000 different letters, so none is found among the known ones.
  const flood = label(String.fromCharCode(...Array.from({ length: 3000 }, (_, i) => 0xac00 + i)));
  for (let i = 0; i < 3; i++) engine.frame.step(0.02);
  // The page starts again at most once within a frame; the letters left over find no room. The
  // later frames must not try again, or the count would rise with each.
  expect(fonts.get('text')!.device!.turn).toBe(1);
  // With the flood gone there is room for both texts.
  flood.string = '龖';
  engine.frame.step(0.02);
  expect([place(kept)[2], place(flood)[2]]).toEqual([0, 0]);
});

test('a coloured letter keeps its dark lines as holes, and a dark one stays whole', () => {
  // Gives the alpha of each pixel after `cutLines`, which changes the array in place.
  const alphas = (...colors: number[][]) => {
    const pixels = new Uint8ClampedArray(colors.flat());
    cutLines(pixels);
    return colors.map((_, i) => pixels[i * 4 + 3]);
  };
  const [yellow, brown, black] = [
    [255, 200, 60, 255],
    [90, 50, 20, 255],
    [0, 0, 0, 255],
  ];
  // The brown pixel among yellow ones becomes a hole, while black pixels on their own keep their
  // alpha: dark is judged against the rest of the letter.
  expect(alphas(yellow!, yellow!, yellow!, brown!)).toEqual([255, 255, 255, 0]);
  expect(alphas(black!, black!)).toEqual([255, 255]);
});
