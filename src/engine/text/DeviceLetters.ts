import { Texture } from 'pixi.js';
import { engine } from '../engine';
import { R8, RawSource } from '../render/RawSource';
import { afterLayout } from './LateLayout';
import { LetterPen } from './LetterPen';
import { type FontPage, type PageUser, SDFFontLetter, type SDFFontJson } from './SDFFontConfig';
import { isWide } from './textUnits';

/** The number of the page that these letters lie on, for every font. */
export const DEVICE_PAGE = -1;

const PAGE = 1024;
const GAP = 1;
const INVISIBLE = /^[\p{Cc}\p{Cf}\p{Cs}]*$/u;

/**
 * Letters that the published fonts lack, drawn from the device's own when a text first needs them. A full page starts
 * again empty, and the texts on it are laid out anew.
 */
export class DeviceLetters {
  /** Counts how often the page has started again: letters found before lie there no more. */
  turn = 0;

  private letters = new Map<string, SDFFontLetter>();
  private users = new Set<PageUser>();
  private pen: LetterPen | null = null;
  private source: RawSource | null = null;
  private shown: FontPage | null = null;
  private x = GAP;
  private y = GAP;
  private row = 0;
  /** The frame in which the page started again. */
  private begun = -1;
  private stale = false;

  constructor(private readonly json: SDFFontJson) {}

  get page(): FontPage {
    if (!this.shown) {
      this.source = new RawSource(new Uint8Array(PAGE * PAGE), PAGE, PAGE, R8);
      this.shown = { texture: new Texture({ source: this.source }) };
      afterLayout.add(this.upload);
    }
    return this.shown;
  }

  /** Tells a text when its letters have to be found again. */
  watch(user: PageUser): void {
    this.users.add(user);
  }
  forget(user: PageUser): void {
    this.users.delete(user);
  }

  letterOf(char: string): SDFFontLetter {
    const known = this.letters.get(char);
    if (known) return known;
    const letter = new SDFFontLetter();
    letter.valid = true;
    letter.textureId = DEVICE_PAGE;
    if (INVISIBLE.test(char)) return letter;
    if (!engine.painter) letter.xAdvance = this.json.size * (isWide(char) ? 1 : 0.5);
    else if (!this.draw(char, letter)) return letter;
    this.letters.set(char, letter);
    return letter;
  }

  destroy(): void {
    afterLayout.delete(this.upload);
    this.shown?.texture.destroy(true);
    this.shown = null;
  }

  /** Returns false if the page had no room. */
  private draw(char: string, letter: SDFFontLetter): boolean {
    const { size, base = size } = this.json;
    this.pen ??= new LetterPen(this.json);
    const { data, width, height, glyphWidth, glyphTop, glyphLeft, glyphAdvance } = this.pen.draw(char);
    letter.xAdvance = glyphAdvance;
    if (!glyphWidth) return true;
    if (!this.findRoom(width, height)) return false;
    letter.u = this.x;
    letter.v = this.y;
    letter.w = width;
    letter.h = height;
    letter.offsetX = glyphLeft - this.pen.buffer;
    letter.offsetY = base - glyphTop - this.pen.buffer;
    this.x += width + GAP;
    this.row = Math.max(this.row, height);
    const { texture } = this.page;
    const pixels = (texture.source as RawSource).resource;
    for (let y = 0; y < height; y++)
      pixels.set(data.subarray(y * width, (y + 1) * width), (letter.v + y) * PAGE + letter.u);
    return (this.stale = true);
  }

  /** Moves on to a free place. More letters than a page holds cannot be shown in one frame. */
  private findRoom(width: number, height: number): boolean {
    if (this.x + width + GAP > PAGE) {
      this.x = GAP;
      this.y += this.row + GAP;
      this.row = 0;
    }
    if (this.y + height + GAP <= PAGE) return true;
    if (this.begun === engine.frame.count) return false;
    this.begin();
    return true;
  }

  private begin(): void {
    this.begun = engine.frame.count;
    this.turn++;
    this.letters.clear();
    this.x = this.y = GAP;
    this.row = 0;
    this.source?.resource.fill(0);
    const users = [...this.users];
    this.users.clear();
    for (const user of users) user.changed();
  }

  private upload = (): void => {
    if (this.stale) this.source?.update();
    this.stale = false;
  };
}
