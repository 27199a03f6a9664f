import type { SpriteFrame } from '../assets/Asset';
import type { SDFFontConfig } from './SDFFontConfig';

type Done<T> = (found: T | null) => void;

/** Resolves "ui://" addresses for text; set by the toolkit. Both functions call back synchronously when they can. */
export const textSource: {
  picture: (url: string, done: Done<SpriteFrame>) => void;
  /** Asked once for each address. */
  font: (url: string, done: Done<SDFFontConfig>) => void;
} = { picture: (_, done) => done(null), font: (_, done) => done(null) };

/** Addresses already requested, including those still loading. */
const known = new Map<string, SDFFontConfig | null>();

/** Fonts by the name that labels use: 'text', 'brush', or the address of a picture font. */
export const fonts = {
  get(name: string): SDFFontConfig | null {
    if (name.startsWith('ui://') && !known.has(name)) {
      known.set(name, null);
      textSource.font(name, font => known.set(name, font));
    }
    return known.get(name) ?? null;
  },
  set(name: string, font: SDFFontConfig): void {
    known.set(name, font);
  },
  clear(): void {
    known.clear();
  },
};
