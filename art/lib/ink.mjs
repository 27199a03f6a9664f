// Filled and outlined paths in the ink of people and things.
import { path, stroke } from './svg.mjs';

export const INK = '#17130f';
export const OUT = `stroke="${INK}" stroke-width="3.5" stroke-linejoin="round"`;

export const p = path;
export const s = (d, c = INK, w = 3, more = '') => stroke(d, c, w, `stroke-linejoin="round" ${more}`);
