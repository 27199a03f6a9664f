/** Without decimals the result is rounded, so that min and max come half as often as what lies between. */
function getRandomNum(min: number, max: number, decimals?: number): number {
  const n = min + Math.random() * (max - min);
  return decimals === undefined ? Math.round(n) : Number(n.toFixed(decimals));
}

export const mrandom = { getRandomNum };
