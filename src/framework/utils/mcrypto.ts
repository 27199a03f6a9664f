/*
 * Scrambles text for storage, converts between bytes, numbers and 32-bit words, and computes
 * digests. Conversions from text pass through bytes into a WordArray, and `toBytes` leads back to
 * text, Base64 or a byte array. Scrambling is its own inverse, so both directions share `scramble`
 * and must use the same key.
 */
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { mtrace } from '../log/mtrace';
import { settings } from '../settings';
import { marray } from './marray';

/** Bytes as 32-bit words, the most significant byte first. */
export interface WordArray {
  words: number[];
  /**
   * Needed because the last word may be filled only in part.
   */
  sigBytes: number;
}

const encoder = new TextEncoder();
const hex = (bytes: Uint8Array): string => Array.from(bytes, b => b.toString(16).padStart(2, '0')).join('');

/** Each code unit is joined with two characters of the key; the index rule looks back at the character used before. */
function scramble(codes: number[], key: string): number[] {
  let previous = 0;
  return codes.map((code, i) => {
    // Depends on key and position alone, not on the text, so a second pass undoes the XOR. With
    // key 'ab', codes 72 and 105 become 75 and 106.
    const k = previous >= key.length ? 0 : i;
    previous = key.charCodeAt(k);
    return code ^ previous ^ key.charCodeAt(key.length - 1 - k);
  });
}

function customEncrypt(text: string, key = ''): string {
  if (!text) {
    mtrace.warn('encrypt str|key null###');
    return text;
  }
  // Code units, not code points, so that `String.fromCharCode` rebuilds surrogate pairs.
  const codes = Array.from({ length: text.length }, (_, i) => text.charCodeAt(i));
  return scramble(codes, key || settings.storeKey).join('_');
}

function customDecrypt(text: string, key = ''): string {
  if (!text) {
    mtrace.warn('decrypt str|key null###');
    return text;
  }
  const codes = scramble(text.split('_').map(Number), key || settings.storeKey);
  let plain = '';
  for (const code of codes) plain += String.fromCharCode(code);
  return plain;
}

function int2Bytes(n: number, flag = false): number[] {
  // Lowest byte first: 258 gives 2 1 0 0, with `flag` 0 0 1 2.
  const bytes = [n & 255, (n >>> 8) & 255, (n >>> 16) & 255, (n >>> 24) & 255];
  return flag ? bytes.reverse() : bytes;
}

function bytes2Int(bytes: ArrayLike<number>, flag = false): number {
  // Cut to four before reversing, or longer input would be read from its far end. Missing bytes
  // count as 0, and the result is signed: four bytes of 255 give -1.
  const [a = 0, b = 0, c = 0, d = 0] = flag ? Array.from(bytes).slice(0, 4).reverse() : Array.from(bytes);
  return a | (b << 8) | (c << 16) | (d << 24);
}

function spliteBytes<T>(list: T[], start = 0, count = 0, cut = true): T[] | null {
  if (start >= list.length) return null;
  // `cut` takes the items out of the caller's list; otherwise they are copied.
  return cut ? list.splice(start, count) : list.slice(start, start + count);
}

const convertByteArray = <T>(x: T): T | Uint8Array => (Array.isArray(x) ? Uint8Array.from(x as number[]) : x);

function byte2WordArray(bytes: Uint8Array): WordArray {
  const words: number[] = [];
  // Bytes 1 2 3 4 5 give 0x01020304 and 0x05000000, with `sigBytes` 5.
  bytes.forEach((b, i) => (words[i >>> 2] = (words[i >>> 2] ?? 0) | (b << (24 - (i % 4) * 8))));
  return { words, sigBytes: bytes.length };
}

const toBytes = ({ words, sigBytes }: WordArray): Uint8Array =>
  Uint8Array.from({ length: sigBytes }, (_, i) => (words[i >>> 2]! >>> (24 - (i % 4) * 8)) & 255);

/** With the extra values, one byte each, before the bytes or after them. */
function word2ByteArray(words: WordArray, prefix = false, ...extra: number[]): Uint8Array {
  const bytes = toBytes(words);
  return Uint8Array.from(prefix ? [...extra, ...bytes] : [...bytes, ...extra]);
}

/** Scrambling for the local store, byte conversions and digests (as lower-case hexadecimal). */
export const mcrypto = {
  customEncrypt,
  customDecrypt,
  int2Bytes,
  bytes2Int,
  spliteBytes,
  convertByteArray,
  byte2WordArray,
  convertWordArray: (x: Uint8Array | number[]) => byte2WordArray(convertByteArray(x) as Uint8Array),
  word2ByteArray,
  getBytes: (text: string) => byte2WordArray(encoder.encode(text)),
  getString: (words: WordArray) => marray.uint8ToStr(toBytes(words)),
  // `atob` returns one character for each byte.
  getBase64Byte: (text: string) => byte2WordArray(Uint8Array.from(atob(text), c => c.charCodeAt(0))),
  getBase64String: (words: WordArray) => marray.arrayBufferToBase64(toBytes(words)),
  getMD5Byte: (text: string) => byte2WordArray(md5(encoder.encode(text))),
  getMD5String: (data: string | Uint8Array) => hex(md5(typeof data === 'string' ? encoder.encode(data) : data)),
  getSHA256Byte: (text: string) => byte2WordArray(sha256(encoder.encode(text))),
  getSHA256String: (text: string) => hex(sha256(encoder.encode(text))),
};
