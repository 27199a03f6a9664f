// The colours of effects.
import { mix, T } from '../svg.mjs';

const NAMED = {
  gold: '#f0b43c',
  red: '#ee4a2c',
  fire: '#ff7a24',
  jade: '#4fcfa4',
  green: '#86cf4a',
  blue: '#4aa6ee',
  violet: '#a070f0',
  white: '#c4d4dc',
  ink: T.ink[900],
  cinnabar: T.cinnabar[400],
  paper: T.paper[200],
  ...Object.fromEntries(Object.entries(T.quality).map(([level, { line }]) => [`q${level}`, line])),
};

/** Shades of a colour, given by a name above or as #rrggbb. */
export function tone(color) {
  const main = NAMED[color] ?? color;
  if (!/^#[\da-f]{6}$/i.test(main)) throw new Error(`no colour ${color}; there are ${Object.keys(NAMED).join(', ')}`);
  return { core: mix(main, '#fffdf4', 0.88), light: mix(main, '#fff8e0', 0.5), main, deep: mix(main, '#2a0c06', 0.45) };
}
