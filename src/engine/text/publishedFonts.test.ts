/*
 * Checks published fonts against the built files in `dist`: which letters get a quad, how wide a
 * text measures, and what happens while a page is missing or fails to load. Each test starts
 * without bundles or fonts, so those that need them call `loadFonts` first. A label is then laid
 * out once to ask for its pages, `finishLoading` lets these arrive, and a second layout shows what
 * is still undrawn.
 */
import fs from 'node:fs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Bundle, type Done, engine, FontAsset, fonts, log, SceneNode, SDFLabel } from '#src/engine';
import type { TextBlock } from '#src/engine/text/TextBlock';
import { finishLoading } from '#test/frames';

const { read } = engine.assets;

beforeEach(() => {
  engine.assets.read = url => new Uint8Array(fs.readFileSync(`dist/${url}`));
});
// The engine and the font table are shared by the tests, so leftovers would let a later test find
// letters already loaded.
afterEach(() => {
  engine.assets.removeAll();
  engine.assets.read = read;
  fonts.clear();
});

/** Waits for a load while frames go by. */
async function load<T>(start: (done: Done<T>) => void): Promise<T> {
  const answer: { error?: Error | null; result?: T | null } = {};
  start((error, result) => void Object.assign(answer, { error, result }));
  // Loads may need both frames and promise callbacks to advance, so each round gives them one of
  // each. `start` must end in a result or an error; with neither this loops forever.
  while (!answer.result && !answer.error) {
    engine.frame.step(0.01);
    await Promise.resolve();
  }
  if (answer.error) throw answer.error;
  return answer.result!;
}

async function loadFonts(): Promise<void> {
  const bundle = await load<Bundle>(done => engine.assets.loadBundle('Loading', done));
  for (const name of ['3500', 'brush']) await load<FontAsset>(done => bundle.load(name, FontAsset, done));
  // Comes last, since without the loaded bundle it only logs an error and sets no font.
  SDFLabel.initDefault();
}

/** Lays the label out, and gives those of its letters that have no quad. */
function undrawn(label: SDFLabel): string {
  label.forceLayout();
  const { letters } = (label as unknown as { assembler: { block: TextBlock } }).assembler.block;
  // An index of -1 means that the letter has no place on a page yet.
  return letters.flatMap(({ char, quadsIndex }) => (quadsIndex < 0 ? [char] : [])).join('');
}

test.each(['text', 'brush'])('%s: a label off the stage gets its rare letters, and keeps its size', async face => {
  await loadFonts();
  const label = Object.assign(new SceneNode().addComponent(SDFLabel), { face, fontSize: 30, string: '登录齄' });
  // The width is complete before the picture is: three letters of 30 make 90, while one page is
  // still loading.
  expect([undrawn(label), label.textWidth, engine.assets.counts.loading]).toEqual(['齄', 90, 1]);
  finishLoading();
  expect([undrawn(label), label.textWidth]).toEqual(['', 90]);

  label.string = '啊座亍Az09_，。《》％０Ⅷ①';
  label.forceLayout();
  finishLoading();
  expect(undrawn(label)).toBe('');
});

test('with the own pages fetched before, the rarest letter of our own texts is there at once', async () => {
  await loadFonts();
  for (const face of ['text', 'brush']) fonts.get(face)!.fetchOwn();
  finishLoading();
  for (const face of ['text', 'brush'])
    expect(undrawn(Object.assign(new SceneNode().addComponent(SDFLabel), { face, string: '蛐蛐镖师' }))).toBe('');
});

test('a page that failed is loaded again for the next text', async () => {
  await loadFonts();
  const font = fonts.get('text')!;
  const { loadPage } = font;
  // Answers null at once, as a failed load does. The real loader must be back before the next text
  // asks for the page.
  font.loadPage = (_, done) => done(null);
  const label = Object.assign(new SceneNode().addComponent(SDFLabel), { string: '齄' });
  expect(undrawn(label)).toBe('齄');
  font.loadPage = loadPage;
  label.string = '齄齄';
  label.forceLayout();
  finishLoading();
  expect(undrawn(label)).toBe('');
});

test('the default font given without textures measures, and draws nothing until it has them', async () => {
  await loadFonts();
  const label = Object.assign(new SceneNode().addComponent(SDFLabel), { fontSize: 30, string: '登录' });
  expect(undrawn(label)).toBe('');
  label.setFont(SDFLabel.getDefFont(), []);
  // Measuring needs no textures: two letters of 30 make 60, though the node has no parts to draw.
  expect([undrawn(label), label.textWidth, label.node.view.parts]).toEqual(['登录', 60, []]);
  label.textures = SDFLabel.getDefTexs();
  expect(undrawn(label)).toBe('');
  label.face = 'brush';
  SDFLabel.setLabelFMT(label);
  expect(label.fontConfig).toBe(fonts.get('text'));
});

test('without its bundle there is no font, and that is told', () => {
  const said: unknown[] = [];
  const { error } = log;
  log.error = text => said.push(text);
  SDFLabel.initDefault();
  // Restored before the checks, so that a failing one can't leave the log replaced.
  log.error = error;
  expect(said).toEqual(['not find font!!!']);
  expect(fonts.get('text')).toBeNull();
});
