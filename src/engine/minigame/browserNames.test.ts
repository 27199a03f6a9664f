/*
 * Compares the replacements for browser names with the runtime's own encoder, atob and Buffer, so
 * most expected values are computed by those instead of written out by hand.
 */
import { expect, test } from 'vitest';
import * as ours from '#src/engine/minigame/browserNames';

test('texts, bytes and letters turn into one another as in browsers', () => {
  // Mixes characters of one to four UTF-8 bytes; 36000 UTF-16 units make the decoder join its text
  // in several pieces.
  const long = '一卷江湖 a😀é\u07ff\uffff'.repeat(3000);
  for (const text of ['', 'a', 'ab', 'abc', long]) {
    const bytes = new TextEncoder().encode(text);
    expect(new ours.TextEncoder().encode(text)).toEqual(bytes);
    expect(new ours.TextDecoder().decode(bytes)).toBe(text);
    const letters = Buffer.from(bytes).toString('base64');
    expect(ours.toBase64(bytes)).toBe(letters);
    expect(ours.atob(letters)).toBe(atob(letters));
    expect(ours.btoa(atob(letters))).toBe(letters);
  }
  expect(new ours.TextDecoder().decode(new Uint8Array([0xef, 0xbb, 0xbf, 0x7b]))).toBe('{');
  expect(new ours.TextEncoder().encode('\ud800')).toEqual(new TextEncoder().encode('\ud800'));
});

test('functions are still functions, but none is made from a text', () => {
  expect((() => 1) instanceof ours.Function).toBe(true);
  expect(() => Reflect.construct(ours.Function, ['return 1'])).toThrow();
});
