import type { Texture } from 'pixi.js';
import type { DeviceLetters } from './DeviceLetters';
import { letterEnd } from './textUnits';

/** The description of a font as the publisher writes it; lengths are pixels of the pages at the size they were made in. */
export interface SDFFontJson {
  size: number;
  /** From the top of a letter's line to the baseline. */
  base?: number;
  /** top, left, bottom, right; letters are lifted by twice the bottom one */
  padding: number[];
  /**
   * Late pages come after all others, and are loaded when a text needs them. The game's own texts need no others than
   * `own` ones.
   */
  pageData: { id: number; file: string; late?: boolean; own?: boolean }[];
  charData: LetterData[];
  /** Adjustments of pairs, by the first character's code * 65536 + the second's. */
  kerningDict?: Record<string, number>;
  /** The range of the distance field from a letter's edge: outside, inside. Absent for pages of plain pictures. */
  distance?: [outside: number, inside: number];
}

export interface LetterData {
  id: number;
  x: number;
  y: number;
  width: number;
  height: number;
  xoffset: number;
  yoffset: number;
  xadvance: number;
  page: number;
}

/** Whatever has the picture of a page. */
export interface FontPage {
  readonly texture: Texture;
}

/** A text that is notified when a missing page has loaded. */
export interface PageUser {
  changed(): void;
}

export class SDFFontLetter {
  u = 0;
  v = 0;
  w = 0;
  h = 0;
  offsetX = 0;
  offsetY = 0;
  textureId = 0;
  valid = false;
  xAdvance = 0;
}

/** A font in memory: its letters, and the pages they lie on. The pages belong to their bundle. */
export class SDFFontConfig {
  readonly kerningDict: SDFFontJson['kerningDict'];
  /** The fallback for letters that this font lacks. Both fonts must be generated at the same size. */
  fallback: SDFFontConfig | null = null;
  /** Has the letters that this font and its fallback lack. */
  device: DeviceLetters | null = null;
  /** Loads a late page; calls back with null if that fails. */
  loadPage: ((page: number, done: (texture: FontPage | null) => void) => void) | null = null;
  /** For each page being loaded, the texts that lack it. */
  private waiting = new Map<number, Set<PageUser>>();
  private letters = new Map<number, SDFFontLetter>();
  private textures: (FontPage | null | undefined)[];
  private ownPages: number;

  constructor(
    readonly json: SDFFontJson,
    textures: readonly (FontPage | null | undefined)[],
  ) {
    this.kerningDict = json.kerningDict;
    this.textures = [...textures];
    this.ownPages = json.pageData.length;
    for (const c of json.charData) {
      const letter = new SDFFontLetter();
      letter.u = c.x;
      letter.v = c.y;
      letter.w = c.width;
      letter.h = c.height;
      letter.offsetX = c.xoffset;
      letter.offsetY = c.yoffset;
      letter.xAdvance = c.xadvance;
      letter.textureId = c.page;
      letter.valid = true;
      this.letters.set(c.id, letter);
    }
  }

  get fontSize(): number {
    return this.json.size;
  }
  get padLeft(): number {
    return this.json.padding[1]!;
  }
  get padBottom(): number {
    return this.json.padding[2]!;
  }
  get padRight(): number {
    return this.json.padding[3]!;
  }

  getTexture(page: number): FontPage | null {
    if (page < 0) return this.device?.page ?? null;
    return (
      this.textures[page] ?? (page < this.ownPages ? null : (this.fallback?.getTexture(page - this.ownPages) ?? null))
    );
  }

  /** Like `getTexture`, but starts loading a missing page. After a failure, the next request loads it again. */
  requestTexture(page: number, user?: PageUser): FontPage | null {
    if (page < 0 && user) this.device?.watch(user);
    if (page >= this.ownPages) return this.fallback?.requestTexture(page - this.ownPages, user) ?? null;
    if (page >= 0 && this.loadPage && !this.textures[page] && !this.waiting.has(page)) {
      const users = new Set<PageUser>();
      this.waiting.set(page, users);
      this.loadPage(page, texture => {
        this.waiting.delete(page);
        if (!texture) return;
        this.addTexture(page, texture);
        for (const one of users) one.changed();
      });
    }
    if (user) this.waiting.get(page)?.add(user);
    return this.getTexture(page);
  }

  /** Loads the pages that the game's own texts will need, before they do. */
  fetchOwn(): void {
    this.json.pageData.forEach(({ own }, page) => own && this.requestTexture(page));
  }

  addTexture(page: number, texture: FontPage): void {
    this.textures[page] = texture;
  }

  /** By the decimal character code. */
  getLetter(key: string | number): SDFFontLetter | undefined {
    return this.letters.get(+key);
  }

  /** By the first 16 bits of a text. */
  getLetterDefinitionForChar(ch: string): SDFFontLetter | null {
    return ch ? this.letterOf(ch.charCodeAt(0)) : null;
  }

  letterOf(code: number): SDFFontLetter | null {
    return this.letters.get(code) ?? this.borrow(code);
  }

  /** What readers take for one letter may be several places of the text long. */
  letterAt(text: string, start: number, end: number): SDFFontLetter | null {
    const own = end === start + 1 ? this.letterOf(text.charCodeAt(start)) : null;
    return own ?? this.device?.letterOf(text.slice(start, end)) ?? null;
  }

  /** Width of a text on one line. */
  measure(text: string, size: number): number {
    let width = 0;
    for (let i = 0, end = 0; i < text.length; i = end) {
      end = letterEnd(text, i);
      width += this.letterAt(text, i, end)?.xAdvance ?? 0;
    }
    return (width * size) / this.fontSize;
  }

  addLetterDefinitions(key: string | number, letter: SDFFontLetter): void {
    this.letters.set(+key, letter);
  }

  cloneLetterDefinition(): Map<string, SDFFontLetter> {
    return new Map(
      Array.from(this.letters, ([code, letter]) => [String(code), Object.assign(new SDFFontLetter(), letter)]),
    );
  }

  clear(): void {
    this.letters.clear();
  }

  // The fallback font's pages are numbered after this font's.
  private borrow(code: number): SDFFontLetter | null {
    const letter = this.fallback?.letterOf(code);
    if (!letter) return null;
    const copy = Object.assign(new SDFFontLetter(), letter, { textureId: letter.textureId + this.ownPages });
    this.letters.set(code, copy);
    return copy;
  }
}
