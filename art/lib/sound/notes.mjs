// Melodies in numbered notation: the digits 1 to 7 are steps of the scale and 0 is a rest; a ' after the digit lifts
// it an octave, a , lowers it; ":2" makes it last two beats instead of one. Bar lines are ignored.
const STEPS = [0, 0, 2, 4, 5, 7, 9, 11];

/** [{frequency, at, beats}], in beats; `one` is the frequency of the first step. */
export function notes(text, one) {
  let at = 0;
  const list = [];
  for (const [, digit, octaves, beats = '1'] of text.matchAll(/([0-7])([',]*)(?::([\d.]+))?/g)) {
    const lift = [...octaves].reduce((sum, mark) => sum + (mark === "'" ? 12 : -12), 0);
    if (digit !== '0') list.push({ frequency: one * 2 ** ((STEPS[digit] + lift) / 12), at, beats: Number(beats) });
    at += Number(beats);
  }
  return list;
}
