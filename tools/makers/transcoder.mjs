// The texture transcoder that comes with the renderer's package, as a bundle of its own: the client loads it when the
// first compressed texture arrives.
import fs from 'node:fs';

const SOURCE = 'node_modules/pixi.js/transcoders/basis/basis_transcoder';

export function make(output) {
  output.put('Transcoder', 'script', 'text', 'txt', fs.readFileSync(`${SOURCE}.js`));
  output.put('Transcoder', 'wasm', 'binary', 'wasm', fs.readFileSync(`${SOURCE}.wasm`));
}
