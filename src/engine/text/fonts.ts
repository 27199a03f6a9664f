import type { SpriteFrame } from '../assets/Asset';
import type { SDFFontConfig } from './SDFFontConfig';

type Done<T> = (found: T | null) => void;

/** What text takes from the floor above: things that have a "ui://" address. Both answer inside the call where they can. */
export const textSource: {
  picture: (url: string, done: Done<SpriteFrame>) => void;
  /** Asked once for each address. */
  font: (url: string, done: Done<SDFFontConfig>) => void;
} = { picture: (_, done) => done(null), font: (_, done) => done(null) };

/** Asked for, and perhaps not here yet. */
const known = new Map<string, SDFFontConfig | null>();

/** Fonts by the names labels bear: 'text', 'brush', and addresses of fonts made of pictures. */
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
