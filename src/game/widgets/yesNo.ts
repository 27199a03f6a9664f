/** The page for a flag, in a controller whose pages are "yes" and "no". */
export const yesNo = (flag: unknown): 'yes' | 'no' => (flag ? 'yes' : 'no');
