import { errorOnce } from '../log';
import type { SDFFontConfig, SDFFontLetter } from './SDFFontConfig';
import { isCjk, isWhite, joined } from './textUnits';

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
  quad: number;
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

/** Sums of letter widths differ in their last digits from the box that was made for them. */
const SLACK = 0.01;

/** Letters in lines. One block serves all labels in turn; its records are the label's to keep. */
export class TextBlock {
  letters: PlacedLetter[] = [];
  readonly lineWidths: number[] = [];
  width = 0;
  height = 0;

  private font!: SDFFontConfig;
  private lines!: Lines;
  private scale = 1;
  private pen = 0;
  /** Where the last letter of the line ended that was no white space. */
  private inked = 0;

  /** Looks the letters up, into the records given. */
  read(text: string, font: SDFFontConfig, records: PlacedLetter[]): void {
    this.font = font;
    this.letters = records;
    records.length = Math.min(records.length, text.length);
    for (let i = 0; i < text.length; i++) {
      const char = text[i]!;
      const record = (records[i] ??= { char: '', letter: null, white: false, x: 0, y: 0, line: 0, quad: -1, hidden: false });
      if (record.char !== char) record.white = isWhite(char);
      record.char = char;
      record.letter = char === '\n' ? null : font.letterOf(char.charCodeAt(0));
      if (!record.letter && !record.white) this.miss(text, i);
    }
  }

  place(lines: Lines): void {
    const { letters } = this;
    this.lines = lines;
    this.scale = lines.size / this.font.fontSize;
    this.lineWidths.length = 0;
    this.width = this.pen = this.inked = 0;
    for (let i = 0; i < letters.length; ) {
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

  /** How many characters from `start` on stay together, were there no marks that cling to others. */
  wordLength(start: number, end: number): number {
    const { letters, scale } = this;
    const first = letters[start]!;
    if (!first.letter || first.white || isCjk(first.char)) return 1;
    let width = this.advance(first);
    let i = start + 1;
    for (; i < end; i++) {
      const next = letters[i]!;
      if (!next.letter || next.white || isCjk(next.char) || this.tooWide(width + next.letter.xAdvance * scale)) break;
      width += this.advance(next);
    }
    return i - start;
  }

  private unit(start: number): number {
    const { letters } = this;
    const word = start + this.wordLength(start, letters.length);
    if (!this.lines.maxWidth) return word;
    let end = word;
    while (end < letters.length && !letters[end]!.white && joined(letters[end - 1]!.char, letters[end]!.char)) end += this.wordLength(end, letters.length);
    return this.tooWide(this.span(start, end)) ? word : end;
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
    if (letter && font.kerningDict && i && this.pen) this.pen += (font.kerningDict[letters[i - 1]!.char.charCodeAt(0) * 65536 + record.char.charCodeAt(0)] ?? 0) * scale;
    record.line = line;
    record.x = this.pen + (letter ? letter.offsetX * scale : 0);
    record.y = -line * (lines.lineHeight + lines.lineSpace) - (letter ? letter.offsetY * scale : 0);
    this.pen += this.advance(record);
    if (!record.white) this.inked = this.pen - lines.spacingX;
  }

  private endLine(width: number): void {
    this.lineWidths.push(Math.max(0, width));
    this.width = Math.max(this.width, width);
    this.pen = this.inked = 0;
  }

  private miss(text: string, i: number): void {
    const char = String.fromCodePoint(text.codePointAt(i)!);
    const tail = text.charCodeAt(i) >= 0xdc00 && text.charCodeAt(i) < 0xe000;
    if (!tail) errorOnce(`no letter for "${char}" in the font`);
  }
}
