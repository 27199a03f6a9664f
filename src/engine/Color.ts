/** An immutable colour; channels from 0 to 255. */
export class Color {
  static readonly WHITE = new Color(255, 255, 255);
  static readonly BLACK = new Color(0, 0, 0);

  /** Packed for vertex data: 0xAABBGGRR. */
  readonly packed: number;

  constructor(
    readonly r: number,
    readonly g: number,
    readonly b: number,
    readonly a = 255,
  ) {
    this.packed = ((a << 24) | (b << 16) | (g << 8) | r) >>> 0;
  }

  /** Like `parse`, but returns white for an invalid text. */
  static hex(text: string): Color {
    return Color.parse(text) ?? Color.WHITE;
  }

  /** Reads #rgb, #rrggbb and #rrggbbaa, with or without the #. */
  static parse(text: string): Color | null {
    const digits = text.replace('#', '');
    if (!/^([0-9a-f]{3}|[0-9a-f]{6}|[0-9a-f]{8})$/i.test(digits)) return null;
    const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
    const at = (i: number) => parseInt(long.slice(i, i + 2), 16);
    return new Color(at(0), at(2), at(4), long.length === 8 ? at(6) : 255);
  }

  /** Unpacks 0xAABBGGRR. */
  static unpack(packed: number): Color {
    return new Color(packed & 255, (packed >>> 8) & 255, (packed >>> 16) & 255, packed >>> 24);
  }

  equals(other: Color): boolean {
    return this.packed === other.packed;
  }

  /** #rrggbbaa */
  toHex(): string {
    return '#' + [this.r, this.g, this.b, this.a].map(v => v.toString(16).padStart(2, '0')).join('');
  }

  withAlpha(a: number): Color {
    return new Color(this.r, this.g, this.b, a);
  }
}

/** Multiplies two packed colours channel by channel. */
export function multiplyPacked(a: number, b: number): number {
  if (a === 0xffffffff) return b;
  if (b === 0xffffffff) return a;
  const channel = (shift: number) => ((((a >>> shift) & 255) * ((b >>> shift) & 255) + 127) / 255) << shift;
  return (channel(0) | channel(8) | channel(16) | channel(24)) >>> 0;
}
