import { engine } from '#src/engine';
import { picturePlatform } from '#src/engine/assets/decodePicture';
import { mtrace } from '../log/mtrace';
import { mjson } from '../utils/mjson';
import { type BasisOptions, mbasis } from './mbasis';

const IMAGES = ['.png', '.jpg', '.jpeg'];

/** The last bytes of a packed file are masked with its signature; masking twice gives them back. */
function unmask(bytes: Uint8Array, head: Uint8Array): void {
  const start = bytes.length - head.length;
  head.forEach((value, i) => (bytes[start + i]! ^= value));
}

/** Detects a downloaded file's format from its content, ignoring its name, and parses it. */
function parseByData(
  key: string,
  file: Uint8Array | ArrayBuffer,
  ext: string,
  error: Error | null,
  data: Uint8Array | ArrayBuffer,
  options: BasisOptions,
  callback: (error: Error | string | null, result: unknown) => void,
): void {
  if (error) return callback(error, null);
  const bytes = data instanceof ArrayBuffer ? new Uint8Array(data) : data;
  if (mjson.validHeader(bytes)) {
    unmask(bytes, mjson.head);
    mjson.uint8Arr2Json(bytes.subarray(mjson.headTotLen), callback);
  } else if (mbasis.validHeader(bytes)) {
    unmask(bytes, mbasis.head);
    mbasis.parse(bytes, options, callback);
  } else if (IMAGES.includes(ext)) callback(null, bytes);
  else if (ext === '.json') mjson.uint8Arr2Json(bytes, callback);
  else {
    mtrace.error('parse not support data!!!', key, file, options);
    callback(new Error('parse not support data!!!'), null);
  }
}

/** Registers the parsers for packed JSON files and, if there is a renderer, for packed pictures. */
function initParse(): void {
  const extensions = picturePlatform.open ? [...IMAGES, '.json'] : ['.json'];
  for (const ext of extensions)
    engine.assets.parsers[ext] = (file, url, done) =>
      parseByData(url, file, ext, null, file, {}, (error, result) =>
        done(typeof error === 'string' ? new Error(error) : error, result),
      );
}

export const mparser = { initParse, parseByData };
