/** The page for a value before and after, in a controller whose page "v2" shows only one: no row claims a gain of nothing. */
export const growthPage = (before: number | string, after: number | string): 'no' | 'v2' =>
  String(before) === String(after) ? 'v2' : 'no';
