// What a layout may name with look="…", and what follows from it: sizes, grounds, faces and colours.
import { recipe } from '../lib/art.mjs';
import { number, numbers, plain, value } from './read.mjs';

/** {size, slice, large} of a picture; without a size of its own it takes the room there is. */
export function picture(sheet, look) {
  return sheet.pictures[look] ?? recipe(look) ?? { size: [0, 0] };
}

/** The background that the picture gives to texts on it: paper, ink, a picture, or transparent. */
export function groundOf(sheet, look) {
  const { slice, large } = picture(sheet, look);
  if (sheet.looks.paper.has(look)) return 'paper';
  if (large) return 'picture';
  return slice || /^(bg|item|btn)-/.test(look) ? 'ink' : null;
}

/** #rrggbb of a colour's name: ink-800, q7, or a colour already. */
export function color(sheet, name) {
  return name?.[0] === '#' ? name.toLowerCase() : sheet.colors[name];
}

/** Face, size and colours of a text; under: the picture it is written in, ground: what lies below it. */
export function textStyle(sheet, n, under, ground) {
  const { text, on } = sheet.looks;
  const home = on[under];
  const look = text[value(n, 'look') ?? home?.text] ?? text.body;
  const s = { ...look, ...plain(n.at) };
  const brush = s.face === 'brush';
  const edged = s.outline || ground === 'picture' || (brush && ground !== 'paper');
  return {
    brush,
    size: +s.size,
    color: s.color ?? (n.at.look ? null : home?.color) ?? (ground === 'paper' ? look.paper : look.ink),
    space: ((s.space ?? 0) * s.size) / look.size,
    line: +(s.line ?? 1.3),
    edge: edged ? +(s.edge ?? 3) : 0,
    outline: s.outline ?? 'ink-900',
    least: +(look.least ?? 0),
  };
}

/** The size of an element that shows this picture: with one side given the other follows, unless it stretches. */
export function pictureSize(sheet, n) {
  const { size, slice } = picture(sheet, value(n, 'look'));
  const [w, h] = [number(n, 'w'), number(n, 'h')];
  const k = slice || !size[0] || (w && h) ? 1 : w ? w / size[0] : h ? h / size[1] : 1;
  return size.map(side => side * k);
}

/** looks.xml: {text, button, progress …: {look: attributes}, on, paper}, and the pictures that lie beside it. */
export function readLooks(root, looks, pictures, svgOf) {
  for (const n of root.kids) {
    const at = plain(n.at);
    if (n.tag === 'paper') for (const look of n.text.split(/\s+/)) looks.paper.add(look);
    else if (n.tag === 'picture')
      pictures[at.look] = {
        svg: svgOf(at.look),
        size: numbers(at.size),
        ...(at.slice && { slice: numbers(at.slice) }),
        line: n.line,
      };
    else (looks[n.tag] ??= {})[at.look] = at;
  }
}
