// Filled and outlined paths in the ink of the portraits.
export const INK = '#17130f';
export const OUT = `stroke="${INK}" stroke-width="3.5" stroke-linejoin="round"`;

export const p = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>\n`;
export const s = (d, c = INK, w = 3, more = '') =>
  `<path d="${d}" fill="none" stroke="${c}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round" ${more}/>\n`;
