import fs from 'node:fs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Bundle, type Done, engine, FontAsset, fonts, loadLatePages, log, SceneNode, SDFLabel } from '#src/engine';

const { read } = engine.assets;

beforeEach(() => {
  engine.assets.read = url => new Uint8Array(fs.readFileSync(`dist/${url}`));
});
afterEach(() => {
  engine.assets.removeAll();
  engine.assets.read = read;
  fonts.clear();
});

/** Waits for a load while frames go by. */
async function load<T>(start: (done: Done<T>) => void): Promise<T> {
  const answer: { error?: Error | null; result?: T | null } = {};
  start((error, result) => void Object.assign(answer, { error, result }));
  while (!answer.result && !answer.error) {
    engine.frame.step(0.01);
    await Promise.resolve();
  }
  if (answer.error) throw answer.error;
  return answer.result!;
}

test('the published fonts have what names and texts need, on pages that are there', async () => {
  const bundle = await load<Bundle>(done => engine.assets.loadBundle('Loading', done));
  for (const name of ['3500', 'brush']) await load<FontAsset>(done => bundle.load(name, FontAsset, done));
  SDFLabel.initDefault();
  loadLatePages();
  for (let frames = 0; engine.assets.counts.loading && frames < 100; frames++) {
    engine.frame.step(0.01);
    await Promise.resolve();
  }
  const common = [...'啊座亍齄Az09_，。《》％０Ⅷ①'];
  for (const face of ['text', 'brush']) {
    const font = fonts.get(face)!;
    expect(common.filter(char => !font.getTexture(font.getLetterDefinitionForChar(char)?.textureId ?? -1))).toEqual([]);
  }
  const label = new SceneNode().addComponent(SDFLabel);
  Object.assign(label, { fontSize: 30, string: '江湖' });
  expect(label.textWidth).toBe(60);
});

test('without its bundle there is no font, and that is told', () => {
  const said: unknown[] = [];
  const { error } = log;
  log.error = text => said.push(text);
  SDFLabel.initDefault();
  log.error = error;
  expect(said).toEqual(['not find font!!!']);
  expect(fonts.get('text')).toBeNull();
});
