import { errorOnce } from '../log';
import type { SDFFontConfig, SDFFontLetter } from './SDFFontConfig';
import { isWhite, letterEnd, unitEnd } from './textUnits';

/** One for each character of the text; x and y are the corner of its picture, from the start of its line and the text's top, y upward. */
export interface PlacedLetter {
  char: string;
  /** null draws nothing: a line break, or a letter the font lacks. */
  letter: SDFFontLetter | null;
  white: boolean;
  x: number;
  y: number;
  line: number;
  /** Where its quad lies on the page's part; -1 without one. */
  quadsIndex: number;
  hidden: boolean;
}

export interface Lines {
  size: number;
  lineHeight: number;
  lineSpace: number;
  spacingX: number;
  /** Where lines break; 0 for never. */
  maxWidth: number;
}

/** Tolerance for rounding errors when summed letter widths are compared with the box. */
const SLACK = 0.01;

/** Letters in lines. */
export class TextBlock {
  readonly letters: PlacedLetter[] = [];
  readonly lineWidths: number[] = [];
  width = 0;
  height = 0;

  private text = '';
  private font!: SDFFontConfig;
  private lines!: Lines;
  private scale = 1;
  private pen = 0;
  /** Where the last letter of the line ended that was no white space. */
  private inked = 0;

  /** Looks the letters up; again if the device's page started again meanwhile. */
  read(text: string, font: SDFFontConfig): void {
    const turn = font.device?.turn;
    this.find(text, font);
    if (turn !== font.device?.turn) this.find(text, font);
  }

  private find(text: string, font: SDFFontConfig): void {
    const { letters } = this;
    let end = 0;
    this.text = text;
    this.font = font;
    letters.length = Math.min(letters.length, text.length);
    for (let i = 0; i < text.length; i++) {
      const char = text[i]!;
      const record = (letters[i] ??= {
        char: '',
        letter: null,
        white: false,
        x: 0,
        y: 0,
        line: 0,
        quadsIndex: -1,
        hidden: false,
      });
      if (record.char !== char) record.white = isWhite(char);
      record.char = char;
      record.letter = null;
      if (i < end) continue; // belongs to the letter before
      end = letterEnd(text, i);
      if (char !== '\n') record.letter = font.letterAt(text, i, end);
      if (!record.letter && !record.white) errorOnce(`no letter for "${text.slice(i, end)}" in the font`);
    }
  }

  place(lines: Lines): void {
    const { letters } = this;
    this.lines = lines;
    this.scale = lines.size / this.font.fontSize;
    this.lineWidths.length = 0;
    this.width = this.pen = this.inked = 0;
    for (let i = 0; i < letters.length;) {
      if (letters[i]!.char === '\n') {
        this.put(i++);
        this.endLine(this.pen - lines.spacingX);
        continue;
      }
      const end = this.unit(i);
      if (this.pen > 0 && !letters[i]!.white && this.tooWide(this.pen + this.span(i, end))) this.endLine(this.inked);
      while (i < end) this.put(i++);
    }
    this.endLine(this.pen - lines.spacingX);
    const count = this.lineWidths.length;
    this.height = count * lines.lineHeight + (count - 1) * lines.lineSpace;
  }

  /** Wraps by unbreakable units; a word longer than a line is split. */
  private unit(start: number): number {
    if (!this.lines.maxWidth) return start + 1;
    const whole = unitEnd(this.text, start, i => !this.letters[i]!.letter);
    if (!this.tooWide(this.span(start, whole))) return whole;
    let end = start + 1;
    while (end < whole && !this.tooWide(this.span(start, end + 1))) end++;
    return end;
  }

  private tooWide(width: number): boolean {
    const { maxWidth } = this.lines;
    return maxWidth > 0 && width > maxWidth + SLACK;
  }

  private advance({ letter }: PlacedLetter): number {
    return letter ? letter.xAdvance * this.scale + this.lines.spacingX : 0;
  }

  private span(start: number, end: number): number {
    let width = -this.lines.spacingX;
    for (let i = start; i < end; i++) width += this.advance(this.letters[i]!);
    return width;
  }

  private put(i: number): void {
    const { letters, scale, lines, font } = this;
    const record = letters[i]!;
    const { letter } = record;
    const line = this.lineWidths.length;
    const kerning =
      font.kerningDict && this.pen
        ? font.kerningDict[letters[i - 1]!.char.charCodeAt(0) * 65536 + record.char.charCodeAt(0)]
        : 0;
    this.pen += (kerning ?? 0) * scale;
    // Half of the room between lines lies above the letters.
    const top = -line * (lines.lineHeight + lines.lineSpace) - (lines.lineHeight - lines.size) / 2;
    record.line = line;
    record.x = this.pen + (letter?.offsetX ?? 0) * scale;
    record.y = top - (letter?.offsetY ?? 0) * scale;
    this.pen += this.advance(record);
    if (!record.white) this.inked = this.pen - lines.spacingX;
  }

  private endLine(width: number): void {
    this.lineWidths.push(Math.max(0, width));
    this.width = Math.max(this.width, width);
    this.pen = this.inked = 0;
  }
}
