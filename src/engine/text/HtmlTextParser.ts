/*
 * Turns tagged text into a flat list of runs, each carrying its whole style. `parse` walks through
 * the tags in order: the text before a tag gets the merged styles open at that point, then an
 * opening tag pushes its style and a closing one pops the last. Line breaks and images add runs
 * themselves and are not pushed. The functions at the end turn a tag's name and attributes into a
 * style and keep no state.
 */
import { outlineThicknessOf } from './SdfUniform';

/** How a piece of rich text looks. Only what a tag has set is there. */
export interface TextStyle {
  color?: string;
  /**
   * NaN if the tag's value does not start with a number, as in size=x.
   */
  size?: number;
  event?: { click?: string; param?: string };
  isNewLine?: true;
  isImage?: true;
  src?: string;
  imageWidth?: number;
  imageHeight?: number;
  imageAlign?: string;
  /** Up, or right and up with a comma between. */
  imageOffset?: string;
  colorGradient?: { lb: string; rb: string; lt: string; rt: string };
  face?: { color: string; dilate: number; softness: number };
  outline?: { color: string; thickness: number };
  underlay?: { color: string; x: number; y: number; dilate: number; softness: number };
  glow?: { color: string; offset: number; inner: number; outer: number; power: number };
  underline?: true;
  strikethrough?: true;
  /**
   * Set by underline and strikethrough tags alike, so the inner one wins where both are open.
   */
  offset?: number;
  italic?: true;
  bold?: true;
}

/** Text in one style; line breaks and images are runs without text. */
export interface TextRun {
  text: string;
  style: TextStyle;
}

/** <tag …>, or one of a few in square brackets, as layouts write them. */
const TAG = /<(\s*(?:\/|[a-z])[^<>]*)>|\[(\/?(?:color|size|url|outline|u|b|i|s)\b[^[\]]*)\]/gi;
/**
 * An unquoted value runs up to the next whitespace, so it may contain # or slashes.
 */
const ATTRIBUTE = /(\w+)\s*=\s*("[^"]*"|'[^']*'|\S+)/g;
/**
 * The closing square bracket needs no escape: without an opening one it cannot form a tag.
 */
const ESCAPES: Record<string, string> = { '<': '&lt;', '>': '&gt;', '[': '&lsqb;', '&': '&amp;' };
const UNESCAPES = Object.fromEntries(Object.entries(ESCAPES).map(([char, escape]) => [escape, char]));

type Values = Record<string, string>;

/** Reads the markup of rich texts into runs. A closing tag closes the innermost open one, whatever its name. */
export class HtmlTextParser {
  private runs: TextRun[] = [];

