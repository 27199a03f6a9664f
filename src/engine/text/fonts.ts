import type { SpriteFrame } from '../assets/Asset';
import type { SDFFontConfig } from './SDFFontConfig';

/** What text takes from the floor above: things that have a "ui://" address. */
export const textSource: {
  picture: (url: string) => SpriteFrame | null;
  /** Asked once for each name that is not among the fonts yet. */
  font: (url: string) => SDFFontConfig | null;
} = { picture: () => null, font: () => null };

const known = new Map<string, SDFFontConfig>();

/** Fonts by the names labels bear: 'text', 'brush', and addresses of fonts made of pictures. */
export const fonts = {
  get(name: string): SDFFontConfig | null {
    const font = known.get(name) ?? (name.startsWith('ui://') ? textSource.font(name) : null);
    if (font) known.set(name, font);
    return font;
  },
  set(name: string, font: SDFFontConfig): void {
    known.set(name, font);
  },
  clear(): void {
    known.clear();
  },
};
