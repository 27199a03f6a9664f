// <transition> and its <track>s, as the toolkit plays them.
import { color } from './looks.mjs';
import { clean, number, numbers, value, words } from './read.mjs';

/** What a track may move, and how its values are written. */
const READ = {
  x: Number,
  y: Number,
  w: Number,
  h: Number,
  scale: Number,
  rotation: Number,
  alpha: Number,
  color: (v, sheet) => color(sheet, v),
  visible: v => +(v === 'yes'),
  play: String,
};

/** The values that make a transition play automatically. */
const AUTO = { shown: 1, together: 2 };

const elements = root => root.kids.filter(k => k.tag === 'transition');

/** Names of what transitions scale or turn: that happens around the middle. */
export function turning(root) {
  const tracks = elements(root).flatMap(k => k.kids);
  return new Set(tracks.filter(t => t.at.scale || t.at.rotation).map(t => value(t, 'of')));
}

/** names: those of the children in their order. */
export function transitions(sheet, root, names) {
  return elements(root).map(n => {
    const loop = value(n, 'loop') === 'yes' ? -1 : number(n, 'loop');
    return clean({
      name: value(n, 'name') ?? '',
      loop,
      auto: AUTO[value(n, 'play')],
      tracks: n.kids.flatMap(k => tracks(sheet, k, names)),
    });
  });
}

function tracks(sheet, n, names) {
  const times = numbers(value(n, 'at') ?? '0');
  const of = n.at.of ? names.indexOf(value(n, 'of')) : -1;
  return Object.keys(READ)
    .filter(key => n.at[key])
    .map(key => {
      const keys = words(value(n, key)).map((v, i) => [times[i] ?? 0, READ[key](v, sheet)]);
      return clean({
        of,
        prop: key === 'play' ? 'transition' : key,
        keys,
        ease: value(n, 'ease'),
        label: value(n, 'label'),
      });
    });
}