  /** Escapes markup, so that text written by players is shown literally. */
  static escape(text: string): string {
    return text.replace(/[<>[&]/g, char => ESCAPES[char]!);
  }

  parse(text: string): TextRun[] {
    // The styles of the tags still open, outermost first.
    const open: TextStyle[] = [];
    let from = 0;
    this.runs = [];
    for (const match of text.matchAll(TAG)) {
      this.addText(text.slice(from, match.index), open);
      from = match.index + match[0].length;
      // [url=go] becomes `on click=go`, so links take the same path as `on` tags.
      const tag = (match[1] ?? match[2]!.replace(/^url\s*=/, 'on click=')).trim();
      // A closing tag with nothing open pops nothing and merely disappears from the text.
      if (tag.startsWith('/')) open.pop();
      else {
        const style = this._attributeToObject(tag);
        // An unknown tag pushes its empty style too, so that its closing tag does not pop the
        // style around it. Breaks and images take no closing tag; pushed, they would shift the
        // later pops.
        if (!/^(br|img)\b/.test(tag)) open.push(style);
      }
    }
    this.addText(text.slice(from), open);
    return this.runs;
  }

  /** Parses the inside of one tag into a style. Line breaks and images are appended to the runs directly. */
  _attributeToObject(tag: string): TextStyle {
    const [, name = '', rest = ''] = /^\s*(\w+)\s*(.*?)\s*$/s.exec(tag) ?? [];
    switch (name) {
      case 'color':
      case 'size':
        // The trim matters for a space after the equals sign, which would otherwise make the value
        // empty when `valued` splits at spaces.
        return rest.startsWith('=') ? valued(name, rest.slice(1).trim()) : {};
      case 'br':
        return this.add({ isNewLine: true });
      case 'img':
        return this.image(rest);
      case 'on':
      case 'u':
      case 's':
      case 'i':
      case 'b':
        return marked(name, rest);
      default:
        return effect(name, rest);
    }
  }

  private addText(text: string, open: readonly TextStyle[]): void {
    // Inner styles win key by key, and an inner `event` replaces the outer one whole. The merge is
    // shallow, so runs within one tag share its nested objects. Unknown escapes stay as written.
    if (text)
      this.runs.push({
        text: text.replace(/&\w+;/g, escape => UNESCAPES[escape] ?? escape),
        style: Object.assign({}, ...open),
      });
  }

  private add(style: TextStyle): TextStyle {
    // The run gets only what its own tag says; the styles of open tags are not merged in.
    this.runs.push({ text: '', style });
    return style;
  }

  private image(rest: string): TextStyle {
    const quoted = /\bsrc\s*=\s*["']./.exec(rest);
    // Without a quoted src, and a slash somewhere after its first character, the tag yields no run
    // at all.
    if (!quoted || !rest.slice(quoted.index + quoted[0].length).includes('/')) return {};
    const values = attributes(rest);
    const style: TextStyle = { isImage: true, src: values.src };
    if (values.width) style.imageWidth = parseInt(values.width, 10);
    if (values.height) style.imageHeight = parseInt(values.height, 10);
    if (values.align) style.imageAlign = values.align.toLowerCase();
    if (values.offset) style.imageOffset = values.offset;
    return this.add({ ...style, ...event(values) });
  }
}

function attributes(text: string): Values {
  const values: Values = {};
  // The slash that ends a self-closing tag goes first, or height=20/ would give the value 20/. Of
  // two attributes with the same name the later wins.
  for (const [, name, value] of text.replace(/\/$/, '').matchAll(ATTRIBUTE))
    values[name!] = /^["']/.test(value!) ? value!.slice(1, -1) : value!;
  return values;
}

function event({ click, param }: Values): TextStyle {
  // A param without a click is dropped.
  if (!click) return {};
  return { event: param === undefined ? { click } : { click, param: param.replace(/"/g, '') } };
}

/** color=… and size=…, whose value stands after the name itself. */
function valued(name: 'color' | 'size', text: string): TextStyle {
  if (!text) return {};
  // For `#b06413 click="go"` the value is #b06413, and the remaining pieces are joined again to be
  // read as attributes.
  const [value = '', ...more] = text.split(' ');
  const style: TextStyle = event(attributes(more.join(' ')));
  if (name === 'size') style.size = parseInt(value, 10);
  else style.color = more.length || value.startsWith('#') ? value : `#${value}`;
  return style;
}

function marked(name: string, rest: string): TextStyle {
  const style = event(attributes(rest));
  if (name === 'i') style.italic = true;
  if (name === 'b') style.bold = true;
  if (name === 'u') style.underline = true;
  if (name === 's') style.strikethrough = true;
  // `u=3` gives 3; a missing or unreadable number gives 0.
  if (name === 'u' || name === 's') style.offset = parseFloat(/^=\s*(\S+)/.exec(rest)?.[1] ?? '0') || 0;
  return style;
}

function effect(name: string, rest: string): TextStyle {
  const values = attributes(rest);
  // The standard value stands in only for a missing attribute; one that is no number counts as 0.
  const number = (key: string, standard: number) =>
    values[key] === undefined ? standard : parseFloat(values[key]) || 0;
  const color = values.color ?? (name === 'glow' ? '#000000' : '#ffffff');
  const corner = (key: string) => values[key] ?? '#ffffff';
  const style = event(values);
  if (name === 'cg') style.colorGradient = { lb: corner('lb'), rb: corner('rb'), lt: corner('lt'), rt: corner('rt') };
  else if (name === 'face') style.face = { color, dilate: number('dilate', 0.5), softness: number('softness', 0.01) };
  else if (name === 'outline') {
    // A width takes precedence over a thickness, which is then ignored.
    const thickness = values.width === undefined ? number('thickness', 0.2) : outlineThicknessOf(number('width', 0));
    style.outline = { color, thickness };
  } else if (name === 'underlay')
    style.underlay = {
      color,
      x: number('x', 0),
      y: number('y', 0),
      dilate: number('dilate', 0.5),
      softness: number('softness', 0.1),
    };
  else if (name === 'glow')
    style.glow = {
      color,
      offset: number('offset', 0.5),
      inner: number('inner', 0.01),
      outer: number('outer', 0.01),
      power: number('power', 1),
    };
  else return {};
  return style;
}
