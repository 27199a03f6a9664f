// Makes the bundle "Sound": effects and music, all reckoned by tools/sounds.
import fs from 'node:fs';
import { cached } from '../lib/output.mjs';
import { wav } from '../sounds/adpcm.mjs';
import { effect, effectNames } from '../sounds/effects.mjs';
import { calm, fight } from '../sounds/music.mjs';

/** Which piece is heard where. */
const MUSIC = {
  calm: ['bgm/inn', 'bgm/login', 'bgm/scene05', 'bgm/maze', 'bgm/river', 'bgm/opening', 'bgm/city'],
  fight: ['bgm/fight', 'bgm/boss'],
};
const PIECES = { calm, fight };

const folder = new URL('../sounds/', import.meta.url);
const source = file => fs.readFileSync(new URL(file, folder), 'utf8');

export async function make(output) {
  const tools = ['synth.mjs', 'adpcm.mjs'].map(source);
  const file = (sound, key) =>
    cached('sounds', [...tools, ...key], () => {
      const { samples, rate } = sound();
      return wav(samples, rate);
    });
  for (const name of effectNames)
    output.put('Sound', name, 'audio', 'wav', await file(() => effect(name), [source('effects.mjs'), name]));
  for (const [piece, [first, ...others]] of Object.entries(MUSIC)) {
    const data = await file(PIECES[piece], [source('music.mjs'), source('notes.mjs'), piece]);
    const listed = { type: 'audio', file: output.put('Sound', first, 'audio', 'wav', data) };
    for (const name of others) output.bundle('Sound').assets[name] = [listed];
  }
}
