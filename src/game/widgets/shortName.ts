import { lettersOf } from '#src/engine';

const LETTERS = 6;

/** A player's name as far as a narrow row has room for it. */
export const shortName = (name: string): string => lettersOf(name).slice(0, LETTERS).join('');
