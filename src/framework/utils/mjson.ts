import { marray } from './marray';

/** Opens packed JSON files and the config archive; the tools that write them use the same bytes. Also masks their tail. */
const head = new Uint8Array([0x9a, 0x4a, 0x48, 0x4a, 0x0e, 0xc3]);

/** The signature, then the body's length in four bytes. */
const headTotLen = 10;

function validHeader(bytes: Uint8Array | null | undefined): true | null {
  if (!bytes || bytes.length <= headTotLen || head.some((value, i) => bytes[i] !== value)) return null;
  const length = new DataView(bytes.buffer, bytes.byteOffset).getUint32(head.length, true);
  return bytes.length === headTotLen + length ? true : null;
}

function uint8Arr2Json(bytes: Uint8Array, cb: (error: Error | null, value: unknown) => void): void {
  const text = marray.uint8ToStr(bytes);
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch (error) {
    console.error('json error!!!', text);
    return cb(error as Error, null);
  }
  cb(null, value);
}

/** A plain object without a prototype, so that no key is predefined. */
function map2Object<V>(map: Map<string | number, V>): Record<string, V> {
  return Object.assign(Object.create(null) as Record<string, V>, Object.fromEntries(map));
}

function str2Map<V>(object: Record<string, V>): Map<number, V> {
  return new Map(Object.entries(object).map(([key, value]) => [Number(key), value]));
}

export const mjson = { head, headTotLen, validHeader, uint8Arr2Json, map2Object, str2Map };
