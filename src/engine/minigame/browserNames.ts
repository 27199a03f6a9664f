// What browsers bring and mini-game hosts may lack. The mini-game's build puts these in place of the browser's names; only
// what the game uses of them is here.

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
/** Characters that are joined at once; more arguments overflow the stack. */
const PIECE = 0x2000;

/** Always UTF-8, and well-formed, as files of the game are. */
export class TextDecoder {
  decode(bytes: Uint8Array): string {
    const codes = new Uint16Array(PIECE);
    let text = '';
    let n = 0;
    let i = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf ? 3 : 0; // skips the byte order mark
    while (i < bytes.length) {
      const first = bytes[i++]!;
      const next = () => bytes[i++]! & 0x3f;
      if (first < 0x80) codes[n++] = first;
      else if (first < 0xe0) codes[n++] = ((first & 0x1f) << 6) | next();
      else if (first < 0xf0) codes[n++] = ((first & 0x0f) << 12) | (next() << 6) | next();
      else {
        const code = ((first & 0x07) << 18) | (next() << 12) | (next() << 6) | next();
        codes[n++] = 0xd7c0 + (code >> 10);
        codes[n++] = 0xdc00 | (code & 0x3ff);
      }
      if (n < PIECE - 1) continue;
      text += String.fromCharCode(...codes.subarray(0, n));
      n = 0;
    }
    return text + String.fromCharCode(...codes.subarray(0, n));
  }
}

export class TextEncoder {
  encode(text: string): Uint8Array {
    const bytes: number[] = [];
    for (const char of text) {
      let code = char.codePointAt(0)!;
      if ((code & 0xfffff800) === 0xd800) code = 0xfffd; // a lone surrogate
      if (code < 0x80) bytes.push(code);
      else if (code < 0x800) bytes.push(0xc0 | (code >> 6), 0x80 | (code & 0x3f));
      else {
        if (code < 0x10000) bytes.push(0xe0 | (code >> 12));
        else bytes.push(0xf0 | (code >> 18), 0x80 | ((code >> 12) & 0x3f));
        bytes.push(0x80 | ((code >> 6) & 0x3f), 0x80 | (code & 0x3f));
      }
    }
    return new Uint8Array(bytes);
  }
}

export function toBase64(bytes: Uint8Array): string {
  const codes = new Uint8Array(Math.ceil(bytes.length / 3) * 4).fill(61); // "="
  for (let i = 0, o = 0; i < bytes.length; i += 3, o += 4) {
    const three = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
    const letters = Math.min(bytes.length - i, 3) + 1;
    for (let k = 0; k < letters; k++) codes[o + k] = LETTERS.charCodeAt((three >> (18 - 6 * k)) & 63);
  }
  let text = '';
  for (let i = 0; i < codes.length; i += PIECE) text += String.fromCharCode(...codes.subarray(i, i + PIECE));
  return text;
}

export const btoa = (text: string): string => toBase64(Uint8Array.from(text, char => char.charCodeAt(0)));

export function atob(text: string): string {
  let out = '';
  let held = 0;
  let bits = 0;
  for (const letter of text) {
    const value = LETTERS.indexOf(letter);
    if (value < 0) continue;
    held = ((held << 6) | value) & 0xffff;
    if ((bits += 6) < 8) continue;
    bits -= 8;
    out += String.fromCharCode((held >> bits) & 0xff);
  }
  return out;
}

/** In milliseconds; the mini-game hosts' own clocks use other units. */
export const performance = { now: (): number => Date.now() };

export class AbortController {
  private heard: (() => void)[] = [];
  readonly signal = {
    aborted: false,
    reason: undefined as unknown,
    addEventListener: (_type: 'abort', hear: () => void): void => void this.heard.push(hear),
  };

  abort(reason?: unknown): void {
    const { signal } = this;
    if (signal.aborted) return;
    signal.aborted = true;
    signal.reason = reason;
    for (const hear of this.heard) hear();
  }
}

/** Cannot compile code. It exists because unused library code refers to it. */
export function Function(): never {
  throw new Error('code from a text');
}
Function.prototype = Object.getPrototypeOf(Function) as object;

/** The renderer reads this on import; the values do not matter here. */
export const navigator = { userAgent: '' };
